import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { debounceTime, map } from 'rxjs';

import { UpdateOffer } from '@app/domain/people/admin.action';
import { moneyMoved } from '@app/domain/wallets/money.moved';

const PAUSE = 300;

/** What the other side of a bid does moves or locks money here too. */
export const offersMoveMoney$ = createEffect(
  (actions$ = inject(Actions)) =>
    actions$.pipe(
      ofType(UpdateOffer),
      debounceTime(PAUSE),
      map(() => moneyMoved()),
    ),
  { functional: true },
);
