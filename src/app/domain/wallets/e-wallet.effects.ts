/*
 * Turns wallet actions into requests, and their responses into actions for the reducer. Lists wait
 * for a short pause and replace one another, since they share one place in the state. A list of
 * currencies then leads to one request per currency, where the first one is selected and the
 * others are preloaded. Changes such as moved money, or an added or archived wallet, start the
 * same paths again. The effects read the state after the reducer has handled the action, and
 * responses by currency are checked against it once more when they arrive.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Action, Store } from '@ngrx/store';
import {
  EMPTY,
  Observable,
  catchError,
  defer,
  filter,
  finalize,
  from,
  map,
  merge,
  mergeMap,
  of,
  switchMap,
  takeUntil,
  timer,
} from 'rxjs';

import { Logout } from '@app/core/session/auth.action';
import * as actions from './e-wallet.actions';
import { moneyMoved } from './money.moved';
import { getEWallets, requestModeOf } from './e-wallet.feature';
import type { EWalletState, WalletQuery } from './e-wallet.state';
import { findCurrencies } from '@app/domain/currencies/currency.name';
import { pageToRefill } from '@app/core/lists/paged.list';
import type { Page } from '@app/core/requests/responses';
import type { Wallet } from './wallet';
import { LoaderService } from '@app/core/notices/loader.service';
import { WalletService } from './wallet.service';
import { messageOf } from '@app/core/requests/failure';

/**
 * A burst of list actions ends in one request: with actions at 0 and 100 ms, it's sent at 300 ms.
 */
const DEBOUNCE_MS = 200;
/**
 * Used where the wallets are searched or added up here. With a smaller page, matches would be lost
 * and totals too low.
 */
const ALL_ON_ONE_PAGE = 9_999_999_999;

const archivedOf = ({ mode }: EWalletState) => (mode === 'archive' ? true : null);
/** Responses only count for the kind of wallets and the client that they were requested for. */
const viewOf = ({ mode, overrideUserRecordId }: EWalletState) => `${mode} ${overrideUserRecordId}`;

/** Shared by the effects: the state, and requests that end with the session. */
function tools() {
  // inject() needs an injection context. The effects therefore call tools() as a default
  // parameter, which is evaluated while NgRx creates them.
  const actions$ = inject(Actions);
  const wallets = inject(WalletService);
  const loader = inject(LoaderService);
  const state = inject(Store).selectSignal(getEWallets);
  // The loader becomes busy on subscription, not when the request is built, so a debounced request
  // doesn't show it during the pause. finalize also runs on errors and cancellation, which keeps
  // the two calls in pairs.
  const withLoader = <T>(request: Observable<T>) =>
    defer(() => {
      loader.setBusy();
      return request.pipe(finalize(() => loader.unsetBusy()));
    });
  // The error is caught on the request itself, so it becomes an action and the effect around it
  // stays alive for later actions. An error thrown by toAction is caught as well. failureProps
  // tell the reducer what failed: a currencyId stands for the wallets of one currency, a query for
  // a list. After a logout neither action follows.
  const run = <T>(
    request: Observable<T>,
    toAction: (response: T) => Action,
    failureProps: { currencyId?: number | string; query?: WalletQuery } = {},
  ) =>
    request.pipe(
      map(toAction),
      catchError((failure) => of(actions.ewalletsLoadFailure({ message: messageOf(failure), ...failureProps }))),
      takeUntil(actions$.pipe(ofType(Logout))),
    );
  /** Ignores the response if another view is on show by then. */
  const loadCurrencyWallets = (currencyId: number | string) => {
    const current = state();
    // Has to be read before the request starts, as the comparison below needs the view that asked.
    const view = viewOf(current);
    const request = wallets.getAllWallets({
      customPageSize: ALL_ON_ONE_PAGE,
      page: 1,
      listAll: true,
      searchQuery: '',
      walletAccountMode: requestModeOf(current.mode),
      currencyId,
      includeBalances: true,
      archived: archivedOf(current),
      ...(current.overrideUserRecordId && { userRecordId: current.overrideUserRecordId }),
    });
    const read = run(request, ({ items: payload }) => actions.setMultiWallets({ currencyId, payload: [...payload] }), {
      currencyId,
    });
    // Drops failures as well as wallets: a request from the "local" view that fails once "account"
    // is open doesn't mark the currency as failed there.
    return read.pipe(filter(() => view === viewOf(state())));
  };
  /** Reloads the list that forms and filters choose from, unless another list has replaced it in the meantime. */
  const reloadFullList = () => {
    const { loadedQuery } = state();
    if (!loadedQuery?.listAll) return EMPTY;
    // Hands the same loadedQuery object back to the state. The check below compares by reference,
    // so a copy with equal contents would count as another list.
    const read = run(wallets.getAllWallets(loadedQuery), (payload) => actions.setEWallets({ payload, loadedQuery }));
    return read.pipe(filter(() => loadedQuery === state().loadedQuery));
  };
  /** Several pages share one list. After a pause, it's loaded for the page that asked last. */
  const debounced = <T>(load: () => Observable<T>) => {
    // Contains the actions of both list effects, because the switchMap in one effect can't cancel
    // a request of the other.
    const next = actions$.pipe(
      ofType(actions.refreshEWallets, actions.reloadEWalletsCurrencyList, actions.setCurrencyFilter),
    );
    // takeUntil comes last so that it ends the request too, and not just the timer.
    return timer(DEBOUNCE_MS).pipe(switchMap(load), takeUntil(next));
  };
  return { actions$, wallets, state, withLoader, run, loadCurrencyWallets, reloadFullList, debounced };
}

