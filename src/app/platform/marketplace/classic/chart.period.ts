import { type Moment, readDate } from '@app/core/format/read.date';

const DAY = 24 * 60 * 60 * 1000;

/** Their values are days. */
export const periods = [
  { name: '1 week', value: 7 },
  { name: '1 month', value: 30 },
  { name: '3 months', value: 90 },
  { name: '6 months', value: 180 },
];

/** The newest points with their days, as month and day. The last one is of the day before `lastDate`. */
export function chartOf(points: readonly number[], lastDate: Moment, days: number) {
  const end = readDate(lastDate).getTime();
  const dayOf = (index: number) => new Date(end - (points.length - index) * DAY).toISOString().slice(5, 10);
  return { points: points.slice(-days), labels: points.map((_, index) => dayOf(index)).slice(-days) };
}
