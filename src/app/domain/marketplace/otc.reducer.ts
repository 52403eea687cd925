/*
 * Works out the next page of deals by copying the state. Loading merges the given fields over the
 * current ones, while the other actions replace items alone, so totalCount keeps its last loaded
 * value.
 */
import { createReducer, on } from '@ngrx/store';

import * as actions from './otc.action';
import { OtcState, initialOtcState } from './otc.state';

export const otcResponseReducer = createReducer(
  initialOtcState,
  on(actions.loadOTCResponse, (state, { data }): OtcState => ({ ...state, ...data })),
  on(actions.setOTCResponse, (state, { item }): OtcState => ({ ...state, items: [item, ...state.items] })),
  on(actions.updateOTCResponse, (state, { id, changes }): OtcState => ({
    ...state,
    items: state.items.map((deal) => (deal.id === id ? { ...deal, ...changes } : deal)),
  })),
  on(actions.deleteOTCResponse, (state, { id }): OtcState => ({
    ...state,
    items: state.items.filter((deal) => deal.id !== id),
  })),
);
