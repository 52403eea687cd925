/*
 * Runs the session service against the real store, permissions and a fake back end, and replaces
 * only the socket's setup. The tests follow a session from the sign-in response, through the
 * request for the profile, to the announcement that the user is logged in, and then to its end.
 * `refreshToken` with a token starts or renews a session, and without one it ends it. Most calls
 * aren't awaited at first, because they wait for a profile that the test has to deliver.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { SetProfile } from './auth.action';
import { environment } from '@env';
import { EPlatformAccessType, UserRecord } from './user.record';
import { Mparticle } from '@app/core/analytics/mparticle';
import { SentryService } from '@app/core/analytics/sentry.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { AuthenticatorService } from './authenticator.service';
import { SocketService } from './socket.service';
import { getAuthData } from './auth.state';

/**
 * Three parts joined by dots, as in a JWT. Only the middle one is real: Base64 of the JSON that
 * holds the role, which the first test expects to find in the store.
 */
const token = `h.${btoa(JSON.stringify({ role: 'NORMAL_CLIENT' }))}.s`;
const user = { id: 7, accessType: EPlatformAccessType.NORMAL_CLIENT, company: { id: 1 } } as UserRecord;
const permissionEntry = (accessLevel: string, name: string, role = 'CLIENT_CREATOR') => ({
  accessLevel,
  role: { name: role },
  permission: { name, entityType: 'button' },
});

describe('AuthenticatorService', () => {
  let session: AuthenticatorService;
  let backEnd: HttpTestingController;
  // Reads the store anew at each call, so the result is the state of that moment.
  const auth = () => TestBed.inject(Store).selectSignal(getAuthData)();

  beforeEach(() => {
    sessionStorage.clear();
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    // Replaced before the service is injected, so no test opens a real connection.
    TestBed.inject(SocketService).setup = vi.fn();
    session = TestBed.inject(AuthenticatorService);
    backEnd = TestBed.inject(HttpTestingController);
  });

  const expectProfileRequest = () => backEnd.expectOne(`${environment.apiUrl}/profile`);

  it('starts a session from a sign-in response', async () => {
    const announced = vi.fn();
    session.userLoggedInSubject.subscribe(announced);
    const onStart = vi.fn();
    session.sessionStarted.subscribe(onStart);
    session.tempPassword = 'secret';
    // The list has a null entry, which must be skipped, and two different roles, of which
    // `CLIENT_APPROVER` is expected as the role's name.
    const permissions = [
      permissionEntry('write', 'Cards'),
      null,
      permissionEntry('read', 'Bank Accounts', 'CLIENT_APPROVER'),
    ];
    // Awaiting this here would hang, as the profile is only delivered further down. The checks up
    // to that point show what is already in place before the profile arrives.
    void session.refreshLogin({ token, timeout: 900, permissions, firstTimeLogin: true });

    expect(auth()).toMatchObject({ token, role: 'NORMAL_CLIENT', roleName: 'CLIENT_APPROVER' });
    const hasPermission = (name: string) => TestBed.inject(AppDataService).checkIfPermissionExist([name]);
    // Names are built from level and permission: "write" and "Cards" give `WRITE_CARDS`. Reading
    // bank accounts doesn't include writing them.
    expect([
      hasPermission('WRITE_CARDS'),
      hasPermission('READ_BANK_ACCOUNTS'),
      hasPermission('WRITE_BANK_ACCOUNTS'),
    ]).toEqual([true, true, false]);
    expect(session.tempPassword).toBeUndefined();

    expectProfileRequest().flush({ user });
    await vi.waitFor(() => expect(announced).toHaveBeenCalledWith({ loggedIn: true, timeout: 900 }));
    expect(session.profile).toEqual(user);
    expect(TestBed.inject(SocketService).setup).toHaveBeenCalledWith(token);

    // A renewal that brings only a token. The timeout of 900 and `firstTimeLogin` are kept from
    // the first response, and `sessionStarted` doesn't fire again.
    void session.refreshLogin({ token });
    expectProfileRequest().flush({ user });
    await vi.waitFor(() => expect(announced).toHaveBeenCalledTimes(2));
    expect(announced).toHaveBeenLastCalledWith({ loggedIn: true, timeout: 900 });
    expect(session.firstTimeLogin).toBe(true);
    expect(onStart).toHaveBeenCalledOnce();
  });

  it('follows the profile in the store', () => {
    // Dispatched straight to the store, without the service, whose `profile` must still show the
    // change at once.
    TestBed.inject(Store).dispatch(SetProfile({ ...user, company: { id: 1, isKYBDone: true } }));
    expect(session.profile?.company?.isKYBDone).toBe(true);
  });

  it('signs out a user whose record cannot be loaded', async () => {
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    const refreshed = session.refreshToken(token);
    expectProfileRequest().flush({}, { status: 500, statusText: 'Broken' });
    await refreshed;
    expect(navigate).toHaveBeenCalledWith('/auth/logout');
  });

  it('ignores a profile that arrives after its session has ended', async () => {
    const refreshed = session.refreshToken(token);
    // Caught while it's still open, so that it can be answered after the next line has ended the
    // session. The late profile must not bring the user back.
    const request = expectProfileRequest();
    await session.refreshToken();
    request.flush({ user });
    await refreshed;
    expect(auth()).toMatchObject({ token: null, profile: null });
  });

  it('names nobody in error reports and product analytics once the session has ended', async () => {
    const { isSentryEnabled } = environment;
    Object.assign(environment, { isSentryEnabled: true });
    const [reportUser, signOut] = [vi.spyOn(SentryService, 'setUser'), vi.spyOn(Mparticle, 'signOut')];
    await session.refreshToken();
    // One report with null as its only argument, which clears the user in Sentry, and one sign-out
    // in analytics.
    expect([reportUser.mock.calls, signOut.mock.calls.length]).toEqual([[[null]], 1]);
    Object.assign(environment, { isSentryEnabled });
  });

  it('keeps a session across a reload only if the build allows it', async () => {
    void session.refreshToken(token, user);
    // Follows the setting of the current build, so a run checks just one of the two outcomes.
    expect(sessionStorage.getItem('token')).toBe(environment.keepSession ? token : null);
  });
});
