import { WritableSignal, computed, signal } from '@angular/core';
import { endOfDay, startOfDay, subDays, subMonths } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import type { BrioDateRange } from '@brio/date-range.component';
import { today } from '@brio/now';
import { RowsPage } from '@app/core/lists/rows.page';
import type { Order } from '@app/domain/orders/order';
import type { OrderService } from '@app/domain/orders/order.service';

/** Orders at the platform's rate, or at the client's own. */
export type OrderListType = 'at-lumra-rate' | 'at-desired-rate';
export type OrderListMode = 'normal' | 'wallet-to-wallet';

/** The filters of a list of orders. `null` and empty values don't filter. */
export interface OrderParams {
  searchQuery: string;
  filter: string;
  nestedFilter: string | null;
  modeFilter: string | null;
  days: BrioDateRange;
  currencyFromId: readonly number[];
  currencyToId: readonly number[];
}

export const statuses: Record<OrderListType, { name: string; value: string }[]> = {
  'at-lumra-rate': [
    { name: 'Pending', value: 'pending' },
    { name: 'Complete', value: 'completed' },
    { name: 'Refunded', value: 'refunded' },
    { name: 'Disputed', value: 'disputed' },
    { name: 'Archived', value: 'archived' },
    { name: 'Assigned', value: 'assignedToMe' },
    { name: 'Scheduled', value: 'scheduled' },
    { name: 'All orders', value: 'all' },
  ],
  'at-desired-rate': [
    { name: 'Pending', value: 'marketplace_pending' },
    { name: 'Partial complete', value: 'marketplace_partial' },
    { name: 'Complete', value: 'marketplace_completed' },
    { name: 'Incomplete', value: 'marketplace_incomplete' },
    { name: 'Archived', value: 'archived' },
    { name: 'All orders', value: 'all' },
  ],
};

/** The values are spelled as in the back end, even if misspelt. */
export const pendingStatuses = [
  { name: 'Inward transfer pending', value: 'inward_transfer_pending' },
  { name: 'Inward transfer disputed', value: 'inward_transfer_disputed' },
  { name: 'Inward acknowledgement pending', value: 'inward_acknowledement_pending' },
  { name: 'Outward transfer pending', value: 'outward_transfer_pending' },
  { name: 'Outward transfer disputed', value: 'outward_transfer_disputed' },
  { name: 'Order placed', value: 'order_placed' },
  { name: 'Archived', value: 'archived' },
  { name: 'Outward acknowledged', value: 'outward_acknowledged' },
];

export const transferModes = [
  { name: 'Bank in, bank out', value: 'bank_in_bank_out' },
  { name: 'Bank in, wallet out', value: 'bank_in_wallet_out' },
  { name: 'Wallet in, bank out', value: 'wallet_in_bank_out' },
  { name: 'Wallet in, wallet out', value: 'wallet_in_wallet_out' },
];

const noDays: BrioDateRange = { from: null, to: null };

/** The period that the URL asks for: today, a week or a month. */
function daysOf(duration: string | undefined): BrioDateRange {
  const to = today();
  const starts: Record<string, Date> = { 0: to, 7: subDays(to, 7), 30: subMonths(to, 1) };
  const from = starts[duration ?? ''];
  return from ? { from, to } : noDays;
}

export function initialParamsOf(type: OrderListType, filter?: string, duration?: string): OrderParams {
  const [defaultStatus] = statuses[type];
  return {
    searchQuery: '',
    filter: (statuses[type].find(({ value }) => value === filter) ?? defaultStatus).value,
    nestedFilter: null,
    modeFilter: null,
    days: daysOf(duration),
    currencyFromId: [],
    currencyToId: [],
  };
}

/** Timestamps in milliseconds, from the start of the first day to the end of the last. */
export const boundsOf = ({ from, to }: BrioDateRange) => ({
  dateFrom: from ? startOfDay(from).getTime() : null,
  dateTo: to ? endOfDay(to).getTime() : null,
});

/** The filters as the back end expects them. */
export function transformParameters(params: OrderParams, type: OrderListType, mode: OrderListMode) {
  const { searchQuery, filter, nestedFilter, modeFilter, days, currencyFromId, currencyToId } = params;
  const { dateFrom, dateTo } = boundsOf(days);
  return {
    listAll: false,
    marketplace: type === 'at-desired-rate',
    mode,
    filter,
    ...(searchQuery && { searchQuery }),
    ...(nestedFilter && { nestedFilter }),
    ...(modeFilter && { modeFilters: modeFilter }),
    ...(currencyFromId.length && { currencyFromIds: [...currencyFromId] }),
    ...(currencyToId.length && { currencyToIds: [...currencyToId] }),
    ...(dateFrom && { dateFrom }),
    ...(dateTo && { dateTo }),
  };
}

/** A list of clients' orders, with its filters. */
export class OrderFilters extends RowsPage<Order> {
  readonly orderParams: WritableSignal<OrderParams>;
  /** The text in the search box, which takes effect once the operator searches for it. */
  readonly text: WritableSignal<string>;
  readonly isFiltered = computed(() => {
    const [params, initialParams] = [this.orderParams(), initialParamsOf(this.type)];
    return JSON.stringify({ ...params, filter: '' }) !== JSON.stringify({ ...initialParams, filter: '' });
  });

  constructor(
    orders: OrderService,
    readonly type: OrderListType,
    readonly mode: OrderListMode,
    initialParams: OrderParams,
    text = '',
  ) {
    super((page) =>
      firstValueFrom(
        orders.getOrdersForAdmin({ ...page, ...transformParameters(this.orderParams(), this.type, this.mode) }),
      ),
    );
    this.orderParams = signal(initialParams);
    this.text = signal(text);
  }

  applyFilters(changes: Partial<OrderParams>): void {
    this.orderParams.update((params) => ({ ...params, ...changes }));
    void this.restart();
  }

  /** Keeps the status, which isn't a filter but the list that was opened. */
  clear(): void {
    this.text.set('');
    this.applyFilters({ ...initialParamsOf(this.type), filter: this.orderParams().filter });
  }
}
