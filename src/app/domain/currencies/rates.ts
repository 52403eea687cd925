import { type Moment, readDate } from '@app/core/format/read.date';
import type { CurrencyTrend } from './currency.trends.service';
import { now } from '@brio/now';

const DAY = 24 * 60 * 60 * 1000;

/**
 * Returns the latest points with their dates, as month and day or with the year. The last point is from the day before
 * `lastDate`.
 */
export function chartOf(points: readonly number[], lastDate: Moment, days: number, withYear = false) {
  const end = readDate(lastDate).getTime() || now();
  const dayOf = (index: number) => new Date(end - (points.length - index) * DAY).toISOString();
  const labels = points.map((_, index) => dayOf(index).slice(withYear ? 0 : 5, 10));
  return { points: points.slice(-days), labels: labels.slice(-days) };
}

export interface RateChange {
  /** Negative if the rate has fallen. */
  diffPercentage: number;
  /** Without a sign: "0.42 %". */
  text: string;
}

type RateHistory = Pick<CurrencyTrend, 'rate'> & Partial<CurrencyTrend>;

/** How much the rate has changed since the previous day. */
export function changeSinceYesterday({ rate, data }: RateHistory): RateChange {
  return change(rate, data?.at(-2));
}

/** How much the rate has changed since the first known day. */
export function changeSinceStart({ rate, data }: RateHistory): RateChange {
  return change(rate, data?.[0]);
}

function change(rate: number, previous?: number): RateChange {
  if (!previous) return { diffPercentage: 0, text: '0 %' };
  const diffPercentage = ((rate - previous) / previous) * 100;
  return { diffPercentage, text: `${Math.abs(diffPercentage).toFixed(2)} %` };
}
