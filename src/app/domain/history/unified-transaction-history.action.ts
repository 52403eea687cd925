import { createAction, props } from '@ngrx/store';

import type { THFilters, THResult } from './unified.history';

/** Loads the transactions for a filter, and shows the first page. */
export const loadHistory = createAction('[Unified Transaction History] Load', props<{ payload: THFilters }>());
/** Reloads the transactions without leaving the current page. */
export const refreshHistory = createAction('[Unified Transaction History] Refresh', props<{ payload: THFilters }>());
export const historyLoadFailure = createAction(
  '[Unified Transaction History] Load Failure',
  props<{ message: string }>(),
);
export const setTransactionHistory = createAction('[Unified Transaction History] Set', props<{ payload: THResult }>());
export const setPageSize = createAction('[Unified Transaction History] Set Page Size', props<{ size: number }>());
export const setPageNumber = createAction(
  '[Unified Transaction History] Set Page Number',
  props<{ pageNumber: number }>(),
);
/** Sets both the types of a product and the list of statuses. */
export const loadTypes = createAction('[Unified Transaction History] Load Types', props<{ productType: string }>());
export const setTypes = createAction('[Unified Transaction History] Set Types', props<{ thTxnTypes?: string[] }>());
export const setStatusList = createAction(
  '[Unified Transaction History] Set StatusList',
  props<{ statusList: string[] }>(),
);
