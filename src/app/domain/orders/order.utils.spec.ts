/*
 * Checks the direction of rates and the profit on orders and top-ups, for pairs that multiply by
 * the rate and for NGN to USD, which divides.
 */
import { OrderUtils, topUpProfit } from './order.utils';

const order = (from: string, to: string, figures: object) => ({
  currencyFrom: { currencyName: from },
  currencyTo: { currencyName: to },
  ...figures,
});

// From NGN the rate is inverted: 1 / 0.002 = 500. Zero stays 0 instead of becoming Infinity.
it.each([
  ['NGN', 'USD', { rate: 0.002 }, 500],
  ['GBP', 'USD', { rate: 1.25 }, 1.25],
  ['NGN', 'USD', { rate: 0 }, 0],
  ['GBP', 'USD', {}, 0],
])('the rate of %s to %s with %o is %d', (from, to, figures, rate) => {
  expect(OrderUtils.getRate(order(from, to, figures))).toBe(rate);
});

// 100 × 1.25 − 124 = 1, and 5000 / 500 − 9 = 1. The fee comes off first: 125 − 25 = 100.
it.each([
  ['GBP', 'USD', { amountFrom: 100, amountTo: 124, executedRate: 1.25 }, 1],
  ['NGN', 'USD', { amountFrom: 5000, amountTo: 9, executedRate: 500 }, 1],
  ['GBP', 'USD', { amountFrom: 125, overageFee: '25', amountTo: 124, executedRate: 1.25 }, 1],
  ['GBP', 'USD', { amountFrom: 100, amountTo: 124, executedRate: null }, 0],
])('the profit of %s to %s with %o is %d', (from, to, figures, profit) => {
  expect(OrderUtils.getProfit(order(from, to, figures))).toBe(profit);
});

// 1260 − 1250 = 10; 1,500,000 / 1250 − 1,500,000 / 1500 = 200.
it.each([
  ['GBP', 'USD', { topUpAmountFrom: 1000, dealRate: 1.25, sellRate: 1.26 }, 10],
  ['NGN', 'USD', { topUpAmountFrom: 1_500_000, dealRate: 1500, sellRate: 1250 }, 200],
])('the profit of a top-up from %s to %s with %o is %d', (from, to, figures, profit) => {
  expect(topUpProfit({ ...order(from, to, {}), ...figures })).toBe(profit);
});
