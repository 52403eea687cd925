import { OverageFeeTypes, PlanTypes } from './lumra.subscriptions';
import type { PlanAllowances, PlanUsages, UsageClaim } from '@app/domain/wallets/wallet';

/** Never negative, and 0 if either figure is missing. `null` means that nothing was counted yet. */
const difference = (whole?: number | null, part?: number | null) => Math.max(0, Number(whole) - Number(part) || 0);

/** The name that clients see for the fee on payments that their plan doesn't cover. */
export const PLAN_FEE = 'Fee above your plan';

export const PricingUtils = {
  totalLocalAllowances: (plan?: PlanAllowances | null, usage?: PlanUsages | null) =>
    difference(plan?.lumralocalAllowance, usage?.lumralocalSystemAddedUsages),

  totalInternationalAllowances: (plan?: PlanAllowances | null, usage?: PlanUsages | null) =>
    difference(plan?.lumrainternationalAllowance, usage?.lumrainternationalSystemAddedUsages),

  remainingLocalAllowances: (plan?: PlanAllowances | null, usage?: PlanUsages | null) =>
    difference(PricingUtils.totalLocalAllowances(plan, usage), usage?.lumralocalUsages),

  remainingInternationalAllowances: (plan?: PlanAllowances | null, usage?: PlanUsages | null) =>
    difference(PricingUtils.totalInternationalAllowances(plan, usage), usage?.lumrainternationalUsages),

  /** Whether the plan still covers a payment with this type of overage fee. */
  isAllowanceLeft(feeType?: string | null, claim?: UsageClaim | null): boolean {
    const type = feeType?.toUpperCase();
    const { plan, usage } = claim ?? {};
    if (type === OverageFeeTypes.LOCAL) return PricingUtils.remainingLocalAllowances(plan, usage?.allowances) > 0;
    if (type === OverageFeeTypes.INTERNATIONAL)
      return PricingUtils.remainingInternationalAllowances(plan, usage?.allowances) > 0;
    return false;
  },

  /** Whether the overage fee leaves the wallet with the payment. On other plans, it's billed later. */
  isFeeDueNow: (claim?: UsageClaim | null): boolean => claim?.planType === PlanTypes.PREPAID,
};