function pageOfMatches(
  text: string,
  { items }: Page<Wallet>,
  { currencyPage, currentPageSize }: EWalletState,
): Page<Wallet> {
  // Matches are recognised by object identity, so this relies on findCurrencies returning the very
  // objects it was given.
  const currencies = new Set(
    findCurrencies(
      [...items].map(({ currency }) => currency),
      text,
    ),
  );
  const matches = [...items].filter(({ currency }) => currencies.has(currency));
  // Pages count from 1: page 2 with 10 rows starts at index 10 and ends before 20. The total still
  // counts the matches on the other pages.
  const start = (currencyPage - 1) * currentPageSize;
  return { items: matches.slice(start, start + currentPageSize), metadata: { total: matches.length } };
}

const load$ = createEffect(
  ({ actions$, state } = tools()) =>
    actions$.pipe(
      ofType(actions.loadEWallets),
      mergeMap(({ type: _, ...query }) => {
        const { items, loadedQuery } = state();
        // Compares kinds of lists, not pages or search texts: { listAll: true } gives
        // "true,false,false", and no query at all gives "false,false,false".
        const kindOf = (listQuery: WalletQuery | null) =>
          [!!listQuery?.listAll, !!listQuery?.defaultWalletsOnly, !!listQuery?.archived].join();
        // For another client the reducer has already emptied the items, so that client's list
        // isn't announced from the store.
        const hasStoredRows = items.length && kindOf(loadedQuery) === kindOf(query);
        return [...(hasStoredRows ? [actions.loadEWalletsFromStore()] : []), actions.refreshEWallets(query)];
      }),
    ),
  { functional: true },
);

/**
 * The query goes along with the rows and with a failure, so that the reducer can tell whether the
 * rows on show belong to the query that failed.
 */
const refresh$ = createEffect(
  ({ actions$, wallets, withLoader, run, debounced } = tools()) =>
    actions$.pipe(
      ofType(actions.refreshEWallets),
      switchMap(({ type: _, ...query }) =>
        debounced(() =>
          run(
            withLoader(wallets.getAllWallets(query)),
            (payload) => actions.setEWallets({ payload, loadedQuery: query }),
            { query },
          ),
        ),
      ),
    ),
  { functional: true },
);

const currencies$ = createEffect(
  ({ actions$, wallets, state, withLoader, run, debounced } = tools()) =>
    actions$.pipe(
      ofType(actions.reloadEWalletsCurrencyList, actions.setCurrencyFilter),
      switchMap(() =>
        debounced(() => {
          // Read after the pause, so that several changes of the filter end up in one request with
          // their final values.
          const current = state();
          // A search of nothing but spaces counts as no search, and keeps the paging of the back
          // end.
          const text = current.searchQuery.trim();
          // The back end can't search by the names of currencies, so all are loaded and searched here.
          const query: WalletQuery = {
            customPageSize: text ? ALL_ON_ONE_PAGE : current.currentPageSize,
            page: text ? 1 : current.currencyPage,
            listAll: false,
            searchQuery: '',
            defaultWalletsOnly: true,
            archived: archivedOf(current),
            walletAccountMode: requestModeOf(current.mode),
          };
          // Records what is on show instead of what was sent. During a search the request asks for
          // page 1 without a text, so by itself it couldn't tell one search or page from another.
          const shownQuery = { ...query, page: current.currencyPage, searchQuery: text };
          return run(
            withLoader(wallets.getAllWallets(query)),
            (response) => {
              const payload = text ? pageOfMatches(text, response, current) : response;
              const { currencyPage: pageNumber, currentPageSize: pageSize } = current;
              // If the page has run empty, for instance page 2 with a total of 8, the filter goes
              // back to a page with rows. That action starts this effect again, and loading stays
              // on as no list is stored.
              const lastPage = pageToRefill({
                items: payload.items,
                total: payload.metadata.total,
                pageNumber,
                pageSize,
              });
              if (lastPage) return actions.setCurrencyFilter({ page: lastPage });
              return actions.setEWallets({ payload, version: 'v4', loadedQuery: shownQuery });
            },
            { query: shownQuery },
          );
        }),
      ),
    ),
  { functional: true },
);

