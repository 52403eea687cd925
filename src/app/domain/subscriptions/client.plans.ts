import type { PlanUsages } from '@app/domain/wallets/wallet';
import type { MonthlyAllowances, PricingPlan } from './pricing.service';
import type { ClientPlan } from './subscriptions.feature';

const STANDARD_PLANS = 3;

/** "£", "$" or, for a currency without a symbol, its code. */
function symbolOf(currency: string): string {
  try {
    const parts = new Intl.NumberFormat('en', { style: 'currency', currency }).formatToParts(0);
    return parts.find(({ type }) => type === 'currency')?.value ?? currency;
  } catch {
    return currency;
  }
}

export const withSymbol = (plan: PricingPlan): ClientPlan => ({
  ...plan,
  price: { ...plan.price, symbol: symbolOf(plan.price.currency) },
});

/** The plans that a company can choose from: the cheapest standard plans, then its own. */
export function offeredPlans(
  plans: PricingPlan[],
  companyId: string,
): { plans: ClientPlan[]; customPlan: ClientPlan | undefined } {
  const byPrice = plans.map(withSymbol).sort((a, b) => a.price.amount - b.price.amount);
  const standard = byPrice.filter((plan) => !plan.companyId).slice(0, STANDARD_PLANS);
  const customPlan = byPrice.find((plan) => `${plan.companyId}` === companyId && plan.isActive);
  return { plans: customPlan ? [...standard, customPlan] : standard, customPlan };
}

/** The usage in the latest month on record. */
export function latestAllowances(months: MonthlyAllowances[]): PlanUsages | undefined {
  return months.toSorted((a, b) => b.year - a.year || b.month - a.month)[0]?.allowances;
}
