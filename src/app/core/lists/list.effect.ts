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
import { PagedList, isSameQuery, pageToRefill } from './paged.list';

interface ListStore<Query extends object, PageResponse> {
  /** For opening a list: rows loaded before stay on screen until new ones arrive. Omitted if every load is a refresh. */
  load?: ActionCreator<string, (query: Query) => Query & Action>;
  /** For an explicit reload, which shows as loading. */
  refresh: ActionCreator<string, (query: Query) => Query & Action>;
  list: (state: object) => PagedList<unknown, Query>;
  /** Called once in an injection context. Returns the function that requests the list. */
  request: () => (query: Query, isRefresh: boolean) => Observable<PageResponse>;
  set: (response: PageResponse, query: Query) => Action;
  failure: (message: string, failure: unknown) => Action;
  /** Reports that rows loaded before are on screen. */
  fromStore?: () => Action;
}

/**
 * Loads a paged list each time it's opened, as colleagues and the platform change it in the meantime. The latest query wins, and
 * one that is already running isn't sent again. When rows were removed, the next ones move up; an empty page gives way to the
 * last one with rows.
 */
export function listEffect<Query extends object, PageResponse>(store: ListStore<Query, PageResponse>) {
  return createEffect(
    (actions$ = inject(Actions), state$ = inject(Store), router = inject(Router), request = store.request()) => {
      const state = state$.selectSignal(store.list);
      let runningQuery: Query | undefined;
      let refillQuery: Query | undefined;
      let lastLoad: { query: Query; path: string } | undefined;
      const currentPath = () => router.url.split('?')[0];
      const reopened$ = new Subject<Action>();
      onOpenedAgain(
        () => lastLoad?.path === currentPath() && reopened$.next((store.load ?? store.refresh)(lastLoad.query)),
      );
      const refills$ = state$.select(store.list).pipe(
        pairwise(),
        map(([previous, list]) => {
          const { loadedQuery, loading, error, items } = list;
          if (items.length) refillQuery = undefined;
          const hasLostRows = loadedQuery === previous.loadedQuery && items.length < previous.items.length;
          const page = loadedQuery && !loading && !error ? pageToRefill(list, hasLostRows) : undefined;
          return page ? { ...loadedQuery!, page } : undefined;
        }),
        filter((query): query is Query & { page: number } => !!query && !isSameQuery(query, refillQuery)),
        map((query) => store.refresh((refillQuery = query))),
      );
      const responses$ = actions$.pipe(
        ofType(store.load ?? store.refresh, store.refresh),
        map(({ type, ...query }) => ({ query: query as unknown as Query, isOpening: type === store.load?.type })),
        filter(({ query }) => !isSameQuery(query, runningQuery)),
        switchMap(({ query, isOpening }) => {
          const isOnScreen = isOpening && !!state().items.length && isSameQuery(query, state().loadedQuery);
          runningQuery = query;
          lastLoad = { query, path: currentPath() };
          // If a row has been changed or removed since the request, the response would undo that on screen.
          const requestCurrent = (): Observable<PageResponse> => {
            const { items } = state();
            return request(query, !isOpening).pipe(
              switchMap((response) => (state().items === items ? of(response) : requestCurrent())),
            );
          };
          return requestCurrent().pipe(
            map((response) => store.set(response, query)),
            catchError((failure) => of(store.failure(messageOf(failure), failure))),
            takeUntil(actions$.pipe(ofType(Logout))),
            finalize(() => {
              if (runningQuery === query) runningQuery = undefined;
            }),
            isOnScreen ? startWith(store.fromStore!()) : identity,
          );
        }),
      );
      return merge<Action[]>(responses$, refills$, reopened$);
    },
    { functional: true },
  );
}
