/*
 * Keeps the verification statuses: one value each for business identity and address, and a list
 * with entries for owners, matched by `shareholderId`. Every change returns a new state object,
 * and clearing restores the initial one.
 */
import { createReducer, on } from '@ngrx/store';

import * as actions from './verification.action';
import { VerificationState, initialVerificationState } from './verification.state';

export const verificationReducer = createReducer(
  initialVerificationState,
  on(
    actions.addBusinessIdentityStatus,
    actions.updateBusinessIdentityStatus,
    (state, { status }): VerificationState => ({ ...state, businessIdentityStatus: status }),
  ),
  on(actions.addBusinessAddressStatus, actions.updateBusinessAddressStatus, (state, { status }): VerificationState => ({
    ...state,
    businessAddressStatus: status,
  })),
  on(actions.addUboStatus, (state, { ubo }): VerificationState => ({ ...state, uboStatus: [...state.uboStatus, ubo] })),
  on(actions.addUboStatusIfNotExists, (state, { ubo }): VerificationState => {
    const isKnown = state.uboStatus.some(({ shareholderId }) => shareholderId === ubo.shareholderId);
    // Returning the same object for a known owner signals no change, so selectors do not emit.
    return isKnown ? state : { ...state, uboStatus: [...state.uboStatus, ubo] };
  }),
  on(actions.updateUboStatus, (state, { shareholderId, identityStatus, addressStatus }): VerificationState => {
    // Picks the three fields so that the action's `type` stays out of the state.
    const update = { shareholderId, identityStatus, addressStatus };
    // Replaces the whole entry. An unknown id adds nothing.
    return { ...state, uboStatus: state.uboStatus.map((ubo) => (ubo.shareholderId === shareholderId ? update : ubo)) };
  }),
  on(actions.clearStore, (): VerificationState => initialVerificationState),
);
