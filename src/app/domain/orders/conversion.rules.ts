/** The calculations of a conversion, independent of the store and services. */

import { type Amount, multiply, readAmount } from '@app/core/format/amount';

export interface TransactionLimits {
  minimumTransactionAmount?: Amount;
  maximumTransactionAmount?: Amount;
  dailyLimit?: Amount;
}

export function isMalformed(text: string): boolean {
  return /[a-z\s]|\..*\./i.test(text);
}

export function isZero(text: string): boolean {
  return parseFloat(text.replaceAll(',', '')) === 0;
}

/** Whether an amount breaks a limit. A missing limit doesn't count, and neither does a maximum amount or daily limit of 0. */
export function breaksLimit(amount: number, limits: TransactionLimits): boolean {
  const { minimumTransactionAmount: minimum, maximumTransactionAmount: maximum, dailyLimit: daily } = limits;
  return amount < limit(minimum) || amount > (limit(maximum) || Infinity) || amount > (limit(daily) || Infinity);
}

/** The marketplace fee, in the currency sold. */
export function feeOf(amount: number, percent?: Amount): number {
  return percent ? multiply(multiply(amount, percent), 0.01) : 0;
}

function limit(value: Amount): number {
  return readAmount(value) || 0;
}
