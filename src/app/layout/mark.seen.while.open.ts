/*
 * Watches the open state in the store and has the feed mark everything as seen when it turns true.
 * Call it in an injection context, whose end also ends the subscription.
 */
import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { filter } from 'rxjs';

import { NotificationFeed } from '@app/domain/messages/notification.feed';
import { isNotificationsOpen } from '@app/domain/messages/notifications.state';

/** Marks notifications as seen when the frame shows them. */
export function markSeenWhileOpen(): void {
  const feed = inject(NotificationFeed);
  inject(Store)
    .select(isNotificationsOpen)
    .pipe(filter(Boolean), takeUntilDestroyed())
    .subscribe(() => void feed.markAllSeen());
}
