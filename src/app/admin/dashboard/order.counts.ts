/*
 * Sorts the back end's order counts by state into pending, complete and disputed totals for the
 * two kinds of exchange. Two tables assign the states to these groups, and formatData adds up the
 * reported counts by them. The note about the linked lists is derived from the same totals, so it
 * agrees with the figures shown.
 */
import type { ExchangeLaterStatus, TransactionState } from '@app/domain/orders/order';
import type { CountedOrders } from '@app/domain/people/platform.statistics';

export interface OrderCounts {
  pending: number;
  complete: number;
  disputed: number;
}

/** Explains where the linked lists of pending orders differ from the figures shown. */
export function listDifferenceNote(figures: CountedOrders): string {
  // Pending Exchange Later orders include partly done ones, so a total above notStarted reveals
  // them: 5 pending with 3 not started means 2 are partly done.
  const { exchangeNow, exchangeLater, notStarted } = formatData(figures);
  return [
    exchangeNow.disputed ? 'The Exchange Now list of pending orders also includes disputed ones.' : '',
    exchangeLater.pending > notStarted ? 'The Exchange Later list of pending orders leaves out partly done ones.' : '',
  ]
    .filter(Boolean)
    .join(' ');
}

/** Returns the count of a single state, 0 if the back end doesn't report it. */
export function getValue<T extends { count: number }>(list: readonly T[] | undefined, field: keyof T, state: string) {
  // A missing list and a missing state both give 0, so the sums never meet undefined.
  return Number(list?.find((entry) => entry[field] === state)?.count ?? 0);
}

/**
 * Null marks a state that is left out of the totals on purpose.
 */
type OrderGroup = keyof OrderCounts | null;

/**
 * Because of satisfies, a state added to TransactionState doesn't compile until it is given a
 * group or null here.
 */
const exchangeNowGroups = {
  inward_remittance_pending: 'pending',
  inward_remittance_confirmed: 'pending',
  outward_remittance_complete: 'complete',
  completed: 'complete',
  wallet_transfer_completed: 'complete',
  inward_remittance_disputed: 'disputed',
  outward_remittance_disputed: 'disputed',
  // Not counted: unpaid orders, orders that came to nothing, and the states of Exchange Later.
  order_placed: null,
  refunded: null,
  cancelled: null,
  expired: null,
  pending: null,
  partial: null,
  partial_complete: null,
  incomplete: null,
  complete: null,
} satisfies Record<TransactionState, OrderGroup>;
const exchangeLaterGroups = {
  pending: 'pending',
  partial: 'pending',
  partial_complete: 'pending',
  complete: 'complete',
  incomplete: 'disputed',
} satisfies Record<ExchangeLaterStatus, OrderGroup>;

export function formatData({ exchangeNowOrderCount, exchangeLaterOrderCount }: CountedOrders) {
  const sumOf = (groups: Record<string, OrderGroup>, group: OrderGroup, countOf: (state: string) => number) =>
    Object.keys(groups).reduce((total, state) => total + (groups[state] === group ? countOf(state) : 0), 0);
  const nowCountOf = (state: string) => getValue(exchangeNowOrderCount, 'transactionState', state);
  const laterCountOf = (state: string) => getValue(exchangeLaterOrderCount, 'exchangeLaterStatus', state);
  const countsOf = (groups: Record<string, OrderGroup>, countOf: (state: string) => number): OrderCounts => ({
    pending: sumOf(groups, 'pending', countOf),
    complete: sumOf(groups, 'complete', countOf),
    disputed: sumOf(groups, 'disputed', countOf),
  });
  // notStarted is also part of exchangeLater.pending. Counts of 3 pending, 1 partial and 1
  // partial_complete give a pending total of 5 and a notStarted of 3.
  return {
    exchangeNow: countsOf(exchangeNowGroups, nowCountOf),
    exchangeLater: countsOf(exchangeLaterGroups, laterCountOf),
    notStarted: laterCountOf('pending'),
  };
}
