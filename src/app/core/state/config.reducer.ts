/*
 * Applies the configuration actions to their slice, leaving the old state object untouched and
 * returning a copy with one field changed.
 */
import { createReducer, on } from '@ngrx/store';

import * as actions from './config.action';
import { ConfigState, initialConfigState } from './config.state';

/**
 * The first handlers store what the action carries, so repeating an action changes no value. The
 * last three invert a flag and must be dispatched once per click or similar event: a second
 * dispatch undoes the first. An action without a handler here returns the same state object.
 */
export const configReducers = createReducer(
  initialConfigState,
  on(actions.ToggleSidebarState, (state, { isSidebarCollapsed }): ConfigState => ({ ...state, isSidebarCollapsed })),
  on(actions.SetCountries, (state, { countries }): ConfigState => ({ ...state, countries })),
  on(actions.ToggleAdditionalHelpNav, (state, { isAdditionHelpNavOpen }): ConfigState => ({
    ...state,
    isAdditionHelpNavOpen,
  })),
  on(actions.SetAdditionalHelpContent, (state, { additionalHelpType }): ConfigState => ({
    ...state,
    additionalHelpType,
  })),
  on(actions.TogglePlatformUI, (state, { showNewUI }): ConfigState => ({ ...state, showNewUI })),
  on(actions.SetPlatformTheme, (state, { theme }): ConfigState => ({ ...state, theme })),
  on(actions.ToggleMenuState, (state): ConfigState => ({ ...state, isMenuCollapsed: !state.isMenuCollapsed })),
  on(actions.ToggleMobileMenuState, (state): ConfigState => ({ ...state, isMobileMenuOpen: !state.isMobileMenuOpen })),
  on(actions.ToggleInfoSideNav, (state): ConfigState => ({ ...state, isInfoSideNavOpen: !state.isInfoSideNavOpen })),
);
