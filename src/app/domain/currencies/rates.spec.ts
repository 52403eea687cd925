/*
 * Table tests for the charts and changes in `rates` and the inverses in `rate.text`.
 */
import { changeSinceStart, changeSinceYesterday, chartOf } from './rates';
import { rateFigure, rateInverter, reverseRate } from './rate.text';

it.each([
  // points, days shown, count, first and last label
  [200, 7, 7, '03-04', '03-10'],
  [5, 30, 5, '03-06', '03-10'],
  [200, 30, 30, '02-09', '03-10'],
])('with %s daily rates, a chart of %s days shows %s, from %s to %s', (count, days, shown, first, last) => {
  // Each rate equals its index, so ending in 199 of 200 proves that the latest were kept.
  const rates = Array.from({ length: count }, (_, index) => index);
  const { points, labels } = chartOf(rates, '2026-03-11T09:00:00.000Z', days);
  expect([points.length, labels.length, points.at(-1)]).toEqual([shown, shown, count - 1]);
  expect([labels[0], labels.at(-1)]).toEqual([first, last]);
  expect(chartOf(rates, '2026-03-11T09:00:00.000Z', days, true).labels.at(-1)).toBe(`2026-${last}`);
});

// From 1.25 to 1.3 is 0.05 / 1.25, or 4 %. A single rate has no previous day, hence "0 %", but is
// its own start, hence "0.00 %".
it.each([
  // rate, daily rates, since yesterday, since the start
  [1.3, [1.2, 1.25, 1.3], '4.00 %', '8.33 %', 1],
  [1.5, [2, 1.5], '25.00 %', '25.00 %', -1],
  [1.5, [1.5], '0 %', '0.00 %', 0],
  [1.5, undefined, '0 %', '0 %', 0],
])(
  'a rate of %s after %s has changed by %s since yesterday and by %s overall',
  (rate, data, day, overall, direction) => {
    const change = changeSinceYesterday({ rate, data });
    // The text has no sign, so the direction is checked separately.
    expect([change.text, Math.sign(change.diffPercentage)]).toEqual([day, direction]);
    expect(changeSinceStart({ rate, data }).text).toBe(overall);
  },
);

it.each([
  [0.00052, '1,923.08'],
  [0.00004875, '20,512.82'],
  [1.1735, '0.852152'],
])('inverts %s to %s', (rate, shown) => {
  expect(rateFigure(reverseRate(rate))).toBe(shown);
});

it('restores the typed rate when it is inverted back', () => {
  const invert = rateInverter();
  // Calculating the inverse of 0.105263 would give 9.50001, so 9.5 can only come from the
  // remembered rates.
  expect([invert(9.5), invert(0.105263), invert(9.5)]).toEqual([0.105263, 9.5, 0.105263]);
});
