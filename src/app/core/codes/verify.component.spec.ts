/*
 * Tests `VerifyComponent` with a mocked callback and a mocked modal service, while requests go to
 * Angular's testing backend, so each test decides when and how they end. No `DialogRef` is
 * provided, so the form renders without a surrounding dialog, and closing shows only in the
 * `close` mock.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { SetToken } from '@app/core/session/auth.action';
import { environment } from '@env';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { VerifyComponent } from './verify.component';

describe('VerifyComponent', () => {
  const callback = vi.fn();
  const close = vi.fn();
  let fixture: ComponentFixture<VerifyComponent>;
  let verify: VerifyComponent;

  beforeEach(async () => {
    // Both mocks are shared by the whole suite, so recorded calls and return values of an earlier
    // test have to go.
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    fixture = TestBed.createComponent(VerifyComponent);
    verify = fixture.componentInstance;
    const inputs = { callback, mode: 'sms', mobile: '+44 7700900218', parentModalService: { close } };
    // Signal inputs can't be assigned from outside, hence `setInput`. The required `callback` must
    // be set before the fixture is awaited.
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
  });

  // Hands back the promise of `onSubmit`, so that a test can await the whole action or leave it
  // pending.
  const enter = (otp: string) => {
    verify.form.setValue({ otp });
    return verify.onSubmit();
  };
  const text = async () => {
    await fixture.whenStable();
    return fixture.nativeElement.textContent;
  };

  // One digit too few, one too many, and a letter: each breaks the pattern of exactly six digits.
  it.each(['12345', '1234567', '12345a'])('does not submit %s', async (code) => {
    await enter(code);
    expect(callback).not.toHaveBeenCalled();
  });

  it('runs the action once and closes its dialog', async () => {
    // Keeps the promise's resolver, so that the first action stays pending until `finish` is
    // called. The second `enter` is awaited meanwhile, which would hang if it were queued behind
    // the first instead of dropped.
    let finish = () => undefined as void;
    callback.mockReturnValue(new Promise<void>((resolve) => (finish = resolve)));
    const first = enter('246810');
    await enter('246810');
    expect(callback.mock.calls).toEqual([['246810']]);
    finish();
    await first;
    expect(close).toHaveBeenCalledOnce();
  });

  // With 403 the message appears in the form and nothing closes. With 500 the dialog closes once
  // and the message goes to the toaster. Both empty the field.
  it.each([
    [403, true],
    [500, false],
  ])('after a failure with status %s, stays open: %s', async (status, staysOpen) => {
    const notice = vi.spyOn(TestBed.inject(ToasterService), 'error');
    callback.mockRejectedValue({ status, error: { message: 'This code is not right.' } });
    await enter('111111');
    expect((await text()).includes('This code is not right.')).toBe(staysOpen);
    expect([close.mock.calls.length, notice.mock.calls.length]).toEqual(staysOpen ? [0, 0] : [1, 1]);
    expect(verify.otp).toBe('');
  });

  // With a token the body holds only the channel. Without one, the email and password kept in the
  // service go along, to another path.
  it.each([
    ['t', '/profile/resend-otp', { means: 'whatsapp' }],
    [null, '/users/resend-otp', { email: 'a@b.example', password: 'secret', means: 'whatsapp' }],
  ])('requests a code by other means with the session token %s', async (token, path, body) => {
    TestBed.inject(Store).dispatch(SetToken(token));
    Object.assign(TestBed.inject(AuthenticatorService), { tempEmail: 'a@b.example', tempPassword: 'secret' });
    verify.alternateMode();
    expect(await text()).toContain('How would you like to get your code?');
    // Not awaited yet, as the promise settles only after the request has been flushed.
    const codeRequest = verify.getCodeByOtherMeans('whatsapp');
    const request = TestBed.inject(HttpTestingController).expectOne(environment.apiUrl + path);
    expect(request.request.body).toEqual(body);
    request.flush({});
    await codeRequest;
    expect(await text()).toContain('Whatsapp code');
  });

  it('accepts a late code while a new one is being requested, and keeps what is typed', async () => {
    verify.alternateMode();
    const codeRequest = verify.getCodeByOtherMeans('email');
    await enter('246810');
    expect(callback.mock.calls).toEqual([['246810']]);
    // Typed while the request is open. The form is reset when a request starts, not when it ends,
    // so these digits must survive the response.
    verify.form.setValue({ otp: '246' });
    TestBed.inject(HttpTestingController)
      .expectOne(({ url }) => url.endsWith('/resend-otp'))
      .flush({});
    await codeRequest;
    expect([await text(), verify.otp]).toEqual([expect.stringContaining('Email code'), '246']);
  });

  it('drops the error of a code request when the user enters an earlier code', async () => {
    verify.alternateMode();
    const codeRequest = verify.getCodeByOtherMeans('email');
    const request = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/resend-otp'));
    request.flush({ message: 'No code could be sent now.' }, { status: 503, statusText: 'Down' });
    await codeRequest;
    expect(await text()).toContain('No code could be sent now.');
    const buttons: HTMLButtonElement[] = [...fixture.nativeElement.querySelectorAll('button')];
    // This button exists because `alternateMode` remembered `sms` as the previous channel.
    buttons.find(({ textContent }) => textContent === 'I have a code')!.click();
    expect(await text()).not.toContain('No code could be sent now.');
  });
});
