import type { CountedOrders } from '@app/domain/people/dashboard-stats.model';

export interface OrderCounts {
  pending: number;
  complete: number;
  disputed: number;
}

/** Beside figures that lead to the lists of pending orders: where a list holds others than its figure counts. */
export function listsDiffer(figures: CountedOrders): string {
  const { exchangeNow, exchangeLater, notStarted } = formatData(figures);
  return [
    exchangeNow.disputed ? 'The list of pending orders of Exchange Now also holds the disputed ones.' : '',
    exchangeLater.pending > notStarted
      ? 'The list of pending orders of Exchange Later leaves out the partly done ones.'
      : '',
  ]
    .filter(Boolean)
    .join(' ');
}

/** The back end counts each state by itself. */
export function getValue<T extends { count: number }>(list: readonly T[] | undefined, sort: keyof T, key: string) {
  return Number(list?.find((one) => one[sort] === key)?.count ?? 0);
}

export function formatData({ exchangeNowOrderCount, exchangeLaterOrderCount }: CountedOrders) {
  const now = (...states: string[]) =>
    states.reduce((sum, state) => sum + getValue(exchangeNowOrderCount, 'transactionState', state), 0);
  const later = (...states: string[]) =>
    states.reduce((sum, state) => sum + getValue(exchangeLaterOrderCount, 'exchangeLaterStatus', state), 0);
  const exchangeNow: OrderCounts = {
    pending: now('inward_remittance_pending', 'inward_remittance_confirmed'),
    complete: now('outward_remittance_complete'),
    disputed: now('inward_remittance_disputed', 'outward_remittance_disputed'),
  };
  const exchangeLater: OrderCounts = {
    pending: later('pending', 'partial'),
    complete: later('complete'),
    disputed: later('incomplete'),
  };
  return { exchangeNow, exchangeLater, notStarted: later('pending') };
}
