import type { CardLimit } from './corporate.card';

const periods = ['dailyLimit', 'weeklyLimit', 'monthlyLimit'] as const;
type Period = (typeof periods)[number];

/** How much a card can spend per day, week and month, in all channels together and in whole units. */
export function totalLimits(limits: readonly (CardLimit | null | undefined)[] = []): Record<Period, number> {
  const wholeOf = (limit: CardLimit | null | undefined, period: Period) => parseInt(`${limit?.[period]}`, 10) || 0;
  const sum = (period: Period) => limits.reduce((total, limit) => total + wholeOf(limit, period), 0);
  return Object.fromEntries(periods.map((period) => [period, sum(period)])) as Record<Period, number>;
}
