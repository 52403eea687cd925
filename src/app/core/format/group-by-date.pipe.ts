/*
 * Splits a list into labelled groups by the local day or month of one of its properties, and gives
 * `null` for an empty or missing list.
 */
import { Pipe, PipeTransform } from '@angular/core';
import { format, isSameDay, isSameMonth, isValid, subDays } from 'date-fns';

import { readDate } from './read.date';
import { today } from '@brio/now';

export interface DateGroup<T> {
  date: string;
  elements: T[];
}

/** Groups a dated list into "Today", "Yesterday" (if it's in this month) and months. */
@Pipe({ name: 'groupByDate' })
export class GroupByDatePipe implements PipeTransform {
  transform<T extends object>(collection: readonly T[] | null | undefined, property: keyof T): DateGroup<T>[] | null {
    if (!collection?.length) return null;
    // Groups appear in the order in which their labels first occur, and nothing is sorted, so the
    // list should arrive in the order to be shown.
    const groups = Map.groupBy(collection, (record) => labelOf(readDate(record[property] as string)));
    return [...groups].map(([date, elements]) => ({ date, elements }));
  }
}

function labelOf(date: Date): string {
  if (!isValid(date)) return '-';
  if (isSameDay(date, today())) return 'Today';
  return isSameDay(date, subDays(today(), 1)) && isSameMonth(date, today()) ? 'Yesterday' : format(date, 'MMMM yyyy');
}
