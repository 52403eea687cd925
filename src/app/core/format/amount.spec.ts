/*
 * Checks how typed amounts are read, that arithmetic gives exact decimals, and how money is
 * written with its symbol.
 */
import { add, fixed, moneyText, multiply, readTypedAmount, round, subtract } from './amount';

describe('amounts', () => {
  it.each([
    ['1,000.50', 1000.5],
    ['$100', 100],
    ['1.234,56', 1234.56],
    ['1 000,50', 1000.5],
    ['1.2.3', undefined],
    ['abc', undefined],
    ['', undefined],
    [1e-7, 1e-7],
  ])('are parsed from %o as %s', (typed, number) => expect(readTypedAmount(typed)).toBe(number));

  // Multiplying 1.005 by 100 gives slightly less than 100.5 and would round down. `round` moves
  // the point in the written number instead: 100.5 becomes 101, then 1.01.
  it.each([
    [add(0.1, '0.2'), 0.3],
    [add('1,234,567.1', 0.2), 1234567.3],
    [subtract(10000.1, 10000), 0.1],
    [subtract('0.3', '0.1'), 0.2],
    [multiply(1.1, 3), 3.3],
    [multiply('1,000.5', 1.9), 1900.95],
    [multiply(1e-7, 3), 3e-7],
    [round('GBP 1,234.567'), 1234.57],
    [round(7.5, 0), 8],
    [round(1.005), 1.01],
    [round(-1.005), -1.01],
    [round(260.715), 260.72],
    [round(1e-7), 0],
  ])('are calculated without floating-point errors: %s', (result, expected) => expect(result).toBe(expected));

  it('never show a rounding error as a negative zero', () => {
    // The subtraction leaves about -2.8e-17, which rounds to negative zero; `toFixed` writes that
    // without a sign.
    expect(fixed(0.3 - 0.1 - 0.2)).toBe('0.00');
    expect(moneyText('£', -0.004)).toBe('£ 0.00');
  });

  it.each([
    ['$', 1234.5, '$ 1,234.50'],
    ['GBP', '-1234567.891', 'GBP -1,234,567.89'],
    ['$', null, '$ 0.00'],
    [undefined, 12, '12.00'],
  ])('follow their symbol: %s, %s', (symbol, amount, text) => expect(moneyText(symbol, amount)).toBe(text));
});
