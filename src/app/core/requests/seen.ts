import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { isSame } from '@app/core/helpers/changes';
import { hasContent } from './responses';
import { ConflictError, isResponseLost, isNotFound, isUnreadable } from './failure';
import { now } from '@brio/now';

declare const seen: unique symbol;
const UNCHECKED = 'We can’t tell whether a colleague has done the same. Check first, or press again to continue.';

/*
 * Optimistic concurrency: records aren't locked while they're on screen, so a record is read again before something is done
 * to it. If a colleague has changed it in the meantime, the user is shown the change and nothing is sent:
 *
 *     const id = await ensureUnchanged(order.id, {
 *       recordLabel: 'order',
 *       shown: order,
 *       read: () => orders.read(order.id),
 *       dependsOn: ({ status, amount }) => [status, amount],
 *       show: (current) => this.order.set(current),
 *     });
 *     await orders.cancel(id);
 */

/**
 * The id of a record that was read again after the user's click. Requests that depend on a record's state take this instead
 * of a plain id, so that callers have to check first.
 */
export type Seen<Id> = Id & { readonly [seen]: true };

/** What may be edited without reading the record again: all fields except those that decide something. */
export type EditWithout<T, Decided extends keyof T> = Omit<T, Decided> & Partial<Record<Decided, never>>;

export interface ChangeCheck<T> {
  /** The record's name in messages to the user, such as "order". */
  recordLabel: string;
  /** The record as it appears on screen. */
  shown: T;
  /**
   * Reads the current record, from both places if its state is stored in two. A 404 means that the record is gone, so
   * anything else that's checked goes through `optionalChecks`, or is read by `maybe`.
   */
  read: () => Promise<T | undefined>;
  /** The values that the action depends on. Everything else may change. */
  dependsOn: (record: T) => readonly unknown[];
  /** Shows the current record, or `undefined` if it's gone. May throw an error with its own message. */
  show: (current: T | undefined) => unknown;
}

/** Reads a record again before something is done to it. Shows it and throws a `ConflictError` if it has changed or is gone. */
export async function ensureUnchanged<Id, T>(
  id: Id,
  { recordLabel, shown, read, dependsOn, show }: ChangeCheck<T>,
): Promise<Seen<Id>> {
  const response = await read().catch((failure) => {
    if (!isNotFound(failure)) throw failure;
    return undefined;
  });
  const current = hasContent(response) ? response : undefined;
  const currentValues = current && dependsOn(current);
  const isUnchanged = currentValues && dependsOn(shown).every((value, index) => isSame(value, currentValues[index]));
  // eslint-disable-next-line no-restricted-syntax -- the only place that has read the record again
  if (isUnchanged) return id as Seen<Id>;
  await show(current);
  throw new ConflictError(
    recordLabel,
    current ? undefined : `This ${recordLabel} could not be found again, so nothing was done.`,
  );
}

/** Whether reading failed for good: another attempt would fail too. */
export function isFinalFailure(failure: unknown): boolean {
  return !!failure && (!isResponseLost(failure) || isUnreadable(failure));
}

/**
 * For what is checked besides the record, such as a queue of payouts. If the user may not read it, or the back end doesn't
 * have it, an error says so once for each `key`, and the next click continues without it.
 */
export function optionalChecks() {
  const shownWarnings = new Set<string>();
  return async <T>(key: string, text: string, reading: Promise<T>): Promise<T | undefined> => {
    try {
      return await reading;
    } catch (failure) {
      if (!isFinalFailure(failure)) throw failure;
      if (shownWarnings.has(key)) return undefined;
      shownWarnings.add(key);
      throw new ConflictError('record', text);
    }
  };
}

/** Anything done since then may have been the same task. */
export const oneDayAgo = () => new Date(now() - 24 * 60 * 60 * 1000);

interface Duplicates<T> {
  /** The record's name in messages to the user, such as "account". */
  recordLabel: string;
  /** Reads the records that look the same, whenever they were added. */
  findSimilar: () => Promise<readonly T[]>;
  keyOf: (record: T) => unknown;
  dateOf: (record: T) => string | undefined;
  /** What was done, in words: "25.00 GBP went to Harbour Print Ltd". */
  describe: (record: T) => string;
}

/**
 * For what is added rather than changed, such as a transfer: a colleague may have the same task, and have done it already.
 * Similar records from the last day are reported once. Clicking again means that the user wants another one.
 */
export function duplicateCheck() {
  const reported = new Set<unknown>();
  const readIfAllowed = optionalChecks();
  return <Id, T extends object>(
    id: Id,
    { recordLabel, findSimilar, keyOf, dateOf, describe }: Duplicates<T>,
  ): Promise<Seen<Id>> =>
    ensureUnchanged<Id, { similar: T[] }>(id, {
      recordLabel,
      shown: { similar: [] },
      read: async () => ({
        similar: ((await readIfAllowed(JSON.stringify(id), UNCHECKED, findSimilar())) ?? []).filter(
          (record) => !reported.has(keyOf(record)) && Date.parse(dateOf(record) ?? '') > +oneDayAgo(),
        ),
      }),
      dependsOn: ({ similar }) => [similar.length],
      show: (current) => {
        if (!current) return;
        for (const record of current.similar) reported.add(keyOf(record));
        const [duplicate] = current.similar;
        const day = new FormatTimePipe().transform(dateOf(duplicate), 'day');
        throw new ConflictError(
          recordLabel,
          `${describe(duplicate)} on ${day}. If yours is a different one, press again.`,
        );
      },
    });
}
