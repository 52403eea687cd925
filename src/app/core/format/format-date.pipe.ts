import { formatDate } from '@angular/common';
import { Pipe, PipeTransform } from '@angular/core';
import { isValid } from 'date-fns';

import { type Moment, dayOf, readDate } from './read.date';

/** "05 Mar 2024" */
@Pipe({ name: 'formatDate' })
export class FormatDatePipe implements PipeTransform {
  transform(value: Moment, _fallback?: unknown): string {
    const date = readDate(value);
    return isValid(date) ? formatDate(date, 'dd MMM y', 'en-US') : '-';
  }
}

/** Like `formatDate`, for calendar days, which are the same in every time zone. */
@Pipe({ name: 'formatDay' })
export class FormatDayPipe extends FormatDatePipe implements PipeTransform {
  override transform(value: Moment): string {
    return super.transform(dayOf(value));
  }
}
