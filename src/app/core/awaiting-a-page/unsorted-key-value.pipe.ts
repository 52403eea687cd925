import { Pipe, PipeTransform } from '@angular/core';

/** The entries of a map or a record, in their own order. */
@Pipe({ name: 'unsortedKeyValue' })
export class unsortedKeyValuePipe implements PipeTransform {
  transform<V>(input: Record<string, V> | null | undefined): { key: string; value: V }[];
  transform<K, V>(input: ReadonlyMap<K, V>): { key: K; value: V }[];
  transform(input: ReadonlyMap<unknown, unknown> | Record<string, unknown> | null | undefined) {
    const entries = input instanceof Map ? [...input] : Object.entries(input ?? {});
    return entries.map(([key, value]) => ({ key, value }));
  }
}
