/*
 * Tests the signed-out pages through the real auth routes: signing in with a password, confirming
 * the code, logging out, and the landing page that sends users on. A harness renders the pages
 * while a testing controller plays the back end, so a typical test fills in fields, waits for the
 * request, answers it and checks the address, the session or the store. TestBed gives each test
 * new services, whereas localStorage outlives a test and is cleared by hand.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter, withComponentInputBinding } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { HttpConfigInterceptor } from '@app/core/requests/http.config.interceptor';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { SetProfile, SetToken } from '@app/core/session/auth.action';
import { SetPlatformTheme } from '@app/core/state/config.action';
import { getUITheme, getUIVersion } from '@app/core/state/interface.selector';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { PanelService } from '@brio/panel.service';
import { environment } from '@env';
import { routes } from './auth.routes';
// Imported up front, so that no test waits for them to load.
import './landing.component';
import './verify-otp.component';

/**
 * Rendered for addresses that no other route takes, such as /platform/dashboard, so that a test
 * can read where a redirect ended.
 */
@Component({ template: '' })
class PageComponent {}

const api = environment.apiUrl;
/**
 * The middle part is the Base64 of the JSON, so token('LUMRA_ADMIN') carries the role that the
 * session is later expected to report.
 */
const token = (role: string) => `h.${btoa(JSON.stringify({ role }))}.s`;

