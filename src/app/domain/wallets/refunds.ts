import { type Amount, amountText, readAmount, round } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import type { TransferRequest } from './transfer.request';

/** An amount in one of a payment's currencies: what can still be refunded, or what has been. */
export interface CurrencyAmount {
  amount: Amount;
  currency: Currency;
}

/** How much of a payment has been refunded to the client, and how much hasn't, as text. */
export interface RefundSummary {
  refunded: string;
  /** Empty once everything has been refunded. */
  remaining: string;
}

/** What can still be refunded of a payment. A refund in either of its currencies is a share of the same money. */
export function remainingAmounts(
  payment: readonly CurrencyAmount[],
  refunds: readonly CurrencyAmount[] = [],
): CurrencyAmount[] {
  const fullAmountIn = (currency: Currency) => payment.find((pair) => isSameId(pair.currency.id, currency.id))?.amount;
  const shares = refunds.map(({ amount, currency }) => readAmount(amount) / readAmount(fullAmountIn(currency)) || 0);
  const refundedShare = shares.reduce((sum, share) => sum + share, 0);
  if (!refundedShare) return [...payment];
  return payment.map(({ amount, currency }) => ({
    amount: Math.max(0, round(readAmount(amount) * (1 - refundedShare), decimalsOf(currency))),
    currency,
  }));
}

/** "100.00 GBP", followed by " and 20.00 EUR" if both currencies were refunded. */
export function refundedText(refunds: readonly CurrencyAmount[]): string {
  const sums = new Map<string, number>();
  for (const { amount, currency } of refunds)
    sums.set(currency.currencyName, round((sums.get(currency.currencyName) ?? 0) + readAmount(amount)));
  return [...sums].map(([code, amount]) => amountText(amount, code)).join(' and ');
}

export function refundSummary(payment: readonly CurrencyAmount[], refunds: readonly CurrencyAmount[]): RefundSummary {
  const remaining = remainingAmounts(payment, refunds);
  const isFullyRefunded = remaining.some(({ amount }) => !amount);
  return {
    refunded: refundedText(refunds),
    remaining: isFullyRefunded ? '' : amountText(remaining[0].amount, remaining[0].currency.currencyName),
  };
}

type Refunded = Pick<TransferRequest, 'amount' | 'currency' | 'refunds'>;
const paymentOf = ({ amount, currency }: Refunded): CurrencyAmount[] => [{ amount, currency }];

export const refundableAmountsOfRequest = (request: Refunded): CurrencyAmount[] =>
  remainingAmounts(paymentOf(request), request.refunds);
/** `undefined` if the back end reports no refund. */
export const refundOfRequest = (request: Partial<Refunded>): RefundSummary | undefined =>
  request.refunds?.length ? refundSummary(paymentOf(request as Refunded), request.refunds) : undefined;
