import { PricingUtils } from './pricing.utils';

describe('allowances of a plan', () => {
  const plan = { lumralocalAllowance: 10, lumrainternationalAllowance: 4 };
  const usage = (lumralocalUsages?: number | null) => ({ lumralocalUsages, lumralocalSystemAddedUsages: 2 });

  it.each([
    [9, false],
    [7, true],
    [null, true],
    [undefined, false],
  ])('with %s of 8 local transactions used, have some left: %s', (used, expected) => {
    expect(PricingUtils.totalLocalAllowances(plan, usage(used))).toBe(8);
    expect(PricingUtils.isAllowanceLeft('local', { plan, usage: { allowances: usage(used) } })).toBe(expected);
  });

  it('have nothing left without a usage record', () => {
    expect(PricingUtils.remainingInternationalAllowances(plan, undefined)).toBe(0);
    expect(PricingUtils.isAllowanceLeft('INTERNATIONAL', { plan })).toBe(false);
  });
});
