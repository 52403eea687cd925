/*
 * Checks the pure functions behind the plan forms and the plan order: sorting, reading stored
 * values, validation and the choice of fields to send. No component or store is needed.
 */
import type { PricingPlan } from '@app/domain/subscriptions/pricing.service';
import { addPlanSchemaValidator, buildValues, fieldsOf, priceOf, updatePlanSchemaValidator } from './plan.form';
import { getSortedPlanList } from './plan.order';

/**
 * Builds a minimal plan without any of the optional numbers, so each test adds just the ones it's
 * about.
 */
const plan = (name: string, amount: number, companyId?: string): PricingPlan => ({
  id: name,
  name,
  price: { amount, currency: 'NGN' },
  companyId,
});

describe('pricing plans', () => {
  it('are sorted by price, followed by company plans by name', () => {
    // A and B tie at 50, so their names decide. A's company is a single space, which is trimmed
    // and makes it a standard plan. Zeta precedes zinc in spite of its higher price, as company
    // plans ignore the price.
    const plans = [plan('zinc', 1, '7'), plan('B', 50), plan('C', 0), plan('A', 50, ' '), plan('Zeta', 9, '8')];
    const names = (list: PricingPlan[]) => list.map(({ name }) => name).join(' ');
    expect(names(getSortedPlanList(plans))).toBe('C A B Zeta zinc');
    expect(names(getSortedPlanList(plans, true))).toBe('A B C Zeta zinc');
  });

  it('keep a stored 0 and their own currency', () => {
    // The currency differs from the form's default one, so the test would notice if priceOf() fell
    // back to it.
    const stored = { ...plan('Own', 45_000, '7'), marginDiscountPercent: 0, overageLocalTransactionFee: 0 };
    const form = buildValues(stored);
    expect([form.marginDiscountPercent, form.overageLocalTransactionFee, form.lumralocalAllowance]).toEqual([
      0,
      0,
      null,
    ]);
    expect(priceOf(form, stored.price.currency)).toEqual(stored.price);
  });

  it("may keep missing values, but can't lose existing ones", () => {
    const stored = { ...plan('Grow', 49), rateLimit: 5 };
    const form = buildValues(stored);
    const schema = updatePlanSchemaValidator(stored);
    expect(schema.safeParse(form).success).toBe(true);
    expect(fieldsOf(form, false)).toEqual({ name: 'Grow', description: '', taxRate: 0, rateLimit: 5 });
    // Null fails here because the stored plan has a rate limit. The missing spread rates passed
    // above, yet 101 exceeds their maximum of 100.
    expect(schema.safeParse({ ...form, rateLimit: null }).success).toBe(false);
    expect(schema.safeParse({ ...form, forexSpreadRate: 101 }).success).toBe(false);
  });

  it('send only what can be changed on a standard plan', () => {
    // The allowance of 5 must be left out although it has a value, while the zeros must be kept:
    // only null counts as empty.
    const stored = { ...plan('Grow', 49), lumralocalAllowance: 5, exoticForexSpreadRate: 1, forexSpreadRate: 0 };
    const form = buildValues({ ...stored, marketplaceSellerFee: 0, rateLimit: 0 });
    expect(Object.keys(fieldsOf(form, false)).toSorted()).toEqual([
      'description',
      'exoticForexSpreadRate',
      'forexSpreadRate',
      'marketplaceSellerFee',
      'name',
      'rateLimit',
      'taxRate',
    ]);
  });

  it('are rejected if a number is missing or below 0', () => {
    // An empty form leaves rateLimit null, and without a stored plan that isn't accepted.
    const { success, error } = addPlanSchemaValidator.safeParse({ ...buildValues(), name: 'New', price: -3 });
    expect(success).toBe(false);
    expect(error!.issues.map(({ path }) => path[0])).toEqual(expect.arrayContaining(['price', 'rateLimit']));
  });
});
