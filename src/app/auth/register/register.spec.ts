/*
 * Drives the registration pages through their routes and DOM, with HTTP answered by hand. The
 * tests navigate with the shared harness, act on elements, then take the expected request from the
 * testing controller and flush an answer, which lets them look at the page before, during and
 * after a request. The form tests start at the route without a token. The verification tests start
 * with `open`, which must answer the record's request before the steps appear.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { NgxPermissionsModule } from 'ngx-permissions';

import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { PanelService } from '@brio/panel.service';
import { environment } from '@env';
import { RegisterComponent } from './register.component';
import { RegistrationComponent } from './registration.component';

const api = environment.apiUrl;

@Component({ template: '' })
class SignInComponent {}

describe('registering', () => {
  let harness: RouterTestingHarness;
  let backEnd: HttpTestingController;
  let page: HTMLElement;

  beforeEach(async () => {
    // A mock stands in for scrolling, so code that scrolls an element into view runs even where
    // the test DOM has no such method.
    Element.prototype.scrollIntoView = vi.fn();
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        onceOnlyStub,
        provideRouter([
          { path: 'auth/login', component: SignInComponent },
          { path: 'auth/register', component: RegisterComponent },
          { path: 'auth/register/:invite-token', component: RegisterComponent },
        ]),
      ],
    });
    backEnd = TestBed.inject(HttpTestingController);
    harness = await RouterTestingHarness.create();
    page = harness.fixture.nativeElement;
  });

  // Retries until exactly one open request has this URL, since a request may start some time after
  // the action that causes it. Taking a request removes it from the open ones, so a later
  // `expectNone` for the same URL sees only newer requests.
  const request = (path: string) => vi.waitFor(() => backEnd.expectOne(api + path));
  const text = () => page.textContent!.replace(/\s+/g, ' ');

  describe('the form', () => {
    const field = (name: string) => page.querySelector<HTMLInputElement>(`[formcontrolname=${name}] input`)!;
    const submitButton = () => page.querySelector<HTMLButtonElement>('button[type=submit]')!;

    beforeEach(() => harness.navigateByUrl('/auth/register'));

    // The form controls listen for input events, so setting the value alone would change nothing
    // in the form.
    async function fill(name: string, value: string): Promise<void> {
      field(name).value = value;
      field(name).dispatchEvent(new Event('input', { bubbles: true }));
      await harness.fixture.whenStable();
    }

    // Opens the list with a mouse press, filters it by typing and takes the marked option with
    // Enter.
    async function selectCountry(country: string): Promise<void> {
      const select = page.querySelector<HTMLElement>('[formcontrolname=country] .ng-select-container')!;
      select.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
      await harness.fixture.whenStable();
      await fill('country', country);
      field('country').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
      await harness.fixture.whenStable();
    }

    // A plus sign and a two-part ending such as .co.uk are valid. A domain without a dot, and 41
    // characters without an @, are not.
    it.each([
      ['mara@northgate.info', false],
      ['mara+fx@northgate.co.uk', false],
      ['mara@northgate', true],
      ['a'.repeat(40) + '!', true],
    ])('validates the address %s', async (address, isInvalid) => {
      await fill('companyEmail', address);
      submitButton().click();
      await harness.fixture.whenStable();
      expect(text().includes('Please enter a valid email address')).toBe(isInvalid);
    });

    it('accepts no name of spaces only', async () => {
      await fill('companyName', '   ');
      submitButton().click();
      await harness.fixture.whenStable();
      expect(text()).toContain('Company Name is required');
    });

    // The second check comes without another submit: choosing the country alone must make the
    // missing number an error.
    it('requires the CAC number of Nigerian companies', async () => {
      submitButton().click();
      await harness.fixture.whenStable();
      expect(text()).not.toContain('CAC Number is required');
      await selectCountry('Nigeria');
      expect(text()).toContain('CAC Number is required');
    });

    it('stops at a country that cannot be served, and keeps what was typed', async () => {
      await fill('firstName', 'Lena');
      await selectCountry('Afghanistan');
      submitButton().click();
      await harness.fixture.whenStable();
      expect(text()).toContain('do not cover companies from this country');
      // The form is only hidden while the notice shows, so its fields still hold their values when
      // the button leads back.
      page.querySelector<HTMLButtonElement>('v-user-ineligible button')!.click();
      await harness.fixture.whenStable();
      expect(field('firstName').value).toBe('Lena');
    });

    // The address passes while the list is unknown and fails as soon as it arrives, without more
    // typing. Case is ignored, and only the whole domain counts: mailinator.com blocks
    // Mailinator.com but not sub.mailinator.com.
    it('checks the address again when the list of blocked domains arrives', async () => {
      await fill('companyEmail', 'lena@Mailinator.com');
      expect(submitButton().disabled).toBe(false);
      (await request('/public-api/blacklisted-domains')).flush(['mailinator.com']);
      await harness.fixture.whenStable();
      expect(submitButton().disabled).toBe(true);
      await fill('companyEmail', 'lena@sub.mailinator.com');
      expect(submitButton().disabled).toBe(false);
    });

    it('does not take the user back who has gone on to sign in', async () => {
      const { componentInstance } = harness.fixture.debugElement.query(By.directive(RegistrationComponent));
      componentInstance.form.patchValue({
        firstName: 'Lena',
        lastName: 'Moss',
        companyName: 'Mossgate',
        companyEmail: 'lena@mossgate.tech',
        companyTelephone: '+44-2079460958',
        moreInfo: 'Google',
      });
      componentInstance.hcaptcha.set('');
      submitButton().click();
      const submission = await request('/users/register');
      // Leaving while the request is open is the point of the test: the answer arrives after the
      // form's component is gone.
      await harness.navigateByUrl('/auth/login');
      submission.flush({ id: 'abc' });
      // A timer lets the promise callbacks behind the answer finish, so a late navigation would
      // show in the URL.
      await new Promise((resolve) => setTimeout(resolve));
      await harness.fixture.whenStable();
      expect(TestBed.inject(Router).url).toBe('/auth/login');
    });
  });

  describe('the verification', () => {
    // Answers the first load of the registration and waits for the stepper, which is drawn only
    // when the record has been set.
    const open = async (isEmailVerified: boolean, isPhoneVerified: boolean, query = '') => {
      await harness.navigateByUrl(`/auth/register/abc${query}`);
      const contact = { companyEmail: 'lena@mossgate.tech', companyTelephone: '+44-2079460958' };
      const record = { id: 'abc', country: 'Ireland', ...contact };
      (await request('/users/register/abc')).flush({ ...record, isEmailVerified, isPhoneVerified });
      await vi.waitFor(() => expect(page.querySelector('br-stepper')).not.toBeNull());
    };

    // The last row shows that a verified mobile number is enough to reach the password, whatever
    // the state of the email address. No code is requested there.
    it.each([
      [false, false, 'Email code', '/users/ghost-otp/email'],
      [true, false, 'SMS code', '/users/ghost-otp/phone'],
      [true, true, 'Choose a password', null],
      [false, true, 'Choose a password', null],
    ])('resumes where it was left: email %s, mobile %s', async (isEmailVerified, isMobileVerified, shown, codePath) => {
      await open(isEmailVerified, isMobileVerified);
      expect(text()).toContain(shown);
      if (codePath) await request(codePath);
      else backEnd.expectNone(({ url }) => url.includes('ghost-otp'));
    });

    // Only the exact lower-case value turns the check off.
    it.each([
      ['', true],
      ['?bypass-google-captcha=TRUE', true],
      ['?bypass-google-captcha=true', false],
    ])('with "%s" in the URL, asks for a robot check: %s', async (query, isCheckShown) => {
      await open(true, true, query);
      expect(text().includes('I am not a robot')).toBe(isCheckShown);
    });

    it('keeps the details of an invitation while it is sent, and disables it if its domain is blocked', async () => {
      await open(true, true);
      // Looks the button up on each call, since the views replace one another between clicks.
      const button = (label: string) =>
        [...page.querySelectorAll('button')].find((element) => element.textContent.trim() === label)!;
      const click = async (label: string) => {
        button(label).click();
        await harness.fixture.whenStable();
      };
      await click('Invite them to finish');
      await click('Invite someone');
      const person = { firstName: 'Lena', lastName: 'Moss', email: 'lena@mailinator.com' };
      const fill = (field: string, value: string) => {
        const input = page.querySelector<HTMLInputElement>(field)!;
        input.value = value;
        input.dispatchEvent(new Event('input', { bubbles: true }));
      };
      for (const [name, value] of Object.entries(person)) fill(`[formcontrolname=${name}] input`, value);
      fill('v-telephone-input input[type=tel]', '2079460958');
      await harness.fixture.whenStable();
      await click('Continue');
      await click('Send invitation');
      // While the request is open the details are locked. The failed answer unlocks them, with the
      // invitation ready to be sent again.
      expect(button('Change details').disabled).toBe(true);
      (await request('/users/register/abc')).flush({}, { status: 500, statusText: 'Broken' });
      await vi.waitFor(() => expect(button('Change details').disabled).toBe(false));
      expect(button('Send invitation').disabled).toBe(false);
      // More than one request for the list may be open by now, so the newest is the one answered.
      backEnd.match(`${api}/public-api/blacklisted-domains`).at(-1)!.flush(['mailinator.com']);
      await harness.fixture.whenStable();
      expect(button('Send invitation').disabled).toBe(true);
    });

    // Ireland gives +353, although the number on record starts with +44.
    it("gives a corrected mobile number the dial code of the registration's country", async () => {
      await open(true, false);
      (await request('/users/ghost-otp/phone')).flush({});
      [...page.querySelectorAll('button')].find((button) => button.textContent.trim() === 'Change number')!.click();
      const phoneInput = await vi.waitFor(() => {
        const field = document.querySelector<HTMLInputElement>('v-edit-phone-drawer input[type=tel]');
        expect(field).not.toBeNull();
        return field!;
      });
      // Runs pending effects and render hooks, so that the drawer has had its chance to focus the
      // field.
      TestBed.tick();
      expect(document.activeElement).toBe(phoneInput);
      phoneInput.value = '871234567';
      phoneInput.dispatchEvent(new Event('input', { bubbles: true }));
      document.querySelector('v-edit-phone-drawer form')!.dispatchEvent(new Event('submit'));
      const { body } = (await request('/users/register/abc')).request;
      expect(body).toEqual({ countryCode: '+353', telephone: '871234567' });
      // The update is never answered, so the drawer would otherwise stay open after the test.
      TestBed.inject(PanelService).closeAll();
    });

    it('checks a complete code automatically, once, and sends the next one', async () => {
      await open(false, false);
      (await request('/users/ghost-otp/email')).flush({});
      const boxes = [...page.querySelectorAll<HTMLInputElement>('br-otp-input input')];
      for (const [index, data] of [...'24681a'].entries()) {
        // None of the first five characters may start a check. The loop looks before typing each
        // one, so only the sixth can cause the request taken below.
        backEnd.expectNone(`${api}/users/ghost-otp/verify`);
        boxes[index].value = data;
        boxes[index].dispatchEvent(new InputEvent('input', { data, bubbles: true }));
      }
      const check = await request('/users/ghost-otp/verify');
      expect(check.request.body).toEqual({ id: 'abc', mode: 'EMAIL', otp: '24681a' });
      // The first check is still open, so this submit must not send a second one.
      page.querySelector('form')!.dispatchEvent(new Event('submit'));
      backEnd.expectNone(`${api}/users/ghost-otp/verify`);
      const changeButton = [...page.querySelectorAll('button')].find(
        (button) => button.textContent.trim() === 'Change address',
      )!;
      await vi.waitFor(() => expect(changeButton.disabled).toBe(true));
      check.flush({});
      // The number on record, +44-2079460958, is split at the hyphen into dial code and number.
      expect((await request('/users/ghost-otp/phone')).request.body).toEqual({
        id: 'abc',
        countryCode: '+44',
        telephone: '2079460958',
      });
      // Submitting again finds the field for the next code, which is still empty.
      await harness.fixture.whenStable();
      page.querySelector('form')!.dispatchEvent(new Event('submit'));
      await harness.fixture.whenStable();
      backEnd.expectNone(`${api}/users/ghost-otp/verify`);
    });
  });
});
