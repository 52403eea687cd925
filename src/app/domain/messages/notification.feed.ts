import { DestroyRef, Service, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { SetNotifications, SetUnreadNotificationCount } from './notifications.action';
import { UserRecord } from '@app/core/session/user.record';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { NotificationService } from './notification.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { getNotificationsState } from './notifications.state';
import { getRole } from '@app/core/session/session.selector';
import { EndedSessions } from '@app/core/session/ended.sessions';

/** The latest notifications, which the store keeps for the bell and its panels. */
@Service()
export class NotificationFeed {
  private readonly store = inject(Store);
  private readonly service = inject(NotificationService);
  private readonly session = inject(AuthenticatorService);
  private readonly toaster = inject(ToasterService);
  private readonly state = this.store.selectSignal(getNotificationsState);
  private readonly endedSessions = inject(EndedSessions);
  private readonly role = this.store.selectSignal(getRole);

  readonly notifications = computed(() => this.state().notifications ?? []);
  readonly isAdmin = computed(() => UserRecord.isLumraAdmin(this.role()));
  /** The flag for whether the reader has seen a notification. Clients and operators each have their own. */
  readonly seenFlag = computed(() => (this.isAdmin() ? 'isSeenByAdmin' : 'isSeenByUser'));

  /** The number on the bell. For operators, it includes their reminders. */
  readonly unread = computed(() => {
    const { unreadNotificationCount, unreadReminderCount } = this.state();
    return unreadNotificationCount + (this.isAdmin() ? unreadReminderCount : 0);
  });

  /** Loads the notifications and counts the new ones. While they're open on screen, none count as new. */
  async load(): Promise<void> {
    const isSameSession = this.endedSessions.watch();
    const notifications = [...(await firstValueFrom(this.service.getNotifications(1))).notifications];
    if (!isSameSession()) return;
    this.store.dispatch(SetNotifications(notifications));
    const newCount = notifications.filter((notification) => !notification[this.seenFlag()]).length;
    this.store.dispatch(SetUnreadNotificationCount(this.state().isNotificationsOpen ? 0 : newCount));
  }

  /** Loads the notifications for a bell, and shows a notice if that fails. */
  async loadForBell(): Promise<void> {
    if (!this.session.getToken()) return;
    try {
      await this.load();
    } catch {
      this.toaster.error('Some error occurred while loading notifications, please try again in sometime.');
    }
  }

  /** Marks all notifications as seen when they're opened. The count drops at once. */
  async markAllSeen(): Promise<void> {
    this.store.dispatch(SetUnreadNotificationCount(0));
    const isSameSession = this.endedSessions.watch();
    try {
      await this.service.markNotificationsSeen();
      if (!isSameSession()) return;
      const seen = this.notifications().map((notification) => ({ ...notification, [this.seenFlag()]: true }));
      this.store.dispatch(SetNotifications(seen));
    } catch {
      // They stay marked as new.
    }
  }
}

/** Runs a second after a screen has opened, when the first rush of requests is over, unless the screen has closed by then. */
export function runAfterOpening(run: () => unknown): void {
  const start = setTimeout(run, 1000);
  inject(DestroyRef).onDestroy(() => clearTimeout(start));
}
