/*
 * Joins the reducers of the root slices into one map and wraps them all in a meta reducer that
 * handles logging out. The keys of the map have to match those of `AppState`, which the type
 * enforces.
 */
import { ActionReducer, ActionReducerMap, MetaReducer } from '@ngrx/store';

import { adminReducers } from './admin/admin.reducer';
import { EUserActions } from './auth/auth.action';
import { authReducers } from './auth/auth.reducer';
import { chatReducers } from './chat/chat.reducer';
import { commonReducers } from './common/common.reducer';
import { configReducers } from './config/config.reducer';
import { AppState, initialAppState } from './index.state';
import { onboardingReducers } from './onboarding/onboarding.reducer';
import { otcResponseReducer } from './otc/otc.reducer';
import { questionnaireReducers } from './questionnaire/questionnaire.reducer';
import { verificationReducer } from './verification/verification.reducer';

export const appReducers: ActionReducerMap<AppState> = {
  auth: authReducers,
  config: configReducers,
  admin: adminReducers,
  common: commonReducers,
  chat: chatReducers,
  onboarding: onboardingReducers,
  questionnaire: questionnaireReducers,
  verificationFeature: verificationReducer,
  otcState: otcResponseReducer,
};

/** Logging out leaves nothing of the user in any slice, those of the areas included. */
export function logoutReducer(reducer: ActionReducer<AppState>): ActionReducer<AppState> {
  // The state is swapped before the reducers run. A slice added by `provideState` has no key in
  // `initialAppState`, so its reducer receives undefined and falls back to its own initial state.
  return (state, action) => reducer(action.type === EUserActions.Logout ? initialAppState : state, action);
}

export const metaReducers: MetaReducer<AppState>[] = [logoutReducer];
