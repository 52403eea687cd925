/*
 * Shows the local time of a moment on a twelve-hour clock, on request after its date.
 */
import { formatDate } from '@angular/common';
import { Pipe, PipeTransform } from '@angular/core';
import { isValid } from 'date-fns';

import { type Moment, readDate } from './read.date';

/** "02:05 PM", with `day` "05 Mar 2024, 02:05 PM" */
@Pipe({ name: 'formatTime' })
export class FormatTimePipe implements PipeTransform {
  transform(value: Moment, day?: 'day'): string {
    const date = readDate(value);
    // Without the day the text stays empty, so that a date shown beside it as "-" isn't followed
    // by a second dash.
    if (!isValid(date)) return day ? '-' : '';
    return formatDate(date, day ? 'dd MMM y, hh:mm a' : 'hh:mm a', 'en-US');
  }
}
