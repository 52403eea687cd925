type Plain = Record<string, unknown>;

const isPlain = (value: unknown): value is Plain =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof Date);

const isSame = (one: unknown, other: unknown) =>
  one === other || JSON.stringify(one ?? null) === JSON.stringify(other ?? null);

/** `now`, with everything laid over it that differs between `before` and `after`. A list counts as one value. */
export function withChanges<T>(now: T, before: T, after: T): T {
  if (isSame(before, after)) return now;
  if (!isPlain(after)) return after;
  const [held, from] = [now, before].map((value): Plain => (isPlain(value) ? value : {}));
  const changed = Object.keys({ ...from, ...after }).filter((name) => !isSame(from[name], after[name]));
  return {
    ...held,
    ...Object.fromEntries(changed.map((name) => [name, withChanges(held[name], from[name], after[name])])),
  } as T;
}

/** Names of fields, and places in lists. */
export type Path = readonly (string | number)[];

export function readAt(record: unknown, path: Path): unknown {
  return path.reduce<unknown>((value, name) => (value as Plain | null | undefined)?.[name], record);
}

/** A copy of the record with another value at the path; the record itself stays as it is. */
export function writeAt<T>(record: T, [name, ...rest]: Path, value: unknown): T {
  const inner = rest.length ? writeAt((record as Plain | undefined)?.[name], rest, value) : value;
  if (typeof name === 'string') return { ...record, [name]: inner } as T;
  const list = Array.from({ length: Math.max(name + 1, (record as unknown[] | undefined)?.length ?? 0) });
  return list.map((_, place) => (place === name ? inner : ((record as unknown[] | undefined)?.[place] ?? {}))) as T;
}
