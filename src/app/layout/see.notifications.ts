import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { filter } from 'rxjs';

import { NotificationService } from '@app/shared/services/notification.service';
import { SetUnreadNotificationCount } from '@app/store/common/common.action';
import type { AppState } from '@app/store/index.state';

/** Whoever opens the notifications has seen them all: the count falls at once, and the back end is told. */
export function seeNotificationsWhileOpen(): void {
  const store = inject<Store<AppState>>(Store);
  const notifications = inject(NotificationService);
  store
    .select(({ common }) => common.isNotificationsOpen)
    .pipe(filter(Boolean), takeUntilDestroyed())
    .subscribe(() => {
      notifications.markNotificationsSeen().catch(() => undefined);
      store.dispatch(SetUnreadNotificationCount(0));
    });
}
