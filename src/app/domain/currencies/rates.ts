import { type Moment, readDate } from '@app/core/format/read.date';
import type { CurrencyTrend } from './currency.trends.service';
import { now } from '@brio/now';

const DAY = 24 * 60 * 60 * 1000;

/** The newest points with their days, as month and day, or with the year. The last one is of the day before `lastDate`. */
export function chartOf(points: readonly number[], lastDate: Moment, days: number, withYear = false) {
  const end = readDate(lastDate).getTime() || now();
  const dayOf = (index: number) => new Date(end - (points.length - index) * DAY).toISOString();
  const labels = points.map((_, index) => dayOf(index).slice(withYear ? 0 : 5, 10));
  return { points: points.slice(-days), labels: labels.slice(-days) };
}

export interface RateChange {
  /** Signed. */
  diffPercentage: number;
  /** Unsigned: "0.42 %". */
  text: string;
}

type Moved = Pick<CurrencyTrend, 'rate'> & Partial<CurrencyTrend>;

/** How the rate has moved since the day before. */
export function changeSinceYesterday({ rate, data }: Moved): RateChange {
  return change(rate, data?.at(-2));
}

/** How the rate has moved since the first day that is known. */
export function changeSinceStart({ rate, data }: Moved): RateChange {
  return change(rate, data?.[0]);
}

function change(rate: number, previous?: number): RateChange {
  if (!previous) return { diffPercentage: 0, text: '0 %' };
  const diffPercentage = ((rate - previous) / previous) * 100;
  return { diffPercentage, text: `${Math.abs(diffPercentage).toFixed(2)} %` };
}
