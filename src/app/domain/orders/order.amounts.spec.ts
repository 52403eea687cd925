import { fxAmount, totalDue } from './order.amounts';

it.each([
  [1000, 2.5, 997.5],
  [1000.1, 2.55, 997.55],
  ['100.50', undefined, 100.5],
  [105, '5', 100],
])('of %s with a fee of %s, %s is converted', (amountFrom, overageFee, converted) =>
  expect(fxAmount({ amountFrom, overageFee })).toBe(converted),
);

it.each([
  ['1,000.50', 2.5, true, '1003.00'],
  ['£1,250.50', 1.5, false, '1250.50'],
  [100.1, '0.20', true, '100.30'],
  [1000.5, undefined, true, '1000.50'],
  [100.1, 'none', true, '100.10'],
])('%s with a fee of %s, due now: %s, takes %s', (amount, fee, isDue, total) =>
  expect(totalDue(amount, fee, isDue)).toBe(total),
);
