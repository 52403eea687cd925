/*
 * Renders the currencies it is given as a table and opens the side panel for the one that is
 * clicked. It holds no state and loads nothing: rows, failure and filter state come in from the
 * parent, and requests to retry or to clear the filters go back out to it. Missing spreads are
 * shown as 0%, and a missing daily limit as "No limit".
 */
import { Component, inject, input, output } from '@angular/core';

import { BrioColumnDirective } from '@brio/column.directive';
import { BrioTableComponent } from '@brio/table.component';
import { HumanizeAmountPipe } from '@app/core/format/humanize-amount.pipe';
import type { Currency } from '@app/domain/currencies/currency';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';

/** A table of currencies with their spreads and limits. Each can be opened. */
@Component({
  selector: 'app-spread-rate-list',
  imports: [BrioColumnDirective, BrioTableComponent, HumanizeAmountPipe],
  host: { class: 'flex flex-col' },
  template: `
    @let rows = currencies();
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Currencies"
      [rows]="rows"
      [failed]="failed()"
      [filtered]="filtered()"
      (retry)="retry.emit()"
      (clearFilters)="clearFilters.emit()"
      (opened)="selectCurrency($event)"
    >
      <ng-template brColumn="Currency" phone="title" [of]="rows" let-row>
        <b class="mr-2">{{ row.currencyName }}</b><span class="text-ink-soft">{{ row.countryName }}</span>
      </ng-template>
      <ng-template brColumn="Spread" align="right" phone="end" [of]="rows" let-row>
        <b>{{ row.spreadRatePercent || 0 }}%</b>
      </ng-template>
      <ng-template brColumn="Marketplace" align="right" phone="hidden" [of]="rows" let-row>
        {{ row.spreadRatePercentForMarketplace || 0 }}%
      </ng-template>
      <ng-template brColumn="Weekend" align="right" phone="hidden" [of]="rows" let-row>
        {{ row.spreadRatePercentForWeekend || 0 }}%
      </ng-template>
      <ng-template brColumn="Smallest" align="right" phone="hidden" [of]="rows" let-row>
        {{ row.minimumTransactionAmount | humanizeAmount: '0' }}
      </ng-template>
      <ng-template brColumn="Largest" align="right" phone="hidden" [of]="rows" let-row>
        {{ row.maximumTransactionAmount | humanizeAmount: '0' }}
      </ng-template>
      <ng-template brColumn="Per day" align="right" phone="hidden" [of]="rows" let-row>
        {{ row.dailyLimit | humanizeAmount: 'No limit' }}
      </ng-template>
      <ng-template brColumn="Open for" phone="note" [of]="rows" let-row>{{ openFor(row) }}</ng-template>
    </br-table>
  `,
})
export class SpreadRateListComponent {
  /**
   * `null` means that the currencies haven't loaded yet, while an empty array means that there are
   * none to show. The value goes to the table unchanged, so the parent has to keep the two apart.
   */
  readonly currencies = input.required<readonly Currency[] | null>();
  /**
   * The message of a failed load, or an empty string if there was no failure.
   */
  readonly failed = input('');
  readonly filtered = input(false);
  readonly retry = output<void>();
  readonly clearFilters = output<void>();

  private readonly panels = inject(OperationsModalService);

  /**
   * A currency open both ways gives "Pay-in and Payout", and one open for payouts alone gives
   * "Payout". With neither flag the joined text is empty, which `||` turns into "Closed".
   */
  protected openFor({ isPayinEnabled, isPayoutEnabled }: Currency): string {
    const directions = [isPayinEnabled && 'Pay-in', isPayoutEnabled && 'Payout'].filter(Boolean);
    return directions.join(' and ') || 'Closed';
  }

  /**
   * The panel gets the row's currency as its starting point and looks up the current record by id
   * itself.
   */
  protected selectCurrency(currency: Currency): void {
    this.panels.showSpreadRateSidePanel({ currency });
  }
}
