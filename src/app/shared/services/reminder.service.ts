import { HttpClient } from '@angular/common/http';
import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { SetReminders, SetUnreadReminderCount } from '@app/store/common/common.action';
import { environment } from '@env';
import type { IReminder } from '../models/reminder';

/** The operators' reminders. */
@Service()
export class ReminderService {
  private readonly http = inject(HttpClient);
  private readonly store = inject(Store);
  private readonly url = `${environment.apiUrl}/admin/reminders`;

  /** Loads a page of reminders and counts those that concern the operator and are not yet seen. */
  async loadReminders(userRecordId: number, page: number): Promise<void> {
    this.store.dispatch(SetReminders([]));
    const { reminders } = await firstValueFrom(this.http.get<{ reminders: IReminder[] }>(`${this.url}/${page}`));
    this.store.dispatch(SetReminders(reminders));
    const unseen = reminders.filter(
      ({ notes, isSeenByUser }) =>
        !isSeenByUser && (notes?.settings?.showToAll || notes?.authorUserRecordId === userRecordId),
    );
    this.http.patch(`${this.url}/seen`, { isSeenByUser: true }).subscribe({ error: console.error });
    this.store.dispatch(SetUnreadReminderCount(unseen.length));
  }
}
