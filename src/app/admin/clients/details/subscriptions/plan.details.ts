/*
 * Works out the texts and figures that describe a client's plan and its use in each month.
 * `planDetails` walks the keys of `StaticDetails` and leaves each value to `valueOf`, while
 * `getAllowanceValue` answers for one month and one type of payment. Both give `--` where a figure
 * can't be stated, for instance when the month's allowance was larger than the plan's.
 */
import { StaticDetails } from '@app/domain/subscriptions/lumra.subscriptions';
import type { MonthlyAllowances, PricingPlan } from '@app/domain/subscriptions/pricing.service';
import { PricingUtils } from '@app/domain/subscriptions/pricing.utils';
import type { SubscriptionItem } from '@app/domain/subscriptions/subscriptions.feature';
import { today } from '@brio/now';

type Key = keyof typeof StaticDetails;
const keys = (Object.keys(StaticDetails) as Key[]).filter((key) => !key.startsWith('reserved'));
const NONE = '--';

/** The subscription and the usage counters of the current month. */
export interface PlanMonth {
  subscription?: SubscriptionItem;
  counters?: MonthlyAllowances['allowances'];
}

export interface PlanDetail {
  label: string;
  value: string;
}

/** Lists the details of a plan. Remaining payments are included for the current plan only. */
export function planDetails(plan: PricingPlan, month: PlanMonth, isCurrent = false): PlanDetail[] {
  // The order of the details is that of `StaticDetails`. A colon at the end of a label is cut off,
  // with the spaces around it.
  return keys
    .filter((key) => isCurrent || !key.startsWith('remaining'))
    .map((key) => ({ label: StaticDetails[key].replace(/\s*:\s*$/, ''), value: valueOf(plan, key, month) }));
}

function valueOf(plan: PricingPlan, key: Key, { subscription, counters }: PlanMonth): string {
  const planValue = (plan as unknown as Record<string, unknown>)[key];
  // A plan value of 0 is shown as such; only null and undefined go on to the computed figures.
  if (planValue !== undefined && planValue !== null) {
    const currency = plan.overageTransactionFeeCurrency;
    return key.endsWith('Fee') ? (currency ? `${planValue} ${currency}` : '') : `${planValue}`;
  }
  // `^` binds to `remaining` alone, so `Prorated` matches anywhere in the key.
  if (!/^remaining|Prorated/.test(key)) return NONE;
  if (!subscription) return NONE;
  if (subscription.status === 'incomplete') return 'Processing';
  // A missing number becomes NaN, which makes the comparison false. With 60 against 60 the plan
  // covers the month, with 20 against 30 it doesn't.
  const covers = (name: 'lumralocalAllowance' | 'lumrainternationalAllowance') =>
    (plan[name] ?? NaN) >= (counters?.[name] ?? NaN);
  const { totalLocalAllowances, totalInternationalAllowances } = PricingUtils;
  const { remainingLocalAllowances, remainingInternationalAllowances } = PricingUtils;
  if (key === 'lumralocalProratedAllowance') return `${totalLocalAllowances(plan, counters)}`;
  if (key === 'lumrainternationalProratedAllowance') return `${totalInternationalAllowances(plan, counters)}`;
  if (key === 'remainingLocalCredits')
    return covers('lumralocalAllowance') ? `${remainingLocalAllowances(plan, counters)}` : NONE;
  // Whatever key is left ends up here, so a further computed key needs its own branch above.
  return covers('lumrainternationalAllowance') ? `${remainingInternationalAllowances(plan, counters)}` : NONE;
}

export interface UsageMonth {
  month: number;
  year: number;
}

/** The last twelve months, oldest first, including the current one. */
export function getUsageMonths(day = today()): UsageMonth[] {
  return Array.from({ length: 12 }, (_, index) => {
    // Negative months roll back a year: for March 2024 the first is 2 - 11 = -9, which is April
    // 2023. Day 1 exists in every month, so none is skipped.
    const date = new Date(day.getFullYear(), day.getMonth() - 11 + index, 1);
    return { month: date.getMonth(), year: date.getFullYear() };
  });
}

/** Every month is measured against the current plan. Months before its subscription started have no value. */
export function getAllowanceValue(
  { month, year }: UsageMonth,
  type: 'local' | 'international',
  mode: 'allowance' | 'usage',
  {
    plan,
    subscription,
    records,
  }: { plan?: PricingPlan; subscription?: SubscriptionItem; records: MonthlyAllowances[] },
): number | string {
  // The last second of the month in local time. A subscription that starts during the month
  // therefore still counts.
  const end = new Date(year, month + 1, 1).getTime() - 1000;
  const counters = records.find((record) => Number(record.month) === month && Number(record.year) === year)?.allowances;
  if (!subscription || end < Date.parse(subscription.startedAt) || !plan || !counters) return NONE;
  const allowanceKey = `lumra${type}Allowance` as const;
  // Written as a negation so that NaN also leads to `--`; a plain `<` would let missing numbers
  // through.
  if (!((plan[allowanceKey] ?? NaN) >= (counters[allowanceKey] ?? NaN))) return NONE;
  // `??` keeps a usage of 0 as a figure.
  if (mode === 'usage') return counters[`lumra${type}Usages`] ?? NONE;
  return type === 'local'
    ? PricingUtils.totalLocalAllowances(plan, counters)
    : PricingUtils.totalInternationalAllowances(plan, counters);
}

/** Formats an amount in millions, rounding halves away from zero. */
export function formatAmount(amount: number): string {
  // `Math.round` alone would turn -2.5 into -2; rounding the absolute value gives -3.
  return `${Math.sign(amount) * Math.round(Math.abs(amount) / 1_000_000)}`;
}
