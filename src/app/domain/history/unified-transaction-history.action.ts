import { createAction, props } from '@ngrx/store';

import type { THFilters, THResult } from './unified.history';

/** Shows the answer to a filter. */
export const loadHistory = createAction('[Unified Transaction History] Load', props<{ payload: THFilters }>());
/** Asks for the rows on show again. */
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
/** Sets the types of a product and all statuses at once. */
export const loadTypes = createAction('[Unified Transaction History] Load Types', props<{ productType: string }>());
export const setTypes = createAction('[Unified Transaction History] Set Types', props<{ thTxnTypes?: string[] }>());
export const setStatusList = createAction(
  '[Unified Transaction History] Set StatusList',
  props<{ statusList: string[] }>(),
);
