type Plain = Record<string, unknown>;

const isPlain = (value: unknown): value is Plain =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof Date);

const isSame = (one: unknown, other: unknown) =>
  one === other || JSON.stringify(one ?? null) === JSON.stringify(other ?? null);

/** Only the fields that were edited; one that was cleared is sent as null. */
export function onlyChanges<T extends object>(before: T, after: T): Partial<T> {
  const [from, to] = [before as Plain, after as Plain];
  const names = Object.keys({ ...from, ...to }).filter((name) => !isSame(from[name], to[name]));
  return Object.fromEntries(names.map((name) => [name, to[name] ?? null])) as Partial<T>;
}

/** `now`, with everything laid over it that was edited from `before` to `after`, at every depth. */
export function withChanges<T>(now: T, before: T, after: T): T {
  if (isSame(before, after)) return now;
  if (Array.isArray(after)) return listWithChanges(asList(now), asList(before), after) as T;
  if (!isPlain(after)) return after;
  const [held, from] = [now, before].map((value): Plain => (isPlain(value) ? value : {}));
  const edited = Object.entries(onlyChanges(from, after));
  return {
    ...held,
    ...Object.fromEntries(edited.map(([name, value]) => [name, withChanges(held[name], from[name], value)])),
  } as T;
}

const asList = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

/** Values are put in and taken out. Records without a name of their own, as addresses, are known by their place. */
function listWithChanges(now: unknown[], before: unknown[], after: unknown[]): unknown[] {
  if (after.some(isPlain)) {
    const isInPlace = before.length === after.length && now.length === after.length;
    return isInPlace ? now.map((one, place) => withChanges(one, before[place], after[place])) : after;
  }
  const kept = now.filter((one) => after.includes(one) || !before.includes(one));
  return [...kept, ...after.filter((one) => !before.includes(one) && !kept.includes(one))];
}
