import { Service, Signal, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { environment } from '@env';
import { NoticesService } from '@brio/notices.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { isSame } from '@app/core/helpers/changes';
import { watchPageLeave } from '@app/core/pages/has.left';
import { EndedSessions } from '@app/core/session/ended.sessions';
import { getUserProfileData } from '@app/core/session/session.selector';
import { emptyAnswers, holdsSomething } from './answers';
import { ConflictError, ConnectionFailure, isAnswerLost, isRefused, isUnreadable, messageOf } from './failure';
import { type Find, type Listed, findCreated } from './find.created';

/*
 * Idempotent requests: what does harm when it is done twice is sent once, though the user presses twice or the answer is
 * lost. The back end knows no idempotency keys, so what became of a request is read back from its records:
 *
 *     const saving = onceOnly();
 *
 *     // Something is added: the payment that was not in the list before is the one that was sent.
 *     await saving.run({
 *       what: ['pay from a wallet', wallet.id],
 *       sent: { amount: 25, recipient: 7 },
 *       send: () => payments.add({ amount: 25, recipient: 7 }),
 *       existing: () => payments.list(wallet.id),
 *     });
 *
 *     // A record is changed: it is done once the record says so.
 *     await saving.run({
 *       record: ['card', card.id],
 *       check: () => ensureUnchanged(card.id, …),
 *       send: (id) => cards.block(id),
 *       doneByAnyone: async () => ((await cards.read(card.id)).isBlocked ? card : undefined),
 *     });
 */

const SEARCHING = 'We’re checking whether this was done. Please don’t do it again.';
const NOTHING_DONE = 'The connection was lost, and nothing was done. Please try again.';
const UNKNOWN = 'The connection was lost, and we can’t tell whether this was done. Please check before you try again.';
const DONE_OTHERWISE = 'This has just been done. What you sent this time was not used.';
const UNTOLD = 'We can’t tell whether this was done. Please check before you try again.';

/** After a crash of the back end, it is done by then, or never will be. */
const AFTER_A_CRASH = 10_000;

interface Shared<T, S, Key extends unknown[]> {
  /**
   * Looks whether all is still as the user has seen it, and gives the proof that `send` needs (`ensureUnchanged`). When it fails,
   * nothing is sent. It is called again when a lost answer turns out to be that of nothing done: a colleague may have done
   * the opposite meanwhile, and the user should read that instead of "try again".
   */
  check?: () => Promise<S>;
  send: (seen: NoInfer<S>, ...key: Key) => Promise<T>;
  /** The back end answers first and does it later: what is not found in time may still come. */
  isDoneLater?: boolean;
  /** How a notice tells the result to a user who has left the page by then; for callers that show it on the page only. */
  told?: string | ((result: T) => string);
  /** A warning, where the result is lost with the page. */
  noticeType?: 'success' | 'warning';
}

/** Something new, such as a payment. */
interface Addition<T> {
  /** What is added, and to which record: `['pay from a wallet', wallet.id]`. */
  what: readonly unknown[];
  /**
   * All that makes it this one, in the names of the records that `existing` gives. Pressed again with the same `what` and
   * `sent` while it is under way, from whichever page, it is not sent again: both presses get the same result. What is new
   * with each press, as a one-time code or a quote's token, is therefore no part of it.
   */
  sent: object;
  /** The records of its kind that the back end has: the result is the one that was not there before. */
  existing: () => Promise<readonly (T & Listed)[]>;
  /** Tells them apart by their id, where references may be empty or the same twice. */
  by?: 'id';
}

/**
 * A record is changed once at a time: another press for the same record waits for the end of the first. If what it wants
 * is done by then, it is not sent; else it looks at the record anew.
 */
interface Change {
  /** Whatever is done to it: `['order', order.id]`. */
  record: readonly (string | number | null | undefined)[];
  /**
   * What the record does not tell afterwards, as the reference of a transfer: a press with other details than those it was
   * done with is told so, in place of being called done.
   */
  details?: object;
}

type ChangeAction<T, S, Key extends unknown[]> = Shared<T, S, Key> &
  Change &
  (
    | {
        /**
         * The result once the record has the state that was asked for, else nothing. "No longer as before" is no such
         * state: a colleague may have brought it there, by doing the opposite.
         */
        done: () => Promise<T | undefined>;
        check: () => Promise<S>;
      }
    | {
        /**
         * The same where the press wants no more than a state, as "blocked" or "deleted": whoever brought it about, the
         * user has what was wanted.
         */
        doneByAnyone: () => Promise<T | undefined>;
      }
  );

/** Something that must not be done twice, and how to read back what became of it when its answer is lost. */
export type OnceAction<T, S = void, Key extends unknown[] = []> =
  (Shared<T, S, Key> & Addition<T>) | ChangeAction<T, S, Key>;

export interface OnceActions<Key extends unknown[] = []> {
  /** From the press until the end is known: buttons rest, and the panel stays open. */
  readonly busy: Signal<boolean>;
  /** Fails like a request, when nothing was done. A press in between does nothing: its promise stays open. */
  run<T, S = void>(action: OnceAction<T, S, Key>): Promise<T>;
}

/** Runs what must not be done twice: from the press until its end is known, whether or not the answer arrives. */
export function onceOnly(): OnceActions {
  return onPage(inject(OnceOnly));
}

interface Runner<Key extends unknown[]> {
  run<T, S>(action: OnceAction<T, S, Key>, isWatched: () => boolean): Promise<T>;
}

/** What keeps the buttons of one page or panel resting while something runs. */
export function onPage<Key extends unknown[]>(actions: Runner<Key>): OnceActions<Key> {
  const isLeft = watchPageLeave();
  const busy = signal(false);
  return {
    busy: busy.asReadonly(),
    run(action) {
      if (busy()) return new Promise(() => undefined);
      busy.set(true);
      return actions.run(action, () => !isLeft()).finally(() => busy.set(false));
    },
  };
}

/** Whether the session still lasts in which it was begun. */
type Lasts = () => boolean;

interface Running {
  end: Promise<any>;
  details?: object;
  /** Whether the pages that wait for its end are still there. */
  watchers: (() => boolean)[];
}

/** What is under way, also when its page has been left. Services run theirs here. */
@Service()
export class OnceOnly {
  private readonly running = new Map<string, Running>();
  private readonly notices = inject(NoticesService);
  private readonly toaster = inject(ToasterService);
  private readonly sessions = inject(EndedSessions);
  private readonly user = inject(Store).selectSignal(getUserProfileData);

  /** Once the session is over, the promise stays open: its end must not reach the next user. */
  run<T, S = void>(action: OnceAction<T, S>, isWatched = () => true): Promise<T> {
    const what = 'record' in action ? action.record.map(String) : [action.what, action.sent];
    const key = JSON.stringify([this.sessions.count, what]);
    const before = this.running.get(key);
    if (before && 'existing' in action) {
      before.watchers.push(isWatched);
      return before.end;
    }

    const lasts = this.sessions.watch();
    const end = before && 'record' in action ? this.performAfter(before, action, lasts) : this.perform(action, lasts);
    const details = 'record' in action ? action.details : undefined;
    const running: Running = { end: whileIt(lasts, end), details, watchers: [isWatched] };
    this.running.set(key, running);
    const forget = () => this.running.get(key) === running && this.running.delete(key);
    end.then(forget, forget);
    const tellOthers = (tell: () => void) => running.watchers.some((watches) => watches()) || tell();
    running.end.then(
      (result) => tellOthers(() => this.tell(action, result)),
      (failure) => tellOthers(() => this.toaster.warning(messageOf(failure))),
    );
    return running.end;
  }

  private tell<T, S>({ told, noticeType = 'success' }: OnceAction<T, S>, result: T): void {
    const text = typeof told === 'function' ? told(result) : told;
    // The page that was left may say so itself.
    if (text) setTimeout(() => this.toaster.checkForDuplicate(text) || this.toaster[noticeType](text));
  }

  /** After another press for the same record, which may have done the same, or the opposite. */
  private async performAfter<T, S>(before: Running, action: ChangeAction<T, S, []>, lasts: Lasts): Promise<T> {
    const { details, check } = action;
    const isSameDeed = await before.end.then(
      () => isSame(before.details, details),
      (failure) => {
        // It may still be under way, and this press would meet it there.
        if (failure instanceof ConnectionFailure && failure.mayBeDone) throw failure;
        return false;
      },
    );
    const held = await stateWanted(action)().catch(() => undefined);
    if (held === undefined) return this.perform(action, lasts);
    if (!details || isSameDeed) return held;
    // Shows what holds by now.
    await check?.().catch(() => undefined);
    throw new ConflictError(`${action.record[0]}`, DONE_OTHERWISE);
  }

  private async perform<T, S>(action: OnceAction<T, S>, lasts: Lasts): Promise<T> {
    // What never left needs no search.
    if (!navigator.onLine) throw Object.assign(new Error('Offline'), { status: 0 });
    const looks = Promise.all([action.check?.() as Promise<S>, this.look(action)]);
    const begun = await looks.catch(async (failure) => {
      const isWanted = failure instanceof ConflictError && 'doneByAnyone' in action;
      const held = isWanted ? await action.doneByAnyone().catch(() => undefined) : undefined;
      if (held === undefined) throw failure;
      return { held };
    });
    if ('held' in begun) return begun.held;
    const [seen, find] = begun;
    const findNow = (isDone?: boolean) => find?.(isDone).catch(() => undefined);
    // The next user's name would stand under it.
    if (!lasts()) throw new Error('The session is over.');
    const before = emptyAnswers();
    try {
      const result = await action.send(seen);
      const isTold = emptyAnswers() === before && holdsSomething(result);
      return isTold ? result : ((await findNow(true)) ?? result);
    } catch (failure) {
      if (isUnanswered(failure) || isCrash(failure)) {
        if (!find) throw new ConnectionFailure(isCrash(failure) ? UNTOLD : UNKNOWN, true);
        return (await findNow()) ?? this.search(find, failure, action, lasts);
      }
      // Done, and the answer had nothing for the caller to read.
      const isUntold = emptyAnswers() > before && (failure as { status?: number }).status === undefined;
      if (!isUntold) {
        // A colleague was quicker by less than a second: what holds by now is shown beside the refusal.
        if ('record' in action && isRefused(failure)) await action.check?.().catch(() => undefined);
        throw failure;
      }
      const found = await findNow(true);
      if (found === undefined) throw new ConnectionFailure(UNTOLD, true);
      return found;
    }
  }

  /**
   * What is there already, to tell the result from it. A look lost on the way keeps the action back, as nothing was sent
   * yet; one that is refused or makes no sense does not: then only a lost answer stays unknown.
   */
  private async look<T, S>(action: OnceAction<T, S>): Promise<Find<T> | undefined> {
    try {
      if ('existing' in action) return await findCreated(action, this.user());
      const read = stateWanted(action);
      // Where it seems to be done already, the back end alone can judge.
      return (await read()) === undefined ? read : undefined;
    } catch (failure) {
      if (isAnswerLost(failure) && !isUnreadable(failure)) throw failure;
      return undefined;
    }
  }

  /** Looks again until it is found, or until the request can no longer be under way. */
  private async search<T, S>(
    find: Find<T>,
    cause: unknown,
    { check, isDoneLater }: OnceAction<T, S>,
    lasts: Lasts,
  ): Promise<T> {
    const hasCrashed = isCrash(cause);
    const end = performance.now() + Math.min(environment.LONGEST_REQUEST, hasCrashed ? AFTER_A_CRASH : Infinity);
    const text = hasCrashed ? SEARCHING : `The connection was lost. ${SEARCHING}`;
    const notice = this.notices.show({ kind: 'info', text, duration: Infinity });
    const unknown = () => new ConnectionFailure(hasCrashed ? UNTOLD : UNKNOWN, true);
    try {
      for (let pause = 1000; ; pause = Math.min(pause * 1.5, 5000)) {
        const left = end - performance.now();
        await new Promise((resolve) => setTimeout(resolve, left > 0 ? Math.min(pause, left) : pause));
        if (!lasts()) throw unknown();
        const isOver = performance.now() >= end;
        const { found, failure } = await find().then(
          (found) => ({ found, failure: undefined }),
          (failure: { status?: number }) => ({ found: undefined, failure }),
        );
        if (found !== undefined) return found;
        // Out of reach, it may still be found later.
        if (failure && isAnswerLost(failure)) continue;
        if (failure?.status === 401 || (failure && isOver) || (isOver && isDoneLater)) throw unknown();
        if (!isOver) continue;
        const turn = await check?.().catch((failure) => failure);
        throw turn instanceof ConflictError ? turn : hasCrashed ? cause : new ConnectionFailure(NOTHING_DONE);
      }
    } finally {
      this.notices.close(notice);
    }
  }
}

/** Gateways that have given up waiting write words of their own, which are no refusal. */
function isUnanswered(failure: unknown): boolean {
  const { status = 0 } = failure as { status?: number };
  return isAnswerLost(failure) || status === 503 || (status >= 520 && status < 530);
}

/** A refusal gives a reason: without one, the back end has broken down on the way. */
function isCrash(failure: unknown): boolean {
  const { status, error } = failure as { status?: number; error?: { message?: unknown } | null };
  return status === 500 && !error?.message;
}

/** Reads the result of a change, if its record has the state that is wanted. */
function stateWanted<T, S>(action: ChangeAction<T, S, []>): () => Promise<T | undefined> {
  return 'doneByAnyone' in action ? action.doneByAnyone : action.done;
}

/** The same promise for as long as something lasts: after that it stays open. */
function whileIt<T>(lasts: Lasts, end: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) =>
    end.then(
      (result) => lasts() && resolve(result),
      (failure) => lasts() && reject(failure),
    ),
  );
}
