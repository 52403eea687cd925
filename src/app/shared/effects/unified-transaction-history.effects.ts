/*
 * Answers the actions of the transaction history: one effect fetches results for a set of filters,
 * the other supplies the types and statuses to choose from. Results come from a request that can
 * be superseded or ended by a logout, whereas the choices are read from the service directly.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { catchError, filter, finalize, from, map, of, switchMap, takeUntil } from 'rxjs';

import { Logout } from '@app/store/auth/auth.action';
import * as actions from '@app/store/unified-transaction-history/unified-transaction-history.action';
import type { THFilters } from '../models/unified.history';
import { THService } from '../services/th.service';
import { messageOf } from '../utilities/failure';
import { isSame } from '../utilities/paged.list';

/** The newest filter wins, whether it is loaded or refreshed; one that is running already is not sent again. */
const history$ = createEffect(
  (actions$ = inject(Actions), service = inject(THService)) => {
    // Filters of the request in flight, undefined when there is none. The check against it stands
    // before `switchMap`, since a repeat that got through would cancel the running request and
    // start it anew.
    let running: THFilters | undefined;
    return actions$.pipe(
      ofType(actions.loadHistory, actions.refreshHistory),
      filter(({ payload }) => !isSame(payload, running)),
      switchMap(({ payload }) => {
        running = payload;
        return from(service.getResults(payload)).pipe(
          map((result) => actions.setTransactionHistory({ payload: result })),
          catchError((failure) => of(actions.historyLoadFailure({ message: messageOf(failure) }))),
          takeUntil(actions$.pipe(ofType(Logout))),
          finalize(() => {
            // Clearing this on success, failure or logout lets the same filters be sent again
            // later. The comparison keeps a request from clearing an entry that belongs to
            // another.
            if (running === payload) running = undefined;
          }),
        );
      }),
    );
  },
  { functional: true },
);

/**
 * `switchMap` emits the returned array's items in order, so one `loadTypes` yields two actions,
 * types first.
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
