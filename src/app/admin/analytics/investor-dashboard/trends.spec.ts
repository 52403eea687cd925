/*
 * Checks trendOf with a table of cases: counting, month order, aligning two lists, and adding
 * amounts.
 */
import { type Aggregation, type MonthEntry, trendOf } from './trends';

/**
 * Makes one entry without a count for each month given, so a repeated month stands for several
 * events.
 */
const in2024 = (...months: number[]): MonthEntry[] => months.map((month) => ({ month, year: 2024 }));

describe('a trend for investors', () => {
  // The last column has the values of new users first, then of existing users; an empty list
  // expects an empty array. In the third case neither list has all three months, so the calendar
  // order applies and gaps become 0.
  it.each<[string, Aggregation, MonthEntry[], MonthEntry[], string[], number[][]]>([
    ['counts entries by month', 'entries', in2024(1, 1, 2), [], ['Jan - 2024', 'Feb - 2024'], [[2, 1], []]],
    [
      'keeps the order of a list that has all months',
      'entries',
      in2024(3, 1),
      [],
      ['Mar - 2024', 'Jan - 2024'],
      [[1, 1], []],
    ],
    [
      'puts each figure under its own month',
      'entries',
      in2024(1, 2),
      in2024(2, 3),
      ['Jan - 2024', 'Feb - 2024', 'Mar - 2024'],
      [
        [1, 1, 0],
        [0, 1, 1],
      ],
    ],
    [
      'adds amounts as decimals',
      'sums',
      [
        { month: 5, year: 2024, count: 10.25 },
        { month: 5, year: 2024, count: '5.5' },
        { month: 5, year: 2024, count: null },
      ],
      [],
      ['May - 2024'],
      [[15.75], []],
    ],
  ])('%s', (_, aggregation, newUsers, existingUsers, labels, values) => {
    const trend = trendOf({ newUsers, existingUsers }, aggregation);
    expect(trend.labels).toEqual(labels);
    expect(trend.series.map((series) => series.values)).toEqual(values);
  });
});
