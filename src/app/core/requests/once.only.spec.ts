/*
 * Checks what becomes of an action whose response is lost, empty, refused or late: it's sent once,
 * and its result is read back from the back end's records. Most tests follow the same path: `pay`
 * starts the action, `advance()` lets the first check and the request finish, `existing` is then
 * changed to what the back end would list by now, and a longer `advance` runs the search. The
 * nested groups cover changes to one record, which wait for each other, and empty responses. Fake
 * timers make the search deadline reachable, and `openPage` gives each caller its own `busy`
 * signal while the running actions are shared.
 */
import { TestBed } from '@angular/core/testing';
import { type Navigation, Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { NoticesService } from '@brio/notices.service';
import { environment } from '@env';
import { readChangeResponse } from './responses';
import { SetProfile } from '@app/core/session/auth.action';
import { EPlatformAccessType, type UserRecord } from '@app/core/session/user.record';
import { ConflictError, ConnectionFailure } from './failure';
import { OnceActions, onceOnly } from './once.only';
import { type Seen, ensureUnchanged } from './seen';

/**
 * Status 0 counts as no answer and starts a search. The refusal below has a status and a message,
 * so it's passed on to the caller.
 */
const lost = { status: 0 };
const refusal = { status: 400, error: { message: 'Too much.' } };
const sent = { amount: 25, account: 7 };
/**
 * The records write the sent values in another form, '25.00' for 25 and a nested id '7' for 7, and
 * the tests expect them to match all the same.
 */
const [older, newer] = ['WP-1', 'WP-2'].map((reference) => ({ reference, amount: '25.00', account: { id: '7' } }));

describe('an action that must not be done twice', () => {
  const send = vi.fn<() => Promise<object>>();
  const existing = vi.fn<() => Promise<{ reference: string }[]>>();
  /** Stands for a new page each time. */
  const openPage = () => TestBed.runInInjectionContext(() => onceOnly());
  // Collects the outcome in an object instead of returning the promise, so a test can see that
  // nothing has settled yet, and a rejection is handled from the start.
  const pay = (actions: OnceActions, actionKey = ['pay', 7]) => {
    const outcome: { result?: unknown; failure?: any } = {};
    actions.run({ actionKey, send, existing, sent }).then(
      (result) => (outcome.result = result),
      (failure) => (outcome.failure = failure),
    );
    return outcome;
  };
  // Without a time, it only runs the promise callbacks and timers that are already due, which is
  // enough for the first check, the request and the first look for the result.
  const advance = (time = 0) => vi.advanceTimersByTimeAsync(time);

  beforeEach(() => {
    vi.useFakeTimers();
    send.mockReset().mockRejectedValue(lost);
    existing.mockReset().mockResolvedValue([older]);
  });
  afterEach(() => vi.useRealTimers());

  it('looks for its result until it is found, if the back end was still working', async () => {
    const actions = openPage();
    const outcome = pay(actions);
    await advance(1000);
    expect(actions.busy()).toBe(true);
    expect(TestBed.inject(NoticesService).lastText).toContain('We’re checking whether');
    // The pauses grow by half: the search looks after 1 second, at 2.5, where the lost answer only
    // makes it go on, and at 4.75, where it finds the new record.
    existing.mockRejectedValueOnce(lost).mockResolvedValue([newer, older]);
    await advance(10_000);
    expect(outcome.result).toBe(newer);
    expect(actions.busy()).toBe(false);
  });

  it.each<[string, object]>([
    ['another amount', { amount: 26 }],
    ['another account', { account: { id: 8 } }],
    ['another author', { createdBy: 9 }],
    ['another member as the client', { userRecord: { id: 9 } }],
    ['none of the fields that were sent', { amount: undefined, account: undefined }],
  ])('has an unknown result if a colleague has added a record with %s', async (_, fields) => {
    // The first list must be read before the colleague's record appears. Otherwise that record
    // would count as one that was there before.
    const outcome = pay(openPage());
    await advance();
    existing.mockResolvedValue([{ ...newer, ...fields }, older]);
    // The finder has to reject here rather than return `undefined`. At the deadline, `undefined`
    // would be reported as "nothing was done", although the new record might be the user's own.
    await advance(environment.LONGEST_REQUEST + 20_000);
    expect(outcome.failure.error.message).toContain('Please check before you try again.');
  });

  it('recognises an operator’s own record, although it names the client it was added for', async () => {
    const operator = { id: 1, accessType: EPlatformAccessType.LUMRA_ADMIN } as UserRecord;
    // The profile has to be in the store before the action starts, because `prepareSearch` reads
    // the user at that moment.
    TestBed.inject(Store).dispatch(SetProfile(operator));
    const outcome = pay(openPage());
    await advance();
    // The same `userRecord` leaves the result unknown in the cases above, where no operator is
    // signed in.
    const added = { ...newer, userRecord: { id: 9 } };
    existing.mockResolvedValue([added, older]);
    await advance(1000);
    expect(outcome.result).toBe(added);
  });

  it('tells its own record from those of colleagues, unless they are identical', async () => {
    const other = { ...newer, reference: 'WP-3', amount: 26 };
    const outcomes = [pay(openPage())];
    await advance();
    // Two records are new, but only one has the amount of 25 that was sent, so the result is
    // clear.
    existing.mockResolvedValue([other, newer, older]);
    await advance(1000);
    existing.mockResolvedValue([older]);
    // The first action has settled and left the map of running actions. Otherwise this call would
    // just share its result.
    outcomes.push(pay(openPage()));
    await advance();
    // Both new records match what was sent, so neither can be picked, and the action may have been
    // done.
    existing.mockResolvedValue([{ ...newer, reference: 'WP-3' }, newer, older]);
    await advance(environment.LONGEST_REQUEST + 20_000);
    expect(outcomes[0].result).toBe(newer);
    expect(outcomes[1].failure.mayBeDone).toBe(true);
  });

  it('fails with a conflict if a colleague has done the opposite in the meantime', async () => {
    // The first check lets the request go. The later one, made when the search has run out of
    // time, finds the colleague's change, and its conflict replaces the message that nothing was
    // done.
    const check = vi.fn<() => Promise<void>>().mockResolvedValueOnce(undefined);
    check.mockRejectedValue(new ConflictError('payout'));
    const result = openPage().run<object>({ record: ['payout', 7], check, send, resultIfDone: async () => undefined });
    // The expectation is attached before the clock moves on, so the rejection already has a
    // handler when it happens.
    const failed = expect(result).rejects.toBeInstanceOf(ConflictError);
    await advance(environment.LONGEST_REQUEST + 20_000);
    await failed;
  });

  it('is reported as not done once no request can take longer', async () => {
    const outcome = pay(openPage());
    // One millisecond before the deadline the request could still be running, so saying that
    // nothing was done would be premature.
    await advance(environment.LONGEST_REQUEST - 1);
    expect(outcome.failure).toBeUndefined();
    await advance(20_000);
    expect(outcome.failure.error.message).toContain('nothing was done');
    expect(send).toHaveBeenCalledOnce();
  });

  it.each([
    ['the user may not read the list', 403, environment.LONGEST_REQUEST + 20_000],
    ['the session has ended', 401, 2000],
  ])('has an unknown result when %s', async (_, status, time) => {
    const outcome = pay(openPage());
    await advance();
    existing.mockRejectedValue({ status });
    await advance(time);
    expect(outcome.failure.error.message).toContain('we can’t tell');
  });

  it.each([
    ['refused', () => existing.mockRejectedValue({ status: 404 })],
    ['answered without a list', () => existing.mockResolvedValue(undefined!)],
    [
      'answered with a web page',
      () => existing.mockRejectedValue({ status: 200, error: { error: new SyntaxError(), text: '<html>' } }),
    ],
    ['answered with a list without references', () => existing.mockResolvedValue([{} as typeof older])],
  ])('is sent even if the first check is %s, and has an unknown result if its response is lost', async (_, arrange) => {
    arrange();
    const outcome = pay(openPage());
    // No time has to pass: without a usable first list there is nothing to compare with, so the
    // lost response is reported at once instead of starting a search.
    await advance();
    expect(send).toHaveBeenCalledOnce();
    expect(outcome.failure.error.message).toContain('we can’t tell');
  });

  it('is not sent if the response to the first check is lost', async () => {
    existing.mockRejectedValue(lost);
    const outcome = pay(openPage());
    await advance();
    // Nothing has been sent yet, so the failure is passed on as it is, without a warning that the
    // action may have been done.
    expect(outcome.failure).toBe(lost);
    expect(send).not.toHaveBeenCalled();
  });

  it('is never reported as not done if the back end carries it out later', async () => {
    // With `isDoneLater`, finding nothing by the deadline proves nothing, so the outcome is
    // unknown where a plain action would report that nothing was done.
    const result = openPage().run({ actionKey: ['tell', 7], send, existing, sent, isDoneLater: true });
    const failed = expect(result).rejects.toMatchObject({ mayBeDone: true });
    await advance(environment.LONGEST_REQUEST + 20_000);
    await failed;
  });

  it('is not sent again by another page before its result is known', async () => {
    // The first two have the same `actionKey` and `sent`, so the second joins the first one's
    // promise. The third has another key and is sent itself, which makes two requests for three
    // callers.
    const outcomes = [pay(openPage()), pay(openPage()), pay(openPage(), ['pay', 8])];
    await advance(1000);
    expect(send).toHaveBeenCalledTimes(2);
    existing.mockResolvedValue([newer]);
    await advance(10_000);
    expect(outcomes.map(({ result }) => result)).toEqual([newer, newer, newer]);
  });

  it('is sent while a similar one is running, such as a payment to somebody else', async () => {
    send.mockImplementation(() => new Promise(() => undefined));
    // The `actionKey` is the same, but `sent` is part of the identity too, so another account
    // makes it another action.
    for (const account of [7, 8])
      void openPage().run({ actionKey: ['pay'], send, existing, sent: { ...sent, account } });
    await advance();
    expect(send).toHaveBeenCalledTimes(2);
  });

  describe('changing a record', () => {
    let state = 'asked for';
    const changeState = vi.fn<(state: string) => Promise<unknown>>();
    const show = vi.fn();
    const shown = { state: 'asked for' };
    const requestState = (newState: string, details?: object) =>
      openPage().run<unknown, Seen<number>>({
        record: ['withdrawal', 7],
        details,
        // Reads the state anew each time, so a change made while this action was waiting shows up
        // as a conflict with `shown`.
        check: () =>
          ensureUnchanged(7, {
            recordLabel: 'request',
            shown,
            read: async () => ({ state }),
            dependsOn: (request) => [request.state],
            show,
          }),
        send: () => changeState(newState),
        // Compares with the requested state. That the record has merely changed isn't enough, as
        // the opposite may have been done.
        resultIfDone: async () => (state === newState ? newState : undefined),
      });

    beforeEach(() => {
      state = shown.state;
      changeState.mockReset().mockImplementation(async (newState) => {
        // The state changes only when the request ends, so an action started in the meantime has
        // to wait 5 seconds to see it.
        await new Promise((resolve) => setTimeout(resolve, 5000));
        return (state = newState);
      });
    });

    it('waits for the previous change, and does not take its result for its own', async () => {
      // After the wait, the record says 'transferred' and not 'rejected', so the second action
      // isn't done. Its own check then fails, because the record no longer says 'asked for'.
      const [transfer, reject] = [requestState('transferred'), requestState('rejected')];
      const refused = expect(reject).rejects.toBeInstanceOf(ConflictError);
      await advance(5000);
      await expect(transfer).resolves.toBe('transferred');
      await refused;
      expect(changeState.mock.calls).toEqual([['transferred']]);
    });

    it('is done, and not sent again, if the previous change wanted the same', async () => {
      // Neither has details, so the state alone decides: the second reads 'transferred' after its
      // wait and returns that without sending.
      const results = [requestState('transferred'), requestState('transferred')];
      await advance(5000);
      expect(await Promise.all(results)).toEqual(['transferred', 'transferred']);
      expect(changeState).toHaveBeenCalledOnce();
    });

    it('fails if the previous change had other details that the record does not show', async () => {
      // Each action compares its details with those of the one before it. The second TT-1 matches
      // and succeeds, and the first TT-2 differs. The last one fails too, although its details
      // equal those of its predecessor, because that one was rejected and so doesn't count as
      // having the same details.
      const results = ['TT-1', 'TT-1', 'TT-2', 'TT-2'].map((reference) => requestState('transferred', { reference }));
      const rejections = results.slice(2).map((result) => expect(result).rejects.toThrow('not used'));
      await advance(5000);
      expect(await Promise.all(results.slice(0, 2))).toEqual(['transferred', 'transferred']);
      await Promise.all(rejections);
      expect(changeState).toHaveBeenCalledOnce();
    });

    it('shows the current state if a colleague was quicker by less than the request took', async () => {
      // Stands for a colleague's change that lands between this action's check and its request.
      changeState.mockImplementationOnce(async () => {
        state = 'rejected';
        throw refusal;
      });
      await expect(requestState('transferred')).rejects.toBe(refusal);
      // After a refusal the check runs once more, just to show the current state. The caller still
      // gets the refusal, not the conflict.
      expect(show).toHaveBeenLastCalledWith({ state: 'rejected' });
    });

    it('is carried out if the previous change was refused', async () => {
      // The refused request leaves the state at 'asked for', so the waiting action passes its
      // check and is sent. The 5 seconds below are its own.
      changeState.mockRejectedValueOnce(refusal);
      const [refused, next] = [expect(requestState('transferred')).rejects.toBe(refusal), requestState('rejected')];
      await advance(5000);
      await refused;
      await expect(next).resolves.toBe('rejected');
    });

    it('is held back while the result of the previous change is unknown', async () => {
      // With `mayBeDone` set, the first request could still be running and collide with the
      // second, so the second fails with the same error and isn't sent.
      changeState.mockRejectedValueOnce(new ConnectionFailure('Lost', true));
      const results = ['transferred', 'rejected'].map((newState) =>
        expect(requestState(newState)).rejects.toThrow('Lost'),
      );
      await advance();
      await Promise.all(results);
      expect(changeState).toHaveBeenCalledOnce();
    });
  });

  it('never settles once its session is over, and does not hold back the next user', async () => {
    const store = TestBed.inject(Store);
    const message = 'Your payment was sent.';
    const signIn = (id: number) => store.dispatch(SetProfile({ id, profile: { id } } as UserRecord));
    signIn(1);
    const responses: ((response: object) => void)[] = [];
    // Keeps the function that answers each request, so the first user's response can arrive after
    // the second user has signed in.
    send.mockImplementation(() => new Promise((resolve) => responses.push(resolve)));
    const submit = () => openPage().run({ actionKey: ['pay', 7], send, existing, sent, message });
    const settled = vi.fn();
    submit().then(settled, settled);
    await advance();
    store.dispatch(SetProfile(null));
    signIn(2);
    // The same action with the same data, but the session count in its key differs, so it's sent
    // instead of joining the first user's request.
    const nextUserResult = submit();
    await advance();
    expect(send).toHaveBeenCalledTimes(2);
    responses[0](newer);
    // Also gives a notice time to appear, since `notify` shows it from a `setTimeout`.
    await advance(1000);
    expect(settled).not.toHaveBeenCalled();
    expect(TestBed.inject(NoticesService).lastText).not.toContain(message);
    responses[1](older);
    await expect(nextUserResult).resolves.toBe(older);
  });

  it('reports its result in a notice while the user is leaving the page', async () => {
    const router = TestBed.inject(Router);
    const message = 'Your payment was sent.';
    send.mockResolvedValue(newer);
    const result = openPage().run({ actionKey: ['pay', 7], send, existing, sent, message });
    // Mocked after the start, which is early enough: whether the page is still open is asked only
    // once the result is there.
    vi.spyOn(router, 'currentNavigation').mockReturnValue({} as Navigation);
    await result;
    // The notice comes from a `setTimeout`, and `vi.waitFor` moves the fake clock on between its
    // attempts.
    await vi.waitFor(() => expect(TestBed.inject(NoticesService).lastText).toContain(message));
  });

  it.each([
    ['a refusal', refusal],
    ['a refusal with the status code of a crash', { status: 500, error: { message: 'Too much.' } }],
  ])('passes on %s unchanged', async (_, failure) => {
    send.mockRejectedValue(failure);
    const outcome = pay(openPage());
    await advance();
    expect(outcome.failure).toBe(failure);
  });

  // The opposite holds for gateways: 503 and the codes from 520 to 529 count as unanswered even
  // with a message, as it comes from the gateway.
  it.each([
    ['a gateway error with a message', { status: 503, error: { message: 'Service unavailable' } }],
    ['a gateway error with a non-standard status code', { status: 524, error: { message: 'A timeout occurred' } }],
    ['a crash', { status: 500, error: null }],
  ])('looks for its result after %s', async (_, failure) => {
    send.mockRejectedValue(failure);
    const outcome = pay(openPage());
    await advance();
    existing.mockResolvedValue([newer, older]);
    await advance(1000);
    expect(outcome.result).toBe(newer);
  });

  it('fails with the original error if nothing is found after a crash', async () => {
    const crash = { status: 500, error: null };
    send.mockRejectedValue(crash);
    const outcome = pay(openPage());
    // After a crash the search lasts at most 10 seconds, so 20 are enough. The caller then gets
    // the crash itself, not a report that nothing was done.
    await advance(20_000);
    expect(outcome.failure).toBe(crash);
  });

  it('is done, and not sent, if someone has already brought about the wanted state', async () => {
    // The check fails in both cases, and `resultIfDoneByAnyone` decides: a result turns the
    // conflict into success, `undefined` lets it through.
    const check = () => Promise.reject(new ConflictError('card'));
    const submit = (current: object | undefined) =>
      openPage().run({ record: ['card', 7], check, send, resultIfDoneByAnyone: async () => current });
    await expect(submit(newer)).resolves.toBe(newer);
    await expect(submit(undefined)).rejects.toBeInstanceOf(ConflictError);
    expect(send).not.toHaveBeenCalled();
  });

  describe('with an empty response', () => {
    // `read` stands for what a caller does with the empty response before `send` returns: pass it
    // on, add to it, or fail on it.
    const respondEmpty = (read: (response: any) => unknown) =>
      send.mockImplementation(async () => read(readChangeResponse(null)) as object);

    // The extended response has content, so only the raised count of empty responses reveals that
    // it was empty. The unreadable one throws an error without a status, which together with that
    // count means the action was done.
    it.each<[string, (response: any) => unknown]>([
      ['is passed on', (response) => response],
      ['is extended', (response) => ({ ...response, isNew: true })],
      ['cannot be read', ({ order }) => order.id],
    ])('reads back its result when the response %s', async (_, read) => {
      respondEmpty(read);
      // The first list is the one read before sending, the second the one read back afterwards.
      existing.mockResolvedValueOnce([older]).mockResolvedValue([newer, older]);
      const outcome = pay(openPage());
      await advance();
      expect(outcome.result).toBe(newer);
    });

    it('takes the only new record as its result, even if it does not match what was sent', async () => {
      respondEmpty((response) => response);
      // An amount of 25.5 doesn't match the 25 that was sent. It's accepted because the finder is
      // told that the action was done, unlike after a lost response.
      existing.mockResolvedValueOnce([older]).mockResolvedValue([{ ...newer, amount: '25.5' }, older]);
      const outcome = pay(openPage());
      await advance();
      expect(outcome.result).toMatchObject({ reference: 'WP-2' });
    });

    it('is never reported as not done, even if nothing is found', async () => {
      respondEmpty(({ order }) => order.id);
      const unreadable = pay(openPage());
      await advance();
      expect(unreadable.failure.mayBeDone).toBe(true);
      respondEmpty((response) => response);
      const empty = pay(openPage());
      await advance();
      // The caller could use this response, so it's returned when nothing is found. The unreadable
      // one above leaves nothing to return and has to fail.
      expect(empty.result).toEqual({});
    });

    it('is told apart from one that fails before it is sent', async () => {
      // The same kind of error as from an unreadable response, but no empty response was counted,
      // so it's passed on unchanged.
      const mistake = new TypeError();
      send.mockRejectedValue(mistake);
      const outcome = pay(openPage());
      await advance();
      expect(outcome.failure).toBe(mistake);
    });
  });
});
