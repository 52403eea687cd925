/*
 * Checks the arithmetic of bids and the state of their form without rendering a component. Tables
 * cover limits and rounding, while longer tests change an order or a bid through signals and watch
 * which typed values survive. Many of them share one order, whose posted amount is exactly the
 * cost of all that's left.
 */
import { signal } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import type { Order } from '@app/domain/orders/order';
import { areTermsPossible, bidTerms, boughtAmount, dealText } from './bid.terms';

/**
 * 30,000 × 1.172 = 35,160. The cast allows leaving out fields that these tests don't need.
 */
const order = {
  rate: 1.172,
  pendingExchangeLaterAmountFrom: '30000',
  pendingExchangeLaterAmountTo: '35160.00',
  currencyFrom: { currencyName: 'GBP' },
  currencyTo: { isDecimal: true, currencyName: 'EUR' },
} as Order;
const postedTermsProblem = 'Take the trade as posted.';
const missingTerms = 'Enter an amount and a rate above 0.';
const tooMuch = (totalCost: string) =>
  `You cannot place a bid more than actual trade amount. At this rate, all of it costs ${totalCost} EUR.`;

// The first row types what is already there, which isn't recorded, so the form stays untouched. At
// 1.17, 35,160 would buy about 30,051.28, more than the 30,000 left.
it.each([
  // typed amount, typed rate, terms changed, possible, message
  ['35,160.00', 1.172, false, true, ''],
  ['20,000', 1.16, true, true, ''],
  ['35,160', 1.17, true, false, tooMuch('35,100.00')],
  ['35,160.01', 1.172, true, false, tooMuch('35,160.00')],
  ['0', 1.172, true, false, missingTerms],
  ['', 1.172, true, false, missingTerms],
  ['100', 0, true, false, missingTerms],
  ['100', null, true, false, missingTerms],
  ['100', -1, true, false, missingTerms],
])('checks a bid of %s at %s on a posted trade', (amount, rate, isFormChanged, isValid, problem) => {
  const terms = bidTerms(() => order);
  expect([terms.isFormChanged(), terms.isBidAmountValid(), terms.isTouched()]).toEqual([false, true, false]);
  terms.enterAmount(amount);
  terms.enterRate(rate);
  expect([terms.isFormChanged(), terms.isBidAmountValid(), terms.problem()]).toEqual([isFormChanged, isValid, problem]);
  terms.reset();
  expect([terms.isBidAmountValid(), terms.problem(), terms.amount()]).toEqual([true, '', '35160.00']);
});

// 1000.5 × 1.1735 = 1174.08675, so 1174.09 is the rounded cost of everything. It's possible
// although dividing it by the rate gives slightly more than 1000.5; one cent more is refused.
it.each([
  // remaining, rate, bid, possible
  [1000.5, 1.1735, 1174.09, true],
  [1000.5, 1.1735, 1174.1, false],
  [1000.5, 1.17, 1170.59, true],
  [6_000_000, 0.000511738, 3070.43, true],
  [100, 1, 100.00001, false],
])('with %s left at a rate of %s, a bid of %s is possible: %s', (remaining, rate, amount, possible) => {
  expect(areTermsPossible({ amount, rate }, { pendingExchangeLaterAmountFrom: remaining })).toBe(possible);
});

it('refuses the posted terms during a negotiation, and resets with each counter-offer', () => {
  const bid = signal({ amount: 23_290, rate: 1.1645 });
  const terms = bidTerms(() => order, bid, postedTermsProblem);
  terms.enterAmount('35160');
  terms.enterRate(1.172);
  // The order's terms differ from the bid's, but still don't count as new, so the message passed
  // in appears.
  expect([terms.isFormChanged(), terms.problem()]).toEqual([false, postedTermsProblem]);
  terms.enterAmount('23,290');
  terms.enterRate(1.1645);
  // Typed values equal to the bid's raise no problem, yet the form remains touched until they're
  // dropped.
  expect([terms.isFormChanged(), terms.isTouched(), terms.problem()]).toEqual([false, true, '']);
  bid.set({ amount: 23_400, rate: 1.17 });
  expect([terms.amount(), terms.rate(), terms.isTouched()]).toEqual(['23400.00', 1.17, false]);
});

it('keeps typed terms while others buy part of the trade, but not for another trade', () => {
  const trade = signal({ ...order, id: 1 });
  const terms = bidTerms(trade);
  expect(terms.amount()).toBe('35160.00');
  // The ID is the same, so the terms remembered at the start stay and differ from the new ones. An
  // untouched amount follows the trade.
  trade.set({ ...order, id: 1, pendingExchangeLaterAmountTo: '30000.00' });
  expect([terms.amount(), terms.haveTermsChanged(), terms.isTouched()]).toEqual(['30000.00', true, false]);
  terms.enterAmount('1,000');
  trade.set({ ...order, id: 1, pendingExchangeLaterAmountTo: '11720.00' });
  expect([terms.current(), terms.isTouched()]).toEqual([{ amount: 1000, rate: 1.172 }, true]);
  // Another ID drops the typed amount and remembers the new trade's terms as the starting point.
  trade.set({ ...order, id: 2 });
  expect([terms.amount(), terms.haveTermsChanged(), terms.isTouched()]).toEqual(['35160.00', false, false]);
});

// 6,000,007 × 0.00052 rounds to 3,120, but 3,120 / 0.00052 is 6,000,000, which would leave 7
// unsold. In the third row, dividing would give about 500,009.59, more than is left. The other two
// bids are for a part, so they're simply divided and rounded.
it.each([
  // remaining, rate, bid, bought
  [6_000_007, 0.00052, 3120, 6_000_007],
  [6_000_007, 0.00052, 1560, 3_000_000],
  [500_000, 0.00052143, 260.72, 500_000],
  [5_000, 1.164, 1370.16, 1177.11],
])(
  'with %s left at a rate of %s, a bid of %s buys %s, so that rounding leaves nothing behind',
  (remaining, rate, amount, bought) => {
    const order = {
      pendingExchangeLaterAmountFrom: remaining,
      currencyFrom: { currencyName: 'NGN' },
      currencyTo: {},
    } as Order;
    expect(boughtAmount({ amount, rate }, order)).toBe(bought);
    expect(dealText(order, { amount, rate }, true)).toContain(`get ${amountText(bought, 'NGN')}`);
  },
);

it('includes the fee above the plan if the money goes to a bank account', () => {
  const terms = { amount: 35_160, rate: 1.172 };
  const toBank = { ...order, deliverToWallet: false, overageFee: '3.49' };
  expect(dealText(toBank, terms, false)).toBe(
    'You pay 30,003.49 GBP, including the fee of 3.49 GBP above your plan, and get 35,160.00 EUR.',
  );
  expect(dealText({ ...toBank, deliverToWallet: true }, terms, false)).toBe(
    'You pay 30,000.00 GBP and get 35,160.00 EUR.',
  );
  // A bidder's fee comes from their own trade, the last argument, and is added to what they pay:
  // 35,160 + 3.49.
  expect(dealText(order, terms, true, toBank)).toContain('You pay 35,163.49 EUR, including the fee of 3.49 EUR');
});
