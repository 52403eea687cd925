/*
 * Reads and writes day-first dates for Material's date picker. `parse` returns `null` for empty
 * text and an invalid date for unreadable text, so that callers can tell the two apart.
 */
import { formatDate } from '@angular/common';
import { Provider, inject } from '@angular/core';
import { DateAdapter, MAT_DATE_FORMATS, MatDateFormats, NativeDateAdapter } from '@angular/material/core';

/**
 * The year has four digits and no leading zero, as `new Date` would take 0 to 99 for 1900 to 1999.
 */
const typedDate = /^(\d{1,2})[\s/.-]+(\d{1,2}|[a-z]{3,})[\s/.,-]+([1-9]\d{3})$/i;

/** Dates with the day first, as typed ("5/3/2026", "5 March 2026") and as shown ("05 Mar 2026"). Weeks start on Monday. */
export class BrioDateAdapter extends NativeDateAdapter {
  override parse(text: unknown): Date | null {
    if (!text) return null;
    const [, day, month, year] = typedDate.exec(String(text).trim()) ?? [];
    const monthIndex = isNaN(+month) ? this.monthIndexOf(month) : +month - 1;
    const date = new Date(+year, monthIndex, +day);
    // `new Date` rolls over: 31/2/2026 becomes 3 March, whose month index 2 isn't the typed 1, so
    // the result is invalid. Text that doesn't match gives `NaN`, which fails the comparison too.
    return date.getMonth() === monthIndex && date.getDate() === +day ? date : this.invalid();
  }

  override format(date: Date, format: object | string): string {
    return typeof format === 'string' ? formatDate(date, format, 'en-US') : super.format(date, format);
  }

  override getFirstDayOfWeek(): number {
    return 1;
  }

  override getDayOfWeekNames(style: 'long' | 'short' | 'narrow'): string[] {
    const names = super.getDayOfWeekNames(style === 'narrow' ? 'short' : style);
    // Two letters tell Tuesday from Thursday.
    return style === 'narrow' ? names.map((name) => name.slice(0, 2)) : names;
  }

  private monthIndexOf(name = ''): number {
    const start = name.toLowerCase();
    // A prefix is enough: "mar" gives 2. An unknown or empty name gives -1, which no date's month
    // equals, so `parse` rejects it.
    return this.getMonthNames('long').findIndex((month) => start && month.toLowerCase().startsWith(start));
  }
}

const brioDateFormats: MatDateFormats = {
  parse: { dateInput: null },
  display: {
    dateInput: 'dd MMM yyyy',
    monthYearLabel: 'MMMM yyyy',
    dateA11yLabel: 'd MMMM yyyy',
    monthYearA11yLabel: 'MMMM yyyy',
  },
};

/** The application's date adapter and formats, or the kit's if it provides none. */
export const dateProviders: Provider[] = [
  {
    provide: DateAdapter,
    // Without `skipSelf`, the factory would ask for the very provider it is creating.
    useFactory: () => inject(DateAdapter, { skipSelf: true, optional: true }) ?? new BrioDateAdapter(),
  },
  {
    provide: MAT_DATE_FORMATS,
    useFactory: () => inject(MAT_DATE_FORMATS, { skipSelf: true, optional: true }) ?? brioDateFormats,
  },
];
