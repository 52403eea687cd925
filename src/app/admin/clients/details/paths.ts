type PlainObject = Record<string, unknown>;

/** Field names and list indexes that lead to a value. */
export type Path = readonly (string | number)[];

export function readAt(record: unknown, path: Path): unknown {
  return path.reduce<unknown>((value, name) => (value as PlainObject | null | undefined)?.[name], record);
}

/** Returns a copy of the record with another value at the path. */
export function writeAt<T>(record: T, [name, ...rest]: Path, value: unknown): T {
  const inner = rest.length ? writeAt((record as PlainObject | undefined)?.[name], rest, value) : value;
  if (typeof name === 'string') return { ...record, [name]: inner } as T;
  const list = Array.from({ length: Math.max(name + 1, (record as unknown[] | undefined)?.length ?? 0) });
  return list.map((_, index) => (index === name ? inner : ((record as unknown[] | undefined)?.[index] ?? {}))) as T;
}
