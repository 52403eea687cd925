/*
 * Checks division of amounts, including texts with thousands separators, rounding and missing
 * values.
 */
import { divide } from './quotient';

describe('a quotient', () => {
  // 0.5 by 4 is 0.125, which rounds to 0.13; -1.7 rounds away from zero to -2.
  it.each([
    [0.3, 0.1, undefined, 3],
    [1000, 1250, undefined, 0.8],
    ['1,500.50', 0.5, undefined, 3001],
    [1, 3, 8, 0.33333333],
    [0.5, 4, 2, 0.13],
    [2, 3, 8, 0.66666667],
    [-1.7, 1, 0, -2],
    [1e-7, 1, undefined, 1e-7],
    [5, 0, 8, NaN],
    [null, 5, undefined, NaN],
  ])('of %s by %s with %s decimals is %s', (dividend, divisor, decimals, expected) => {
    expect(divide(dividend, divisor, decimals)).toBe(expected);
  });
});
