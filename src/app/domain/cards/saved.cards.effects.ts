/*
 * Fetches the saved cards on a load or refresh and turns the response into an action for the
 * reducer. A newer request cancels the previous one, and a logout cancels it too, so a late
 * response can't refill the store.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { catchError, finalize, map, of, switchMap, takeUntil } from 'rxjs';

import { Logout } from '@app/core/session/auth.action';
import { loadSavedCards, refreshSavedCards, savedCardsLoadFailure, setSavedCards } from './saved.cards.action';
import { LoaderService } from '@app/core/notices/loader.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { messageOf } from '@app/core/requests/failure';

export const loadSavedCards$ = createEffect(
  (actions$ = inject(Actions), wallets = inject(WalletService), loader = inject(LoaderService)) =>
    actions$.pipe(
      ofType(loadSavedCards, refreshSavedCards),
      switchMap(() => {
        loader.setBusy();
        // Errors are caught inside the inner stream, so the effect survives to handle the next
        // load. `finalize` also runs on cancellation, which pairs each `setBusy` with an
        // `unsetBusy`.
        return wallets.getAcquiredSavedCards().pipe(
          map(({ savedCards }) => setSavedCards({ cards: savedCards })),
          catchError((failure) => of(savedCardsLoadFailure({ message: messageOf(failure) }))),
          takeUntil(actions$.pipe(ofType(Logout))),
          finalize(() => loader.unsetBusy()),
        );
      }),
    ),
  { functional: true },
);
