import type { PricingPlan } from '@app/domain/subscriptions/pricing.service';

/** Whether the plan was made for a single company. */
export function isCustomPlan(plan: Pick<PricingPlan, 'companyId'> | undefined): boolean {
  return !!`${plan?.companyId ?? ''}`.trim();
}

const byName = (one: PricingPlan, other: PricingPlan) => Number(one.name > other.name) - Number(one.name < other.name);
const byPrice = (one: PricingPlan, other: PricingPlan) =>
  Number(one.price.amount) - Number(other.price.amount) || byName(one, other);

/** Returns standard plans by price, then custom ones by name. With `hideDefaultPlans`, all are sorted by name. */
export function getSortedPlanList(plans: readonly PricingPlan[], hideDefaultPlans = false): PricingPlan[] {
  if (hideDefaultPlans) return plans.toSorted(byName);
  const standard = plans.filter((plan) => !isCustomPlan(plan));
  return [...standard.toSorted(byPrice), ...plans.filter(isCustomPlan).toSorted(byName)];
}
