/*
 * Runs the tracker component with its real services against a fake clock and a fake back end. Each
 * test creates the component, puts a session token with a window of 15 minutes in the store, and
 * then sets a code directly or sends one through `authMFA`. Time only moves when a test advances
 * it, so expiry can be checked to the second.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { MFATrackerService } from '@app/core/session/mfa.tracker.service';
import { SetToken } from '@app/core/session/auth.action';
import { MfaTrackerComponent } from './mfa-tracker.component';

/**
 * Shaped like a JWT, with the data in the middle part. `mfaTimeout` is in minutes.
 */
const token = (mfaTimeout: number) => `h.${btoa(JSON.stringify({ role: 'LUMRA_ADMIN', mfaTimeout }))}.s`;

describe('the multi-factor tracker', () => {
  let session: AuthenticatorService;
  let tracker: MFATrackerService;

  beforeEach(() => {
    // Comes before any service or interval is created, so that none of them holds on to a real
    // timer.
    vi.useFakeTimers({ now: new Date(2026, 5, 1, 9) });
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    session = TestBed.inject(AuthenticatorService);
    tracker = TestBed.inject(MFATrackerService);
  });
  afterEach(() => vi.useRealTimers());

  const open = () => {
    const fixture = TestBed.createComponent(MfaTrackerComponent);
    TestBed.inject(Store).dispatch(SetToken(token(15)));
    return { componentInstance: fixture.componentInstance, destroy: () => fixture.destroy() };
  };
  // Skips the request: it puts the code in the session, reports it as valid and triggers the
  // countdown.
  const setCode = (code: string) => {
    session.mfaToken = code;
    session.mfaCreatedAt = new Date();
    tracker.setState(true);
    tracker.reload();
  };
  const respond = async (body: object, status = 200) => {
    // Fails if there is no matching request, or more than one.
    const request = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.includes('authenticator'));
    request.flush(body, { status, statusText: 'answered' });
    // Lets pending promises settle without moving the clock.
    await vi.advanceTimersByTimeAsync(0);
  };

  it('holds a code for as long as the current session allows, then drops it', () => {
    TestBed.createComponent(MfaTrackerComponent);
    TestBed.inject(Store).dispatch(SetToken(token(15)));
    setCode('111111');
    // The window is 15 × 60 = 900 seconds. After 899 one second is left, which rounds up to 1
    // minute; one second later the code is gone.
    vi.advanceTimersByTime(899_000);
    expect([session.mfaToken, tracker.minutesLeft()]).toEqual(['111111', 1]);
    vi.advanceTimersByTime(1_000);
    expect([session.mfaToken, tracker.currentStateStream.value]).toEqual([null, false]);
  });

  it('does not extend a code that is entered again', async () => {
    const { componentInstance } = TestBed.createComponent(MfaTrackerComponent);
    TestBed.inject(Store).dispatch(SetToken(token(15)));
    setCode('111111');
    const start = session.mfaCreatedAt;
    vi.advanceTimersByTime(60_000);
    void componentInstance.authMFA('111111');
    await respond({ success: true });
    // Compares identity, so even a new date with the same time would fail.
    expect(session.mfaCreatedAt).toBe(start);
    void componentInstance.authMFA('222222');
    await respond({ success: true });
    // The clock stands a minute after the first code, so an equal date proves that the different
    // code got a fresh start.
    expect(session.mfaCreatedAt).toEqual(new Date());
  });

  it('keeps counting after a switch of interface, even for a code whose check failed', async () => {
    const { componentInstance, destroy } = open();
    void componentInstance.authMFA('111111');
    // A failing back end leaves the code in the session unconfirmed, and its countdown has to go
    // on in the next instance.
    await respond({ message: 'Later.' }, 500);
    destroy();
    open();
    // No time passed during the switch, so the 900 seconds still count from the first instance.
    vi.advanceTimersByTime(899_000);
    expect(session.mfaToken).toBe('111111');
    vi.advanceTimersByTime(1_000);
    expect(session.mfaToken).toBeNull();
  });

  it('ends with the session', async () => {
    const { componentInstance, destroy } = open();
    void componentInstance.authMFA('111111');
    await respond({ success: true });
    destroy();
    // Leaves the service reporting a valid code that the session no longer has, which the new
    // instance has to correct.
    session.mfaToken = null;
    open();
    expect(tracker.currentStateStream.value).toBe(false);
  });

  // The last column is the code expected to remain. None of the answers confirms it, so the state
  // is false in each case.
  it.each([
    ['a response that reports no success', {}, 200, null],
    ['a refused code', { message: 'Wrong code.' }, 403, null],
    ['a failing back end', { message: 'Later.' }, 500, '333333'],
  ])('only keeps an unconfirmed code if the back end failed: %s', async (_, body, status, keptCode) => {
    const { componentInstance } = TestBed.createComponent(MfaTrackerComponent);
    TestBed.inject(Store).dispatch(SetToken(token(15)));
    void componentInstance.authMFA('333333');
    await respond(body, status);
    expect([session.mfaToken, tracker.currentStateStream.value]).toEqual([keptCode, false]);
  });
});
