import { addDays, endOfDay, endOfMonth, isValid, startOfDay, startOfMonth } from 'date-fns';
import { millisecondsInDay } from 'date-fns/constants';

import { type Moment, readDate } from './read.date';
import { Utils } from '@app/core/helpers/utils';
import { now, today } from '@brio/now';

/** How far to move a date. Missing and zero fields change nothing. */
export interface CalendarAmount {
  milliSeconds?: number;
  seconds?: number;
  minutes?: number;
  hours?: number;
  days?: number;
  months?: number;
  years?: number;
}

const dateFields = {
  milliSeconds: 'Milliseconds',
  seconds: 'Seconds',
  minutes: 'Minutes',
  hours: 'Hours',
  days: 'Date',
  months: 'Month',
  years: 'FullYear',
} as const;

const unitLengths = {
  years: 12 * 30.44 * millisecondsInDay,
  months: 30.44 * millisecondsInDay,
  days: millisecondsInDay,
  hours: 60 * 60 * 1000,
  minutes: 60 * 1000,
  seconds: 1000,
};
type Unit = keyof typeof unitLengths;

/** A date range as the time span of a request, in the user's time zone, including the whole last day. */
export function spanOf({ from, to }: { from: Date | null; to: Date | null }): { dateFrom?: number; dateTo?: number } {
  return {
    ...(from && { dateFrom: startOfDay(from).getTime() }),
    ...(to && { dateTo: endOfDay(to).getTime() }),
  };
}

/** The end of today, for lists that reach up to now, so that later entries of today are included. Call it for each request. */
export function endOfToday(): number {
  return endOfDay(today()).getTime();
}

/** Dates in local time, unless an operation mentions UTC. */
export class DateUtils {
  static getStartDate(date: Moment): Date {
    return startOfMonth(readDate(date));
  }

  static getEndDate(date: Moment): Date {
    return endOfMonth(readDate(date));
  }

  static getMonthName(date: Moment): string {
    return Utils.getMonth(readDate(date).getMonth());
  }

  /** "5th March 2024". A date stored as midnight UTC keeps its day, unless `removeOffset` is off. */
  static getFormatedDate(date: Moment, removeOffset = true): string {
    const localDate = readDate(date);
    if (!isValid(localDate)) return '-';
    const moment = new Date(date!);
    const [day, month, year] = removeOffset
      ? [moment.getUTCDate(), moment.getUTCMonth(), moment.getUTCFullYear()]
      : [localDate.getDate(), localDate.getMonth(), localDate.getFullYear()];
    return `${Utils.getOrdinalNumeral(day)} ${Utils.getMonth(month)} ${year}`;
  }

  static getDayOfMonthSuffix(day: number): string {
    return Utils.getOrdinalNumeral(day).slice(-2);
  }

  /** A day that the target month lacks rolls over: one month after 31 January is 2 or 3 March. */
  static plus(amount: CalendarAmount, start: Moment = new Date(now())): Date {
    return shiftDate(start, amount, 1);
  }

  static minus(amount: CalendarAmount, start: Moment = new Date(now())): Date {
    return shiftDate(start, amount, -1);
  }

  /** The whole span in each of the units, rounded down. */
  static getDateDifference<U extends Unit = Unit>(
    start: Moment,
    end: Moment,
    units = Object.keys(unitLengths) as U[],
  ): Record<U, number> {
    const span = readDate(end).getTime() - readDate(start).getTime() || 0;
    return Object.fromEntries(units.map((unit) => [unit, Math.floor(span / unitLengths[unit])])) as Record<U, number>;
  }

  static setDateToMidnight(date: Moment = new Date(now())): Date {
    return startOfDay(readDate(date));
  }

  /** The picked day, or the one after it, as midnight UTC; empty if there is no valid date. */
  static convertToUTCISO(date: Moment, increaseDay = false): string {
    const day = addDays(readDate(date), increaseDay ? 1 : 0);
    return isValid(day) ? `${Utils.formatDateToYYYYMMDD(day)}T00:00:00.000Z` : '';
  }
}

function shiftDate(start: Moment, amount: CalendarAmount, direction: 1 | -1): Date {
  const date = readDate(start);
  for (const [unit, field] of Object.entries(dateFields) as [keyof CalendarAmount, 'Date'][]) {
    const count = amount[unit];
    if (count) date[`set${field}`](date[`get${field}`]() + direction * count);
  }
  return date;
}
