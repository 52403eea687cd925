import { startOfDay, subDays } from 'date-fns';

import { readDate } from '@app/core/format/read.date';
import { now } from '@brio/now';

/** A day, and its number of transactions in `createdAt`. */
export interface TradeDay {
  createdDate: string;
  createdAt: number;
}

const periods = { 'Last 3 days': 3, 'One Week': 7, 'Two Week': 14, 'Three Week': 21, 'One Month': 30 };

/** Counts the transactions in each period up to now. Longer periods include the shorter ones. */
export function tradesSoFar(days: readonly TradeDay[], end = new Date(now())): Record<string, number> {
  const countWhere = (isInPeriod: (date: Date) => boolean) =>
    days
      .filter(({ createdDate }) => isInPeriod(readDate(createdDate)))
      .reduce((sum, { createdAt }) => sum + Number(createdAt), 0);
  return {
    Today: countWhere((date) => date >= startOfDay(end)),
    ...Object.fromEntries(
      Object.entries(periods).map(([name, length]) => [name, countWhere((date) => date > subDays(end, length))]),
    ),
  };
}
