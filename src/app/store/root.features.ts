/*
 * Assembles the providers for the store: the root reducers with their meta reducer and initial
 * state, then the slices that are registered by name.
 */
import { EnvironmentProviders } from '@angular/core';
import { provideState, provideStore } from '@ngrx/store';

import { adminNotesFeature } from './admin-notes/notes.feature';
import { clientTeamPermissionsFeature } from './client-team/client.team.permissions';
import { appReducers, metaReducers } from './index.reducer';
import { getInitialState } from './index.state';
import { industriesFeature } from './onboarding-v4/industries';
import { otcResponseReducer } from './otc/otc.reducer';
import { OTC_FEATURE } from './otc/otc.state';
import { savedCardFeature } from './saved-cards/saved.cards.feature';
import { subscriptionsFeature } from './subscriptions/subscriptions.feature';

/** The store with all slices that start-up or several areas need. */
export function provideRootStore(): EnvironmentProviders[] {
  // Slices added with `provideState` join the same store, so `logoutReducer` wraps them too. They
  // bring their own initial state, as `getInitialState` covers only the keys of `AppState`.
  return [
    provideStore(appReducers, { metaReducers, initialState: getInitialState() }),
    provideState(OTC_FEATURE, otcResponseReducer),
    provideState(clientTeamPermissionsFeature),
    provideState(subscriptionsFeature),
    provideState(savedCardFeature),
    provideState(adminNotesFeature),
    provideState(industriesFeature),
  ];
}
