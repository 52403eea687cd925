import { type Amount, decimalsIn, readAmount } from './amount';

/** The digits of both numbers without their decimal points, so that they can be divided exactly as written. */
function whole(one: number, other: number): [bigint, bigint] {
  const decimals = Math.max(...[one, other].map((number) => decimalsIn(number)));
  const digits = (number: number) => BigInt(number.toFixed(decimals).replace('.', ''));
  return [digits(one), digits(other)];
}

/**
 * Divides two amounts exactly as written: 0.3 by 0.1 is 3. With `decimals`, the result is rounded, halves away from zero. `NaN`
 * if the divisor is 0 or an amount is missing.
 */
export function divide(one: Amount, other: Amount, decimals?: number): number {
  const [a, b] = [readAmount(one), readAmount(other)];
  if (!Number.isFinite(a) || !Number.isFinite(b) || !b) return NaN;
  const [dividend, divisor] = whole(a, b);
  if (decimals === undefined) return Number(dividend) / Number(divisor);
  const [size, by] = [dividend, divisor].map((digits) => (digits < 0n ? -digits : digits));
  return Math.sign(a * b) * Number(`${(2n * size * 10n ** BigInt(decimals) + by) / (2n * by)}e-${decimals}`);
}