/** After a list of currencies, loads the wallets of each one, and selects the first currency if none is selected. */
const currencyWallets$ = createEffect(
  ({ actions$, state } = tools()) =>
    actions$.pipe(
      ofType(actions.setEWallets),
      filter(({ version, payload }) => version === 'v4' && !!payload.items.length),
      mergeMap(({ payload }) => {
        // For the currencies 1 and 2 this selects 1 and preloads 2. The first is left out of the
        // preloads, since its selection already requests it.
        const ids = [...payload.items].map(({ currencyId }) => currencyId);
        const preload = (currencyId: number) => actions.getMultiWalletsWithBalances({ currencyId });
        if (state().selectedCurrencyId) return from(ids.map(preload));
        return from([actions.selectWalletCurrency({ currencyId: ids[0] }), ...ids.slice(1).map(preload)]);
      }),
    ),
  { functional: true },
);

const select$ = createEffect(
  ({ actions$, state, withLoader, loadCurrencyWallets } = tools()) =>
    actions$.pipe(
      ofType(actions.selectWalletCurrency),
      switchMap(({ currencyId }) => {
        // Even without a request of its own, a new selection cancels the previous one. An empty
        // stored list is requested again here, whereas the preload below accepts it as loaded.
        if (state().multiWalletsPerCurrency[currencyId]?.length) return EMPTY;
        return withLoader(loadCurrencyWallets(currencyId));
      }),
    ),
  { functional: true },
);

/**
 * mergeMap lets the currencies load side by side. With switchMap, each preload would cancel the
 * one before it.
 */
const preload$ = createEffect(
  ({ actions$, state, loadCurrencyWallets } = tools()) =>
    actions$.pipe(
      ofType(actions.getMultiWalletsWithBalances),
      filter(({ currencyId }) => !state().multiWalletsPerCurrency[currencyId]),
      mergeMap(({ currencyId }) => loadCurrencyWallets(currencyId)),
    ),
  { functional: true },
);

/** Reloads all wallets whose balances may have changed. The current ones stay on show until the responses. */
const reload$ = createEffect(
  ({ actions$, state, loadCurrencyWallets, reloadFullList } = tools()) =>
    actions$.pipe(
      ofType(moneyMoved, actions.reloadMultiWallets),
      switchMap(() => {
        const { multiWalletsPerCurrency, failedCurrencyIds } = state();
        // Keys of an object are text, so the failed IDs are converted too. Otherwise 7 and "7"
        // would be two entries, and the currency would be requested twice.
        const ids = new Set([...Object.keys(multiWalletsPerCurrency), ...failedCurrencyIds.map(String)]);
        return merge(reloadFullList(), ...[...ids].map(loadCurrencyWallets));
      }),
    ),
  { functional: true },
);

/** After a wallet was archived, another one may represent its currency, and there may be archived wallets to view. */
const removed$ = createEffect(
  ({ actions$, state } = tools()) =>
    actions$.pipe(
      ofType(actions.removeEWallet),
      mergeMap(() => {
        // If no list was loaded yet, this counts as the page of currencies. For a list of single
        // wallets the reload must be left out, because the reducer would empty its rows.
        const { loadedQuery, mode } = state();
        // The classic page loads its own list.
        const isClassicList = !!loadedQuery && !loadedQuery.defaultWalletsOnly;
        // The mode stays the same, so the reducer keeps the selection and the loaded wallets while
        // the requests run.
        return [
          ...(isClassicList ? [] : [actions.reloadEWalletsCurrencyList({ mode })]),
          actions.reloadMultiWallets(),
          actions.refreshEWalletAccountModes(),
        ];
      }),
    ),
  { functional: true },
);

/** Immediately shows a new wallet among those of its currency. */
const added$ = createEffect(
  ({ actions$ } = tools()) =>
    actions$.pipe(
      ofType(actions.addEWallet),
      map(({ ewallet }) => actions.selectWalletCurrency({ currencyId: ewallet.currencyId })),
    ),
  { functional: true },
);

/**
 * A load is skipped once there are modes, while a refresh asks again regardless. "WALLETS" is
 * added here to whatever modes the service returns.
 */
const modes$ = createEffect(
  ({ actions$, wallets, state, withLoader } = tools()) =>
    actions$.pipe(
      ofType(actions.loadEWalletAccountModes, actions.refreshEWalletAccountModes),
      filter(({ type }) => type === actions.refreshEWalletAccountModes.type || !state().accountModes.length),
      switchMap(() =>
        withLoader(wallets.getWalletAccountModes()).pipe(
          map(({ accountModes }) => actions.setEWalletAcountModes({ payload: [...accountModes, 'WALLETS'] })),
          catchError((failure) => of(actions.eWalletAccountModesLoadFailure({ message: messageOf(failure) }))),
          takeUntil(actions$.pipe(ofType(Logout))),
        ),
      ),
    ),
  { functional: true },
);

/**
 * Registered as a whole by provideEffects, so an effect that isn't listed here doesn't run.
 */
export const eWalletEffects = {
  load$,
  refresh$,
  currencies$,
  currencyWallets$,
  select$,
  preload$,
  reload$,
  removed$,
  added$,
  modes$,
};
