type Plain = Record<string, unknown>;

const isPlain = (value: unknown): value is Plain =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof Date);

/** Forms write an empty field as '' and a figure as a number, however the record has them. That doesn't count as an edit. */
const beside = (other: unknown, value: unknown) => {
  if (value === '') return null;
  return typeof value === 'string' && typeof other === 'number' ? Number(value) : (value ?? null);
};

export const isSame = (one: unknown, other: unknown) =>
  one === other || JSON.stringify(beside(other, one)) === JSON.stringify(beside(one, other));

/** Returns only the edited fields. Those that were cleared become `null`. */
export function onlyChanges<T extends object>(before: T, after: T): Partial<T> {
  const [from, to] = [before as Plain, after as Plain];
  const names = Object.keys({ ...from, ...to }).filter((name) => !isSame(from[name], to[name]));
  return Object.fromEntries(names.map((name) => [name, to[name] ?? null])) as Partial<T>;
}

/**
 * A three-way merge at every depth: applies the user's edits, from `before` to `after`, to the record as it is `now`. Parts
 * that `now` lacks are taken from `before`, so that saving the whole record loses nothing.
 */
export function mergeChanges<T>(now: T, before: T, after: T): T {
  if (isSame(before, after)) return now;
  if (Array.isArray(after)) {
    const isNamed = after.every((one) => nameOf(one) !== undefined);
    return (isNamed ? mergeListChanges : placesWithChanges)(asList(now ?? before), asList(before), after) as T;
  }
  if (!isPlain(after)) return after;
  const from: Plain = isPlain(before) ? before : {};
  const held: Plain = isPlain(now) ? now : from;
  const edited = Object.entries(onlyChanges(from, after));
  return {
    ...held,
    ...Object.fromEntries(edited.map(([name, value]) => [name, mergeChanges(held[name], from[name], value)])),
  } as T;
}

/**
 * Like `mergeChanges`, for a form whose user has been told of a colleague's changes. A field that the colleague has changed
 * shows their value, so that nobody overwrites it unseen. Lists are still merged.
 */
export function mergeKeepingTheirs<T extends object>(now: T, before: T, after: T): T {
  const theirs = Object.entries(onlyChanges(before, now)).filter(([, value]) => !Array.isArray(value));
  return { ...mergeChanges(now, before, after), ...Object.fromEntries(theirs) };
}

/**
 * Returns only the edited fields, for a request that replaces each field it contains as a whole. Their values include what
 * others have changed in the meantime.
 */
export function mergeChangedFields<T extends object>(now: T, before: T, after: T): Partial<T> {
  const merged = mergeChanges(now, before, after) as Plain;
  return Object.fromEntries(Object.keys(onlyChanges(before, after)).map((name) => [name, merged[name]])) as Partial<T>;
}

const asList = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

const nameOf = (one: unknown): unknown => (isPlain(one) ? (one['id'] ?? one['name']) : one);

/**
 * Applies the user's additions and removals to the current list, which may contain duplicates. If nobody else has changed the
 * list, it keeps the user's order.
 */
export function mergeListChanges<T>(
  now: readonly T[],
  before: readonly T[],
  after: readonly T[],
  keyOf: (one: T) => unknown = nameOf,
): T[] {
  const like = (list: readonly T[], one: T) => list.filter((other) => `${keyOf(other)}` === `${keyOf(one)}`);
  const added = (one: T) => like(after, one).length - like(before, one).length;
  const isStill = (one: T, place: number) =>
    added(one) >= 0 || like(now.slice(0, place), one).length < like(after, one).length;
  const isNew = (one: T, place: number) =>
    added(one) > 0 && like(after.slice(0, place + 1), one).length > like(now, one).length;
  const isUntouched = isSame(now.map(keyOf), before.map(keyOf));
  const list = isUntouched ? after : [...now.filter(isStill), ...after.filter(isNew)];
  return list.map((one) => {
    const [[held], [from], [to]] = [like(now, one), like(before, one), like(after, one)];
    return held === undefined || from === undefined ? one : mergeChanges(held, from, to);
  });
}

/** Records without an id or name, such as addresses, are matched by position. */
function placesWithChanges(now: unknown[], before: unknown[], after: unknown[]): unknown[] {
  const isInPlace = before.length === after.length && now.length === after.length;
  return isInPlace ? now.map((one, place) => mergeChanges(one, before[place], after[place])) : after;
}
