/*
 * Shows a moment as the text of `Date.toString`, in local time with offset and zone name, or "-"
 * if it can't be read.
 */
import { Pipe, PipeTransform } from '@angular/core';
import { isValid } from 'date-fns';

import { type Moment, readDate } from './read.date';

/** "Tue Mar 05 2024 14:03:09 GMT+0100 (British Summer Time)" */
@Pipe({ name: 'formatDateTimeZone' })
export class FormatDateTimeZone implements PipeTransform {
  transform(value: Moment, _fallback?: unknown): string {
    const date = readDate(value);
    return isValid(date) ? date.toString() : '-';
  }
}
