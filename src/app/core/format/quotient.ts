import { type Amount, decimalsIn, readAmount } from './amount';

/** The digits of both numbers without their decimal points, so that they can be divided exactly as written. */
function wholeNumbers(dividend: number, divisor: number): [bigint, bigint] {
  const decimals = Math.max(...[dividend, divisor].map((number) => decimalsIn(number)));
  const digits = (number: number) => BigInt(number.toFixed(decimals).replace('.', ''));
  return [digits(dividend), digits(divisor)];
}

/**
 * Divides two amounts exactly as written: 0.3 by 0.1 is 3. With `decimals`, the result is rounded, halves away from zero. `NaN`
 * if the divisor is 0 or an amount is missing.
 */
export function divide(dividend: Amount, divisor: Amount, decimals?: number): number {
  const [a, b] = [readAmount(dividend), readAmount(divisor)];
  if (!Number.isFinite(a) || !Number.isFinite(b) || !b) return NaN;
  const [wholeDividend, wholeDivisor] = wholeNumbers(a, b);
  if (decimals === undefined) return Number(wholeDividend) / Number(wholeDivisor);
  const [top, bottom] = [wholeDividend, wholeDivisor].map((digits) => (digits < 0n ? -digits : digits));
  return Math.sign(a * b) * Number(`${(2n * top * 10n ** BigInt(decimals) + bottom) / (2n * bottom)}e-${decimals}`);
}
