/*
 * Sends requests through both interceptors to a simulated back end, and checks the headers that go
 * out as well as what a response does to the session, the dialogs and the caller. Tests that need
 * a session create it with `signIn`, which fills the store and the session service that signing
 * reads from. They then subscribe, pick up the pending request with `expectOne` and answer it with
 * `flush`. Effects outside the pipeline, such as navigation and dialogs, are observed through
 * spies.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { SetPermission, SetRole, SetToken } from '@app/core/session/auth.action';
import { PanelService } from '@brio/panel.service';
import { environment } from '@env';
import { EPlatformAccessType } from '@app/core/session/user.record';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { MFATrackerService } from '@app/core/session/mfa.tracker.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { sha256Hex } from './digest';
import { HttpConfigInterceptor } from './http.config.interceptor';
import { RequestHashInterceptor } from './request.hash.interceptor';

const api = environment.apiUrl;

describe('request pipeline', () => {
  let http: HttpClient;
  let backEnd: HttpTestingController;
  let session: AuthenticatorService;

  beforeEach(() => {
    // The interceptor logs each failed response, and most tests here provoke some, so this keeps
    // the test output readable.
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    // The interceptors run in the order listed, so the hash is added to a request that is already
    // signed.
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(withInterceptors([HttpConfigInterceptor, RequestHashInterceptor])),
        provideHttpClientTesting(),
      ],
    });
    http = TestBed.inject(HttpClient);
    backEnd = TestBed.inject(HttpTestingController);
    session = TestBed.inject(AuthenticatorService);
  });

  function signIn(role = EPlatformAccessType.NORMAL_CLIENT) {
    const store = TestBed.inject(Store);
    store.dispatch(SetRole(role));
    store.dispatch(SetPermission([], 'CLIENT_APPROVER'));
    store.dispatch(SetToken('token'));
    session.mfaToken = '111111';
  }

  it('signs requests to the back end, and no others', () => {
    signIn();
    // Must be set before the request is sent: signing reads the storage at that moment and leaves
    // out headers without a value.
    sessionStorage.setItem('lfx-correlation-id', 'page-1');
    http.get(`${api}/profile`).subscribe();
    const { headers } = backEnd.expectOne(`${api}/profile`).request;
    const names = ['Authorization', 'X-Role-Name', 'X-MFA', 'lfx-correlation-id', 'X-Browser-Version'];
    // The last value is `Constants.VERSION` written out, so changing that constant means changing
    // this line too.
    expect(names.map((name) => headers.get(name))).toEqual([
      'Bearer token',
      'CLIENT_APPROVER',
      '111111',
      'page-1',
      'v4.2023.12.01',
    ]);

    // A check with `startsWith` would sign the first address, and one with `includes` the second
    // as well.
    for (const url of [
      `${api}.evil.example/profile`,
      `https://other.example/?next=${api}/profile`,
      environment.apiWebhookUrl,
    ]) {
      http.get(url).subscribe();
      expect(backEnd.expectOne(url).request.headers.keys(), url).toEqual([]);
    }
  });

  // Without the check for existing headers, signing would replace these two with '111111' and
  // 'Bearer token'.
  it('keeps the code and the token that the caller has set', () => {
    signIn();
    http.get(`${api}/cards`, { headers: { 'X-MFA': '222222', Authorization: 'Bearer link' } }).subscribe();
    const { headers } = backEnd.expectOne(`${api}/cards`).request;
    expect([headers.get('X-MFA'), headers.get('Authorization')]).toEqual(['222222', 'Bearer link']);
  });

  // The third column is where the user is sent, with `undefined` for staying put. A 500 ends the
  // session only if its message contains the expiry text; the words after it don't matter.
  it.each([
    [401, {}, '/auth/logout'],
    [502, {}, undefined],
    [500, { message: 'You session has expired. Bye' }, '/auth/logout'],
    [500, { message: 'Broken' }, undefined],
    [403, {}, undefined],
  ])('responds to status %s with body %o by going to %s', (status, body, target) => {
    // As navigation is stubbed, the router stays at its initial URL '/', which isn't one of the
    // public pages that are exempt from signing out.
    const leave = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    const closeAll = vi.spyOn(TestBed.inject(PanelService), 'closeAll');
    const failed = vi.fn();
    const request = (url: string) => {
      http.get(url).subscribe({ error: failed });
      backEnd.expectOne(url).flush(body, { status, statusText: 'No' });
    };
    request(`${api}/profile`); // nobody is signed in
    signIn();
    // A 401 from another server says nothing about our session, so it must not end it.
    request('https://files.example/upload');
    expect(leave).not.toHaveBeenCalled();

    request(`${api}/profile`);
    expect(leave.mock.calls.map(([url]) => url)).toEqual(target ? [target] : []);
    expect(closeAll).toHaveBeenCalledTimes(target ? 1 : 0);
    // Handling a failure doesn't swallow it: the caller gets all three errors, including the one
    // that signs the user out.
    expect(failed).toHaveBeenCalledTimes(3);
  });

  it('neither signs out the next user nor reports the previous user’s changes when late responses arrive', () => {
    const leave = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    const received = vi.fn();
    signIn();
    // The late failure of a GET is still delivered, and rxjs would report it as unhandled without
    // this callback.
    http.get(`${api}/profile`).subscribe({ error: () => undefined });
    const changes = [http.post(`${api}/cards`, {}), http.post(`${api}/wallets`, {})];
    // One spy serves all three callbacks because a dropped result must not even complete.
    for (const change of changes) change.subscribe({ next: received, error: received, complete: received });
    // The first session has to end, and the next begin, before any response arrives. Otherwise the
    // 401 below would rightly sign the user out.
    TestBed.inject(Store).dispatch(SetToken(null));
    signIn();
    backEnd.expectOne(`${api}/profile`).flush({}, { status: 401, statusText: 'Over' });
    backEnd.expectOne(`${api}/cards`).flush({ card: 1 });
    backEnd.expectOne(`${api}/wallets`).flush({}, { status: 401, statusText: 'Over' });
    expect([leave, received].map(({ mock }) => mock.calls)).toEqual([[], []]);
  });

  it('asks operators for a code on a 403, but not clients', () => {
    const toggle = vi.spyOn(TestBed.inject(MFATrackerService), 'toggle');
    for (const role of [EPlatformAccessType.NORMAL_CLIENT, EPlatformAccessType.LUMRA_ADMIN]) {
      signIn(role);
      http.get(`${api}/x`).subscribe({ error: () => undefined });
      backEnd.expectOne(`${api}/x`).flush({}, { status: 403, statusText: 'No' });
    }
    // Two 403 responses, but a single call.
    expect(toggle.mock.calls).toEqual([[true]]);
  });

  it('warns about a missing permission', () => {
    const warning = vi.spyOn(TestBed.inject(ToasterService), 'fallbackWarning');
    http.get(`${api}/x`).subscribe({ error: () => undefined });
    backEnd.expectOne(`${api}/x`).flush({}, { status: 418, statusText: 'No' });
    expect(warning).toHaveBeenCalledWith(expect.stringContaining('You do not have the permission'));
  });

  it('asks for a new password if the firewall reports compromised credentials', () => {
    const openDialog = vi.spyOn(TestBed.inject(PanelService), 'openDialog').mockReturnValue({} as any);
    // Both responses have status 423, so only the header can make the difference.
    for (const label of ['Other', 'CompromisedCredentials']) {
      http.post(`${api}/users/login`, {}).subscribe({ error: () => undefined });
      const headers = { 'waf-response-header': label };
      backEnd.expectOne(`${api}/users/login`).flush({}, { status: 423, statusText: 'Locked', headers });
    }
    expect(openDialog).toHaveBeenCalledOnce();
  });

  it('adds a hash of the body to a registration, but not to a GET request', async () => {
    const body = { email: 'a@b.example', amount: 1 };
    http.post(`${api}/users/register/7/complete`, body).subscribe();
    http.get(`${api}/users/register/7`).subscribe();
    // The hash is added asynchronously, so the request isn't there yet right after subscribing.
    // `expectOne` throws until it is, and `waitFor` tries again.
    const request = await vi.waitFor(() => backEnd.expectOne(`${api}/users/register/7/complete`).request);
    // The hash covers the exact JSON text, so the same fields in another order would give another
    // value.
    expect(request.headers.get('X-REQUEST-TAG')).toBe(sha256Hex('{"email":"a@b.example","amount":1}'));
    expect(backEnd.expectOne(`${api}/users/register/7`).request.headers.has('X-REQUEST-TAG')).toBe(false);
  });
});
