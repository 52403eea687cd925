import { type Amount, readAmount } from '@app/core/format/amount';
import type { Currency } from '@app/domain/currencies/currency';
import type { Order } from './order';

/** What can be refunded at most, in one of the currencies of a payment. */
export interface RefundPair {
  amount: Amount;
  currency: Currency;
}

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

/** First comes what the client's money is now: what he bought once it is converted, until then what he sold. */
export function refundPairs(order: Order): RefundPair[] {
  const pairs = [
    { amount: order.amountFrom, currency: order.currencyFrom },
    { amount: order.amountTo, currency: order.currencyTo },
  ];
  return readAmount(order.executedRate) ? pairs.reverse() : pairs;
}

/** Why this much cannot be refunded. */
export function wrongRefund(amount: number | undefined, pair: RefundPair | undefined): string {
  if (!amount || amount <= 0) return 'Refund Amount less than or equal to zero';
  return pair && readAmount(pair.amount) >= amount ? '' : 'Refund Amount greater than transaction amount';
}
