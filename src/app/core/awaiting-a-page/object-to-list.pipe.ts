import { Pipe, PipeTransform } from '@angular/core';

/** The value of each record's first field. */
@Pipe({ name: 'objectToList' })
export class ObjectToListPipe implements PipeTransform {
  transform<T>(value: readonly Record<string, T>[] | null | undefined, ..._ignored: unknown[]): (T | undefined)[] {
    return (value ?? []).map((record) => Object.values(record ?? {})[0]);
  }
}
