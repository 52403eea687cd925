import { TestBed } from '@angular/core/testing';
import { type Navigation, Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { NoticesService } from '@brio/notices.service';
import { environment } from '@env';
import { answered } from './answers';
import { SetProfile } from '@app/core/session/auth.action';
import { EPlatformAccessType, type UserRecord } from '@app/core/session/user.record';
import { ConflictError, ConnectionFailure } from './failure';
import { OnceActions, onceOnly } from './once.only';
import { type Seen, ensureUnchanged } from './seen';

const lost = { status: 0 };
const refusal = { status: 400, error: { message: 'Too much.' } };
const sent = { amount: 25, account: 7 };
const [older, newer] = ['WP-1', 'WP-2'].map((reference) => ({ reference, amount: '25.00', account: { id: '7' } }));

describe('an action that must not be done twice', () => {
  const send = vi.fn<() => Promise<object>>();
  const made = vi.fn<() => Promise<{ reference: string }[]>>();
  /** Stands for a new page each time. */
  const open = () => TestBed.runInInjectionContext(() => onceOnly());
  const run = (actions: OnceActions, what = ['pay', 7]) => {
    const end: { result?: unknown; failure?: any } = {};
    actions.run({ what, send, existing: made, sent }).then(
      (result) => (end.result = result),
      (failure) => (end.failure = failure),
    );
    return end;
  };
  const pass = (time = 0) => vi.advanceTimersByTimeAsync(time);

  beforeEach(() => {
    vi.useFakeTimers();
    send.mockReset().mockRejectedValue(lost);
    made.mockReset().mockResolvedValue([older]);
  });
  afterEach(() => vi.useRealTimers());

  it('looks for its result until it is found, if the back end was still working', async () => {
    const actions = open();
    const end = run(actions);
    await pass(1000);
    expect(actions.busy()).toBe(true);
    expect(TestBed.inject(NoticesService).lastText).toContain('We’re checking whether');
    made.mockRejectedValueOnce(lost).mockResolvedValue([newer, older]);
    await pass(10_000);
    expect(end.result).toBe(newer);
    expect(actions.busy()).toBe(false);
  });

  it.each<[string, object]>([
    ['another amount', { amount: 26 }],
    ['another account', { account: { id: 8 } }],
    ['another author', { createdBy: 9 }],
    ['another member as the client', { userRecord: { id: 9 } }],
    ['none of the fields that were sent', { amount: undefined, account: undefined }],
  ])('has an unknown result if a colleague has added a record with %s', async (_, fields) => {
    const end = run(open());
    await pass();
    made.mockResolvedValue([{ ...newer, ...fields }, older]);
    await pass(environment.LONGEST_REQUEST + 20_000);
    expect(end.failure.error.message).toContain('Please check before you try again.');
  });

  it('recognises an operator’s own record, although it names the client it was added for', async () => {
    const operator = { id: 1, accessType: EPlatformAccessType.LUMRA_ADMIN } as UserRecord;
    TestBed.inject(Store).dispatch(SetProfile(operator));
    const end = run(open());
    await pass();
    const added = { ...newer, userRecord: { id: 9 } };
    made.mockResolvedValue([added, older]);
    await pass(1000);
    expect(end.result).toBe(added);
  });

  it('tells its own record from those of colleagues, unless they are identical', async () => {
    const other = { ...newer, reference: 'WP-3', amount: 26 };
    const ends = [run(open())];
    await pass();
    made.mockResolvedValue([other, newer, older]);
    await pass(1000);
    made.mockResolvedValue([older]);
    ends.push(run(open()));
    await pass();
    made.mockResolvedValue([{ ...newer, reference: 'WP-3' }, newer, older]);
    await pass(environment.LONGEST_REQUEST + 20_000);
    expect(ends[0].result).toBe(newer);
    expect(ends[1].failure.mayBeDone).toBe(true);
  });

  it('fails with a conflict if a colleague has done the opposite in the meantime', async () => {
    const check = vi.fn<() => Promise<void>>().mockResolvedValueOnce(undefined);
    check.mockRejectedValue(new ConflictError('payout'));
    const end = open().run<object>({ record: ['payout', 7], check, send, done: async () => undefined });
    const failed = expect(end).rejects.toBeInstanceOf(ConflictError);
    await pass(environment.LONGEST_REQUEST + 20_000);
    await failed;
  });

  it('is reported as not done once no request can take longer', async () => {
    const end = run(open());
    await pass(environment.LONGEST_REQUEST - 1);
    expect(end.failure).toBeUndefined();
    await pass(20_000);
    expect(end.failure.error.message).toContain('nothing was done');
    expect(send).toHaveBeenCalledOnce();
  });

  it.each([
    ['the user may not read the list', 403, environment.LONGEST_REQUEST + 20_000],
    ['the session has ended', 401, 2000],
  ])('has an unknown result when %s', async (_, status, time) => {
    const end = run(open());
    await pass();
    made.mockRejectedValue({ status });
    await pass(time);
    expect(end.failure.error.message).toContain('we can’t tell');
  });

  it.each([
    ['refused', () => made.mockRejectedValue({ status: 404 })],
    ['answered without a list', () => made.mockResolvedValue(undefined!)],
    [
      'answered with a web page',
      () => made.mockRejectedValue({ status: 200, error: { error: new SyntaxError(), text: '<html>' } }),
    ],
    ['answered with a list without references', () => made.mockResolvedValue([{} as typeof older])],
  ])('is sent even if the first check is %s, and has an unknown result if its response is lost', async (_, look) => {
    look();
    const end = run(open());
    await pass();
    expect(send).toHaveBeenCalledOnce();
    expect(end.failure.error.message).toContain('we can’t tell');
  });

  it('is not sent if the response to the first check is lost', async () => {
    made.mockRejectedValue(lost);
    const end = run(open());
    await pass();
    expect(end.failure).toBe(lost);
    expect(send).not.toHaveBeenCalled();
  });

  it('is never reported as not done if the back end carries it out later', async () => {
    const end = open().run({ what: ['tell', 7], send, existing: made, sent, isDoneLater: true });
    const failed = expect(end).rejects.toMatchObject({ mayBeDone: true });
    await pass(environment.LONGEST_REQUEST + 20_000);
    await failed;
  });

  it('is not sent again by another page before its result is known', async () => {
    const ends = [run(open()), run(open()), run(open(), ['pay', 8])];
    await pass(1000);
    expect(send).toHaveBeenCalledTimes(2);
    made.mockResolvedValue([newer]);
    await pass(10_000);
    expect(ends.map(({ result }) => result)).toEqual([newer, newer, newer]);
  });

  it('is sent while a similar one is running, such as a payment to somebody else', async () => {
    send.mockImplementation(() => new Promise(() => undefined));
    for (const account of [7, 8]) void open().run({ what: ['pay'], send, existing: made, sent: { ...sent, account } });
    await pass();
    expect(send).toHaveBeenCalledTimes(2);
  });

  describe('changing a record', () => {
    let state = 'asked for';
    const change = vi.fn<(state: string) => Promise<unknown>>();
    const show = vi.fn();
    const shown = { state: 'asked for' };
    const press = (wanted: string, details?: object) =>
      open().run<unknown, Seen<number>>({
        record: ['withdrawal', 7],
        details,
        check: () =>
          ensureUnchanged(7, {
            what: 'request',
            shown,
            read: async () => ({ state }),
            on: (one) => [one.state],
            show,
          }),
        send: () => change(wanted),
        done: async () => (state === wanted ? wanted : undefined),
      });

    beforeEach(() => {
      state = shown.state;
      change.mockReset().mockImplementation(async (wanted) => {
        await new Promise((resolve) => setTimeout(resolve, 5000));
        return (state = wanted);
      });
    });

    it('waits for the previous change, and does not take its result for its own', async () => {
      const [transfer, reject] = [press('transferred'), press('rejected')];
      const refused = expect(reject).rejects.toBeInstanceOf(ConflictError);
      await pass(5000);
      await expect(transfer).resolves.toBe('transferred');
      await refused;
      expect(change.mock.calls).toEqual([['transferred']]);
    });

    it('is done, and not sent again, if the previous change wanted the same', async () => {
      const ends = [press('transferred'), press('transferred')];
      await pass(5000);
      expect(await Promise.all(ends)).toEqual(['transferred', 'transferred']);
      expect(change).toHaveBeenCalledOnce();
    });

    it('fails if the previous change had other details that the record does not show', async () => {
      const presses = ['TT-1', 'TT-1', 'TT-2', 'TT-2'].map((reference) => press('transferred', { reference }));
      const others = presses.slice(2).map((one) => expect(one).rejects.toThrow('not used'));
      await pass(5000);
      expect(await Promise.all(presses.slice(0, 2))).toEqual(['transferred', 'transferred']);
      await Promise.all(others);
      expect(change).toHaveBeenCalledOnce();
    });

    it('shows the current state if a colleague was quicker by less than the request took', async () => {
      change.mockImplementationOnce(async () => {
        state = 'rejected';
        throw refusal;
      });
      await expect(press('transferred')).rejects.toBe(refusal);
      expect(show).toHaveBeenLastCalledWith({ state: 'rejected' });
    });

    it('is carried out if the previous change was refused', async () => {
      change.mockRejectedValueOnce(refusal);
      const [refused, next] = [expect(press('transferred')).rejects.toBe(refusal), press('rejected')];
      await pass(5000);
      await refused;
      await expect(next).resolves.toBe('rejected');
    });

    it('is held back while the result of the previous change is unknown', async () => {
      change.mockRejectedValueOnce(new ConnectionFailure('Lost', true));
      const ends = ['transferred', 'rejected'].map((wanted) => expect(press(wanted)).rejects.toThrow('Lost'));
      await pass();
      await Promise.all(ends);
      expect(change).toHaveBeenCalledOnce();
    });
  });

  it('never settles once its session is over, and does not hold back the next user', async () => {
    const store = TestBed.inject(Store);
    const told = 'Your payment was sent.';
    const signIn = (id: number) => store.dispatch(SetProfile({ id, profile: { id } } as UserRecord));
    signIn(1);
    const answers: ((answer: object) => void)[] = [];
    send.mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
    const press = () => open().run({ what: ['pay', 7], send, existing: made, sent, told });
    const ended = vi.fn();
    press().then(ended, ended);
    await pass();
    store.dispatch(SetProfile(null));
    signIn(2);
    const own = press();
    await pass();
    expect(send).toHaveBeenCalledTimes(2);
    answers[0](newer);
    await pass(1000);
    expect(ended).not.toHaveBeenCalled();
    expect(TestBed.inject(NoticesService).lastText).not.toContain(told);
    answers[1](older);
    await expect(own).resolves.toBe(older);
  });

  it('reports its result in a notice while the user is leaving the page', async () => {
    const router = TestBed.inject(Router);
    const told = 'Your payment was sent.';
    send.mockResolvedValue(newer);
    const end = open().run({ what: ['pay', 7], send, existing: made, sent, told });
    vi.spyOn(router, 'currentNavigation').mockReturnValue({} as Navigation);
    await end;
    await vi.waitFor(() => expect(TestBed.inject(NoticesService).lastText).toContain(told));
  });

  it.each([
    ['a refusal', refusal],
    ['a refusal with the status code of a crash', { status: 500, error: { message: 'Too much.' } }],
  ])('passes on %s unchanged', async (_, failure) => {
    send.mockRejectedValue(failure);
    const end = run(open());
    await pass();
    expect(end.failure).toBe(failure);
  });

  it.each([
    ['a gateway error with a message', { status: 503, error: { message: 'Service unavailable' } }],
    ['a gateway error with a non-standard status code', { status: 524, error: { message: 'A timeout occurred' } }],
    ['a crash', { status: 500, error: null }],
  ])('looks for its result after %s', async (_, failure) => {
    send.mockRejectedValue(failure);
    const end = run(open());
    await pass();
    made.mockResolvedValue([newer, older]);
    await pass(1000);
    expect(end.result).toBe(newer);
  });

  it('fails with the original error if nothing is found after a crash', async () => {
    const crash = { status: 500, error: null };
    send.mockRejectedValue(crash);
    const end = run(open());
    await pass(20_000);
    expect(end.failure).toBe(crash);
  });

  it('is done, and not sent, if someone has already brought about the wanted state', async () => {
    const check = () => Promise.reject(new ConflictError('card'));
    const press = (now: object | undefined) =>
      open().run({ record: ['card', 7], check, send, doneByAnyone: async () => now });
    await expect(press(newer)).resolves.toBe(newer);
    await expect(press(undefined)).rejects.toBeInstanceOf(ConflictError);
    expect(send).not.toHaveBeenCalled();
  });

  describe('with an empty response', () => {
    const answer = (then: (answer: any) => unknown) =>
      send.mockImplementation(async () => then(answered(null)) as object);

    it.each<[string, (answer: any) => unknown]>([
      ['is passed on', (answer) => answer],
      ['is extended', (answer) => ({ ...answer, isNew: true })],
      ['cannot be read', ({ order }) => order.id],
    ])('reads back its result when the response %s', async (_, then) => {
      answer(then);
      made.mockResolvedValueOnce([older]).mockResolvedValue([newer, older]);
      const end = run(open());
      await pass();
      expect(end.result).toBe(newer);
    });

    it('takes the only new record as its result, even if it does not match what was sent', async () => {
      answer((answer) => answer);
      made.mockResolvedValueOnce([older]).mockResolvedValue([{ ...newer, amount: '25.5' }, older]);
      const end = run(open());
      await pass();
      expect(end.result).toMatchObject({ reference: 'WP-2' });
    });

    it('is never reported as not done, even if nothing is found', async () => {
      answer(({ order }) => order.id);
      const unreadable = run(open());
      await pass();
      expect(unreadable.failure.mayBeDone).toBe(true);
      answer((answer) => answer);
      const empty = run(open());
      await pass();
      expect(empty.result).toEqual({});
    });

    it('is told apart from one that fails before it is sent', async () => {
      const mistake = new TypeError();
      send.mockRejectedValue(mistake);
      const end = run(open());
      await pass();
      expect(end.failure).toBe(mistake);
    });
  });
});
