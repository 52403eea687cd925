import type { PricingPlan } from '@app/domain/subscriptions/pricing.service';

/** Whether the plan was made for a single company. */
export function isCustomPlan(plan: Pick<PricingPlan, 'companyId'> | undefined): boolean {
  return !!`${plan?.companyId ?? ''}`.trim();
}

const byName = (a: PricingPlan, b: PricingPlan) => Number(a.name > b.name) - Number(a.name < b.name);
const byPrice = (a: PricingPlan, b: PricingPlan) => Number(a.price.amount) - Number(b.price.amount) || byName(a, b);

/** Returns standard plans by price, then custom ones by name. With `hideDefaultPlans`, all are sorted by name. */
export function getSortedPlanList(plans: readonly PricingPlan[], hideDefaultPlans = false): PricingPlan[] {
  if (hideDefaultPlans) return plans.toSorted(byName);
  const standard = plans.filter((plan) => !isCustomPlan(plan));
  return [...standard.toSorted(byPrice), ...plans.filter(isCustomPlan).toSorted(byName)];
}
