import { Pipe, PipeTransform } from '@angular/core';

/** Gathers records by the text of one field: whole numbers first in rising order, then as they come. */
@Pipe({ name: 'groupBy' })
export class GroupByPipe implements PipeTransform {
  transform<T extends object>(collection: readonly T[] | null | undefined, property: keyof T) {
    if (!collection) return undefined;
    const groups = Object.groupBy(collection, (record) => `${record[property] ?? ''}`);
    return Object.entries(groups).map(([key, value]) => ({ key, value: value! }));
  }
}
