/*
 * Drives the notification card as a reader would: it renders one with a given role and record,
 * clicks it, and checks what opened, what was sent and what the card now holds. The `open` helper
 * does the setup and the click, and hands its spies and the matched requests to each test. Panels
 * are looked up in `document` instead of in the card's element, since they appear outside it.
 * Requests stay pending unless a test flushes them.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { SetRole } from '@app/core/session/auth.action';
import { PanelService } from '@brio/panel.service';
import { NotificationCardComponent } from './notification-card.component';

describe('a notification card', () => {
  // Spreads `record` over the defaults, so a test can replace `type`, even with `undefined`. The
  // record is frozen, so a card that changed it in place would throw; it has to set a copy.
  const open = async (role: string, record: object) => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    // The role in the store decides whether the card follows the admin's or the user's link and
    // seen flag.
    TestBed.inject(Store).dispatch(SetRole(role as never));
    const fixture = TestBed.createComponent(NotificationCardComponent);
    fixture.componentRef.setInput('notification', Object.freeze({ id: 5, type: 'Chat Message', ...record }));
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    // Replaced before the click, so that no real navigation starts. It has to return a promise,
    // because the card calls `catch` on the result.
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    const selected = vi.fn();
    fixture.componentInstance.onClick.subscribe(selected);
    page.querySelector('button')!.click();
    await fixture.whenStable();
    // `match` returns an empty array if nothing was sent, where `expectOne` would throw, so tests
    // can also check for zero requests.
    const requests = TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith('/notifications/5/seen'));
    return { card: fixture.componentInstance, page, navigate, selected, requests };
  };

  // A panel left open would still be found by the next test's `document` queries.
  afterEach(() => TestBed.inject(PanelService).closeAll());

  it.each([
    ['LUMRA_ADMIN', true, 'isSeenByAdmin'],
    ['NORMAL_CLIENT', false, 'isSeenByUser'],
  ] as const)(
    'opens an email for a %s and marks it as seen, even if there is nothing to open',
    async (role, sent, flag) => {
      // Half of the body is escaped and half is plain markup. Both must arrive as elements, and
      // the `onerror` attribute must be gone.
      const emailBody = '&lt;p&gt;Good morning&lt;/p&gt;<img src="x" onerror="alert(1)">';
      const { card, selected, requests } = await open(role, { emailBody, shouldSendEmail: sent });
      // One click gives one event with an empty object, and one request. That request is never
      // answered here, so the flag shows that the card doesn't wait for the back end before it
      // changes its copy.
      expect([selected.mock.calls, requests.length, card.notification()[flag]]).toEqual([[[{}]], 1, true]);
      // The letter is rendered in a shadow root, which selectors on `document` don't reach into.
      // Without a popup, the optional chaining gives `undefined`, which the client's case expects.
      const emailContent = () => document.querySelector('app-admin-message-popup br-letter > div')?.shadowRoot;
      if (sent)
        await vi.waitFor(() => expect(emailContent()!.innerHTML).toContain('<p>Good morning</p><img src="x">'), 5000);
      else expect(emailContent()).toBeUndefined();
    },
  );

  // The fifth link contains both old addresses: only `profile/accounts` is replaced, and the
  // `home/orders` in its query stays. The admin's link stays as it is.
  it.each([
    ['NORMAL_CLIENT', '', '/profile/accounts/42', '/platform/beneficiaries/42'],
    ['NORMAL_CLIENT', 'Order - Recipient Added', '/home/orders/7', '/platform/orders/7'],
    ['NORMAL_CLIENT', 'Offer - Rejected', '/home/orders/7', '/platform/bidding/7'],
    ['NORMAL_CLIENT', 'Order - Cancelled', '/home/orders/7', '/platform/orders/7'],
    ['NORMAL_CLIENT', '', '/profile/accounts?from=home/orders', '/platform/beneficiaries?from=home/orders'],
    ['LUMRA_ADMIN', '', '/profile/accounts/42', '/profile/accounts/42'],
  ])(
    'takes a %s from a notification of type "%s" with the link %s to %s, and keeps it unread',
    async (role, type, link, page) => {
      const { card, navigate, requests } = await open(role, {
        type,
        userActionableLink: link,
        adminActionableLink: link,
      });
      expect(navigate).toHaveBeenCalledWith(page);
      expect([requests.length, card.notification().isSeenByUser]).toEqual([0, undefined]);
    },
  );

  // An enquiry has neither an email body nor a link here, so the click ends at the enquiry popup,
  // before any navigation or request.
  it('does not navigate without a link, and keeps enquiries unread', async () => {
    const websiteNotificationDetails = { fullName: 'Per Lunde', email: 'per@lunde.example' };
    const { navigate, requests } = await open('LUMRA_ADMIN', { fromWebsite: true, websiteNotificationDetails });
    await vi.waitFor(() => expect(document.querySelector('a[href="mailto:per@lunde.example"]')).not.toBeNull(), 5000);
    expect([navigate.mock.calls.length, requests.length]).toEqual([0, 0]);
  });

  // "Chaser - Chat" contains both words that the card looks for, and "Chaser" has to win. The last
  // row covers a record without a type or an entity.
  it.each([
    ['Chaser - Chat', 'reporting-requests', 'Chaser', 'OTHER'],
    ['Chat Message', 'offers', 'Email', 'BIDS'],
    [undefined, undefined, 'System', 'OTHER'],
  ])('names the sender and the category of "%s" about %s', async (type, referenceToEntity, sender, category) => {
    const { card } = await open('LUMRA_ADMIN', { type, referenceToEntity });
    expect([card.getEmailSender(), card.getType()]).toEqual([sender, category]);
  });

  it('shows the replies to an email, and can load them again after a failure', async () => {
    // The slash in the id has to be encoded as `%2F`, or it would split the path of the request.
    const { page } = await open('LUMRA_ADMIN', { vendorMessageId: 'mail/1' });
    page.querySelector<HTMLElement>('[aria-label="Replies"]')!.click();
    const backEnd = TestBed.inject(HttpTestingController);
    // `expectOne` throws until the request exists, so `waitFor` tries again. Once matched, a
    // request is no longer pending, so the second call finds only the one sent by "Try again".
    const request = () => vi.waitFor(() => backEnd.expectOne(({ url }) => url.endsWith('/replies/mail%2F1')), 5000);
    (await request()).flush(null, { status: 500, statusText: 'failed' });
    const panel = () => document.querySelector('app-notification-replies-card')!;
    await vi.waitFor(() => expect(panel().textContent).toContain('Replies did not load'));
    [...panel().querySelectorAll('button')].find((button) => button.textContent.includes('Try again'))!.click();
    (await request()).flush({ repliesData: [{ fromEmail: 'Ada Wren', emailBody: 'Here it is.' }] });
    await vi.waitFor(() =>
      expect(panel().querySelector('br-letter > div')!.shadowRoot!.textContent).toContain('Here it is.'),
    );
  });
});
