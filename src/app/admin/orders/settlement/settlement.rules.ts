import type { Order, TransactionState } from '@app/domain/orders/order';

type Settled = Pick<Order, 'status' | 'transactionState'>;

const isIn = (states: readonly TransactionState[], { transactionState }: Settled) =>
  !!transactionState && states.includes(transactionState);

/** Whether the client's money is to be confirmed or disputed. */
export const isInwardOpen = (order: Settled): boolean =>
  order.status === 'deposit_recorded' && isIn(['inward_remittance_pending', 'inward_remittance_disputed'], order);

/** Whether the order can be paid out now. */
export const isOutwardOpen = (order: Settled): boolean =>
  ['recipient_added', 'deposit_recorded'].includes(order.status) &&
  isIn(['inward_remittance_confirmed', 'outward_remittance_disputed'], order);

/** Whether there is a payout to show. */
export const isOutwardShown = (order: Settled): boolean =>
  isIn(['inward_remittance_confirmed', 'outward_remittance_disputed', 'outward_remittance_complete'], order);
