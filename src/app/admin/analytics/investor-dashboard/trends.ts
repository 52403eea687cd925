import { Constants } from '@app/core/constants';
import { add, round } from '@app/core/format/amount';
import type { BrioSeries } from '@brio/chart.component';

/** A monthly figure, or a single event in that month. */
export interface MonthEntry {
  month: number;
  year: number;
  count?: number | string | null;
}

export interface SplitEntries {
  newUsers?: MonthEntry[];
  existingUsers?: MonthEntry[];
}

/** How the entries of a month become its figure. */
export type Aggregation = 'entries' | 'figures' | 'sums';

const keyOf = ({ month, year }: MonthEntry) => `${year}-${`${month}`.padStart(2, '0')}`;
const labelOf = (key: string) => `${Constants.MONTHS[Number(key.slice(-2)) - 1]} - ${key.slice(0, -3)}`;

function byMonth(entries: readonly MonthEntry[], aggregation: Aggregation): Map<string, number> {
  return new Map(
    [...Map.groupBy(entries, keyOf)].map(([key, monthEntries]) => {
      if (aggregation === 'entries') return [key, monthEntries.length];
      return [key, round(monthEntries.reduce((total, { count }) => add(total, count ?? 0), 0))];
    }),
  );
}

/**
 * Returns the labels and series of a trend. Months are in calendar order, unless one list has them all: then its order is kept.
 */
export function trendOf({ newUsers = [], existingUsers = [] }: SplitEntries, aggregation: Aggregation) {
  const lists = [newUsers, existingUsers].map((entries) => byMonth(entries, aggregation));
  const allMonths = [...new Set(lists.flatMap((list) => [...list.keys()]))];
  const completeList = lists.find(({ size }) => size === allMonths.length);
  const months = completeList ? [...completeList.keys()] : allMonths.toSorted();
  const series = lists.map((list, index): BrioSeries => ({
    name: index ? 'Existing Active Users' : 'New Active Users',
    values: list.size ? months.map((month) => list.get(month) ?? 0) : [],
  }));
  return { labels: months.map(labelOf), series };
}
