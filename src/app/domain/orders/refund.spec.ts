import type { Order } from './order';
import { refundPairs, wrongRefund } from './refund';

const [GBP, EUR] = [
  { id: 3, currencyName: 'GBP' },
  { id: 2, currencyName: 'EUR' },
];
const order = { amountFrom: 100, amountTo: '116.42', currencyFrom: GBP, currencyTo: EUR } as Order;

it.each([
  [1.2, [EUR, GBP]],
  ['1.2', [EUR, GBP]],
  [0, [GBP, EUR]],
  ['0.000000', [GBP, EUR]],
  [null, [GBP, EUR]],
  [undefined, [GBP, EUR]],
])('executed at %s, the refund begins with what the money is now', (executedRate, currencies) => {
  expect(refundPairs({ ...order, executedRate }).map(({ currency }) => currency)).toEqual(currencies);
});

it.each([
  [116.42, ''],
  [0.01, ''],
  [116.43, 'Refund Amount greater than transaction amount'],
  [0, 'Refund Amount less than or equal to zero'],
  [-5, 'Refund Amount less than or equal to zero'],
  [undefined, 'Refund Amount less than or equal to zero'],
])('a refund of %s of 116.42 says "%s"', (amount, text) => {
  expect(wrongRefund(amount, { amount: '116.42', currency: EUR })).toBe(text);
});
