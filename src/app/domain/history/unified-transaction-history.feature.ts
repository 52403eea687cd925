/*
 * Keeps the loaded transactions, the filter they belong to and the paging in the store. All loaded
 * rows are stored together, and the page selector cuts the current page out of them, so turning a
 * page or changing its size needs no request. A load with a different filter drops the old rows at
 * once, while a refresh or a failure leaves them in place.
 */
import { createFeature, createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import { isSameQuery, pageWithin } from '@app/core/lists/paged.list';
import type { THFilters, THItem } from './unified.history';
import * as actions from './unified-transaction-history.action';

export const UNIFIED_TRANSACTION_HISTORY_FEATURE = 'unified-transaction-history';

export interface UnifiedTransactionHistoryState {
  /** `undefined` until the first response. */
  items: THItem[] | undefined;
  /**
   * Set when a load starts, not when it ends: the next load is compared with it to decide whether
   * the rows may stay. A refresh doesn't change it.
   */
  filterApplied: THFilters;
  /**
   * The `totalResults` of the last result, which limits the current page.
   */
  total: number;
  /**
   * Counts from 1. A load resets it; a new result or page size fits it to the rows that exist, but
   * `setPageNumber` stores the number as given.
   */
  currentPage: number;
  /**
   * Page 2 with a size of 10 shows the rows at index 10 to 19.
   */
  currentPageSize: number;
  /** The types of the selected product. */
  thTxnTypes: string[] | undefined;
  statusList: string[];
  /**
   * Set by a load and a refresh, and reset by a result and a failure.
   */
  loading: boolean;
  /** Whether `items` lacks some transactions of the selected dates. */
  hasMore: boolean;
  /**
   * Comes from a failed load, or from a result that arrived with some rows missing. It stays
   * during the next load, until a result replaces it or clears it.
   */
  failure: string;
}

export const initialUnifiedTransactionHistoryState: UnifiedTransactionHistoryState = {
  items: undefined,
  filterApplied: { dateRange: { from: null, to: null } },
  total: 0,
  currentPage: 1,
  currentPageSize: 10,
  thTxnTypes: [],
  statusList: [],
  loading: false,
  hasMore: false,
  failure: '',
};

type State = UnifiedTransactionHistoryState;

/**
 * The page is corrected when a result arrives, because a refresh can return fewer rows than before
 * and leave the current page beyond the end.
 */
export const unifiedTransactionHistoryFeature = createFeature({
  name: UNIFIED_TRANSACTION_HISTORY_FEATURE,
  reducer: createReducer(
    initialUnifiedTransactionHistoryState,
    on(actions.loadHistory, (state, { payload }): State => ({
      ...state,
      // The rows so far don't match another filter.
      ...(isSameQuery(payload, state.filterApplied) ? {} : { items: undefined, total: 0, hasMore: false }),
      filterApplied: payload,
      currentPage: 1,
      loading: true,
    })),
    on(actions.refreshHistory, (state): State => ({ ...state, loading: true })),
    on(actions.historyLoadFailure, (state, { message }): State => ({ ...state, loading: false, failure: message })),
    on(actions.setTransactionHistory, (state, { payload }): State => ({
      ...state,
      items: [...payload.items],
      currentPage: pageWithin(state.currentPage, payload.metadata.totalResults, state.currentPageSize),
      total: payload.metadata.totalResults,
      loading: false,
      hasMore: !!payload.hasMore,
      failure: payload.failure ?? '',
    })),
    on(actions.setPageSize, (state, { size }): State => ({
      ...state,
      currentPageSize: size,
      currentPage: pageWithin(state.currentPage, state.total, size),
    })),
    on(actions.setPageNumber, (state, { pageNumber }): State => ({ ...state, currentPage: pageNumber })),
    on(actions.setTypes, (state, { thTxnTypes }): State => ({ ...state, thTxnTypes })),
    on(actions.setStatusList, (state, { statusList }): State => ({ ...state, statusList })),
  ),
});

export const getUnifiedTransactionHistoryState = createFeatureSelector<State>(UNIFIED_TRANSACTION_HISTORY_FEATURE);
/** The rows of the current page. */
export const getUnifiedTransactionHistoryPage = createSelector(
  getUnifiedTransactionHistoryState,
  ({ items, currentPage, currentPageSize: size }) => items?.slice((currentPage - 1) * size, currentPage * size),
);
