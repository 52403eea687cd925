import { Pipe, PipeTransform } from '@angular/core';

/** Leaves out the records that match `filter` in one field. */
@Pipe({ name: 'accountFormat' })
export class AccountFormatPipe implements PipeTransform {
  transform<T extends object, L extends readonly T[] | null | undefined>(
    items: L,
    filter: T | null | undefined,
    filterType: keyof T,
  ): L | T[] {
    return items && filter ? items.filter((item) => item[filterType] !== filter[filterType]) : items;
  }
}
