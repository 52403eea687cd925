/*
 * Builds the providers for the global store: first the root reducers with their start state, then
 * the feature slices that attach to that store. The feature slices can't work without provideStore
 * in the same or a parent injector, so the list belongs together.
 */
import { EnvironmentProviders } from '@angular/core';
import { provideState, provideStore } from '@ngrx/store';

import { adminNotesFeature } from '@app/domain/notes/notes.feature';
import { clientTeamPermissionsFeature } from '@app/core/permissions/client.team.permissions';
import { appReducers, metaReducers } from './index.reducer';
import { getInitialState } from './index.state';
import { industriesFeature } from '@app/domain/onboarding/industries';
import { otcResponseReducer } from '@app/domain/marketplace/otc.reducer';
import { OTC_FEATURE } from '@app/domain/marketplace/otc.state';
import { savedCardFeature } from '@app/domain/cards/saved.cards.feature';
import { subscriptionsFeature } from '@app/domain/subscriptions/subscriptions.feature';

/** The store with all slices that start-up or several areas need. */
export function provideRootStore(): EnvironmentProviders[] {
  // The OTC slice is passed as a key and a reducer, while the other features are single objects
  // that carry both. The start state given to provideStore takes precedence over the defaults in
  // the root reducers.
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
