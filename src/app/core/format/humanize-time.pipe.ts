import { Pipe, PipeTransform } from '@angular/core';
import { formatDistanceStrict, isValid } from 'date-fns';

import { type Moment, readDate } from './read.date';
import { now } from '@brio/now';

/** The time between a moment and now in its largest unit: "3 days". */
@Pipe({ name: 'humanTime' })
export class HumanizeTimePipe implements PipeTransform {
  transform<T = undefined>(value: Moment, fallback?: T): string | T | undefined {
    const date = readDate(value);
    return isValid(date) ? formatDistanceStrict(date, new Date(now())) : fallback;
  }
}
