import { OverageFeeTypes } from '../models/lumra.subscriptions';

/** The transactions that a subscription plan includes. */
interface Plan {
  lumralocalAllowance?: number | null;
  lumrainternationalAllowance?: number | null;
}

/** What has been used of them. Usages that the system added lower the total. */
interface Usage {
  lumralocalUsages?: number | null;
  lumrainternationalUsages?: number | null;
  lumralocalSystemAddedUsages?: number | null;
  lumrainternationalSystemAddedUsages?: number | null;
}

/** What the back end answers when a payment claims one of them. */
interface UsageClaim {
  plan?: Plan | null;
  usage?: { allowances?: Usage | null } | null;
}

/** Never below 0, and 0 when either figure is missing. */
const difference = (whole?: number | null, part?: number | null) => Math.max(0, (whole ?? NaN) - (part ?? NaN) || 0);

export const PricingUtils = {
  totalLocalAllowances: (plan?: Plan | null, usage?: Usage | null) =>
    difference(plan?.lumralocalAllowance, usage?.lumralocalSystemAddedUsages),

  totalInternationalAllowances: (plan?: Plan | null, usage?: Usage | null) =>
    difference(plan?.lumrainternationalAllowance, usage?.lumrainternationalSystemAddedUsages),

  remainingLocalAllowances: (plan?: Plan | null, usage?: Usage | null) =>
    difference(PricingUtils.totalLocalAllowances(plan, usage), usage?.lumralocalUsages),

  remainingInternationalAllowances: (plan?: Plan | null, usage?: Usage | null) =>
    difference(PricingUtils.totalInternationalAllowances(plan, usage), usage?.lumrainternationalUsages),

  /** Whether the plan still covers a payment with this kind of overage fee. */
  isAllowanceLeft(feeType?: string | null, claim?: UsageClaim | null): boolean {
    const type = feeType?.toUpperCase();
    const { plan, usage } = claim ?? {};
    if (type === OverageFeeTypes.LOCAL) return PricingUtils.remainingLocalAllowances(plan, usage?.allowances) > 0;
    if (type === OverageFeeTypes.INTERNATIONAL)
      return PricingUtils.remainingInternationalAllowances(plan, usage?.allowances) > 0;
    return false;
  },
};
