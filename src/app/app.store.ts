/*
 * Assembles the root state of the application from the reducers of the single areas. Some areas
 * have a slice of their own; others share config or common, where combineInTurn passes one object
 * through several reducers. Further slices are registered beside them by provideRootStore and are
 * not part of AppState. An action first goes through logoutReducer, which may swap the state, and
 * then reaches the reducers. initialAppState serves both as the starting state and as the state
 * after a logout.
 */
import { EnvironmentProviders } from '@angular/core';
import { Action, ActionReducer, ActionReducerMap, MetaReducer, provideState, provideStore } from '@ngrx/store';

import { clientTeamPermissionsFeature } from './core/permissions/client.team.permissions';
import { EUserActions } from './core/session/auth.action';
import { authReducers } from './core/session/auth.reducer';
import { initialAuthState } from './core/session/auth.state';
import { commonReducers } from './core/state/common.reducer';
import { initialCommonState } from './core/state/common.state';
import { configReducers } from './core/state/config.reducer';
import { initialConfigState } from './core/state/config.state';
import { savedCardFeature } from './domain/cards/saved.cards.feature';
import { companyCardsFeature } from './domain/company-cards/company.cards.feature';
import { currenciesReducer, initialCurrenciesState } from './domain/currencies/currencies.state';
import { documentsReducer, initialDocumentsState } from './domain/documents/documents.state';
import { chatReducers } from './domain/marketplace/chat.reducer';
import { initialChatState } from './domain/marketplace/chat.state';
import { otcResponseReducer } from './domain/marketplace/otc.reducer';
import { OTC_FEATURE, initialOtcState } from './domain/marketplace/otc.state';
import { initialNotificationsState, notificationsReducer } from './domain/messages/notifications.state';
import { industriesFeature } from './domain/onboarding/industries';
import { onboardingV4Reducer } from './domain/onboarding/onboarding.v4.reducer';
import { ONBOARDING_V4_FEATURE } from './domain/onboarding/onboarding.v4.state';
import { onboardingReducers } from './domain/onboarding/onboarding.reducer';
import { initialOnboardingState } from './domain/onboarding/onboarding.state';
import { questionnaireReducers } from './domain/onboarding/questionnaire.reducer';
import { initialQuestionnaireState } from './domain/onboarding/questionnaire.state';
import { verificationReducer } from './domain/onboarding/verification.reducer';
import { initialVerificationState } from './domain/onboarding/verification.state';
import { adminReducers } from './domain/people/admin.reducer';
import { initialAdminState } from './domain/people/admin.state';
import { managementFeature } from './domain/referrals/management.feature';
import { previousBillingsFeature } from './domain/subscriptions/previous.billings.feature';
import { subscriptionsFeature } from './domain/subscriptions/subscriptions.feature';
import { clientTeamFeature, clientTeamRolesFeature } from './domain/team/team.feature';
import { initialRecipientsState, recipientsReducer } from './domain/wallets/recipients.state';
import { userWalletFeature } from './domain/wallets/user.wallets.feature';

/**
 * The spreads put the fields of several areas side by side in config and common. Their names must
 * not clash: a later spread would silently overwrite the value of an earlier one, and two reducers
 * would then write the same field.
 */
export const initialAppState = {
  auth: initialAuthState,
  config: {
    ...initialConfigState,
    ...initialCurrenciesState,
    ...initialRecipientsState,
    ...initialDocumentsState,
  },
  admin: initialAdminState,
  common: { ...initialCommonState, ...initialNotificationsState },
  chat: initialChatState,
  onboarding: initialOnboardingState,
  questionnaire: initialQuestionnaireState,
  verificationFeature: initialVerificationState,
  otcState: initialOtcState,
};
/**
 * Derived from the value, so a new slice or field is added above and the type follows. appReducers
 * then fails to compile until the slice has a reducer.
 */
export type AppState = typeof initialAppState;

/** Combines several reducers into one slice. Each changes its own fields and leaves the others. */
function combineInTurn<Slice>(initial: Slice, ...reducers: ActionReducer<any>[]): ActionReducer<Slice> {
  // For config, an action goes to configReducers first, its result to currenciesReducer, then to
  // recipientsReducer and documentsReducer, so a later reducer sees the changes of an earlier one.
  // The default has to be the combined initial value: given undefined, the first reducer would
  // fall back on its own fields and those of the others would be missing. Each reducer must also
  // hand back the fields it doesn't know.
  return (state = initial, action: Action) => reducers.reduce((slice, reduce) => reduce(slice, action), state);
}

export const appReducers: ActionReducerMap<AppState> = {
  auth: authReducers,
  config: combineInTurn(initialAppState.config, configReducers, currenciesReducer, recipientsReducer, documentsReducer),
  admin: adminReducers,
  common: combineInTurn(initialAppState.common, commonReducers, notificationsReducer),
  chat: chatReducers,
  onboarding: onboardingReducers,
  questionnaire: questionnaireReducers,
  verificationFeature: verificationReducer,
  otcState: otcResponseReducer,
};

/** Logging out resets every slice, including those registered by the areas. */
export function logoutReducer(reducer: ActionReducer<AppState>): ActionReducer<AppState> {
  // The state is swapped before the reducers run, so they handle Logout starting from the initial
  // values. Slices registered through provideState have no key in initialAppState; their reducers
  // receive undefined and return their own defaults.
  return (state, action) => reducer(action.type === EUserActions.Logout ? initialAppState : state, action);
}

/**
 * Wraps the combined root reducer, not single slices. That is why it also reaches slices
 * registered later.
 */
export const metaReducers: MetaReducer<AppState>[] = [logoutReducer];

/** The store with all slices needed at start-up or by several areas. */
export function provideRootStore(): EnvironmentProviders[] {
  // Features that bring their name and reducer in one object need a single argument; where only a
  // key constant exists, the reducer is passed beside it.
  return [
    provideStore(appReducers, { metaReducers, initialState: initialAppState }),
    provideState(OTC_FEATURE, otcResponseReducer),
    provideState(clientTeamPermissionsFeature),
    provideState(clientTeamFeature),
    provideState(clientTeamRolesFeature),
    provideState(subscriptionsFeature),
    provideState(previousBillingsFeature),
    provideState(savedCardFeature),
    provideState(companyCardsFeature),
    provideState(industriesFeature),
    provideState(ONBOARDING_V4_FEATURE, onboardingV4Reducer),
    provideState(userWalletFeature),
    provideState(managementFeature),
  ];
}
