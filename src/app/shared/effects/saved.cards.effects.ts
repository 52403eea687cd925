/*
 * Fetches the saved cards on a load or refresh action and dispatches either the cards or a failure
 * message. A newer action replaces a request that is still running.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { catchError, finalize, map, of, switchMap, takeUntil } from 'rxjs';

import { Logout } from '@app/store/auth/auth.action';
import {
  loadSavedCards,
  refreshSavedCards,
  savedCardsLoadFailure,
  setSavedCards,
} from '@app/store/saved-cards/saved.cards.action';
import { LoaderService } from '../services/loader.service';
import { WalletService } from '../services/wallet.service';
import { messageOf } from '../utilities/failure';

export const loadSavedCards$ = createEffect(
  (actions$ = inject(Actions), wallets = inject(WalletService), loader = inject(LoaderService)) =>
    actions$.pipe(
      ofType(loadSavedCards, refreshSavedCards),
      switchMap(() => {
        loader.setBusy();
        // Catching the error and stopping on `Logout` happen inside the inner stream, so the
        // effect goes on listening for the next load. A cancelled request releases the loader too,
        // through `finalize`.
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
