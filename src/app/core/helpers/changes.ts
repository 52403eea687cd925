type Plain = Record<string, unknown>;

const isPlain = (value: unknown): value is Plain =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof Date);

/** Forms write an empty field as '' and a figure as a number, however the record has them. That doesn't count as an edit. */
const normalised = (counterpart: unknown, value: unknown) => {
  if (value === '') return null;
  return typeof value === 'string' && typeof counterpart === 'number' ? Number(value) : (value ?? null);
};

export const isSame = (first: unknown, second: unknown) =>
  first === second || JSON.stringify(normalised(second, first)) === JSON.stringify(normalised(first, second));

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
    const haveKeys = after.every((item) => defaultKeyOf(item) !== undefined);
    return (haveKeys ? mergeListChanges : mergeByPosition)(asList(now ?? before), asList(before), after) as T;
  }
  if (!isPlain(after)) return after;
  const from: Plain = isPlain(before) ? before : {};
  const current: Plain = isPlain(now) ? now : from;
  const edited = Object.entries(onlyChanges(from, after));
  return {
    ...current,
    ...Object.fromEntries(edited.map(([name, value]) => [name, mergeChanges(current[name], from[name], value)])),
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

const defaultKeyOf = (value: unknown): unknown => (isPlain(value) ? (value['id'] ?? value['name']) : value);

/**
 * Applies the user's additions and removals to the current list, which may contain duplicates. If nobody else has changed the
 * list, it keeps the user's order.
 */
export function mergeListChanges<T>(
  now: readonly T[],
  before: readonly T[],
  after: readonly T[],
  keyOf: (item: T) => unknown = defaultKeyOf,
): T[] {
  const sameItems = (list: readonly T[], item: T) =>
    list.filter((candidate) => `${keyOf(candidate)}` === `${keyOf(item)}`);
  const countAdded = (item: T) => sameItems(after, item).length - sameItems(before, item).length;
  const isKept = (item: T, index: number) =>
    countAdded(item) >= 0 || sameItems(now.slice(0, index), item).length < sameItems(after, item).length;
  const isNew = (item: T, index: number) =>
    countAdded(item) > 0 && sameItems(after.slice(0, index + 1), item).length > sameItems(now, item).length;
  const isUntouched = isSame(now.map(keyOf), before.map(keyOf));
  const list = isUntouched ? after : [...now.filter(isKept), ...after.filter(isNew)];
  return list.map((item) => {
    const [[currentItem], [itemBefore], [itemAfter]] = [
      sameItems(now, item),
      sameItems(before, item),
      sameItems(after, item),
    ];
    return currentItem === undefined || itemBefore === undefined
      ? item
      : mergeChanges(currentItem, itemBefore, itemAfter);
  });
}

/** Records without an id or name, such as addresses, are matched by position. Further ones in the current list are kept. */
function mergeByPosition(now: unknown[], before: unknown[], after: unknown[]): unknown[] {
  const canMatch = before.length === after.length && now.length >= after.length;
  return canMatch ? now.map((item, index) => mergeChanges(item, before[index], after[index])) : after;
}
