import type { PricingPlan } from '@app/domain/subscriptions/pricing.service';
import { addPlanSchemaValidator, buildValues, fieldsOf, priceOf } from './plan.form';
import { getSortedPlanList } from './plan.order';

const plan = (name: string, amount: number, companyId?: string): PricingPlan => ({
  id: name,
  name,
  price: { amount, currency: 'NGN' },
  companyId,
});

describe('pricing plans', () => {
  it('stand by price, those of companies after them by name', () => {
    const plans = [plan('zinc', 1, '7'), plan('B', 50), plan('C', 0), plan('A', 50, ' '), plan('Zeta', 9, '8')];
    const names = (list: PricingPlan[]) => list.map(({ name }) => name).join(' ');
    expect(names(getSortedPlanList(plans))).toBe('C A B Zeta zinc');
    expect(names(getSortedPlanList(plans, true))).toBe('A B C Zeta zinc');
  });

  it('keep a stored 0 and their own currency', () => {
    const held = { ...plan('Own', 45_000, '7'), marginDiscountPercent: 0, overageLocalTransactionFee: 0 };
    const form = buildValues(held);
    expect([form.marginDiscountPercent, form.overageLocalTransactionFee, form.lumralocalAllowance]).toEqual([
      '0',
      '0',
      '',
    ]);
    expect(priceOf(form, held.price.currency)).toEqual(held.price);
  });

  it('send only what can change of a standard plan', () => {
    expect(Object.keys(fieldsOf(buildValues(plan('Grow', 49)), false)).toSorted()).toEqual([
      'description',
      'exoticForexSpreadRate',
      'forexSpreadRate',
      'marketplaceSellerFee',
      'name',
      'rateLimit',
      'taxRate',
    ]);
  });

  it('are refused with a number missing or below 0', () => {
    const { success, error } = addPlanSchemaValidator.safeParse({ ...buildValues(), name: 'New', price: '-3' });
    expect(success).toBe(false);
    expect(error!.issues.map(({ path }) => path[0])).toEqual(expect.arrayContaining(['price', 'rateLimit']));
  });
});
