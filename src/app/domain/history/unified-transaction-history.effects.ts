/*
 * Connects the history's actions to the service that collects the transactions. A load or refresh
 * ends in an action that stores either the result or a failure message; a product type ends in its
 * types and the statuses.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { catchError, filter, finalize, from, map, of, switchMap, takeUntil } from 'rxjs';

import { Logout } from '@app/core/session/auth.action';
import * as actions from './unified-transaction-history.action';
import type { THFilters } from './unified.history';
import { THService } from './th.service';
import { messageOf } from '@app/core/requests/failure';
import { isSameQuery } from '@app/core/lists/paged.list';

/** The latest filter wins, whether loaded or refreshed. A filter that's already loading isn't requested again. */
const history$ = createEffect(
  (actions$ = inject(Actions), service = inject(THService)) => {
    // The filter of the running request, kept between actions. It's reset when the request ends,
    // so that the same filter can be loaded again later.
    let loadingFilters: THFilters | undefined;
    return actions$.pipe(
      ofType(actions.loadHistory, actions.refreshHistory),
      filter(({ payload }) => !isSameQuery(payload, loadingFilters)),
      switchMap(({ payload }) => {
        loadingFilters = payload;
        // The failure is caught here, inside the inner stream, so that the effect goes on
        // listening. A logout ends the request without storing its result, and `finalize` runs in
        // that case too.
        return from(service.getResults(payload)).pipe(
          map((result) => actions.setTransactionHistory({ payload: result })),
          catchError((failure) => of(actions.historyLoadFailure({ message: messageOf(failure) }))),
          takeUntil(actions$.pipe(ofType(Logout))),
          finalize(() => {
            // Compares first, so that a request that has been replaced can't clear the filter of
            // its successor.
            if (loadingFilters === payload) loadingFilters = undefined;
          }),
        );
      }),
    );
  },
  { functional: true },
);

/**
 * Both actions are dispatched one after the other, without waiting for any request.
 */
const types$ = createEffect(
  (actions$ = inject(Actions), service = inject(THService)) =>
    actions$.pipe(
      ofType(actions.loadTypes),
      switchMap(({ productType }) => [
        actions.setTypes({ thTxnTypes: service.getTypes(productType) }),
        actions.setStatusList({ statusList: service.getStatuses() }),
      ]),
    ),
  { functional: true },
);

export const unifiedTransactionHistoryEffects = { history$, types$ };
