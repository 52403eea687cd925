/*
 * Shows a paged table of OTC deals that can be searched by reference. The typed text and the text
 * in force are held in two signals: `search()` copies the first into the second and restarts the
 * list, whose loader reads the second on each request. Paging and retrying therefore keep the last
 * submitted reference, whatever has been typed since. Opening a row hands the deal to a panel, and
 * an answer given there loads the list again.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioInputComponent } from '@brio/input.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { moneyText } from '@app/core/format/amount';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { RowsPage } from '@app/core/lists/rows.page';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { getUserProfileData } from '@app/core/session/session.selector';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { OtcService } from '@app/domain/marketplace/otc.service';
import type { OtcDeal } from '@app/domain/marketplace/otc.state';
import { breakString, dealExpired, dealRate } from '@app/domain/marketplace/deal.text';
import { outcomeOf } from '@app/domain/history/outcome';

/** Conversions that the treasury desk has offered to the company at a fixed rate. */
@Component({
  selector: 'v-otc-dashboard',
  imports: [
    BrioAmountComponent,
    BrioColumnDirective,
    BrioInputComponent,
    BrioStateComponent,
    BrioTableComponent,
    ListPagesComponent,
  ],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <br-input
      class="w-full max-w-80"
      hideLabel
      type="search"
      label="Search deals"
      placeholder="Reference, then Enter"
      [value]="searchQuery()"
      (valueChange)="searchQuery.set($event); $event || search()"
      (keydown.enter)="search()"
    />
    <br-table
      label="Deals"
      [rows]="list.rows()"
      [loading]="list.loading()"
      [placeholderRows]="list.pageSize()"
      [failed]="list.failure()"
      [filtered]="!!submittedQuery()"
      (retry)="list.load()"
      (clearFilters)="searchQuery.set(''); search()"
      (opened)="selectedOTC($event)"
    >
      <ng-template brColumn="Deal" phone="title" [of]="list.rows()" let-row>
        <span class="font-bold">{{ row.sellAmount.currency }} to {{ row.buyAmount.currency }}</span>
        <span class="block text-sm text-ink-soft max-md:hidden">{{ row.referenceId }}</span>
      </ng-template>
      <ng-template brColumn="Rate" align="right" phone="hidden" [of]="list.rows()" let-row>{{
        rateFigure(dealRate(row))
      }}</ng-template>
      <ng-template brColumn="You sell" align="amount" [of]="list.rows()" let-row>
        <br-amount [text]="moneyText('', row.sellAmount.amount)" [code]="row.sellAmount.currency" />
      </ng-template>
      <ng-template brColumn="You get" align="amount" phone="hidden" [of]="list.rows()" let-row>
        <br-amount [text]="moneyText('', row.buyAmount.amount)" [code]="row.buyAmount.currency" />
      </ng-template>
      <ng-template brColumn="Status" phone="note" [of]="list.rows()" let-row>
        <span [class]="'br-badge capitalize br-badge-' + outcomeOf(row).kind">{{ breakString(row.status) }}</span>
      </ng-template>
      <ng-template brColumn="Expiry" phone="note" [of]="list.rows()" let-row>
        <span class="text-ink-soft">{{ dealExpired(row) }}</span>
      </ng-template>
      <br-state
        whenEmpty
        icon="handshake"
        heading="No deals yet"
        text="For large amounts our treasury desk agrees a rate with you. Its offers appear here."
      />
    </br-table>
    <app-list-pages label="deals" [list]="list" />
  `,
})
export class OtcDashboardComponent {
  private readonly deals = inject(OtcService);
  private readonly panels = inject(SharedPanels);
  private readonly user = inject(Store).selectSignal(getUserProfileData);
  /**
   * Turns the id into text for the query, so 7 becomes '7'. While the profile or its company is
   * absent, this is an empty string instead of 'undefined'.
   */
  private readonly companyId = computed(() => `${this.user()?.company?.id ?? ''}`);

  protected readonly searchQuery = signal('');
  /**
   * The reference the list is filtered by. It also tells the table whether a filter is on, so
   * half-typed text changes neither the rows nor the empty state.
   */
  protected readonly submittedQuery = signal('');
  /**
   * The loader reads its signals when it is called, so a later load picks up the company and
   * reference of that moment.
   */
  protected readonly list = new RowsPage<OtcDeal>(async ({ page, customPageSize: limit }) => {
    // Pages count from 1, while `skip` counts rows: page 3 with a limit of 20 skips 40.
    const query = { limit, skip: (page - 1) * limit, companyId: this.companyId() };
    const referenceId = this.submittedQuery();
    // Spreading an empty string adds no keys, so without a search the request has no `referenceId`
    // at all.
    const response = await this.deals.getClientOtcDeals({ ...query, ...(referenceId && { referenceId }) });
    return { items: response.items, metadata: { total: response.totalCount } };
  });
  /**
   * A template reaches only members of its class, so the imported functions it calls are repeated
   * as fields.
   */
  protected readonly breakString = breakString;
  protected readonly dealExpired = dealExpired;
  protected readonly outcomeOf = outcomeOf;
  protected readonly dealRate = dealRate;
  protected readonly rateFigure = rateFigure;
  protected readonly moneyText = moneyText;

  constructor() {
    void this.list.load();
  }

  /**
   * Runs on Enter, when the field is emptied and when the filters are cleared. Trimming makes a
   * search for spaces alone the same as no search. The query must be set before the restart,
   * because the loader reads it.
   */
  protected search(): void {
    this.submittedQuery.set(this.searchQuery().trim());
    void this.list.restart();
  }

  protected selectedOTC(deal: OtcDeal): void {
    // The panel gets the user as known at the moment of opening, not the signal.
    this.panels.open('ViewOtcComponent', {
      inputs: { deal, user: this.user() },
      outputs: { answered: () => void this.list.load() },
    });
  }
}
