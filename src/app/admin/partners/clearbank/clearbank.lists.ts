/*
 * Keeps the last loaded page of three lists in the store, so that a screen can show it at once
 * when reopened. `rows` gives the caller a `RowsPage` and ties it to the store with two effects:
 * one restores the stored page a single time, the other saves each page that has loaded. On
 * destruction a filtered or unfinished list is reset to the empty state, which makes the next
 * opening load from scratch.
 */
import { DestroyRef, Service, effect, inject, untracked } from '@angular/core';
import { Store, createAction, createFeature, createReducer, on, props, provideState } from '@ngrx/store';

import type { PagedResponse } from '@app/core/lists/paged.list';
import { RowsPage } from '@app/core/lists/rows.page';
import { openSlices, openedFeature } from '@app/core/state/feature';
import type { WithdrawalRequest } from '@app/domain/banks/bank-request-card/bank-request-card.component';
import type { PartnerAccount } from '@app/domain/banks/vendors.service';

export const ADMIN_VENDOR_CLEARBANK_FEATURE = 'Vendor Clearbank';

interface ClearbankListState<T> {
  items: readonly T[];
  total: number;
  currentPage: number;
  currentPageSize: number;
  /** `true` until a page has been loaded. */
  loading: boolean;
}

interface ClearbankState {
  /** The platform's own accounts. */
  adminAccounts: ClearbankListState<PartnerAccount>;
  clientAccounts: ClearbankListState<PartnerAccount>;
  clearBankTransfers: ClearbankListState<WithdrawalRequest>;
}

/**
 * `loading: true` marks a slice with nothing to restore, so `rows` loads it afresh; with false, an
 * empty list would be shown as if it had been loaded.
 */
const emptyState = { items: [], total: 0, currentPage: 0, currentPageSize: 0, loading: true };
export const initialAdmiVendorClearbank: ClearbankState = {
  adminAccounts: emptyState,
  clientAccounts: emptyState,
  clearBankTransfers: emptyState,
};

const createSetAction = <K extends keyof ClearbankState>(name: string) =>
  createAction(`[Admin Vendor Clearbank] Set ${name}`, props<{ payload: ClearbankState[K] }>());
export const setClearbankAdminAccounts = createSetAction<'adminAccounts'>('Admin Accounts');
export const setClearbankClientAccounts = createSetAction<'clientAccounts'>('Client Accounts');
export const setClearbankTranfers = createSetAction<'clearBankTransfers'>('Client Transfers');
/**
 * Keyed by slice name so that `rows` can find the action for any list; a new slice needs an entry
 * here and a matching `on` in the reducer.
 */
const setActions = {
  adminAccounts: setClearbankAdminAccounts,
  clientAccounts: setClearbankClientAccounts,
  clearBankTransfers: setClearbankTranfers,
};

export const clearbankFeature = createFeature({
  name: ADMIN_VENDOR_CLEARBANK_FEATURE,
  reducer: createReducer(
    initialAdmiVendorClearbank,
    on(setClearbankAdminAccounts, (state, { payload }): ClearbankState => ({ ...state, adminAccounts: payload })),
    on(setClearbankClientAccounts, (state, { payload }): ClearbankState => ({ ...state, clientAccounts: payload })),
    on(setClearbankTranfers, (state, { payload }): ClearbankState => ({ ...state, clearBankTransfers: payload })),
  ),
});

const getFeature = openedFeature<ClearbankState>(ADMIN_VENDOR_CLEARBANK_FEATURE);

type Row<K extends keyof ClearbankState> = ClearbankState[K]['items'][number];

/** The lists of the ClearBank page. Each reopens on the page last viewed, which is then reloaded. */
@Service()
export class ClearbankLists {
  private readonly store = inject(Store);

  constructor() {
    openSlices(provideState(clearbankFeature));
  }

  /**
   * Call this while a screen is being created. A list that is left filtered isn't kept, so the screen next opens
   * without filters.
   */
  rows<K extends keyof ClearbankState>(
    name: () => K,
    request: (query: { page: number; customPageSize: number }) => Promise<PagedResponse<Row<K>>>,
    isFiltered: () => boolean,
  ): RowsPage<Row<K>> {
    const page = new RowsPage<Row<K>>(request);
    // The cast is needed because `name()` picks one of several actions, and the compiler can't
    // link that choice to the type of the payload.
    const saveState = (payload: ClearbankListState<Row<K>>) =>
      this.store.dispatch(setActions[name()]({ payload } as { payload: ClearbankListState<any> }));
    const restore = effect(() => {
      const stored = this.store.selectSignal(getFeature)()![name()];
      // Destroyed on its first run, since saving a page changes the store: left alive, this effect
      // would restore and reload after each save, without end.
      restore.destroy();
      untracked(() => {
        if (stored.loading) return void page.load();
        const { items, total, currentPage, currentPageSize } = stored;
        // The stored rows are shown first and then reloaded, so the user sees them while newer
        // ones are fetched. The array is copied because the one in the store is read-only.
        page.showLoaded({ items: [...items] as Row<K>[], metadata: { total } }, currentPage, currentPageSize);
        void page.reload();
      });
    });
    effect(() => {
      const items = page.rows();
      // A page that is missing, loading or failed isn't saved, so the last good one stays in the
      // store.
      if (!items || page.loading() || page.failure()) return;
      const payload = {
        items: [...items],
        total: page.total(),
        currentPage: page.page(),
        currentPageSize: page.pageSize(),
      };
      untracked(() => saveState({ ...payload, loading: false }));
    });
    inject(DestroyRef).onDestroy(() => {
      // Resetting while loading also prevents rows of an earlier request from being restored next
      // time.
      if (isFiltered() || page.loading()) saveState(emptyState);
    });
    return page;
  }
}
