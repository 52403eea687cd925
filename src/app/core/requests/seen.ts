import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { isSame } from '@app/core/helpers/changes';
import { hasContent } from './answers';
import { ConflictError, isAnswerLost, isNotFound, isUnreadable } from './failure';
import { now } from '@brio/now';

declare const seen: unique symbol;
const UNSEEN = 'We can’t tell whether a colleague has done the same. Check first, or press again to continue.';

/*
 * Optimistic concurrency: records aren't locked while they're on screen, so a record is read again before something is done
 * to it. If a colleague has changed it in the meantime, the user is shown the change and nothing is sent:
 *
 *     const id = await ensureUnchanged(order.id, {
 *       what: 'order',
 *       shown: order,
 *       read: () => orders.read(order.id),
 *       on: ({ status, amount }) => [status, amount],
 *       show: (now) => this.order.set(now),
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
  what: string;
  /** The record as it appears on screen. */
  shown: T;
  /**
   * Reads the current record, from both places if its state is stored in two. A 404 means that the record is gone, so
   * anything else that's checked goes through `optionalLooks`, or is read by `maybe`.
   */
  read: () => Promise<T | undefined>;
  /** The values that the action depends on. Everything else may change. */
  on: (one: T) => readonly unknown[];
  /** Shows the current record, or `undefined` if it's gone. May throw an error with its own message. */
  show: (now: T | undefined) => unknown;
}

/** Reads a record again before something is done to it. Shows it and throws a `ConflictError` if it has changed or is gone. */
export async function ensureUnchanged<Id, T>(
  id: Id,
  { what, shown, read, on, show }: ChangeCheck<T>,
): Promise<Seen<Id>> {
  const answer = await read().catch((failure) => {
    if (!isNotFound(failure)) throw failure;
    return undefined;
  });
  const now = hasContent(answer) ? answer : undefined;
  const held = now && on(now);
  // eslint-disable-next-line no-restricted-syntax -- the only place that has looked
  if (held && on(shown).every((value, place) => isSame(value, held[place]))) return id as Seen<Id>;
  await show(now);
  throw new ConflictError(what, now ? undefined : `This ${what} could not be found again, so nothing was done.`);
}

/** Whether reading was refused for good: another attempt would be refused too. */
export function isLookRefused(failure: unknown): boolean {
  return !!failure && (!isAnswerLost(failure) || isUnreadable(failure));
}

/**
 * For what is checked besides the record, such as a queue of payouts. If the user may not read it, or the back end doesn't
 * have it, an error says so once for each `key`, and the next click continues without it.
 */
export function optionalLooks() {
  const told = new Set<string>();
  return async <T>(key: string, text: string, look: Promise<T>): Promise<T | undefined> => {
    try {
      return await look;
    } catch (failure) {
      if (!isLookRefused(failure)) throw failure;
      if (told.has(key)) return undefined;
      told.add(key);
      throw new ConflictError('record', text);
    }
  };
}

/** Anything done since then may have been the same task. */
export const oneDayAgo = () => new Date(now() - 24 * 60 * 60 * 1000);

interface Duplicates<T> {
  /** The record's name in messages to the user, such as "account". */
  what: string;
  /** Reads the records that look the same, whenever they were added. */
  like: () => Promise<readonly T[]>;
  by: (one: T) => unknown;
  at: (one: T) => string | undefined;
  /** What was done, in words: "25.00 GBP went to Harbour Print Ltd". */
  deed: (one: T) => string;
}

/**
 * For what is added rather than changed, such as a transfer: a colleague may have the same task, and have done it already.
 * Similar records from the last day are reported once. Clicking again means that the user wants another one.
 */
export function duplicateCheck() {
  const told = new Set<unknown>();
  const optionally = optionalLooks();
  return <Id, T extends object>(id: Id, { what, like, by, at, deed }: Duplicates<T>): Promise<Seen<Id>> =>
    ensureUnchanged<Id, { alike: T[] }>(id, {
      what,
      shown: { alike: [] },
      read: async () => ({
        alike: ((await optionally(JSON.stringify(id), UNSEEN, like())) ?? []).filter(
          (one) => !told.has(by(one)) && Date.parse(at(one) ?? '') > +oneDayAgo(),
        ),
      }),
      on: ({ alike }) => [alike.length],
      show: (now) => {
        if (!now) return;
        for (const one of now.alike) told.add(by(one));
        const [found] = now.alike;
        const day = new FormatTimePipe().transform(at(found), 'day');
        throw new ConflictError(what, `${deed(found)} on ${day}. If yours is a different one, press again.`);
      },
    });
}
