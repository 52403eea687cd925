/*
 * Checks the plan figures, the range of usage months and the rounding of volumes against one
 * shared set of sample data. The samples are chosen so that local payments fit the plan while
 * international ones don't.
 */
import type { PricingPlan } from '@app/domain/subscriptions/pricing.service';
import { formatAmount, getAllowanceValue, getUsageMonths, planDetails } from './plan.details';

const plan: PricingPlan = {
  id: 'grow',
  name: 'Grow',
  price: { amount: 49, currency: 'USD' },
  lumralocalAllowance: 60,
  lumrainternationalAllowance: 20,
  marginDiscountPercent: 5,
  overageLocalTransactionFee: 0.5,
  overageInternationalTransactionFee: 4,
  overageTransactionFeeCurrency: 'USD',
};
/**
 * Local: 60 less 10 added by the system leaves 50, and less 14 used leaves 36. International: the
 * month's 30 exceeds the plan's 20, so nothing is shown as remaining.
 */
const counters = {
  lumralocalAllowance: 60,
  lumrainternationalAllowance: 30,
  lumralocalUsages: 14,
  lumrainternationalUsages: 5,
  lumralocalSystemAddedUsages: 10,
  lumrainternationalSystemAddedUsages: 0,
};
const subscription = { id: 's', startedAt: '2023-06-15T00:00:00Z', status: 'active' };
const valuesOf = (...parameters: Parameters<typeof planDetails>) =>
  planDetails(...parameters).map(({ value }) => value);

describe('a client’s plan', () => {
  it('shows remaining payments for the current plan only, and none if the month had a larger allowance than the plan', () => {
    expect(valuesOf(plan, { subscription, counters }, true)).toEqual([
      '60',
      '20',
      '50',
      '20',
      '5',
      '0.5 USD',
      '4 USD',
      '36',
      '--',
    ]);
    // Two of the nine details are remaining payments, which leaves seven.
    expect(valuesOf(plan, { subscription, counters })).toHaveLength(7);
    const { overageTransactionFeeCurrency: _, ...unpriced } = plan;
    const incomplete = { ...subscription, status: 'incomplete' };
    // Without a currency both fees are empty, and an incomplete subscription has no computed
    // figures yet.
    expect(valuesOf(unpriced, { subscription: incomplete }, true)).toEqual([
      '60',
      '20',
      'Processing',
      'Processing',
      '5',
      '',
      '',
      'Processing',
      'Processing',
    ]);
  });

  it('shows usage for the twelve months up to the current one', () => {
    // Months count from 0, so this is 31 March. Keeping day 31 would push April over into May.
    const months = getUsageMonths(new Date(2024, 2, 31));
    expect([months[0], months.at(-1)]).toEqual([
      { month: 3, year: 2023 },
      { month: 2, year: 2024 },
    ]);
  });

  // May ends before the start on 15 June, June is partly covered, and July has no record.
  it.each([
    [{ month: 4, year: 2023 }, 'local', 'usage', '--'],
    [{ month: 5, year: 2023 }, 'local', 'usage', 14],
    [{ month: 5, year: 2023 }, 'local', 'allowance', 50],
    [{ month: 5, year: 2023 }, 'international', 'usage', '--'],
    [{ month: 6, year: 2023 }, 'local', 'usage', '--'],
  ] as const)('shows for %o, %s, %s: %s', (month, type, mode, expected) => {
    const records = [4, 5].map((month) => ({ month, year: 2023, allowances: counters }));
    expect(getAllowanceValue(month, type, mode, { plan, subscription, records })).toBe(expected);
  });

  it('shows volumes in millions', () => {
    expect([2_500_000, 1_499_999, 0].map(formatAmount)).toEqual(['3', '1', '0']);
  });
});
