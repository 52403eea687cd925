/*
 * Checks the name, profile access, unread count and notification loading of the headers against
 * the real store. Each test dispatches the user's data first, then creates a header and looks at a
 * method's result, the rendered label or the stored state. HTTP goes to the testing backend, so a
 * request stays open until a test answers it.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { SetProfile, SetRole, SetToken } from '@app/core/session/auth.action';
import { SetUnreadNotificationCount, SetUnreadReminderCount } from '@app/domain/messages/notifications.action';
import { HeaderComponent as NewHeaderComponent } from '@app/layout/v4/header.component';
import { HeaderComponent } from '@app/layout/classic/header.component';
import { getNotificationsState } from '@app/domain/messages/notifications.state';

describe('the header', () => {
  let store: Store;

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    store = TestBed.inject(Store);
  });

  // Covers a full name, a company name cut after 12 characters, and a record with neither.
  it.each([
    [{ profile: { firstName: 'Mara', lastName: 'Okafor' } }, 'Mara Okafor'],
    [{ company: { companyName: 'Northgate Trading' } }, 'Northgate Tr'],
    [{}, ''],
  ])('names the user of %j', (record, name) => {
    store.dispatch(SetProfile(record as never));
    expect(TestBed.createComponent(HeaderComponent).componentInstance.identification()).toBe(name);
  });

  // V2 has no list of its own, so "user_completed" is refused there although V3 accepts it. The
  // last row has no state at all and passes through the finished check alone.
  it.each([
    ['V3', 'user_completed', false, true],
    ['V2', 'user_completed', false, false],
    [undefined, 'complete', false, true],
    [undefined, undefined, true, true],
  ])(
    'lets users open their profile in version %s, state %s, verified %s: %s',
    (onboardingVersion, onboardingState, isKYBDone, canOpen) => {
      const record = { company: { isKYBDone }, onboardingData: { onboardingVersion, onboardingState } };
      store.dispatch(SetProfile(record as never));
      expect(TestBed.createComponent(HeaderComponent).componentInstance.profileViewCheck()).toBe(canOpen);
    },
  );

  // Clients see the 3 notifications only, while operators see 3 + 2 = 5 with the reminders.
  it.each([
    [HeaderComponent, 'NORMAL_CLIENT', 'Notifications, 3 unread'],
    [HeaderComponent, 'LUMRA_ADMIN', 'Notifications, 5 unread'],
    [NewHeaderComponent, 'LUMRA_ADMIN', 'Notifications, 5 unread'],
  ])('counts the unread items in %o for a %s', async (header, role, label) => {
    store.dispatch(SetRole(role as never));
    store.dispatch(SetUnreadNotificationCount(3));
    // Set for clients too, which proves that their count leaves the reminders out.
    store.dispatch(SetUnreadReminderCount(2));
    const fixture = TestBed.createComponent<unknown>(header);
    // The label is in the DOM only once the bindings have been rendered.
    await fixture.whenStable();
    expect(fixture.nativeElement.querySelector(`[aria-label="${label}"]`)).not.toBeNull();
  });

  it('loads the notifications, and counts those that an operator has not seen', async () => {
    store.dispatch(SetRole('LUMRA_ADMIN' as never));
    store.dispatch(SetToken('t'));
    // Kept as a promise, because it can't settle before the request is answered below. Awaiting it
    // here would block the test.
    const loading = TestBed.createComponent(NewHeaderComponent).componentInstance.loadRecords();
    // Only the first has been seen by an operator. The second was seen by the user, which doesn't
    // count here, so 2 remain unread.
    const notifications = [{ id: 1, isSeenByAdmin: true }, { id: 2, isSeenByUser: true }, { id: 3 }];
    // expectOne fails on no match and on several, so this also checks that the notifications are
    // requested exactly once.
    TestBed.inject(HttpTestingController)
      .expectOne(({ url }) => url.endsWith('/notifications/1'))
      .flush({ notifications });
    await loading;
    expect(store.selectSignal(getNotificationsState)()).toMatchObject({ notifications, unreadNotificationCount: 2 });
  });
});
