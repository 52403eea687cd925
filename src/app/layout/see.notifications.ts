/*
 * Marks notifications as seen whenever the open flag in the store turns on, or is on already at
 * the call. Needs an injection context, and stops when that is destroyed.
 */
import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { filter } from 'rxjs';

import { NotificationFeed } from '@app/domain/messages/notification.feed';
import type { AppState } from '@app/core/state/index.state';

/** Notifications that the frame shows count as seen. */
export function seeNotificationsWhileOpen(): void {
  const feed = inject(NotificationFeed);
  inject<Store<AppState>>(Store)
    .select(({ common }) => common.isNotificationsOpen)
    .pipe(filter(Boolean), takeUntilDestroyed())
    .subscribe(() => void feed.see());
}
