/*
 * Fetches wallets for the store in two streams: one answers `loadUserWallets`, the other refreshes
 * the stored wallets after `moneyMoved`. Both end in `setUserWallets`, and both drop their request
 * on `Logout`, so no response from the old session arrives afterwards.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { EMPTY, catchError, defer, filter, finalize, identity, map, of, startWith, switchMap, takeUntil } from 'rxjs';

import { Logout } from '@app/core/session/auth.action';
import { getUserProfileData } from '@app/core/session/session.selector';
import { messageOf } from '@app/core/requests/failure';
import { moneyMoved } from './money.moved';
import {
  loadUserWalletFromStore,
  loadUserWallets,
  setUserWallets,
  userWalletsLoadFailure,
} from './user.wallets.actions';
import { getUserWallets } from './user.wallets.feature';
import { UserWalletsService } from './user.wallets.service';

type Id = number | string;

/**
 * Runs as the default parameter of each effect, when the effect is created and `inject` works.
 * Without a `userId`, a load needs the profile to be in the store already, because its ID goes
 * into the request.
 */
function tools(actions$ = inject(Actions), store = inject(Store), wallets = inject(UserWalletsService)) {
  const profile = store.selectSignal(getUserProfileData);
  const loadWallets = (userId?: Id) =>
    wallets
      .getUserWallets({ userId: userId ?? profile()!.id!, listAll: true })
      .pipe(takeUntil(actions$.pipe(ofType(Logout))));
  return { actions$, state: store.selectSignal(getUserWallets), loadWallets };
}

/**
 * While wallets load, a request for another user's cancels the load, and one for the same user's is ignored. Wallets already in
 * the store stay on show until the response, and if loading fails.
 */
export const loadUserWallets$ = createEffect(
  ({ actions$, state, loadWallets } = tools()) => {
    // Set when a request starts and cleared by `finalize` on success, failure or cancellation; if
    // it stayed set, later loads for that user would be filtered out.
    let loading: { userId?: Id } | undefined;
    return actions$.pipe(
      ofType(loadUserWallets),
      filter(({ userId }) => !loading || loading.userId !== userId),
      switchMap(({ userId }) => {
        // Read before the response replaces the state, so it still compares with the previous
        // owner. An empty list counts as not stored, and a failure is then reported.
        const isStored = !!state().items.length && state().userId === userId;
        return defer(() => {
          loading = { userId };
          return loadWallets(userId);
        }).pipe(
          map((payload) => setUserWallets({ payload, userId, ...(isStored && { isReload: true }) })),
          catchError((failure) =>
            isStored ? EMPTY : of(userWalletsLoadFailure({ userId, message: messageOf(failure) })),
          ),
          finalize(() => {
            loading = undefined;
          }),
          isStored ? startWith(loadUserWalletFromStore()) : identity,
        );
      }),
    );
  },
  { functional: true },
);

/**
 * Listens to `loadUserWallets` only to cancel a running refresh, whose late response could
 * otherwise put the previous owner's wallets back. If a refresh fails, the old balances stay and
 * no error is shown.
 */
export const reloadUserWallets$ = createEffect(
  ({ actions$, state, loadWallets } = tools()) =>
    actions$.pipe(
      ofType(moneyMoved, loadUserWallets),
      switchMap(({ type }) => {
        const { items, userId } = state();
        if (type !== moneyMoved.type || !items.length) return EMPTY;
        return loadWallets(userId).pipe(
          map((payload) => setUserWallets({ payload, userId, isReload: true })),
          catchError(() => EMPTY),
        );
      }),
    ),
  { functional: true },
);
