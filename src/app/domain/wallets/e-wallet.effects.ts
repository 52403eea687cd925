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
import type { Page } from '@app/core/requests/answers';
import type { Wallet } from './wallet';
import { LoaderService } from '@app/core/notices/loader.service';
import { WalletService } from './wallet.service';
import { messageOf } from '@app/core/requests/failure';

const QUIET = 200;
const ALL_ON_ONE_PAGE = 9_999_999_999;

const archivedOf = ({ mode }: EWalletState) => (mode === 'archive' ? true : null);
/** Answers count only for the kind of wallets and the client that they were asked for. */
const viewOf = ({ mode, overrideUserRecordId }: EWalletState) => `${mode} ${overrideUserRecordId}`;

/** What the effects share: the state, and a request that ends with the session. */
function tools() {
  const actions$ = inject(Actions);
  const wallets = inject(WalletService);
  const loader = inject(LoaderService);
  const state = inject(Store).selectSignal(getEWallets);
  const busy = <T>(request: Observable<T>) =>
    defer(() => {
      loader.setBusy();
      return request.pipe(finalize(() => loader.unsetBusy()));
    });
  const run = <T>(
    request: Observable<T>,
    done: (answer: T) => Action,
    asked: { currencyId?: number | string; query?: WalletQuery } = {},
  ) =>
    request.pipe(
      map(done),
      catchError((failure) => of(actions.ewalletsLoadFailure({ message: messageOf(failure), ...asked }))),
      takeUntil(actions$.pipe(ofType(Logout))),
    );
  /** An answer for another view than the one on show is dropped. */
  const readCurrency = (currencyId: number | string) => {
    const held = state();
    const view = viewOf(held);
    const request = wallets.getAllWallets({
      customPageSize: ALL_ON_ONE_PAGE,
      page: 1,
      listAll: true,
      searchQuery: '',
      walletAccountMode: requestModeOf(held.mode),
      currencyId,
      includeBalances: true,
      archived: archivedOf(held),
      ...(held.overrideUserRecordId && { userRecordId: held.overrideUserRecordId }),
    });
    const read = run(request, ({ items: payload }) => actions.setMultiWallets({ currencyId, payload: [...payload] }), {
      currencyId,
    });
    return read.pipe(filter(() => view === viewOf(state())));
  };
  /** The list from which forms and filters choose, unless it has made way for another one meanwhile. */
  const readAll = () => {
    const { filledBy } = state();
    if (!filledBy?.listAll) return EMPTY;
    const read = run(wallets.getAllWallets(filledBy), (payload) => actions.setEWallets({ payload, filledBy }));
    return read.pipe(filter(() => filledBy === state().filledBy));
  };
  /** One list serves several pages: who asks last gets it, after a pause. */
  const asLast = <T>(ask: () => Observable<T>) => {
    const next = actions$.pipe(
      ofType(actions.refreshEWallets, actions.reloadEWalletsCurrencyList, actions.setCurrencyFilter),
    );
    return timer(QUIET).pipe(switchMap(ask), takeUntil(next));
  };
  return { actions$, wallets, state, busy, run, readCurrency, readAll, asLast };
}

function foundBy(text: string, { items }: Page<Wallet>, { currencyPage, currentPageSize }: EWalletState): Page<Wallet> {
  const currencies = new Set(
    findCurrencies(
      [...items].map(({ currency }) => currency),
      text,
    ),
  );
  const found = [...items].filter(({ currency }) => currencies.has(currency));
  const start = (currencyPage - 1) * currentPageSize;
  return { items: found.slice(start, start + currentPageSize), metadata: { total: found.length } };
}

const load$ = createEffect(
  ({ actions$, state } = tools()) =>
    actions$.pipe(
      ofType(actions.loadEWallets),
      mergeMap(({ type: _, ...query }) => {
        const { items, filledBy } = state();
        const kind = (of: WalletQuery | null) => [!!of?.listAll, !!of?.defaultWalletsOnly, !!of?.archived].join();
        const isHeld = items.length && kind(filledBy) === kind(query);
        return [...(isHeld ? [actions.loadEWalletsFromStore()] : []), actions.refreshEWallets(query)];
      }),
    ),
  { functional: true },
);

const refresh$ = createEffect(
  ({ actions$, wallets, busy, run, asLast } = tools()) =>
    actions$.pipe(
      ofType(actions.refreshEWallets),
      switchMap(({ type: _, ...query }) =>
        asLast(() =>
          run(busy(wallets.getAllWallets(query)), (payload) => actions.setEWallets({ payload, filledBy: query }), {
            query,
          }),
        ),
      ),
    ),
  { functional: true },
);

