import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { debounceTime, filter, map } from 'rxjs';

import { PushNotification } from '@app/domain/messages/notifications.action';
import { UpdateOffer } from '@app/domain/people/admin.action';
import { moneyMoved } from '@app/domain/wallets/money.moved';

const DEBOUNCE_MS = 300;

/** The other side's actions can move or lock money here too. */
export const offersMoveMoney$ = createEffect(
  (actions$ = inject(Actions)) =>
    actions$.pipe(
      ofType(UpdateOffer, PushNotification),
      // A change to a bid may arrive only as a notification.
      filter((action) => !('notification' in action) || action.notification.referenceToEntity === 'offers'),
      debounceTime(DEBOUNCE_MS),
      map(() => moneyMoved()),
    ),
  { functional: true },
);
