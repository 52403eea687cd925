/*
 * Checks that changes to one record queue up behind each other, across pages and after failures,
 * while other records and the next session go ahead at once. Each `openPage()` call stands for
 * another page, so whatever holds a change back has to come from the injected services that pages
 * share. The first tests settle their promises by hand on real timers. The nested group uses fake
 * timers and the result search of `onceOnly`, whose counter decides when a turn may end early.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { environment } from '@env';
import { SetProfile } from '@app/core/session/auth.action';
import type { UserRecord } from '@app/core/session/user.record';
import { inTurn } from './in.turn';
import { ResultSearches, onceOnly } from './once.only';

describe('changes to the same record', () => {
  const openPage = () => TestBed.runInInjectionContext(() => inTurn());
  const signIn = (id: number) =>
    TestBed.inject(Store).dispatch(SetProfile({ id, profile: { id } } as unknown as UserRecord));
  const settle = () => new Promise((resolve) => setTimeout(resolve));

  it('are sent one after the other from all pages, even if the previous one failed', async () => {
    const first = Promise.withResolvers<string>();
    const [second, other] = [vi.fn(async () => 'second'), vi.fn(async () => 'other')];
    // The ids 7 and '7' name the same record, because `take` turns the parts of the key into
    // strings. Record 8 has a queue of its own.
    const outcomes = [
      openPage()(['client', 7], () => first.promise).catch(() => 'failed'),
      openPage()(['client', '7'], second),
      openPage()(['client', 8], other),
    ];
    await settle();
    expect(other).toHaveBeenCalledOnce();
    expect(second).not.toHaveBeenCalled();
    first.reject(new Error('Lost'));
    expect(await Promise.all(outcomes)).toEqual(['failed', 'second', 'other']);
  });

  it('never settle once their session is over, and do not hold back the next user', async () => {
    signIn(1);
    const running = Promise.withResolvers<void>();
    const [settled, waiting] = [vi.fn(), vi.fn(async () => undefined)];
    void openPage()(['client', 7], () => running.promise).then(settled);
    void openPage()(['client', 7], waiting).then(settled);
    signIn(2);
    // The session count is part of the queue's key, so this change finds no earlier turn, although
    // session 1 still has one running.
    await openPage()(['client', 7], async () => undefined);
    // `whileSessionLasts` drops this result, so the turn never ends and `waiting` is never called.
    running.resolve();
    await settle();
    expect(settled).not.toHaveBeenCalled();
    expect(waiting).not.toHaveBeenCalled();
  });

  describe('after a lost response', () => {
    const send = vi.fn(() => Promise.reject({ status: 0 }));
    const next = vi.fn(async () => undefined);
    const longestRequest = environment.LONGEST_REQUEST;
    const loseResponse = () =>
      TestBed.runInInjectionContext(() => onceOnly())
        .run({ actionKey: ['add'], sent: {}, existing: async () => [], send })
        .catch(() => undefined);

    beforeEach(() => {
      vi.useFakeTimers();
      // Longer than the 10 seconds for which a search may hold up the next change, so it's that
      // limit that lets `next` go, not the end of the search.
      environment.LONGEST_REQUEST = 60_000;
      next.mockClear();
    });
    afterEach(() => {
      vi.useRealTimers();
      environment.LONGEST_REQUEST = longestRequest;
    });

    it('wait for its result for 10 seconds at most, but for a slow request as long as it takes', async () => {
      const slow = Promise.withResolvers<void>();
      for (const change of [() => slow.promise, loseResponse, next]) void openPage()(['client', 7], change);
      await vi.advanceTimersByTimeAsync(60_000);
      expect(send).not.toHaveBeenCalled();
      slow.resolve();
      // The 10 seconds count from the start of the search, not from when the change was queued:
      // `next` is still waiting after 9 seconds and sent by 10.5.
      await vi.advanceTimersByTimeAsync(9000);
      expect(next).not.toHaveBeenCalled();
      await vi.advanceTimersByTimeAsync(1500);
      expect(next).toHaveBeenCalledOnce();
    });

    it('keep the turn of a slow request during a short search for another result', async () => {
      const { count } = TestBed.inject(ResultSearches);
      for (const change of [() => new Promise<void>(() => undefined), next]) void openPage()(['client', 7], change);
      count.next(1);
      await vi.advanceTimersByTimeAsync(1000);
      // Back at 0, `switchMap` replaces the running 10-second timer with `EMPTY`. Otherwise the
      // timer would end the turn of the slow request.
      count.next(0);
      await vi.advanceTimersByTimeAsync(60_000);
      expect(next).not.toHaveBeenCalled();
    });

    it('are not sent if the session has ended in the meantime', async () => {
      signIn(1);
      for (const change of [loseResponse, next]) void openPage()(['client', 7], change);
      await vi.advanceTimersByTimeAsync(5000);
      // The search gives up at its next attempt, about 8 seconds in, but `whileSessionLasts` keeps
      // that from settling the change, so its turn never ends.
      signIn(2);
      await vi.advanceTimersByTimeAsync(60_000);
      expect(next).not.toHaveBeenCalled();
    });
  });
});
