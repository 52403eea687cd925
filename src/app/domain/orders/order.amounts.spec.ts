/*
 * Runs three tables of cases against the helpers that work out an order's amounts: what is
 * converted, what leaves a wallet, and which terms a list shows. Inputs mix numbers with formatted
 * text, as both have to be read alike.
 */
import type { Order } from './order';
import { fxAmount, listedTerms, totalDue } from './order.amounts';

// A missing fee counts as 0, so '100.50' stays 100.5.
it.each([
  [1000, 2.5, 997.5],
  [1000.1, 2.55, 997.55],
  ['100.50', undefined, 100.5],
  [105, '5', 100],
])('of %s including a fee of %s, %s is converted', (amountFrom, overageFee, converted) =>
  expect(fxAmount({ amountFrom, overageFee })).toBe(converted),
);

// A fee that isn't due is ignored, and one that can't be read, such as 'none', adds nothing.
it.each([
  ['1,000.50', 2.5, true, '1003.00'],
  ['£1,250.50', 1.5, false, '1250.50'],
  [100.1, '0.20', true, '100.30'],
  [1000.5, undefined, true, '1000.50'],
  [100.1, 'none', true, '100.10'],
])('%s plus a fee of %s, due now: %s, takes %s from a wallet', (amount, fee, isDue, total) =>
  expect(totalDue(amount, fee, isDue)).toBe(total),
);

const posted = { amountFrom: 30_000, amountTo: 35_160, rate: 1.172, exchangeLaterStatus: 'complete' };
const bid = (fields: object) => ({
  internalOrderForOwnerId: 9,
  amountTo: 30_000,
  amount: 34_935,
  rate: 1.1645,
  ...fields,
});

// Summed bids get a rate from their totals, 35,000 / 30,000, not from either bid. Counting the
// rejected bid would give 34,936.
it.each([
  ['as it was agreed', { offersDestined: [bid({})] }, [30_000, 34_935, 1.1645]],
  [
    'as the sum of its parts',
    { offersDestined: [bid({ amountTo: 10_000, amount: 11_000 }), bid({ amountTo: 20_000, amount: 24_000 })] },
    [30_000, 35_000, 35 / 30],
  ],
  [
    'that was sold by its own bid on another trade',
    { offersSourced: [{ internalOrderForBidderId: 9, amount: 30_000, amountTo: 36_000, rate: 0.8333333 }] },
    [30_000, 36_000, 1.2],
  ],
  [
    'without bids that fell through',
    { offersDestined: [bid({ state: 'rejected', amount: 1 }), bid({})] },
    [30_000, 34_935],
  ],
  [
    'with the amounts that are left',
    { exchangeLaterStatus: 'partial', pendingExchangeLaterAmountFrom: 10_000, pendingExchangeLaterAmountTo: 11_720 },
    [10_000, 11_720, 1.172],
  ],
  ['as it was posted', {}, [30_000, 35_160, 1.172]],
])('lists a trade %s', (_, fields, [from, to, rate = 1.1645]) => {
  const terms = listedTerms({ ...posted, ...fields } as Partial<Order>);
  // Inverting 0.8333333 gives about 1.20000005, so the rate can't be compared exactly.
  expect([terms.from, terms.to, terms.rate]).toEqual([from, to, expect.closeTo(rate, 6)]);
});
