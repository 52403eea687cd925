/*
 * Fetches reminders page by page and spreads the result over the store and the service's own
 * field. loadReminders() empties the store, requests, stores the whole page, narrows the field to
 * the given user and sets the unread count, in that order. Marking as seen is a separate request
 * that it starts but doesn't wait for.
 */
import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { Observable, firstValueFrom } from 'rxjs';

import { SetReminders, SetUnreadReminderCount } from './notifications.action';
import { environment } from '@env';
import type { IReminder } from './reminder';
import { EndedSessions } from '@app/core/session/ended.sessions';
import type { PageRows } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedOperatorEndpoints } from '@app/core/requests/operator.endpoints';
import { endpoint } from '@app/core/requests/endpoints';
import { getReminders } from './notifications.state';

/** Loads operators' reminders, and marks them as seen. */
@Service()
export class ReminderService {
  /** The reminders that the signed-in operator can see. The store holds the whole page. */
  reminders: IReminder[] = [];

  private readonly api = backEndClient(environment.apiUrl);
  private readonly store = inject(Store);
  private readonly endedSessions = inject(EndedSessions);

  constructor() {
    this.store.select(getReminders).subscribe((reminders) => (this.reminders = reminders));
  }

  getReminders(page: number): Observable<{ reminders: PageRows<IReminder> }> {
    return this.api.list(endpoint(agreedOperatorEndpoints.reminders.page, { page }), {}, 'reminders');
  }

  /** Loads a page of reminders. If it's shown, all of the operator's reminders are marked as seen. */
  async loadReminders(loggedInUserId: number | string, page: number, isShown = true): Promise<void> {
    this.store.dispatch(SetReminders([]));
    // Has to start before the request, so that an answer arriving after the session has ended is
    // dropped instead of being stored for the next user.
    const isSameSession = this.endedSessions.watch();
    const { reminders } = await firstValueFrom(this.getReminders(page));
    if (!isSameSession()) return;
    this.store.dispatch(SetReminders([...reminders]));
    // Has to follow the dispatch, as the subscription in the constructor then sets this field to
    // the whole page.
    this.reminders = [...reminders].filter(
      ({ notes }) => notes?.settings?.showToAll || `${notes?.authorUserRecordId}` === `${loggedInUserId}`,
    );
    // Counts only this page: with 3 visible reminders, 1 of them seen, the count is 2.
    this.store.dispatch(SetUnreadReminderCount(this.reminders.filter(({ isSeenByUser }) => !isSeenByUser).length));
    if (!isShown) return;
    // The count is cleared only once the back end has accepted the change. If that fails, the
    // error is dropped and the count stays.
    const clearUnreadCount = () => isSameSession() && this.store.dispatch(SetUnreadReminderCount(0));
    this.markRemindersSeen().then(clearUnreadCount, () => undefined);
  }

  markReminderSeen(id: number | string): Promise<unknown> {
    return firstValueFrom(
      this.api.patch(endpoint(agreedOperatorEndpoints.reminders.seen, { id }), { isSeenByUser: true }),
    );
  }

  markRemindersSeen(): Promise<unknown> {
    return firstValueFrom(this.api.patch(agreedOperatorEndpoints.reminders.allSeen, { isSeenByUser: true }));
  }
}
