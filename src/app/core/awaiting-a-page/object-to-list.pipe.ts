import { Pipe, PipeTransform } from '@angular/core';

/** The first field of each record. */
@Pipe({ name: 'objectToList' })
export class ObjectToListPipe implements PipeTransform {
  transform<T>(value: readonly Record<string, T>[] | null | undefined, ..._ignored: unknown[]): (T | undefined)[] {
    return (value ?? []).map((record) => Object.values(record ?? {})[0]);
  }
}
