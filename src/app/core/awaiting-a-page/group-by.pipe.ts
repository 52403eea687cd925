import { Pipe, PipeTransform } from '@angular/core';

/** Groups records by the text of one field: whole numbers first, in ascending order, then the rest in order of appearance. */
@Pipe({ name: 'groupBy' })
export class GroupByPipe implements PipeTransform {
  transform<T extends object>(collection: readonly T[] | null | undefined, property: keyof T) {
    if (!collection) return undefined;
    const groups = Object.groupBy(collection, (record) => `${record[property] ?? ''}`);
    return Object.entries(groups).map(([key, value]) => ({ key, value: value! }));
  }
}
