import { inject } from '@angular/core';
import { createEffect } from '@ngrx/effects';
import { filter, tap } from 'rxjs';

import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { UserRecord } from '@app/core/session/user.record';
import { ReminderService } from './reminder.service';

/** Loads operators' reminders when a session begins, to show how many are new. */
export const loadRemindersAtStart = createEffect(
  (session = inject(AuthenticatorService), reminders = inject(ReminderService)) =>
    session.sessionStarted.pipe(
      filter(({ accessType }) => UserRecord.isLumraAdmin(accessType)),
      tap(({ id }) => void reminders.loadReminders(id, 1, false).catch(console.error)),
    ),
  { functional: true, dispatch: false },
);
