/*
 * Checks that `chartOf` keeps the newest points with one label each, also when there are fewer
 * rates than days.
 */
import { chartOf } from './chart.period';

it.each([
  // points, days shown, count, first and last label
  [200, 7, 7, '03-04', '03-10'],
  [5, 30, 5, '03-06', '03-10'],
  [200, 30, 30, '02-09', '03-10'],
])('of %s daily rates, %s days show %s, from %s to %s', (count, days, shown, first, last) => {
  // Each rate equals its index, so a last point of `count - 1` shows that the newest end was kept.
  const rates = Array.from({ length: count }, (_, index) => index);
  const { points, labels } = chartOf(rates, '2026-03-11T09:00:00.000Z', days);
  expect([points.length, labels.length, points.at(-1)]).toEqual([shown, shown, count - 1]);
  expect([labels[0], labels.at(-1)]).toEqual([first, last]);
});
