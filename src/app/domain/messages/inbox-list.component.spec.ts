/*
 * Tests the inbox list and the notification filter against a mocked HTTP back end, where requests
 * wait until the test answers them. The first test clicks a rendered row and counts the requests
 * that mark it as seen. The second drives a filter directly through changed criteria, responses in
 * the wrong order and a failure.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { LoaderService } from '@app/core/notices/loader.service';
import { NotificationService } from './notification.service';
import { NotificationFilter } from './notification.filter';
import { SetRole } from '@app/core/session/auth.action';
import { InboxListComponent } from './inbox-list.component';

describe('lists of notifications', () => {
  let backEnd: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    backEnd = TestBed.inject(HttpTestingController);
  });

  // Both roles get the same record, seen by the user but not by an admin. The admin's flag is
  // therefore missing and one request follows, while the client's is set and none does.
  it.each([
    ['LUMRA_ADMIN', { id: 5, isSeenByUser: true }, 1],
    ['NORMAL_CLIENT', { id: 5, isSeenByUser: true }, 0],
  ])(
    'mark what a %s opens as seen unless it already is, without changing the given record',
    async (role, record, requestCount) => {
      TestBed.inject(Store).dispatch(SetRole(role as never));
      const fixture = TestBed.createComponent(InboxListComponent);
      const clicked = vi.fn();
      fixture.componentInstance.onClick.subscribe(clicked);
      // Writing to a frozen object throws in a module, so the test fails if the component sets the
      // flag on the given record instead of its copy.
      fixture.componentRef.setInput('items', [Object.freeze(record)]);
      await fixture.whenStable();
      fixture.nativeElement.querySelector('button').click();
      // The second click is emitted too, but finds the flag that the first one set, even though
      // the back end hasn't answered yet.
      fixture.nativeElement.querySelector('button').click();
      expect(clicked).toHaveBeenCalledTimes(2);
      expect(backEnd.match(({ url }) => url.endsWith('/notifications/5/seen'))).toHaveLength(requestCount);
    },
  );

  it('request what the filter selects, and show only the latest response', async () => {
    const failed = vi.fn();
    const filter = new NotificationFilter(TestBed.inject(NotificationService), TestBed.inject(LoaderService), failed);
    // expectOne throws unless exactly one request matches, so two filter changes in a row must
    // lead to a single request.
    const expectRequest = () => backEnd.expectOne(({ url }) => url.endsWith('/notifications/filter'));
    const defaultQuery = { listAll: 'false', customPageSize: '10', page: '1', isInbox: 'true' };
    const queryOf = (request: ReturnType<typeof expectRequest>) =>
      Object.fromEntries(request.request.params.keys().map((key) => [key, request.request.params.get(key)]));

    filter.process();
    const first = expectRequest();
    expect(queryOf(first)).toEqual(defaultQuery);
    filter.setStripFilter('entityType', 'orders');
    filter.setSearchQuery('rent');
    const second = expectRequest();
    expect(queryOf(second)).toEqual({ ...defaultQuery, entityType: 'orders', searchQuery: 'rent' });
    second.flush({ items: [{ id: 2 }], metadata: { total: 1, unreadCount: 1 } });
    // The older response arrives last and must not replace item 2. Flushing a cancelled request
    // would throw, so the filter has to ignore this response rather than cancel its request.
    first.flush({ items: [{ id: 1 }] });
    const shown = () => [filter.notificationsOutputStream.value, filter.total, filter.unreadCount];
    await vi.waitFor(() => expect(shown()).toEqual([[{ id: 2 }], 1, 1]));

    filter.setStripFilter('entityType', 'null');
    filter.setPage(2);
    expectRequest().flush(null, { status: 500, statusText: 'failed' });
    // A failure empties the list but keeps the total of 1 from the last successful response.
    expect([filter.notificationsOutputStream.value, filter.total]).toEqual([[], 1]);
    expect(failed).toHaveBeenCalledOnce();
  });
});
