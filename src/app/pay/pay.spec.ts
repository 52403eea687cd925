/*
 * Tests the payment page through the router, with HttpTestingController in the place of the back
 * end, so a request stays pending until the test answers it. The usual order is `open`, which
 * navigates and waits, then `respond`, which answers one pending request and waits again. Where an
 * action of the page sends a request, the test keeps the promise, responds, and awaits the promise
 * last; awaiting it first would hang. The tables at the end call the functions for status, failure
 * reason and dial codes directly, without TestBed.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { NgxPermissionsModule } from 'ngx-permissions';

import { EPaymentLinkStatus, type PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { BillingDetailsFormComponent } from './billing-details-form.component';
import { DeviceCheck } from './device.check';
import { PayByLinkComponent } from './pay-by-link.component';
import { routes } from './pay-by-link.routes';
import { codeOfCountry, countryOfCode } from './payer.country';
import { failureText, shownStatus } from './payment.outcome';

/**
 * The cast lets this object leave out fields of the type. It has no `transaction` and no
 * `transferRequestId`; tests add them by spreading it, so an answer with the bare link means that
 * the back end knows of no payment yet.
 */
const link = {
  id: 'k7',
  reference: 'PL-1',
  status: EPaymentLinkStatus.ACTIVE,
  amount: 99.99,
  customerName: 'Iris',
  wallet: { currencyId: 1, currency: { currencySymbol: '£' } },
  userRecord: { company: { companyName: 'Northgate Trading' } },
} as PaymentLinkDetails;

