/*
 * Assembles the root state from the reducers of the individual areas and wraps the result so that
 * logging out resets it.
 */
import { ActionReducer, ActionReducerMap, MetaReducer } from '@ngrx/store';

import { adminReducers } from '@app/domain/people/admin.reducer';
import { EUserActions } from '@app/core/session/auth.action';
import { authReducers } from '@app/core/session/auth.reducer';
import { chatReducers } from '@app/domain/marketplace/chat.reducer';
import { commonReducers } from './common.reducer';
import { configReducers } from './config.reducer';
import { AppState, initialAppState } from './index.state';
import { onboardingReducers } from '@app/domain/onboarding/onboarding.reducer';
import { otcResponseReducer } from '@app/domain/marketplace/otc.reducer';
import { questionnaireReducers } from '@app/domain/onboarding/questionnaire.reducer';
import { verificationReducer } from '@app/domain/onboarding/verification.reducer';

/**
 * The keys are the slice names in the store. Selectors look slices up by them, so renaming one
 * here means renaming it there too.
 */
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
  // The action still reaches the reducers after the swap, so they can respond to the logout
  // themselves. A slice that `initialAppState` lacks arrives as `undefined`, for which NgRx
  // reducers fall back to their own initial state.
  return (state, action) => reducer(action.type === EUserActions.Logout ? initialAppState : state, action);
}

export const metaReducers: MetaReducer<AppState>[] = [logoutReducer];