const currencies$ = createEffect(
  ({ actions$, wallets, state, busy, run, asLast } = tools()) =>
    actions$.pipe(
      ofType(actions.reloadEWalletsCurrencyList, actions.setCurrencyFilter),
      switchMap(() =>
        asLast(() => {
          const held = state();
          const text = held.searchQuery.trim();
          // The back end knows no names of currencies: among all of them those are found here.
          const query: WalletQuery = {
            customPageSize: text ? ALL_ON_ONE_PAGE : held.currentPageSize,
            page: text ? 1 : held.currencyPage,
            listAll: false,
            searchQuery: '',
            defaultWalletsOnly: true,
            archived: archivedOf(held),
            walletAccountMode: requestModeOf(held.mode),
          };
          const shown = { ...query, page: held.currencyPage, searchQuery: text };
          return run(
            busy(wallets.getAllWallets(query)),
            (payload) =>
              actions.setEWallets({
                payload: text ? foundBy(text, payload, held) : payload,
                version: 'v4',
                filledBy: shown,
              }),
            { query: shown },
          );
        }),
      ),
    ),
  { functional: true },
);

/** A list of currencies is followed by the wallets of each; the first one is selected where none is. */
const follow$ = createEffect(
  ({ actions$, state } = tools()) =>
    actions$.pipe(
      ofType(actions.setEWallets),
      filter(({ version, payload }) => version === 'v4' && !!payload.items.length),
      mergeMap(({ payload }) => {
        const ids = [...payload.items].map(({ currencyId }) => currencyId);
        const preload = (currencyId: number) => actions.getMultiWalletsWithBalances({ currencyId });
        if (state().selectedCurrencyId) return from(ids.map(preload));
        return from([actions.selectWalletCurrency({ currencyId: ids[0] }), ...ids.slice(1).map(preload)]);
      }),
    ),
  { functional: true },
);

const select$ = createEffect(
  ({ actions$, state, busy, readCurrency } = tools()) =>
    actions$.pipe(
      ofType(actions.selectWalletCurrency),
      switchMap(({ currencyId }) => {
        if (state().multiWalletsPerCurrency[currencyId]?.length) return EMPTY;
        return busy(readCurrency(currencyId));
      }),
    ),
  { functional: true },
);

const preload$ = createEffect(
  ({ actions$, state, readCurrency } = tools()) =>
    actions$.pipe(
      ofType(actions.getMultiWalletsWithBalances),
      filter(({ currencyId }) => !state().multiWalletsPerCurrency[currencyId]),
      mergeMap(({ currencyId }) => readCurrency(currencyId)),
    ),
  { functional: true },
);

/** Reads all wallets anew whose balances may have changed. What is on show stays until the answers. */
const reread$ = createEffect(
  ({ actions$, state, readCurrency, readAll } = tools()) =>
    actions$.pipe(
      ofType(moneyMoved, actions.reloadMultiWallets),
      switchMap(() => {
        const { multiWalletsPerCurrency, unread } = state();
        const ids = new Set([...Object.keys(multiWalletsPerCurrency), ...unread.map(String)]);
        return merge(readAll(), ...[...ids].map(readCurrency));
      }),
    ),
  { functional: true },
);

/** Where a wallet was archived, another one may stand for its currency now, and archived ones can be looked at. */
const removed$ = createEffect(
  ({ actions$, state } = tools()) =>
    actions$.pipe(
      ofType(actions.removeEWallet),
      mergeMap(() => {
        const { filledBy, mode } = state();
        // The classic page reads its own list.
        const isOther = !!filledBy && !filledBy.defaultWalletsOnly;
        return [
          ...(isOther ? [] : [actions.reloadEWalletsCurrencyList({ mode })]),
          actions.reloadMultiWallets(),
          actions.refreshEWalletAccountModes(),
        ];
      }),
    ),
  { functional: true },
);

/** A new wallet shows at once among those of its currency. */
const added$ = createEffect(
  ({ actions$ } = tools()) =>
    actions$.pipe(
      ofType(actions.addEWallet),
      map(({ ewallet }) => actions.selectWalletCurrency({ currencyId: ewallet.currencyId })),
    ),
  { functional: true },
);

const modes$ = createEffect(
  ({ actions$, wallets, state, busy } = tools()) =>
    actions$.pipe(
      ofType(actions.loadEWalletAccountModes, actions.refreshEWalletAccountModes),
      filter(({ type }) => type === actions.refreshEWalletAccountModes.type || !state().accountModes.length),
      switchMap(() =>
        busy(wallets.getWalletAccountModes()).pipe(
          map(({ accountModes }) => actions.setEWalletAcountModes({ payload: [...accountModes, 'WALLETS'] })),
          catchError((failure) => of(actions.eWalletAccountModesLoadFailure({ message: messageOf(failure) }))),
          takeUntil(actions$.pipe(ofType(Logout))),
        ),
      ),
    ),
  { functional: true },
);

export const eWalletEffects = {
  load$,
  refresh$,
  currencies$,
  follow$,
  select$,
  preload$,
  reread$,
  removed$,
  added$,
  modes$,
};