describe('the payment page', () => {
  let backEnd: HttpTestingController;
  let harness: RouterTestingHarness;
  // A function, because the content changes after each response and has to be read anew.
  const text = () => harness.routeNativeElement!.textContent;

  async function open(address: string): Promise<PayByLinkComponent> {
    harness = await RouterTestingHarness.create();
    // Passing the class makes the harness fail if the address leads to another component, and
    // types the result.
    const page = await harness.navigateByUrl(address, PayByLinkComponent);
    await harness.fixture.whenStable();
    return page;
  }
  async function respond(path: string, body: object, status = 200): Promise<void> {
    // Compares only the end of the address, so the base address doesn't matter. `expectOne` throws
    // unless exactly one such request is pending, so each call also checks that the page has sent
    // the request, and has sent it once.
    backEnd.expectOne(({ url }) => url.endsWith(path)).flush(body, { status, statusText: '' });
    await harness.fixture.whenStable();
  }

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter([{ path: 'pay', children: routes }])],
    });
    backEnd = TestBed.inject(HttpTestingController);
  });
  afterEach(() => {
    // The test for a blocked agent relies on `window.seon` being absent, so none may be left over
    // from an earlier test.
    delete window.seon;
    // With fake timers left on, the real `setTimeout` that the device tests wait for would never
    // fire.
    vi.useRealTimers();
    localStorage.clear();
  });

  it('previews a link without sending any request', async () => {
    window.seon = { config: vi.fn(), getBase64Session: vi.fn() };
    await open('/pay/preview?customerName=Iris&amount=1250.5&currencySymbol=£&companyName=Northgate');
    expect(text()).toContain('£ 1,250.50');
    // An untouched agent shows that a preview doesn't start the device check either.
    expect(window.seon.config).not.toHaveBeenCalled();
    // Only the query changes, so the router keeps the same component. The page has to pick up the
    // new values without being created again.
    await harness.navigateByUrl('/pay/preview?amount=7&companyName=Northgate');
    await harness.fixture.whenStable();
    expect(text()).toContain('7.00');
    // Fails if any request is still unanswered; since this test answers none, it proves that none
    // was sent.
    backEnd.verify();
  });

  it('reads the link again before it says that there is no receipt', async () => {
    const page = await open('/pay/k7');
    await respond('/pay-by-link/k7', { result: link });
    // The bracket notation reaches protected members, which TypeScript refuses with a dot.
    page['onPaymentSucceeded']({ code: '1' });
    const openWindow = vi.spyOn(window, 'open').mockReturnValue(null);
    // Not awaited yet, because the download needs the two answers below: the link read again,
    // which now has `transferRequestId` 8, and then the receipt of transfer 8.
    const download = page['downloadReceipt']();
    await respond('/pay-by-link/k7', { result: { ...link, transferRequestId: 8 } });
    await respond('/pay-by-link/8/receipt', { link: 'https://files.example/r' });
    await download;
    expect(openWindow).toHaveBeenCalledWith('https://files.example/r', '_blank');
  });

  it('never says after a reload, or in another tab, that a card was not charged when it may have been', async () => {
    // The entry holds a time in milliseconds, here 3 seconds ahead. The entry for k6 has the
    // current time, so it has run out by the end of the test.
    localStorage.setItem('openCharge-k7', `${Date.now() + 3000}`);
    localStorage.setItem('openCharge-k6', `${Date.now()}`);
    await open('/pay/k7');
    // `Date` isn't faked, so `Date.now()` goes on in real time. Advancing by 4000 ms moves the
    // timers of the page past the 3000 ms in the entry.
    vi.useFakeTimers({ toFake: ['setTimeout', 'performance'] });
    await respond('/pay-by-link/k7', { result: link });
    await vi.waitFor(() => expect(text()).toContain('Please do not pay again'));
    await vi.advanceTimersByTimeAsync(4000);
    // The link is still active after the wait, so the page can't tell whether the card was charged
    // and has to leave that check to the payer.
    await respond('/pay-by-link/k7', { result: link });
    await vi.waitFor(() => expect(text()).toContain('Check whether your card was charged'));
    // The entry of k6 is gone, while that of k7 stays, so another reload still finds it.
    expect(Object.keys(localStorage)).toEqual(['openCharge-k7']);
  });

  it('does not offer a second payment if the page is reloaded before the back end has heard of the first', async () => {
    const page = await open('/pay/k7');
    await respond('/pay-by-link/k7', { result: link });
    page['onPaymentSucceeded']({ code: '1' });
    // Loading again stands for the reload. The promise isn't awaited, as it waits for the answer
    // that follows.
    void page['load']();
    await respond('/pay-by-link/k7', { result: link });
    await vi.waitFor(() => expect(text()).toContain('Please do not pay again while we check.'));
  });

  it('removes the card page once another tab may have charged a card for the link', async () => {
    const page = await open('/pay/k7');
    await respond('/pay-by-link/k7', { result: link });
    localStorage.setItem('openCharge-k7', `${Date.now() + 3000}`);
    // No request is answered from here on, so the warning can come only from the entry that the
    // other tab has stored.
    void page['pollLink']();
    await vi.waitFor(() => expect(text()).toContain('Please do not pay again'));
  });

  it.each([
    ['the site', () => [localStorage]],
    ['the site and the tab', () => [localStorage, sessionStorage]],
  ])(
    'asks nobody to pay again while a card may be charged, even if storage is full for %s',
    async (_, fullStorages) => {
      const page = await open('/pay/k8');
      await respond('/pay-by-link/k8', { result: link });
      const { setItem } = Storage.prototype;
      // Both storages share this prototype, so one spy covers them, and `this` tells which one is
      // written to. That takes a `function`, as an arrow function has no `this` of its own. The
      // original method, saved above, still serves a storage that isn't full.
      const setItemSpy = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, ...entry) {
        if (fullStorages().includes(this)) throw new DOMException('', 'QuotaExceededError');
        setItem.apply(this, entry);
      });
      const failed = page['onPaymentFailed']({ mayBeCharged: true });
      await respond('/pay-by-link/k8', { result: link });
      await failed;
      expect(text()).toContain('Please do not pay again');
      // With both storages full, nothing could be written, so the warning has to survive a second
      // load without them.
      void page['load']();
      await respond('/pay-by-link/k8', { result: link });
      await vi.waitFor(() => expect(text()).toContain('Please do not pay again'));
      setItemSpy.mockRestore();
      // `afterEach` clears only localStorage, so an entry in sessionStorage would reach the next
      // test.
      sessionStorage.clear();
    },
  );

  it('shows a payment that arrived despite a failure, and clears the failure at the next attempt', async () => {
    const page = await open('/pay/k7');
    await respond('/pay-by-link/k7', { result: link });
    const failed = page['onPaymentFailed']({ errorMsg: 'Cards are off today.' });
    // After a failure, the page reads the link again before it settles on a status. The link is
    // still active here, so the failure stands.
    await respond('/pay-by-link/k7', { result: link });
    await failed;
    expect([page['linkStatus'](), page['errorMsg']()]).toEqual(['failed', 'Cards are off today.']);
    page['retry']();
    const failedAgain = page['onPaymentFailed']({ transactionResponse: { code: '94' } });
    // This time the second reading finds a payment, which outweighs the reported failure: the
    // status becomes paid. The message of the first attempt is gone after `retry`.
    await respond('/pay-by-link/k7', { result: { ...link, status: 'paid', transaction: { updatedAt: '2026-12-01' } } });
    await failedAgain;
    expect([page['linkStatus'](), page['errorMsg'](), page['transactionResponse']()]).toEqual([
      ...['paid', ''],
      // Needed to say that nothing was charged just now.
      { code: '94' },
    ]);
  });

  it("fills in the payer's details even if the countries arrive after the first typed word", async () => {
    const fixture = TestBed.createComponent(BillingDetailsFormComponent);
    fixture.componentRef.setInput('otpDetails', { countryCode: '+44', telephone: '7700900318' });
    fixture.componentRef.setInput('email', 'Iris@Brightwater.example');
    const emitted = vi.fn();
    fixture.componentInstance.billingDetailsEmitter.subscribe(emitted);
    await fixture.whenStable();
    // In the order of the fields in the form, since the loop below pairs them by index.
    const fields = ['7 Quay Street', 'Bristol', 'BS1 4TB'];
    fixture.nativeElement
      .querySelectorAll('input[autocomplete^=address], input[autocomplete=postal-code]')
      .forEach((field: HTMLInputElement, index: number) => {
        field.value = fields[index];
        // Setting `value` from a script fires no event, so the form would not notice the text.
        field.dispatchEvent(new Event('input'));
      });
    // On a slow connection, the form may also be submitted before the countries arrive.
    fixture.componentInstance['onSubmit']();
    // The early submission must wait for the countries and then go out by itself: nothing submits
    // the form a second time. The dial code +44 leads to United Kingdom, which the list turns into
    // GB, and the email is expected in lower case.
    expect(emitted).not.toHaveBeenCalled();
    backEnd.expectOne(({ url }) => url.includes('country-iso-codes')).flush([['United Kingdom', 'GB']]);
    await fixture.whenStable();
    expect(emitted).toHaveBeenCalledWith({
      billingStreet: '7 Quay Street',
      billingCity: 'Bristol',
      billingZipCode: 'BS1 4TB',
      billingCountry: 'GB',
      billingPhone: '7700900318',
      billingEmail: 'iris@brightwater.example',
    });
  });

  // A missing link has a status of its own; after any other error, here 500, the status stays
  // undefined. Both end on the final screen.
  it.each([
    [404, 'does not exist'],
    [500, undefined],
  ])('shows the final screen when loading fails with %s', async (status, shown) => {
    const page = await open('/pay/k7');
    await respond('/pay-by-link/k7', {}, status);
    expect([page['linkStatus'](), page['showFinalScreen']()]).toEqual([shown, true]);
  });

  // The second one is also the name of a failed attempt to pay, which could be repeated.
  it.each(['suspended', 'failed'])('says that a link in the unknown state "%s" can’t be paid now', async (status) => {
    await open('/pay/k7');
    await respond('/pay-by-link/k7', { result: { ...link, status } });
    await vi.waitFor(() => expect(text()).toContain('This payment link can’t be paid now'));
    expect(text()).not.toContain('Try again');
  });

  it.each([
    ['APPROVE', false],
    ['REVIEW', true],
    ['DECLINE', true],
  ])('with the decision %s, blocks a device: %s', async (state, expected) => {
    // Calls back at once with a session, as the agent would after collecting its data.
    window.seon = { config: vi.fn(), getBase64Session: (callback) => callback('session') };
    const isBlocked = TestBed.inject(DeviceCheck).isBlocked(99.99);
    const respondTo = async (path: string, body: object) => {
      // Lets pending promise steps run first, so that the next request has been sent when
      // `expectOne` looks for it.
      await new Promise((resolve) => setTimeout(resolve));
      const request = backEnd.expectOne(({ url }) => url.endsWith(path));
      request.flush(body);
      // Returns what the page has sent, so that the caller can check it.
      return request.request.body;
    };
    await respondTo('device-fingerprint', { deviceFingerprint: { device_hash: 'h' } });
    // The hash from the first answer is sent as `deviceId`. The amount 99.99 goes out as 99: it is
    // cut to whole units, as rounding would give 100.
    expect(await respondTo('fraud-check', { state })).toEqual({ transactionAmount: 99, deviceId: 'h' });
    expect(await isBlocked).toBe(expected);
  });

  it('does not block payers whose browser blocks the agent', async () => {
    // Without the agent there is nothing to send, so the result is false and `verify` finds no
    // request.
    expect(await TestBed.inject(DeviceCheck).isBlocked(10)).toBe(false);
    backEnd.verify();
  });
});

