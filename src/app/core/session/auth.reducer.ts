/*
 * Computes the next session state for each action, always as a copy, so that selectors notice the
 * change by reference.
 */
import { createReducer, on } from '@ngrx/store';

import { BlockCardTopUp, SetAlarm, SetPermission, SetProfile, SetRole, SetToken } from './auth.action';
import { AuthState, initialAuthState } from './auth.state';
import { now } from '@brio/now';

export const authReducers = createReducer(
  initialAuthState,
  on(SetProfile, (state, { payload }): AuthState => ({ ...state, profile: payload })),
  on(SetToken, (state, { payload }): AuthState => ({ ...state, token: payload, isAuthenticated: true })),
  on(SetRole, (state, { role }): AuthState => ({ ...state, role })),
  on(SetPermission, (state, { permissions, roleName }): AuthState => ({ ...state, permissions, roleName })),
  on(SetAlarm, (state, { payload }): AuthState => ({ ...state, alarm: payload })),
  on(BlockCardTopUp, (state): AuthState => {
    // Without a profile there is nothing to block, and returning the same object means that
    // selectors don't emit.
    if (!state.profile) return state;
    const blocked = { allowTopupViaCard: false, cardTopUpBlockedAt: new Date(now()) };
    // The other settings are kept. If there were none, spreading undefined adds nothing and only
    // the two new values remain.
    const companySettings = { ...state.profile.companySettings, ...blocked };
    return { ...state, profile: { ...state.profile, companySettings } };
  }),
);
