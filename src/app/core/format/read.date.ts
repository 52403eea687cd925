/** A moment as stored in records, including timestamps and texts. */
export type Moment = Date | number | string | null | undefined;

/** Parses a moment; returns an invalid date if that fails. A day without a time is that day in every time zone. */
export function readDate(value: Moment): Date {
  const isDateOnly = typeof value === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(value);
  return new Date(isDateOnly ? `${value}T00:00` : (value ?? NaN));
}

/** The local date of a day that is stored alone or as midnight UTC; `null` if there is none. */
export function dayOf(value: Moment): Date | null {
  const day = readDate(typeof value === 'string' ? value.replace(/T00:00:00(\.0+)?(Z|\+00:00)$/, '') : value);
  return Number.isNaN(day.getTime()) ? null : day;
}
