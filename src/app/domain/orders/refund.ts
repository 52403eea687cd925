import { readAmount } from '@app/core/format/amount';
import { type RefundPair, type RefundStanding, leftOf, refundStanding } from '@app/domain/wallets/refunds';
import type { Order } from './order';
import { fxAmount } from './order.amounts';

export const refundReasons = [
  'Client’s Request',
  'Returned / Beneficiary’s Request',
  'Beneficiary’s Bank Request',
  'Incorrect Beneficiary Details',
  'Account closed',
  'As per recall request',
  'Internal Error',
  'External Error',
  'Technical Error',
  'Unable to apply',
  'Other',
];

/** First comes what the client's money is now: what he bought once it is converted, until then what he sold. The fee stays. */
function paymentOf(order: Order): RefundPair[] {
  const pairs = [
    { amount: fxAmount(order), currency: order.currencyFrom },
    { amount: order.amountTo, currency: order.currencyTo },
  ];
  return readAmount(order.executedRate) ? pairs.reverse() : pairs;
}

/** What can be refunded of an order, in either of its currencies. */
export const refundPairs = (order: Order): RefundPair[] => leftOf(paymentOf(order), order.refunds);

/** What has gone back of it; nothing where the back end tells of no refund. */
export const refundOf = (order: Partial<Order>): RefundStanding | undefined =>
  order.refunds?.length ? refundStanding(paymentOf(order as Order), order.refunds) : undefined;

/** Why this much cannot be refunded. */
export function wrongRefund(amount: number | undefined, pair: RefundPair | undefined): string {
  if (!amount || amount <= 0) return 'Refund Amount less than or equal to zero';
  return pair && readAmount(pair.amount) >= amount ? '' : 'Refund Amount greater than transaction amount';
}
