/*
 * Computes the next common state for each action that it handles, copying the old state and
 * replacing one field, so that selectors notice the change by reference.
 */
import { createReducer, on } from '@ngrx/store';

import * as actions from './common.action';
import { CommonState, initialCommonState } from './common.state';

/**
 * The `CommonState` return types make the compiler reject misspelt or extra fields in the
 * handlers. The last handler renames the payload's `state`, which would otherwise clash with its
 * first parameter.
 */
export const commonReducers = createReducer(
  initialCommonState,
  on(actions.SetBusy, (state): CommonState => ({ ...state, isBusy: true })),
  on(actions.UnsetBusy, (state): CommonState => ({ ...state, isBusy: false })),
  on(actions.ShowLayout, (state, { show }): CommonState => ({ ...state, showLayout: show })),
  on(actions.ToggleProgressNav, (state, { collapse }): CommonState => ({ ...state, collapseProgressNav: collapse })),
  on(actions.ToggleMobileProgressNav, (state): CommonState => ({
    ...state,
    isMobileProgressNavOpen: !state.isMobileProgressNavOpen,
  })),
  on(actions.ToggleCurrencyTrendPanel, (state): CommonState => ({
    ...state,
    showCurrencyTrends: !state.showCurrencyTrends,
  })),
  on(actions.ToggleCompanyProfileState, (state, { state: isCompanyProfileOpen }): CommonState => ({
    ...state,
    isCompanyProfileOpen,
  })),
);
