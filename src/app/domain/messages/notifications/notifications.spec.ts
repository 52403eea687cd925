/*
 * Runs the bell's widget, the list and the strip filter against the real store and a fake back
 * end, so that each test checks both the requests sent and the state or page that results. Titles
 * continue the word in describe, as in "notifications keep the last list". Tests answer requests
 * by hand with flush, and wait with vi.waitFor where rendering or promises need time.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { endOfToday, startOfDay, subDays } from 'date-fns';
import { NgxPermissionsModule } from 'ngx-permissions';

import { LoaderService } from '@app/core/notices/loader.service';
import { NotificationService } from '@app/domain/messages/notification.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { NotificationFilter } from '@app/domain/messages/notification.filter';
import { SetRole, SetToken } from '@app/core/session/auth.action';
import { PushNotification, SetNotifications } from '@app/domain/messages/notifications.action';
import { PanelService } from '@brio/panel.service';
import { NotificationWidgetComponent } from '@app/domain/awaiting-a-page/notification-widget.component';
import { NotificationsBlockComponent } from './notifications-block.component';
import { NotificationsStripFilterComponent } from './notifications-strip-filter.component';
import { getNotificationsState } from '@app/domain/messages/notifications.state';

describe('notifications', () => {
  let store: Store;
  let backEnd: HttpTestingController;
  // Reads the store afresh on each call, so an expectation inside vi.waitFor sees the latest
  // state.
  const state = () => store.selectSignal(getNotificationsState)();
  // Fails unless exactly one open request matches, and takes that request out of the queue. The
  // url has no query parameters in it, so the end of the path is enough to match.
  const expectRequest = (path: string) => backEnd.expectOne(({ url }) => url.endsWith(path));

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    store = TestBed.inject(Store);
    backEnd = TestBed.inject(HttpTestingController);
    store.dispatch(SetToken('t'));
    // Takes out whatever requests the setup has caused, so that the tests count only their own.
    backEnd.match(() => true);
  });

  afterEach(() => {
    vi.useRealTimers();
    TestBed.inject(PanelService).closeAll();
  });

  // The three notifications loaded below have no isSeenByUser, so a client has 3 new ones. Two
  // have isSeenByAdmin, which leaves 1 for an admin.
  it.each([
    ['NORMAL_CLIENT', 3],
    ['LUMRA_ADMIN', 1],
  ])('are loaded for the bell after a second, and a %s has %i new ones', async (role, count) => {
    // Only the timeout functions are faked, which lets the test skip the widget's one-second delay
    // without stopping other clocks.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    store.dispatch(SetRole(role as never));
    const fixture = TestBed.createComponent(NotificationWidgetComponent);
    // Pushed before the list has loaded, to show that loading replaces it: the state ends with 3
    // notifications, not 4.
    store.dispatch(PushNotification({ id: 9 }));
    expect(state()).toMatchObject({ notifications: [{ id: 9 }], unreadNotificationCount: 1 });
    vi.advanceTimersByTime(1000);
    vi.useRealTimers();
    expectRequest('/notifications/1').flush({
      notifications: [{ id: 1 }, { id: 2, isSeenByAdmin: true }, { id: 3, isSeenByAdmin: true }],
    });
    const label = () => fixture.nativeElement.querySelector('button')?.ariaLabel;
    await vi.waitFor(() => expect(label()).toBe(`Notifications, ${count} unread`));
    expect(state().notifications).toHaveLength(3);
  });

  it('keep the last list and show a notice if loading fails', async () => {
    const error = vi.spyOn(TestBed.inject(ToasterService), 'error');
    store.dispatch(SetNotifications([{ id: 1 }]));
    // Not awaited yet, because the promise can't settle until the request below has been answered.
    const loaded = TestBed.createComponent(NotificationWidgetComponent).componentInstance.loadRecords();
    expectRequest('/notifications/1').flush(null, { status: 500, statusText: 'failed' });
    // Would throw if the promise were rejected, so this also checks that the widget handles the
    // failure itself.
    await loaded;
    expect(error).toHaveBeenCalledWith(
      'Some error occurred while loading notifications, please try again in sometime.',
    );
    expect(state().notifications).toEqual([{ id: 1 }]);
  });

  it('count as seen once the bell has opened them', async () => {
    store.dispatch(PushNotification({ id: 1, type: 'Offer - Accepted' }));
    const fixture = TestBed.createComponent(NotificationWidgetComponent);
    fixture.componentInstance.toggleNotifications();
    // The count drops at once, before the back end has answered; the notification itself is marked
    // as seen only after the answer.
    expect(state().unreadNotificationCount).toBe(0);
    expectRequest('/notifications/seen').flush({});
    await vi.waitFor(() => expect(state().notifications[0].isSeenByUser).toBe(true));
    const panel = () => document.querySelector('app-notification-sidepanel')?.textContent;
    // The panel still says "Unread" although the store has the notification as seen, because the
    // list keeps its copy from when it opened. The wait may last up to 4000 ms.
    await vi.waitFor(() => expect(panel()).toMatch(/Offer - Accepted\s*Unread/), 4000);
  });

  it('appear in a panel that was opened before they had loaded, even if that takes a second try', async () => {
    // The store has no notifications here, so the list in the panel has to request them itself.
    TestBed.createComponent(NotificationWidgetComponent).componentInstance.toggleNotifications();
    const failure = { status: 500, statusText: 'failed' };
    // expectRequest throws until the panel has rendered and sent its request, and vi.waitFor tries
    // again each time it does.
    await vi.waitFor(() => expectRequest('/notifications/1').flush(null, failure), 4000);
    const panel = () => document.querySelector('app-notification-sidepanel');
    await vi.waitFor(() => expect(panel()!.textContent).toContain('Notifications did not load'));
    panel()!.querySelector<HTMLButtonElement>('br-state button')!.click();
    expectRequest('/notifications/1').flush({ notifications: [{ id: 1, type: 'Offer - Accepted' }] });
    await vi.waitFor(() => expect(panel()!.textContent).toContain('Offer - Accepted'));
  });

  it('open their email or the page that they are about', async () => {
    // Both methods are replaced, so no page is really opened; the resolved promise lets the step
    // after navigation run.
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    const show = vi.spyOn(TestBed.inject(NotificationService), 'showMessage').mockReturnValue();
    const fixture = TestBed.createComponent(NotificationsBlockComponent);
    const onLeave = vi.fn();
    fixture.componentInstance.onLeave.subscribe(onLeave);
    const email = { id: 1, emailSubject: 'Hello' };
    // One of each case: an email, a link and neither. The second one's link is expected to be
    // changed from /home to /platform before navigation.
    const notifications = [email, { id: 2, type: 'Order', userActionableLink: '/home/orders/7' }, { id: 3 }];
    expectRequest('/notifications/1').flush({ notifications });
    await fixture.whenStable();
    for (const button of fixture.nativeElement.querySelectorAll('button')) button.click();
    expect(navigate.mock.calls).toEqual([['/profile/inbox'], ['/platform/orders/7']]);
    await vi.waitFor(() => expect(show).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(email)));
    // Three clicks but two emits, as the notification with nothing to open leaves the user where
    // they are.
    expect(onLeave).toHaveBeenCalledTimes(2);
  });

  it('are filtered to the last 30 days at first, and return to page 1 with each change', async () => {
    const filter = new NotificationFilter(TestBed.inject(NotificationService), TestBed.inject(LoaderService));
    const query = () => {
      // Taking the request out of the queue makes each call of query() prove that exactly one new
      // request was sent since the last.
      const { params } = expectRequest('/notifications/filter').request;
      // An absent parameter reads as null, which is how the test sees that no kind was chosen.
      return ['entityType', 'dateFrom', 'dateTo', 'page'].map((key) => params.get(key));
    };
    const fixture = TestBed.createComponent(NotificationsStripFilterComponent);
    fixture.componentRef.setInput('notificationFilter', filter);
    await fixture.whenStable();
    const [from, to] = [`${startOfDay(subDays(new Date(), 30)).getTime()}`, `${endOfToday().getTime()}`];
    expect(query()).toEqual([null, from, to, '1']);

    // Moves away from the first page, so that the return to page 1 can be seen in the next
    // request.
    filter.page = 3;
    const { componentInstance: strip } = fixture;
    strip.onChangeEntityType('reporting-requests');
    expect(query()).toEqual(['reporting-requests', from, to, '1']);
    filter.page = 3;
    const clear = () => fixture.nativeElement.querySelector('[aria-label="Clear date"]');
    clear().click();
    await fixture.whenStable();
    expect(clear()).not.toBeNull();
    // Clearing the dates sends nothing, and the clear button is still there because the previous
    // range is shown again.
    backEnd.expectNone(() => true);
    strip.onChangeDate({ from: new Date(2026, 0, 5), to: new Date(2026, 0, 5) });
    const day = [new Date(2026, 0, 5), new Date(2026, 0, 5, 23, 59, 59, 999)].map((moment) => `${moment.getTime()}`);
    expect(query()).toEqual(['reporting-requests', ...day, '1']);
    // An empty kind removes the condition but keeps the chosen day.
    strip.onChangeEntityType('');
    expect(query()).toEqual([null, ...day, '1']);

    fixture.componentRef.setInput('source', 'website');
    await fixture.whenStable();
    const kinds = [...fixture.nativeElement.querySelectorAll('br-pills label')].map((label) =>
      label.textContent.trim(),
    );
    // The website's screen has its own list of 7 kinds, in place of the default one.
    expect([kinds.length, kinds[0]]).toEqual([7, 'ALL']);
  });
});
