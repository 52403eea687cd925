import type { Order, TransactionState } from '@app/domain/orders/order';

type Settled = Pick<Order, 'status' | 'transactionState'>;

const isIn = (states: readonly TransactionState[], { transactionState }: Settled) =>
  !!transactionState && states.includes(transactionState);
const payable: TransactionState[] = ['inward_remittance_confirmed', 'outward_remittance_disputed'];

/** Whether the client's money is to be confirmed or disputed. */
export const isInwardOpen = (order: Settled): boolean =>
  order.status === 'deposit_recorded' && isIn(['inward_remittance_pending', 'inward_remittance_disputed'], order);

/** Whether the order can be paid out now. */
export const isOutwardOpen = (order: Settled): boolean =>
  ['recipient_added', 'deposit_recorded'].includes(order.status) && isIn(payable, order);

/** Whether there is a payout to show. */
export const isOutwardShown = (order: Settled): boolean =>
  isIn([...payable, 'outward_remittance_complete', 'refunded'], order);

/** Whether the client's money is here, or was paid out: it can be disputed, or go back. */
export const isRefundable = (order: Settled): boolean => isIn([...payable, 'outward_remittance_complete'], order);

/** Whether the money of an order at the live rate must leave to a bank account. */
export const isBankPayout = ({
  status,
  isLiveRate,
  isInitiatedFromWallet,
  deliverToWallet,
}: Pick<Order, 'status' | 'isLiveRate' | 'isInitiatedFromWallet' | 'deliverToWallet'>): boolean =>
  !!isLiveRate && status === 'deposit_recorded' && isInitiatedFromWallet != null && deliverToWallet === false;