describe('signing in', () => {
  let harness: RouterTestingHarness;
  let backEnd: HttpTestingController;
  let page: HTMLElement;

  beforeEach(async () => {
    localStorage.clear();
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(withInterceptors([HttpConfigInterceptor])),
        provideHttpClientTesting(),
        provideRouter(
          [
            { path: 'auth', loadChildren: () => Promise.resolve(routes) },
            { path: '', pathMatch: 'full', redirectTo: 'auth/landing' },
            { path: '**', component: PageComponent },
          ],
          withComponentInputBinding({ queryParams: false }),
        ),
      ],
    });
    backEnd = TestBed.inject(HttpTestingController);
    harness = await RouterTestingHarness.create();
    page = harness.fixture.nativeElement;
  });

  // Setting the value alone goes unnoticed by Angular, so the input event is sent as typing would
  // do.
  function fill(name: string, value: string): void {
    const field = page.querySelector<HTMLInputElement>(`br-input[name=${name}] input`)!;
    field.value = value;
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }

  const submit = () => page.querySelector('form')!.dispatchEvent(new Event('submit'));
  // expectOne throws while the request has not been sent yet, so waitFor repeats it until it
  // succeeds.
  const request = (path: string) => vi.waitFor(() => backEnd.expectOne(api + path));
  const url = () => TestBed.inject(Router).url;

  async function enterPassword() {
    fill('email', 'mara@northgate.example');
    fill('password', 'Sandbox-2026');
    // Lets the form and its validation settle before it is submitted.
    await harness.fixture.whenStable();
    submit();
    return request('/users/login');
  }

  it('sends the conversion chosen on the marketing site, and signs in only once', async () => {
    await harness.navigateByUrl('/auth/login?c1=GBP&v1=1000&c2=EUR');
    const login = await enterPassword();
    expect(login.request.body).toMatchObject({ email: 'mara@northgate.example', txnData: 'GBP,1000,EUR' });
    // The first request is still unanswered. expectOne has already taken it off the controller's
    // list, so expectNone would only fail for a second one.
    submit();
    backEnd.expectNone(`${api}/users/login`);
  });

  it('omits an incomplete conversion from the marketing site', async () => {
    await harness.navigateByUrl('/auth/login?c1=GBP&v1=1000');
    expect((await enterPassword()).request.body).not.toHaveProperty('txnData');
  });

  const genericError = 'Something went wrong. Please try again.';
  const leakedPasswordHeaders = { 'waf-response-header': 'CompromisedCredentials' };
  // Each row holds a name, the status, the body, the headers and the alert expected. The 'Error: '
  // prefix is to be cut off, and undefined means that no alert is on the page, because the leaked
  // password is reported by a dialog.
  it.each([
    ['a refusal', 401, { message: 'Error: This password is wrong.' }, {}, 'This password is wrong.'],
    ['a refusal without a message', 500, {}, {}, genericError],
    [
      'a lost connection',
      0,
      new ProgressEvent('error'),
      {},
      'We cannot reach Lumra. Check your connection and try again.',
    ],
    ['a leaked password in a dialog', 423, { message: 'Blocked' }, leakedPasswordHeaders, undefined],
  ])('reports %s', async (_, status, body, headers, message) => {
    const openDialog = vi.spyOn(TestBed.inject(PanelService), 'openDialog').mockReturnValue({} as never);
    await harness.navigateByUrl('/auth/login');
    const login = await enterPassword();
    // A lost connection has no response to flush, so it is raised as an error event.
    if (body instanceof ProgressEvent) login.error(body);
    else login.flush(body, { status, statusText: 'Refused', headers });
    await harness.fixture.whenStable();
    await vi.waitFor(() => expect(page.querySelector('[role=alert]')?.textContent?.trim()).toBe(message));
    expect(openDialog).toHaveBeenCalledTimes(status === 423 ? 1 : 0);
  });

  it('reports an error if no code is on its way', async () => {
    await harness.navigateByUrl('/auth/login');
    // The answer succeeds but says nothing of a code, so the user must stay on the page instead of
    // being sent to enter one.
    (await enterPassword()).flush({});
    await vi.waitFor(() => expect(page.querySelector('[role=alert]')?.textContent?.trim()).toBe(genericError));
    expect(url()).toBe('/auth/login');
  });

  // Only an operator who used the authenticator app keeps the code as mfaToken; the same operator
  // with a code by SMS and a client with the app both end with null.
  it.each([
    ['LUMRA_ADMIN', 'totp', '246810'],
    ['LUMRA_ADMIN', 'sms', null],
    ['NORMAL_CLIENT', 'totp', null],
  ])('signs in a %s with a code by %s, and keeps %s for multi-factor requests', async (role, mode, mfaToken) => {
    const session = TestBed.inject(AuthenticatorService);
    // Sets what the page expects from the password step. Without tempEmail and tempPassword, it
    // would go straight back to the sign-in.
    Object.assign(session, { tempEmail: 'a@b.example', tempPassword: 'secret', tempReference: 'P', mode });
    const store = TestBed.inject(Store);
    // Somebody else is still signed in.
    store.dispatch(SetToken(token('NORMAL_CLIENT')));
    store.dispatch(SetCurrencies([{ id: 1, currencyName: 'GBP' }]));
    await harness.navigateByUrl('/auth/verify-otp');
    const input = page.querySelector<HTMLInputElement>('br-otp-input input')!;
    input.value = '246810';
    input.dispatchEvent(new Event('input', { bubbles: true }));
    const check = await request('/profile/verify-otp');
    expect(check.request.headers.get('X-MFA')).toBe('246810');
    check.flush({ token: token(role), firstTimeLogin: true });
    await vi.waitFor(() => expect(url()).toBe('/auth/landing?User=New'));
    expect([session.mfaToken, session.tempPassword]).toEqual([mfaToken, undefined]);
    // The role comes from the new token, and the previous user's currency is gone.
    expect([session.user?.role, store.selectSignal(getCurrencyData)()]).toEqual([role, []]);
  });

  it('keeps the theme of this browser on logout', async () => {
    localStorage.setItem('theme', 'dark');
    TestBed.inject(Store).dispatch(SetPlatformTheme('dark'));
    await harness.navigateByUrl('/auth/logout');
    expect(TestBed.inject(Store).selectSignal(getUITheme)()).toBe('dark');
  });

  describe('the landing page', () => {
    const setProfile = (accessType: string, isKYBDone = false) => {
      TestBed.inject(Store).dispatch(SetProfile({ accessType, company: { id: 501, isKYBDone } } as never));
    };
    const recordRequest = () => vi.waitFor(() => backEnd.expectOne(`${environment.onboardingApiUrl}/companies/501`));

    // The page is opened without a profile, so each test decides when one arrives by calling
    // setProfile.
    beforeEach(async () => {
      localStorage.setItem('theme', 'dark');
      TestBed.inject(Store).dispatch(SetToken(token('NORMAL_CLIENT')));
      await harness.navigateByUrl('/auth/landing');
    });

    it('sends operators to the back office in the new interface', async () => {
      setProfile('LUMRA_ADMIN');
      await vi.waitFor(() => expect(url()).toBe('/admin/dashboard?User=Existing'));
      expect([localStorage.getItem('showNewUI'), localStorage.getItem('theme')]).toEqual(['true', 'dark']);
      expect(TestBed.inject(Store).selectSignal(getUIVersion)()).toBe(true);
    });

    // Onboarding is only the target if KYB isn't done and the status isn't USER_COMPLETED; either
    // one is enough for the dashboard.
    it.each([
      [false, 'IN_PROGRESS', '/platform/onboarding'],
      [false, 'USER_COMPLETED', '/platform/dashboard'],
      [true, 'IN_PROGRESS', '/platform/dashboard'],
    ])('sends a client with KYB done %s and onboarding %s to %s', async (isKYBDone, status, target) => {
      setProfile('NORMAL_CLIENT', isKYBDone);
      (await recordRequest()).flush({ onboardingData: { status } });
      await vi.waitFor(() => expect(url()).toBe(target));
    });

    it('reports a failed request on the dashboard', async () => {
      const showError = vi.spyOn(TestBed.inject(ToasterService), 'error');
      setProfile('NORMAL_CLIENT');
      (await recordRequest()).flush(null, { status: 500, statusText: 'Broken' });
      await vi.waitFor(() => expect(showError).toHaveBeenCalledWith(genericError));
      // A failed request must not strand the client on the landing page.
      expect(url()).toBe('/platform/dashboard');
    });

    it('follows the latest profile, and stops when the page is left', async () => {
      setProfile('NORMAL_CLIENT');
      const first = await recordRequest();
      // A new profile replaces the request for the old one, whose answer could otherwise redirect
      // by outdated data.
      setProfile('NORMAL_CLIENT', true);
      const second = await recordRequest();
      expect([first.cancelled, second.cancelled]).toEqual([true, false]);
      await harness.navigateByUrl('/elsewhere');
      expect(second.cancelled).toBe(true);
    });
  });
});
