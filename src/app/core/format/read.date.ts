/** A moment as records hold it: milliseconds and texts included. */
export type Moment = Date | number | string | null | undefined;

/** The moment that a value stands for, else an invalid date. A day without a time is that day in every zone. */
export function readDate(value: Moment): Date {
  const isDayAlone = typeof value === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(value);
  return new Date(isDayAlone ? `${value}T00:00` : (value ?? NaN));
}

/** A day that is stored alone or as midnight UTC, as that day here; none where there is no date. */
export function dayOf(value: Moment): Date | null {
  const day = readDate(typeof value === 'string' ? value.replace(/T00:00:00(\.0+)?(Z|\+00:00)$/, '') : value);
  return Number.isNaN(day.getTime()) ? null : day;
}
