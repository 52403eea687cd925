/*
 * Derives single values from the common and config slices for components to read. Each selector is
 * memoized: its function runs again only when its slice is replaced, so reducers must return a new
 * slice object for a change to show.
 */
import { createSelector } from '@ngrx/store';

import { getCommon } from './common.state';
import { getConfig } from './config.state';

export const isBusy = createSelector(getCommon, (state) => state.isBusy);
/**
 * Yields the showNewUI flag as stored, not a version number.
 */
export const getUIVersion = createSelector(getConfig, ({ showNewUI }) => showNewUI);
export const getUITheme = createSelector(getConfig, ({ theme }) => theme);
export const isMenuCollapsed = createSelector(getConfig, (state) => state.isMenuCollapsed);
export const isMobileMenuOpen = createSelector(getConfig, (state) => state.isMobileMenuOpen);
export const isSidebarCollapsed = createSelector(getConfig, (state) => state.isSidebarCollapsed);
export const showLayout = createSelector(getCommon, (state) => state.showLayout);
export const showCurrencyTrends = createSelector(getCommon, (state) => state.showCurrencyTrends);
export const showCompanyProfile = createSelector(getCommon, ({ isCompanyProfileOpen }) => isCompanyProfileOpen);

export const getCountries = createSelector(getConfig, ({ countries }) => countries);
