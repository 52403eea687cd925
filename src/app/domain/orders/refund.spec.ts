/*
 * Checks how earlier refunds reduce what can still be refunded of one order, which sells 100 GBP
 * for 116.42 EUR. The cases vary the executed rate, the fee and the refunds made so far, then read
 * the result both as amounts per currency and as display text. A last table tests the limits for a
 * new refund.
 */
import type { CurrencyAmount } from '@app/domain/wallets/refunds';
import type { Order } from './order';
import { refundOf, refundableAmountsOfOrder, refundProblem } from './refund';

const [GBP, EUR] = [
  { id: 3, currencyName: 'GBP' },
  { id: 2, currencyName: 'EUR' },
];
/**
 * One amount is a number and the other a string, so both forms are exercised. Without an executed
 * rate, GBP comes first.
 */
const order = { amountFrom: 100, amountTo: '116.42', currencyFrom: GBP, currencyTo: EUR } as Order;

it.each([
  [1.2, [EUR, GBP]],
  ['1.2', [EUR, GBP]],
  [0, [GBP, EUR]],
  ['0.000000', [GBP, EUR]],
  [null, [GBP, EUR]],
  [undefined, [GBP, EUR]],
])('with an executed rate of %s, lists the currency that the money is in now first', (executedRate, currencies) => {
  // The string '0.000000' is truthy, so the rate has to be read as a number before it's tested.
  expect(refundableAmountsOfOrder({ ...order, executedRate }).map(({ currency }) => currency)).toEqual(currencies);
});

it('is complete once the converted amount is refunded, without the fee', () => {
  const withFee = { ...order, amountFrom: 102.5, overageFee: '2.5' };
  const refunds = [{ amount: 100, currency: GBP } as CurrencyAmount];
  expect(refundOf({ ...withFee, refunds })).toEqual({ refunded: '100.00 GBP', remaining: '' });
});

it.each([
  // Exact in the refunded currency, and the same share of the other one.
  [[[47.14, GBP]], ['52.86', '61.54'], '47.14 GBP', '52.86 GBP'],
  [
    [
      [10, GBP],
      [58.21, EUR],
      ['0.1', GBP],
    ],
    ['39.9', '46.45'],
    '10.10 GBP and 58.21 EUR',
    '39.90 GBP',
  ],
  [
    [
      [58.21, EUR],
      [50, GBP],
    ],
    ['0', '0'],
    '58.21 EUR and 50.00 GBP',
    '',
  ],
])('after refunds of %j, %j are left', (sums, amounts, refunded, remaining) => {
  // In the second case, 10.10 GBP is 10.1% of the order and 58.21 EUR is half of it, which leaves
  // 39.9%: 39.90 GBP or 46.45 EUR.
  const refunds = sums.map(([amount, currency]) => ({ amount, currency }) as CurrencyAmount);
  expect(refundableAmountsOfOrder({ ...order, refunds }).map(({ amount }) => `${amount}`)).toEqual(amounts);
  expect(refundOf({ ...order, refunds })).toEqual({ refunded, remaining });
});

it.each([
  [116.42, ''],
  [0.01, ''],
  [116.43, 'Refund Amount greater than transaction amount'],
  [0, 'Refund Amount less than or equal to zero'],
  [-5, 'Refund Amount less than or equal to zero'],
  [undefined, 'Refund Amount less than or equal to zero'],
])('refunding %s of 116.42 gives the error "%s"', (amount, text) => {
  // The limit is inclusive: 116.42 passes and 116.43 doesn't.
  expect(refundProblem(amount, { amount: '116.42', currency: EUR })).toBe(text);
});
