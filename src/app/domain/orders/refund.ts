import { readAmount } from '@app/core/format/amount';
import { type CurrencyAmount, type RefundSummary, remainingAmounts, refundSummary } from '@app/domain/wallets/refunds';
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

/** Lists the currency that the money is in now first: once converted, the bought one. The fee isn't refunded. */
function paymentOf(order: Order): CurrencyAmount[] {
  const pairs = [
    { amount: fxAmount(order), currency: order.currencyFrom },
    { amount: order.amountTo, currency: order.currencyTo },
  ];
  return readAmount(order.executedRate) ? pairs.reverse() : pairs;
}

/** What can still be refunded of an order, in each of its two currencies. */
export const refundableAmountsOfOrder = (order: Order): CurrencyAmount[] =>
  remainingAmounts(paymentOf(order), order.refunds);

/** What has been refunded and what is left; `undefined` if the back end reports no refund. */
export const refundOf = (order: Partial<Order>): RefundSummary | undefined =>
  order.refunds?.length ? refundSummary(paymentOf(order as Order), order.refunds) : undefined;

/** Why this amount can't be refunded; empty if it can. */
export function refundProblem(amount: number | undefined, pair: CurrencyAmount | undefined): string {
  if (!amount || amount <= 0) return 'Refund Amount less than or equal to zero';
  return pair && readAmount(pair.amount) >= amount ? '' : 'Refund Amount greater than transaction amount';
}
