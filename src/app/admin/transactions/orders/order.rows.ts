import { readAmount } from '@app/core/format/amount';
import { readDate } from '@app/core/format/read.date';
import type { BadgeKind } from '@app/core/helpers/status.badge';
import { outcomeOf } from '@app/domain/history/outcome';
import { isOpenTrade } from '@app/domain/marketplace/turn.rules';
import type { Order } from '@app/domain/orders/order';
import { isPaymentReported } from '@app/domain/orders/order.rules';

type Strip = 'strip-gray' | 'strip-danger' | 'strip-warning' | 'strip-success' | 'strip-black';

const strips = {
  success: 'strip-success',
  error: 'strip-danger',
  dark: 'strip-black',
  info: 'strip-warning',
  warning: 'strip-warning',
  light: 'strip-gray',
  secondary: 'strip-gray',
} satisfies Record<BadgeKind, Strip>;

/** The colour at the edge of a row. Orders that are awaiting the client's money have none, or grey once it is on its way. */
export function stripOf(order: Order): Strip | undefined {
  const { kind } = outcomeOf(order);
  if (!order.isLiveRate || kind !== 'warning') return strips[kind];
  return isPaymentReported(order) ? 'strip-gray' : undefined;
}

/** Whether an order at the client's own rate is still awaiting money. */
export const awaitsMoney = (order: Order): boolean =>
  !order.isLiveRate && isOpenTrade(order) && !!readAmount(order.pendingExchangeLaterAmountFrom);

/** How an order was paid and where its money goes. Empty unless it's a paid order at the platform's rate. */
export function transferMode(order: Order): string {
  const { isLiveRate, status, isInitiatedFromWallet, deliverToWallet } = order;
  const isKnown = [isInitiatedFromWallet, deliverToWallet].every((flag) => flag !== undefined && flag !== null);
  if (!isLiveRate || status !== 'deposit_recorded' || !isKnown) return '';
  return `${isInitiatedFromWallet ? 'Wallet' : 'Bank'} in, ${deliverToWallet ? 'wallet' : 'bank'} out`;
}

/** When the order was paid out; the latest time if that had to be repeated. */
export const getExecutedDate = ({ audits }: Order): string | undefined =>
  audits
    ?.filter(({ subType, createdAt }) => subType === 'Acknowledge Outward Transfer' && createdAt)
    .toSorted((a, b) => readDate(a.createdAt).getTime() - readDate(b.createdAt).getTime())
    .at(-1)?.createdAt;
