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
  /** For opening a list: rows loaded before stay on screen until new ones arrive. Omitted if every load is a refresh. */
  load?: ActionCreator<string, (query: Query) => Query & Action>;
  /** For an explicit reload, which shows as loading. */
  refresh: ActionCreator<string, (query: Query) => Query & Action>;
  list: (state: object) => PagedList<unknown, Query>;
  /** Called once in an injection context. Returns the function that requests the list. */
  request: () => (query: Query, isRefresh: boolean) => Observable<Answer>;
  set: (answer: Answer, query: Query) => Action;
  failure: (message: string, failure: unknown) => Action;
  /** Reports that rows loaded before are on screen. */
  fromStore?: () => Action;
}

/**
 * Loads a paged list each time it's opened, as colleagues and the platform change it in the meantime. The latest query wins, and
 * one that is already running isn't sent again. When rows were removed, the next ones move up; an empty page gives way to the
 * last one with rows.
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