// A paid link shows as paid if it has a transaction or if this page got response code 1. With
// neither, it shows as marked as paid. An active or missing status gives undefined, so the page
// can go on to the payment.
it.each([
  ['paid', { transaction: { updatedAt: '2026-12-01' } }, undefined, 'paid'],
  ['paid', {}, { code: '1' }, 'paid'],
  ['paid', {}, undefined, 'marked as paid'],
  ['expired', {}, undefined, 'expired'],
  ['active', {}, undefined, undefined],
  [undefined, {}, undefined, undefined],
])('a link that is %s %o after %o shows as %s', (status, fields, response, shown) => {
  expect(shownStatus(status, { ...link, ...fields }, response)).toBe(shown);
});

// Codes are compared as text, with the leading zero: 05 has a reason of its own, while 5 falls
// back to the given text, as does a missing response.
it.each([
  ['05', 'Declined by card issuer'],
  ['5', 'x'],
  [undefined, 'x'],
])('says why a payment failed with code %s', (code, reason) => {
  expect(failureText(code ? { code } : undefined, 'x')).toBe(reason);
});

// The codes +44 and +1 come from the table of main countries, +49 from the full list. A country
// that isn't listed gives an empty text rather than an error.
it('picks the country where nearly everyone who shares a dial code lives', () => {
  expect([countryOfCode('+44'), countryOfCode('+1'), countryOfCode('+49')]).toEqual([
    'United Kingdom',
    'United States',
    'Germany',
  ]);
  expect([codeOfCountry('United Kingdom'), codeOfCountry('Nowhere')]).toEqual(['+44', '']);
});
