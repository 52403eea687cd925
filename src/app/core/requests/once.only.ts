import { Service, Signal, inject, signal } from '@angular/core';

import { environment } from '@env';
import { NoticesService } from '@brio/notices.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { hasLeft } from '@app/core/pages/has.left';
import { ConnectionFailure, isAnswerLost, isUnreadable, messageOf } from './failure';

const SEARCHING = 'The connection was lost. We are finding out whether this was done: please do not do it again.';
const NOTHING_DONE = 'The connection was lost, and nothing was done. Please try again.';
const UNKNOWN =
  'The connection was lost, and we cannot find out whether this was done. Please look before you try again.';

interface Listed {
  reference?: string;
  id?: number | string;
}

interface Deed<T> {
  /**
   * What is done, with all that makes it this one: `['pay', wallet.id, amount, recipient.id]`. Begun anew before its end
   * is known, from whichever page, it is not sent again: both share one end.
   */
  what: readonly unknown[];
  /** Looks whether all is still as the user has seen it. What it throws ends the action, with nothing sent. */
  check?: () => Promise<void>;
  send: () => Promise<T>;
  /** The back end takes it on now and does it later: what is not found by the end may still come. */
  isDoneLater?: boolean;
  /** How a notice tells the result to a user who has left the page by then; for callers that show it on the page only. */
  told?: string | ((result: T) => string);
}

/** Something that must not be done twice, and how to read back what became of it when its answer is lost. */
export type OnceAction<T> = Deed<T> &
  (
    | {
        /** All like it that the back end has, told apart by reference or id: the result is what was not there before. */
        made: () => Promise<(T & Listed)[]>;
        /** Where references may be empty, or the same twice. */
        by?: 'id';
      }
    | {
        /** The result once it is done, else nothing: for a change of what is there already. */
        done: () => Promise<T | undefined>;
      }
  );

export interface OnceActions {
  /** From the press until the end is known: buttons rest, and the panel stays open. */
  readonly busy: Signal<boolean>;
  /** Fails like a request, when nothing was done. A press in between does nothing: its promise stays open. */
  run<T>(action: OnceAction<T>): Promise<T>;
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

  run<T>(action: OnceAction<T>, isWatched = () => true): Promise<T> {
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

  private tell<T>({ told }: OnceAction<T>, result: T): void {
    const text = typeof told === 'function' ? told(result) : told;
    // The page that was left may say so itself.
    if (text) setTimeout(() => this.toaster.checkForDuplicate(text) || this.toaster.success(text));
  }

  private async perform<T>(action: OnceAction<T>): Promise<T> {
    // What never left needs no search.
    if (!navigator.onLine) throw Object.assign(new Error('Offline'), { status: 0 });
    if (action.check) await action.check();
    const find = await this.look(action);
    try {
      return await action.send();
    } catch (failure) {
      if (!isAnswerLost(failure)) throw failure;
      if (!find) throw new ConnectionFailure(UNKNOWN, true);
      return (await find().catch(() => undefined)) ?? this.search(find, !!action.isDoneLater);
    }
  }

  /**
   * What is there already, to tell the result from it. A look lost on the way keeps the action back, as nothing was sent
   * yet; one that is refused or makes no sense does not: then only a lost answer stays unknown.
   */
  private async look<T>(action: OnceAction<T>): Promise<(() => Promise<T | undefined>) | undefined> {
    try {
      return await ('made' in action ? newcomer(action.made, action.by) : change(action.done));
    } catch (failure) {
      if (isAnswerLost(failure) && !isUnreadable(failure)) throw failure;
      return undefined;
    }
  }

  /** Looks again until it is found, or until the request can no longer be under way. */
  private async search<T>(find: () => Promise<T | undefined>, isDoneLater: boolean): Promise<T> {
    const end = Date.now() + environment.LONGEST_REQUEST;
    const notice = this.notices.show({ kind: 'info', text: SEARCHING, duration: Infinity });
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
        if (failure?.status === 401 || (failure && isOver)) throw new ConnectionFailure(UNKNOWN, true);
        if (isOver) throw isDoneLater ? new ConnectionFailure(UNKNOWN, true) : new ConnectionFailure(NOTHING_DONE);
      }
    } finally {
      this.notices.close(notice);
    }
  }
}

/** Nothing, where it seems to be done already: then the back end alone can judge. */
async function change<T>(read: () => Promise<T | undefined>): Promise<(() => Promise<T | undefined>) | undefined> {
  return (await read()) === undefined ? read : undefined;
}

/** Finds what the list does not hold yet. Nothing, where its entries cannot be told apart. */
async function newcomer<T>(
  read: () => Promise<(T & Listed)[]>,
  by?: 'id',
): Promise<(() => Promise<T | undefined>) | undefined> {
  const keyOf = ({ reference, id }: Listed) => (by ? id : (reference ?? id));
  const before = new Set((await read()).map(keyOf));
  if (before.has(undefined)) return undefined;
  return async () => (await read()).find((one) => !before.has(keyOf(one)));
}
