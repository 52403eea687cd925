import { type Amount, multiply, readAmount, subtract } from '@app/core/format/amount';
import { divide } from '@app/core/format/quotient';

/** Whether a rate changes by 5% or more, which calls for a warning. */
export function isSafeLimitExceeded(before: Amount, after: Amount): boolean {
  const change = Math.abs(subtract(before, after));
  return change > 0 && multiply(change, 100) >= multiply(Math.abs(readAmount(before)), 5);
}

/** The change, such as "+5.10%"; empty if there was no rate before. */
export function changeText(before: Amount, after: Amount): string {
  const change = subtract(after, before);
  const percent = divide(multiply(Math.abs(change), 100), before, 2);
  return Number.isNaN(percent) ? '' : `${change < 0 ? '−' : '+'}${percent.toFixed(2)}%`;
}
