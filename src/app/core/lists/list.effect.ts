import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Action, ActionCreator, Store } from '@ngrx/store';
import { Observable, catchError, filter, finalize, map, merge, of, pairwise, switchMap, takeUntil } from 'rxjs';

import { Logout } from '@app/core/session/auth.action';
import { messageOf } from '@app/core/requests/failure';
import { PagedList, isSame, pageToRefill } from './paged.list';

interface ListStore<Query extends object, Answer> {
  /** Fetches unless the rows are the answer to this very query. Absent where every query fetches. */
  load?: ActionCreator<string, (query: Query) => Query & Action>;
  /** Always fetches. */
  refresh: ActionCreator<string, (query: Query) => Query & Action>;
  list: (state: object) => PagedList<unknown, Query>;
  /** Called once where services can be injected; gives the request of the list. */
  request: () => (query: Query, isRefresh: boolean) => Observable<Answer>;
  set: (answer: Answer, query: Query) => Action;
  failure: (message: string, failure: unknown) => Action;
  fromStore?: () => Action;
}

/**
 * Loads a paged list. The newest query wins, and one that is running already is not sent again. Where
 * rows have gone, the next ones move up; a page without any makes way for the last one that has some.
 */
export function listEffect<Query extends object, Answer>(store: ListStore<Query, Answer>) {
  return createEffect(
    (actions$ = inject(Actions), state$ = inject(Store), request = store.request()) => {
      const state = state$.selectSignal(store.list);
      let running: Query | undefined;
      let refilled: Query | undefined;
      const gaps$ = state$.select(store.list).pipe(
        pairwise(),
        map(([before, list]) => {
          const { filledBy, loading, error, items } = list;
          if (items.length) refilled = undefined;
          const hasLost = filledBy === before.filledBy && items.length < before.items.length;
          const page = filledBy && !loading && !error ? pageToRefill(list, hasLost) : undefined;
          return page ? { ...filledBy!, page } : undefined;
        }),
        filter((query): query is Query & { page: number } => !!query && !isSame(query, refilled)),
        map((query) => store.refresh((refilled = query))),
      );
      const answers$ = actions$.pipe(
        ofType(store.load ?? store.refresh, store.refresh),
        map(({ type, ...query }) => ({ query: query as unknown as Query, reuse: type === store.load?.type })),
        filter(({ query }) => !isSame(query, running)),
        switchMap(({ query, reuse }) => {
          if (reuse && isSame(query, state().filledBy)) return of(store.fromStore!());
          running = query;
          return request(query, !reuse).pipe(
            map((answer) => store.set(answer, query)),
            catchError((failure) => of(store.failure(messageOf(failure), failure))),
            takeUntil(actions$.pipe(ofType(Logout))),
            finalize(() => {
              if (running === query) running = undefined;
            }),
          );
        }),
      );
      return merge<Action[]>(answers$, gaps$);
    },
    { functional: true },
  );
}
