import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Router } from '@angular/router';
import { Action, ActionCreator, Store } from '@ngrx/store';
import {
  Observable,
  Subject,
  catchError,
  filter,
  finalize,
  identity,
  map,
  merge,
  of,
  pairwise,
  startWith,
  switchMap,
  takeUntil,
} from 'rxjs';

import { Logout } from '@app/core/session/auth.action';
import { messageOf } from '@app/core/requests/failure';
import { onOpenedAgain } from './opened.again';
import { PagedList, isSame, pageToRefill } from './paged.list';

interface ListStore<Query extends object, Answer> {
  /** For a list that opens: rows that are held stay on show until the new ones are there. Absent where nothing is held. */
  load?: ActionCreator<string, (query: Query) => Query & Action>;
  /** For a list that is told to load, and says so. */
  refresh: ActionCreator<string, (query: Query) => Query & Action>;
  list: (state: object) => PagedList<unknown, Query>;
  /** Called once where services can be injected; gives the request of the list. */
  request: () => (query: Query, isRefresh: boolean) => Observable<Answer>;
  set: (answer: Answer, query: Query) => Action;
  failure: (message: string, failure: unknown) => Action;
  /** Tells that held rows are on show. */
  fromStore?: () => Action;
}

/**
 * Loads a paged list, anew each time it is opened: colleagues and the platform change it meanwhile. The newest query wins,
 * and one that is running already is not sent again. Where rows have gone, the next ones move up; a page without any makes
 * way for the last one that has some.
 */
export function listEffect<Query extends object, Answer>(store: ListStore<Query, Answer>) {
  return createEffect(
    (actions$ = inject(Actions), state$ = inject(Store), router = inject(Router), request = store.request()) => {
      const state = state$.selectSignal(store.list);
      let running: Query | undefined;
      let refilled: Query | undefined;
      let last: { query: Query; page: string } | undefined;
      const page = () => router.url.split('?')[0];
      const again$ = new Subject<Action>();
      onOpenedAgain(() => last?.page === page() && again$.next((store.load ?? store.refresh)(last.query)));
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
        map(({ type, ...query }) => ({ query: query as unknown as Query, isOpening: type === store.load?.type })),
        filter(({ query }) => !isSame(query, running)),
        switchMap(({ query, isOpening }) => {
          const isHeld = isOpening && !!state().items.length && isSame(query, state().filledBy);
          running = query;
          last = { query, page: page() };
          return request(query, !isOpening).pipe(
            map((answer) => store.set(answer, query)),
            catchError((failure) => of(store.failure(messageOf(failure), failure))),
            takeUntil(actions$.pipe(ofType(Logout))),
            finalize(() => {
              if (running === query) running = undefined;
            }),
            isHeld ? startWith(store.fromStore!()) : identity,
          );
        }),
      );
      return merge<Action[]>(answers$, gaps$, again$);
    },
    { functional: true },
  );
}
