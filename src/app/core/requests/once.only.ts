import { Service, Signal, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { BehaviorSubject } from 'rxjs';

import { environment } from '@env';
import { NoticesService } from '@brio/notices.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { isSame } from '@app/core/helpers/changes';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { EndedSessions } from '@app/core/session/ended.sessions';
import { getUserProfileData } from '@app/core/session/session.selector';
import { emptyResponseCount, hasContent } from './responses';
import { ConflictError, ConnectionFailure, isResponseLost, isRefused, isUnreadable, messageOf } from './failure';
import { type ResultFinder, type ListedRecord, findCreated } from './find.created';

/*
 * Idempotent requests: an action that does harm when repeated is sent once, even if the user clicks twice or the response is
 * lost. The back end doesn't know idempotency keys, so what became of a request is read back from its records:
 *
 *     const saving = onceOnly();
 *
 *     // Adding something: the result is the payment that wasn't in the list before.
 *     await saving.run({
 *       actionKey: ['pay from a wallet', wallet.id],
 *       sent: { amount: 25, recipient: 7 },
 *       send: () => payments.add({ amount: 25, recipient: 7 }),
 *       existing: () => payments.list(wallet.id),
 *     });
 *
 *     // Changing a record: it's done once the record says so.
 *     await saving.run({
 *       record: ['card', card.id],
 *       check: () => ensureUnchanged(card.id, …),
 *       send: (id) => cards.block(id),
 *       resultIfDoneByAnyone: async () => ((await cards.read(card.id)).isBlocked ? card : undefined),
 *     });
 */

const SEARCHING = 'We’re checking whether this was done. Please don’t do it again.';
const NOTHING_DONE = 'The connection was lost, and nothing was done. Please try again.';
const LOST_AND_UNKNOWN =
  'The connection was lost, and we can’t tell whether this was done. Please check before you try again.';
const DONE_WITH_OTHER_DETAILS = 'This has just been done. What you sent this time was not used.';
const RESULT_UNKNOWN = 'We can’t tell whether this was done. Please check before you try again.';

/** How long after a back-end crash a result may still appear, in milliseconds. */
const CRASH_SEARCH_TIME = 10_000;

interface CommonOptions<T, S, Key extends unknown[]> {
  /**
   * Checks that everything is still as the user saw it, and returns the proof that `send` needs (`ensureUnchanged`). If it
   * fails, nothing is sent. It's called again if a request with a lost response turns out not to have been carried out: a
   * colleague may have done the opposite in the meantime, and the user should read that instead of "try again".
   */
  check?: () => Promise<S>;
  send: (seen: NoInfer<S>, ...key: Key) => Promise<T>;
  /** The back end responds first and acts later, so a result that isn't found in time may still appear. */
  isDoneLater?: boolean;
  /** The notice that reports the result to a user who has left the page. For callers that show the result on the page only. */
  message?: string | ((result: T) => string);
  /** `warning` if the result is lost with the page. */
  noticeType?: 'success' | 'warning';
}

/** An action that adds something, such as a payment. */
interface Addition<T> {
  /** What is added, and to which record: `['pay from a wallet', wallet.id]`. */
  actionKey: readonly unknown[];
  /**
   * Everything that identifies this addition, named as in the records that `existing` returns. If the same `actionKey` and `sent`
   * are submitted again while the first request is running, from whichever page, nothing is sent again and both callers get
   * the same result. Leave out what differs with each click, such as a one-time code or a quote's token.
   */
  sent: object;
  /** Reads the back end's records of this kind. The result is the one that wasn't there before. */
  existing: () => Promise<readonly (T & ListedRecord)[]>;
  /** Tells records apart by id, for lists whose references may be empty or repeated. */
  identifyBy?: 'id';
}

/**
 * A record is changed by one action at a time, and a second action on the same record waits for the first. If what the second
 * one wants is done by then, it isn't sent. Otherwise it checks the record again.
 */
interface Change {
  /** The record, whatever is done to it: `['order', order.id]`. */
  record: readonly (string | number | null | undefined)[];
  /**
   * What the record doesn't show afterwards, such as the reference of a transfer. If the change was just made with other
   * details, the user is told so, and the action doesn't count as done.
   */
  details?: object;
}

type ChangeAction<T, S, Key extends unknown[]> = CommonOptions<T, S, Key> &
  Change &
  (
    | {
        /**
         * Returns the result if the record has the requested state, otherwise `undefined`. "No longer as before" isn't
         * enough: a colleague may have changed the record by doing the opposite.
         */
        resultIfDone: () => Promise<T | undefined>;
        check: () => Promise<S>;
      }
    | {
        /**
         * Like `resultIfDone`, for actions that only want a state, such as "blocked" or "deleted". Whoever brought it about, the
         * user has what they wanted.
         */
        resultIfDoneByAnyone: () => Promise<T | undefined>;
      }
  );

/** An action that must not be done twice, and how to find out what became of it if the response is lost. */
export type OnceAction<T, S = void, Key extends unknown[] = []> =
  (CommonOptions<T, S, Key> & Addition<T>) | ChangeAction<T, S, Key>;

export interface OnceActions<Key extends unknown[] = []> {
  /** Set from the click until the result is known: buttons ignore clicks, and the panel stays open. */
  readonly busy: Signal<boolean>;
  /** Rejects like a failed request. While an action is running, another call does nothing and its promise never settles. */
  run<T, S = void>(action: OnceAction<T, S, Key>): Promise<T>;
}

/** Runs actions that must not be done twice, each until its result is known, even if the response is lost. */
export function onceOnly(): OnceActions {
  return pageActions(inject(OnceOnly));
}

interface Runner<Key extends unknown[]> {
  run<T, S>(action: OnceAction<T, S, Key>, isPageOpen: () => boolean): Promise<T>;
}

/** Runs the actions of one page or panel, with a `busy` signal for its buttons. */
export function pageActions<Key extends unknown[]>(actions: Runner<Key>): OnceActions<Key> {
  const hasLeftPage = watchPageLeave();
  const busy = signal(false);
  return {
    busy: busy.asReadonly(),
    run(action) {
      if (busy()) return new Promise(() => undefined);
      busy.set(true);
      return actions.run(action, () => !hasLeftPage()).finally(() => busy.set(false));
    },
  };
}

/** Whether the session in which the action began is still active. */
type SessionCheck = () => boolean;

interface RunningAction {
  outcome: Promise<any>;
  details?: object;
  /** For each page that waits for the result, whether the user is still there. */
  waitingPages: (() => boolean)[];
}

/** Counts the actions whose response was lost and whose result is being searched for. */
@Service()
export class ResultSearches {
  readonly count = new BehaviorSubject(0);
}

/** Keeps track of running actions, even after their page has been left. Services run theirs here. */
@Service()
export class OnceOnly {
  private readonly running = new Map<string, RunningAction>();
  private readonly notices = inject(NoticesService);
  private readonly toaster = inject(ToasterService);
  private readonly sessions = inject(EndedSessions);
  private readonly searches = inject(ResultSearches);
  private readonly user = inject(Store).selectSignal(getUserProfileData);

  /** Once the session is over, the promise never settles, as the result must not reach the next user. */
  run<T, S = void>(action: OnceAction<T, S>, isPageOpen = () => true): Promise<T> {
    const identity = 'record' in action ? action.record.map(String) : [action.actionKey, action.sent];
    const key = JSON.stringify([this.sessions.count, identity]);
    const previous = this.running.get(key);
    if (previous && 'existing' in action) {
      previous.waitingPages.push(isPageOpen);
      return previous.outcome;
    }

    const isSessionActive = this.sessions.watch();
    const outcome =
      previous && 'record' in action
        ? this.performAfter(previous, action, isSessionActive)
        : this.perform(action, isSessionActive);
    const details = 'record' in action ? action.details : undefined;
    const running: RunningAction = {
      outcome: whileSessionLasts(isSessionActive, outcome),
      details,
      waitingPages: [isPageOpen],
    };
    this.running.set(key, running);
    const remove = () => this.running.get(key) === running && this.running.delete(key);
    outcome.then(remove, remove);
    const notifyIfLeft = (notify: () => void) => running.waitingPages.some((isOpen) => isOpen()) || notify();
    running.outcome.then(
      (result) => notifyIfLeft(() => this.notify(action, result)),
      (failure) => notifyIfLeft(() => this.toaster.warning(messageOf(failure))),
    );
    return running.outcome;
  }

  private notify<T, S>({ message, noticeType = 'success' }: OnceAction<T, S>, result: T): void {
    const text = typeof message === 'function' ? message(result) : message;
    // The page that was left may show the same notice itself.
    if (text) setTimeout(() => this.toaster.checkForDuplicate(text) || this.toaster[noticeType](text));
  }

  /** Runs after another action on the same record, which may have done the same or the opposite. */
  private async performAfter<T, S>(
    previous: RunningAction,
    action: ChangeAction<T, S, []>,
    isSessionActive: SessionCheck,
  ): Promise<T> {
    const { details, check } = action;
    const hasSameDetails = await previous.outcome.then(
      () => isSame(previous.details, details),
      (failure) => {
        // The previous action may still be running, and this one would collide with it.
        if (failure instanceof ConnectionFailure && failure.mayBeDone) throw failure;
        return false;
      },
    );
    const result = await resultReader(action)().catch(() => undefined);
    if (result === undefined) return this.perform(action, isSessionActive);
    if (!details || hasSameDetails) return result;
    // Shows the current state.
    await check?.().catch(() => undefined);
    throw new ConflictError(`${action.record[0]}`, DONE_WITH_OTHER_DETAILS);
  }

  private async perform<T, S>(action: OnceAction<T, S>, isSessionActive: SessionCheck): Promise<T> {
    // A request that was never sent needs no search.
    if (!navigator.onLine) throw Object.assign(new Error('Offline'), { status: 0 });
    const checks = Promise.all([action.check?.() as Promise<S>, this.prepareSearch(action)]);
    const prepared = await checks.catch(async (failure) => {
      const mayBeDoneAlready = failure instanceof ConflictError && 'resultIfDoneByAnyone' in action;
      const result = mayBeDoneAlready ? await action.resultIfDoneByAnyone().catch(() => undefined) : undefined;
      if (result === undefined) throw failure;
      return { result };
    });
    if ('result' in prepared) return prepared.result;
    const [seen, find] = prepared;
    const findNow = (isDone?: boolean) => find?.(isDone).catch(() => undefined);
    // Otherwise it would be sent in the next user's name.
    if (!isSessionActive()) throw new Error('The session has ended.');
    const emptyBefore = emptyResponseCount();
    try {
      const result = await action.send(seen);
      const hasResult = emptyResponseCount() === emptyBefore && hasContent(result);
      return hasResult ? result : ((await findNow(true)) ?? result);
    } catch (failure) {
      if (isUnanswered(failure) || isCrash(failure)) {
        if (!find) throw new ConnectionFailure(isCrash(failure) ? RESULT_UNKNOWN : LOST_AND_UNKNOWN, true);
        return (await findNow()) ?? this.search(find, failure, action, isSessionActive);
      }
      // The action was done, but its response was empty and the caller failed to read it.
      const wasEmpty = emptyResponseCount() > emptyBefore && (failure as { status?: number }).status === undefined;
      if (!wasEmpty) {
        // A colleague may have been slightly quicker, so the current state is shown along with the refusal.
        if ('record' in action && isRefused(failure)) await action.check?.().catch(() => undefined);
        throw failure;
      }
      const result = await findNow(true);
      if (result === undefined) throw new ConnectionFailure(RESULT_UNKNOWN, true);
      return result;
    }
  }

  /**
   * Reads what exists before the request, to recognise its result later. If the response to this is lost, the action fails,
   * as nothing has been sent yet. If it's refused or makes no sense, the action is sent all the same, and only a lost
   * response leaves its result unknown.
   */
  private async prepareSearch<T, S>(action: OnceAction<T, S>): Promise<ResultFinder<T> | undefined> {
    try {
      if ('existing' in action) return await findCreated(action, this.user());
      const read = resultReader(action);
      // If the record already has the requested state, it can't show whether this request was carried out.
      return (await read()) === undefined ? read : undefined;
    } catch (failure) {
      if (isResponseLost(failure) && !isUnreadable(failure)) throw failure;
      return undefined;
    }
  }

  /** Keeps looking until the result is found, or until the request can no longer be running. */
  private async search<T, S>(
    find: ResultFinder<T>,
    cause: unknown,
    { check, isDoneLater }: OnceAction<T, S>,
    isSessionActive: SessionCheck,
  ): Promise<T> {
    const hasCrashed = isCrash(cause);
    const deadline =
      performance.now() + Math.min(environment.LONGEST_REQUEST, hasCrashed ? CRASH_SEARCH_TIME : Infinity);
    const text = hasCrashed ? SEARCHING : `The connection was lost. ${SEARCHING}`;
    const notice = this.notices.show({ kind: 'info', text, duration: Infinity });
    const unknownResult = () => new ConnectionFailure(hasCrashed ? RESULT_UNKNOWN : LOST_AND_UNKNOWN, true);
    const { count } = this.searches;
    count.next(count.value + 1);
    try {
      for (let pause = 1000; ; pause = Math.min(pause * 1.5, 5000)) {
        const timeLeft = deadline - performance.now();
        await new Promise((resolve) => setTimeout(resolve, timeLeft > 0 ? Math.min(pause, timeLeft) : pause));
        if (!isSessionActive()) throw unknownResult();
        const isTimeUp = performance.now() >= deadline;
        const { result, failure } = await find().then(
          (result) => ({ result, failure: undefined }),
          (failure: { status?: number }) => ({ result: undefined, failure }),
        );
        if (result !== undefined) return result;
        // The back end can't be reached, but the result may still be found later.
        if (failure && isResponseLost(failure)) continue;
        if (failure?.status === 401 || (failure && isTimeUp) || (isTimeUp && isDoneLater)) throw unknownResult();
        if (!isTimeUp) continue;
        const conflict = await check?.().catch((failure) => failure);
        throw conflict instanceof ConflictError ? conflict : hasCrashed ? cause : new ConnectionFailure(NOTHING_DONE);
      }
    } finally {
      count.next(count.value - 1);
      this.notices.close(notice);
    }
  }
}

/** Gateways that have stopped waiting send messages of their own, which aren't refusals. */
function isUnanswered(failure: unknown): boolean {
  const { status = 0 } = failure as { status?: number };
  return isResponseLost(failure) || status === 503 || (status >= 520 && status < 530);
}

/** A refusal gives a reason. Without one, the back end has crashed. */
function isCrash(failure: unknown): boolean {
  const { status, error } = failure as { status?: number; error?: { message?: unknown } | null };
  return status === 500 && !error?.message;
}

/** Returns the callback that reads a change's result, which is `undefined` unless the record has the wanted state. */
function resultReader<T, S>(action: ChangeAction<T, S, []>): () => Promise<T | undefined> {
  return 'resultIfDoneByAnyone' in action ? action.resultIfDoneByAnyone : action.resultIfDone;
}

/** Settles like `outcome` while the session lasts. After that, the returned promise never settles. */
export function whileSessionLasts<T>(isSessionActive: SessionCheck, outcome: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) =>
    outcome.then(
      (result) => isSessionActive() && resolve(result),
      (failure) => isSessionActive() && reject(failure),
    ),
  );
}
