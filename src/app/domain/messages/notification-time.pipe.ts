import { formatDate } from '@angular/common';
import { Pipe, PipeTransform } from '@angular/core';
import { isSameDay, isValid } from 'date-fns';

import { type Moment, readDate } from '@app/core/format/read.date';
import { today } from '@brio/now';

/** Formats a time as "09:05 AM" if it's today, or else as "MAR 05 2024 03:45 PM". */
@Pipe({ name: 'notificationTime' })
export class NotificationTime implements PipeTransform {
  transform(value: Moment): string {
    const date = readDate(value);
    if (!isValid(date)) return '-';
    return formatDate(date, isSameDay(date, today()) ? 'hh:mm aaa' : 'MMM dd yyyy hh:mm aaa', 'en-US').toUpperCase();
  }
}
