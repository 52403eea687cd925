import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { isSame } from '@app/core/helpers/changes';
import { holdsSomething } from './answers';
import { ConflictError, isAnswerLost, isNotFound, isUnreadable } from './failure';
import { now } from '@brio/now';

declare const seen: unique symbol;
const UNSEEN = 'We can’t tell whether a colleague has done the same. Check first, or press again to continue.';

/*
 * Optimistic concurrency: nobody locks a record while it is on screen, so it is read again before something is done to it.
 * Where a colleague has changed it meanwhile, the user is shown that, and nothing is sent:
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
 * The id of a record that was looked at again within this press. Requests that rest on a record's state take it in place
 * of the id: who has not looked has none.
 */
export type Seen<Id> = Id & { readonly [seen]: true };

/** Of a record, what may be edited without a look: all but the fields that decide something. */
export type Edited<T, Decided extends keyof T> = Omit<T, Decided> & Partial<Record<Decided, never>>;

export interface Look<T> {
  /** The record's name for the user: "order". */
  what: string;
  /** As it stands on screen. */
  shown: T;
  /**
   * As it is by now. Where its state lies in two places, both are read. A 404 means that it is gone: what is looked at
   * besides goes through `optionalLooks`, or is read by `maybe`.
   */
  read: () => Promise<T | undefined>;
  /** What the action rests on; the rest may change. */
  on: (one: T) => readonly unknown[];
  /** Puts on screen what holds by now; nothing, where the record is gone. May fail with words of its own. */
  show: (now: T | undefined) => unknown;
}

/** Reads a record again before something is done to it. Where it has changed, that is shown, and nothing is done. */
export async function ensureUnchanged<Id, T>(id: Id, { what, shown, read, on, show }: Look<T>): Promise<Seen<Id>> {
  const answer = await read().catch((failure) => {
    if (!isNotFound(failure)) throw failure;
    return undefined;
  });
  const now = holdsSomething(answer) ? answer : undefined;
  const held = now && on(now);
  // eslint-disable-next-line no-restricted-syntax -- the only place that has looked
  if (held && on(shown).every((value, place) => isSame(value, held[place]))) return id as Seen<Id>;
  await show(now);
  throw new ConflictError(what, now ? undefined : `This ${what} could not be found again, so nothing was done.`);
}

/** Whether a look was refused for good: asked again, it would be refused again. */
export function isLookRefused(failure: unknown): boolean {
  return !!failure && (!isAnswerLost(failure) || isUnreadable(failure));
}

/**
 * For what is looked at besides the record, such as a queue of payouts. This user may not be allowed to read it, or the back
 * end may not have it: that is told once for each `key`, and who presses again goes on without it.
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

/** What was done since then may have been the same task. */
export const oneDayAgo = () => new Date(now() - 24 * 60 * 60 * 1000);

interface Duplicates<T> {
  /** The record's name for the user: "account". */
  what: string;
  /** Those that look the same, whenever they were added. */
  like: () => Promise<readonly T[]>;
  by: (one: T) => unknown;
  at: (one: T) => string | undefined;
  /** What was done, in words: "25.00 GBP went to Harbour Print Ltd". */
  deed: (one: T) => string;
}

/**
 * For what is added rather than changed, such as a transfer: a colleague may have the same task, and be done with it. What
 * looks the same and was added within the last day is told once; who presses again means another one.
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
