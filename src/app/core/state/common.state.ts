/*
 * Describes the common slice, its values at start-up and the selector that reads it.
 */
import { createFeatureSelector } from '@ngrx/store';

export interface CommonState {
  isBusy: boolean;
  showLayout: boolean;
  collapseProgressNav: boolean;
  isMobileProgressNavOpen: boolean;
  showCurrencyTrends: boolean;
  isCompanyProfileOpen: boolean;
}

export const initialCommonState: CommonState = {
  isBusy: false,
  showLayout: true,
  collapseProgressNav: false,
  isMobileProgressNavOpen: false,
  showCurrencyTrends: false,
  isCompanyProfileOpen: false,
};

/**
 * The key must equal the slice's name in `appReducers`, or this yields `undefined`.
 */
export const getCommon = createFeatureSelector<CommonState>('common');
