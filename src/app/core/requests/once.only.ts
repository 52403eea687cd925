import { Service, Signal, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { environment } from '@env';
import { NoticesService } from '@brio/notices.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { hasLeft } from '@app/core/pages/has.left';
import { getUserProfileData } from '@app/core/session/session.selector';
import { emptyAnswers, holdsSomething } from './answers';
import { ChangedMeanwhile, ConnectionFailure, isAnswerLost, isUnreadable, messageOf } from './failure';
import { type Find, type Listed, findCreated } from './find.created';

const SEARCHING = 'We are finding out whether this was done: please do not do it again.';
const NOTHING_DONE = 'The connection was lost, and nothing was done. Please try again.';
const UNKNOWN =
  'The connection was lost, and we cannot find out whether this was done. Please look before you try again.';
const UNTOLD = 'We cannot find out whether this was done. Please look before you try again.';

/** After a crash it is done by then, or never will be. */
const AFTER_A_CRASH = 10_000;

interface Deed<T, S> {
  /**
   * What is done, with all that makes it this one: `['pay', wallet.id, amount, recipient.id]`. Begun anew before its end
   * is known, from whichever page, it is not sent again: both share one end.
   */
  what: readonly unknown[];
  /**
   * Looks whether all is still as the user has seen it, and gives the proof that `send` needs (`stillSeen`). What it throws
   * ends the action, with nothing sent. Where a lost answer turns out to be that of nothing done, it looks again: a
   * colleague may have done the opposite.
   */
  check?: () => Promise<S>;
  send: (seen: NoInfer<S>) => Promise<T>;
  /** The back end takes it on now and does it later: what is not found by the end may still come. */
  isDoneLater?: boolean;
  /** How a notice tells the result to a user who has left the page by then; for callers that show it on the page only. */
  told?: string | ((result: T) => string);
  /** For what cannot be had again once the page is left. */
  toldAs?: 'success' | 'warning';
}

/** Something that must not be done twice, and how to read back what became of it when its answer is lost. */
export type OnceAction<T, S = void> = Deed<T, S> &
  (
    | {
        /**
         * All of its kind that the back end has, told apart by reference or id, each with the fields of its record: the
         * result is the one that was not there before.
         */
        existing: () => Promise<readonly (T & Listed)[]>;
        /**
         * What the request says, in the names of these records: colleagues add some of the same kind meanwhile. Empty where
         * it says nothing.
         */
        sent: object;
        /** Where references may be empty, or the same twice. */
        by?: 'id';
      }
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
         * The same where the press wants no more than a state, as "blocked" or "deleted": who finds it there already, by a
         * press whose answer was lost or by a colleague's, has what was wanted.
         */
        doneByAnyone: () => Promise<T | undefined>;
      }
  );

export interface OnceActions {
  /** From the press until the end is known: buttons rest, and the panel stays open. */
  readonly busy: Signal<boolean>;
  /** Fails like a request, when nothing was done. A press in between does nothing: its promise stays open. */
  run<T, S = void>(action: OnceAction<T, S>): Promise<T>;
}

/** Runs what must not be done twice: from the press until its end is known, whether or not the answer arrives. */
export function onceOnly(): OnceActions {
  const actions = inject(OnceOnly);
  const isLeft = hasLeft();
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

interface Running {
  end: Promise<any>;
  /** Whether the pages that wait for its end are still there. */
  watchers: (() => boolean)[];
}

/** All of that kind whose end is not known yet, also when their pages have been left. Services run theirs here. */
@Service()
export class OnceOnly {
  private readonly running = new Map<string, Running>();
  private readonly notices = inject(NoticesService);
  private readonly toaster = inject(ToasterService);
  private readonly user = inject(Store).selectSignal(getUserProfileData);

  run<T, S = void>(action: OnceAction<T, S>, isWatched = () => true): Promise<T> {
    const key = JSON.stringify(action.what);
    const held = this.running.get(key);
    held?.watchers.push(isWatched);
    if (held) return held.end;

    const watchers = [isWatched];
    const end = this.perform(action).finally(() => this.running.delete(key));
    this.running.set(key, { end, watchers });
    const tellOthers = (tell: () => void) => watchers.some((watches) => watches()) || tell();
    end.then(
      (result) => tellOthers(() => this.tell(action, result)),
      (failure) => tellOthers(() => this.toaster.warning(messageOf(failure))),
    );
    return end;
  }

  private tell<T, S>({ told, toldAs = 'success' }: OnceAction<T, S>, result: T): void {
    const text = typeof told === 'function' ? told(result) : told;
    // The page that was left may say so itself.
    if (text) setTimeout(() => this.toaster.checkForDuplicate(text) || this.toaster[toldAs](text));
  }

  private async perform<T, S>(action: OnceAction<T, S>): Promise<T> {
    // What never left needs no search.
    if (!navigator.onLine) throw Object.assign(new Error('Offline'), { status: 0 });
    const looks = Promise.all([action.check?.() as Promise<S>, this.look(action)]);
    const begun = await looks.catch(async (failure) => {
      const isWanted = failure instanceof ChangedMeanwhile && 'doneByAnyone' in action;
      const held = isWanted ? await action.doneByAnyone().catch(() => undefined) : undefined;
      if (held === undefined) throw failure;
      return { held };
    });
    if ('held' in begun) return begun.held;
    const [seen, find] = begun;
    const findNow = (isDone?: boolean) => find?.(isDone).catch(() => undefined);
    const before = emptyAnswers();
    try {
      const result = await action.send(seen);
      const isTold = emptyAnswers() === before && holdsSomething(result);
      return isTold ? result : ((await findNow(true)) ?? result);
    } catch (failure) {
      if (isUnanswered(failure) || isCrash(failure)) {
        if (!find) throw new ConnectionFailure(isCrash(failure) ? UNTOLD : UNKNOWN, true);
        return (await findNow()) ?? this.search(find, failure, action);
      }
      // Done, and the answer had nothing for the caller to read.
      const isUntold = emptyAnswers() > before && (failure as { status?: number }).status === undefined;
      if (!isUntold) throw failure;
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
      return await change('doneByAnyone' in action ? action.doneByAnyone : action.done);
    } catch (failure) {
      if (isAnswerLost(failure) && !isUnreadable(failure)) throw failure;
      return undefined;
    }
  }

  /** Looks again until it is found, or until the request can no longer be under way. */
  private async search<T, S>(find: Find<T>, cause: unknown, { check, isDoneLater }: OnceAction<T, S>): Promise<T> {
    const hasCrashed = isCrash(cause);
    const end = Date.now() + Math.min(environment.LONGEST_REQUEST, hasCrashed ? AFTER_A_CRASH : Infinity);
    const text = hasCrashed ? SEARCHING : `The connection was lost. ${SEARCHING}`;
    const notice = this.notices.show({ kind: 'info', text, duration: Infinity });
    const unknown = () => new ConnectionFailure(hasCrashed ? UNTOLD : UNKNOWN, true);
    try {
      for (let pause = 1000; ; pause = Math.min(pause * 1.5, 5000)) {
        const left = end - Date.now();
        await new Promise((resolve) => setTimeout(resolve, left > 0 ? Math.min(pause, left) : pause));
        const isOver = Date.now() >= end;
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
        throw turn instanceof ChangedMeanwhile ? turn : hasCrashed ? cause : new ConnectionFailure(NOTHING_DONE);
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

/** Nothing, where it seems to be done already: then the back end alone can judge. */
async function change<T>(read: () => Promise<T | undefined>): Promise<Find<T> | undefined> {
  return (await read()) === undefined ? read : undefined;
}
