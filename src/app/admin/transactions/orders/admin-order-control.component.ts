/*
 * Shows the statuses and filters of an order list and emits each choice as a partial change. It
 * keeps no selection of its own: the values come in through `params`, so a choice shows only after
 * the host has merged the change and passed the result back. The currency options come from the
 * store, less those already chosen on the opposite side.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioDateFilterComponent } from '@brio/date-filter.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { today } from '@brio/now';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyOption } from '@app/domain/currencies/currency.option';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { type OrderListType, type OrderParams, pendingStatuses, statuses, transferModes } from './order.filters';

/** Selects which orders are listed. The host can add content beside the statuses, and before and after the filters. */
@Component({
  selector: 'app-admin-order-control',
  imports: [BrioDateFilterComponent, BrioFilterComponent, BrioPillsComponent],
  host: { class: 'block' },
  template: `
    <div class="flex items-center gap-2 px-gutter pt-3">
      <br-pills
        class="-ml-3 flex-1"
        label="Status"
        [options]="statuses()"
        [value]="params().filter"
        (valueChange)="selectStatus($event)"
      />
      <ng-content select="[besideStatus]" />
    </div>
    <div class="br-filters px-gutter py-3">
      <ng-content select="[beforeFilters]" />
      @if (params().filter === 'pending') {
        <br-filter
          label="Sub-status"
          [options]="pendingStatuses"
          [value]="params().nestedFilter"
          (valueChange)="onUpdate.emit({ nestedFilter: $event })"
        />
      }
      <br-filter
        label="Transfer mode"
        [options]="transferModes"
        [value]="params().modeFilter"
        (valueChange)="onUpdate.emit({ modeFilter: $event })"
      />
      <br-filter
        multiple
        label="From"
        [options]="currenciesToSell()"
        [value]="params().currencyFromId"
        (valueChange)="onUpdate.emit({ currencyFromId: $event ?? [] })"
      />
      <br-filter
        multiple
        label="To"
        [options]="currenciesToBuy()"
        [value]="params().currencyToId"
        (valueChange)="onUpdate.emit({ currencyToId: $event ?? [] })"
      />
      <br-date-filter
        label="Date"
        [max]="today()"
        [value]="params().days"
        (valueChange)="onUpdate.emit({ days: $event })"
      />
      <ng-content />
    </div>
  `,
})
export class AdminOrderControlComponent {
  /**
   * Decides which statuses are offered. The sub-status filter depends on the status 'pending',
   * which only the 'at-lumra-rate' list has.
   */
  readonly type = input.required<OrderListType>();
  readonly params = input.required<OrderParams>();
  /** How many orders the list has in total. */
  readonly total = input<number>();
  /**
   * Carries only the changed fields. A cleared currency filter is emitted as an empty array,
   * because `currenciesExcept` and the request parameters both need an array.
   */
  readonly onUpdate = output<Partial<OrderParams>>();

  protected readonly today = today;
  protected readonly pendingStatuses = pendingStatuses;
  protected readonly transferModes = transferModes;
  /**
   * The total belongs to the selected status, so the other pills get no badge. With 'pending'
   * selected and a total of 1234, Pending shows '1,234'. While the total is unknown, none has a
   * badge.
   */
  protected readonly statuses = computed(() =>
    statuses[this.type()].map((status) => ({
      ...status,
      badge: status.value === this.params().filter ? this.total()?.toLocaleString('en-GB') : undefined,
    })),
  );
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  /** An order can't sell the currency that it buys. */
  protected readonly currenciesToSell = computed(() => this.currenciesExcept(this.params().currencyToId));
  /**
   * The same rule in the other direction: with ids 3 and 5 chosen under From, neither is offered
   * under To.
   */
  protected readonly currenciesToBuy = computed(() => this.currenciesExcept(this.params().currencyFromId));

  constructor() {
    // Not awaited, as the options are computed from the store and follow whenever its currencies
    // change.
    void inject(WalletService).getCurrencies();
  }

  /**
   * Deselecting a status emits nothing, so the current one stays. The sub-status is reset because
   * its filter is hidden outside 'pending', where a leftover value would go on narrowing the list
   * unseen.
   */
  protected selectStatus(filter: string | undefined): void {
    if (filter) this.onUpdate.emit({ filter, nestedFilter: null });
  }

  private currenciesExcept(others: readonly number[]) {
    return this.currencies()
      .filter(({ id }) => !others.includes(id))
      .map(currencyOption);
  }
}
