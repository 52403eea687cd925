import type { ExchangeLaterStatus, TransactionState } from '@app/domain/orders/order';
import type { CountedOrders } from '@app/domain/people/dashboard-stats.model';

export interface OrderCounts {
  pending: number;
  complete: number;
  disputed: number;
}

/** Explains where the linked lists of pending orders differ from the figures shown. */
export function listDifferenceNote(figures: CountedOrders): string {
  const { exchangeNow, exchangeLater, notStarted } = formatData(figures);
  return [
    exchangeNow.disputed ? 'The Exchange Now list of pending orders also includes disputed ones.' : '',
    exchangeLater.pending > notStarted ? 'The Exchange Later list of pending orders leaves out partly done ones.' : '',
  ]
    .filter(Boolean)
    .join(' ');
}

/** Returns the count of a single state, 0 if the back end doesn't report it. */
export function getValue<T extends { count: number }>(list: readonly T[] | undefined, sort: keyof T, key: string) {
  return Number(list?.find((one) => one[sort] === key)?.count ?? 0);
}

type Bar = keyof OrderCounts | null;

const exchangeNowBars = {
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
} satisfies Record<TransactionState, Bar>;
const exchangeLaterBars = {
  pending: 'pending',
  partial: 'pending',
  partial_complete: 'pending',
  complete: 'complete',
  incomplete: 'disputed',
} satisfies Record<ExchangeLaterStatus, Bar>;

export function formatData({ exchangeNowOrderCount, exchangeLaterOrderCount }: CountedOrders) {
  const sum = (bars: Record<string, Bar>, bar: Bar, count: (state: string) => number) =>
    Object.keys(bars).reduce((total, state) => total + (bars[state] === bar ? count(state) : 0), 0);
  const now = (state: string) => getValue(exchangeNowOrderCount, 'transactionState', state);
  const later = (state: string) => getValue(exchangeLaterOrderCount, 'exchangeLaterStatus', state);
  const countsOf = (bars: Record<string, Bar>, count: (state: string) => number): OrderCounts => ({
    pending: sum(bars, 'pending', count),
    complete: sum(bars, 'complete', count),
    disputed: sum(bars, 'disputed', count),
  });
  return {
    exchangeNow: countsOf(exchangeNowBars, now),
    exchangeLater: countsOf(exchangeLaterBars, later),
    notStarted: later('pending'),
  };
}
