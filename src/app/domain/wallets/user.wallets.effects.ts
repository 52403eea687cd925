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

function tools(actions$ = inject(Actions), store = inject(Store), wallets = inject(UserWalletsService)) {
  const own = store.selectSignal(getUserProfileData);
  const read = (userId?: Id) =>
    wallets
      .getUserWallets({ userId: userId ?? own()!.id!, listAll: true })
      .pipe(takeUntil(actions$.pipe(ofType(Logout))));
  return { actions$, state: store.selectSignal(getUserWallets), read };
}

/**
 * While wallets load, a request for another user's cancels the load, and one for the same user's is ignored. Wallets already in
 * the store stay on show until the response, and if loading fails.
 */
export const loadUserWallets$ = createEffect(
  ({ actions$, state, read } = tools()) => {
    let running: { userId?: Id } | undefined;
    return actions$.pipe(
      ofType(loadUserWallets),
      filter(({ userId }) => !running || running.userId !== userId),
      switchMap(({ userId }) => {
        const isHeld = !!state().items.length && state().userId === userId;
        return defer(() => {
          running = { userId };
          return read(userId);
        }).pipe(
          map((payload) => setUserWallets({ payload, userId, ...(isHeld && { isReread: true }) })),
          catchError((failure) =>
            isHeld ? EMPTY : of(userWalletsLoadFailure({ userId, message: messageOf(failure) })),
          ),
          finalize(() => {
            running = undefined;
          }),
          isHeld ? startWith(loadUserWalletFromStore()) : identity,
        );
      }),
    );
  },
  { functional: true },
);

export const rereadUserWallets$ = createEffect(
  ({ actions$, state, read } = tools()) =>
    actions$.pipe(
      ofType(moneyMoved, loadUserWallets),
      switchMap(({ type }) => {
        const { items, userId } = state();
        if (type !== moneyMoved.type || !items.length) return EMPTY;
        return read(userId).pipe(
          map((payload) => setUserWallets({ payload, userId, isReread: true })),
          catchError(() => EMPTY),
        );
      }),
    ),
  { functional: true },
);
