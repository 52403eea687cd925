/*
 * Keeps the progress of the earlier client onboarding in the store. Every handler copies the state
 * and puts the action's payload, unchanged, into a single field, so the action alone decides the
 * new value. The handlers don't depend on each other: completing one verification neither sets
 * another flag nor derives onboardingComplete, which has its own action. Whoever dispatches
 * therefore has to send each step's action separately.
 */
import { createReducer, on } from '@ngrx/store';

import * as actions from './onboarding.action';
import { OnboardingState, initialOnboardingState } from './onboarding.state';

/**
 * The explicit OnboardingState return types make the compiler reject a misspelt or surplus field
 * in these literals. Some actions write a field with a different name: RevisitStep sets
 * currentPage, and OnboardedUserDataUpdated sets personalDetailedEntered. Flags can also be
 * cleared, since a payload of false is stored like any other. The spread comes first so that the
 * new value wins over the old one.
 */
export const onboardingReducers = createReducer(
  initialOnboardingState,
  on(actions.OnboardingScreenShownAfterLogin, (state, { payload }): OnboardingState => ({
    ...state,
    showAfterLogin: payload,
  })),
  on(actions.EmailVerificationCompletion, (state, { payload }): OnboardingState => ({
    ...state,
    emailVerification: payload,
  })),
  on(actions.CompanyVerificationCompletion, (state, { payload }): OnboardingState => ({
    ...state,
    companyVerification: payload,
  })),
  on(actions.BusinessVerificationCompletion, (state, { payload }): OnboardingState => ({
    ...state,
    businessVerification: payload,
  })),
  on(actions.PersonalVerificationCompletion, (state, { payload }): OnboardingState => ({
    ...state,
    personalVerification: payload,
  })),
  on(actions.KybVerificationCompletion, (state, { payload }): OnboardingState => ({
    ...state,
    kybVerification: payload,
  })),
  on(actions.ShuftiVerificationCompletion, (state, { payload }): OnboardingState => ({
    ...state,
    shuftiVerification: payload,
  })),
  on(actions.OnboardingCompleted, (state, { payload }): OnboardingState => ({ ...state, onboardingComplete: payload })),
  on(actions.RevisitStep, (state, { payload }): OnboardingState => ({ ...state, currentPage: payload })),
  on(actions.SetOpenCorporateResponse, (state, { payload }): OnboardingState => ({
    ...state,
    openCorporateResponse: payload,
  })),
  on(actions.SetCompanyDetails, (state, { payload }): OnboardingState => ({
    ...state,
    selectedCompanyDetails: payload,
  })),
  on(actions.OfficerListUpdated, (state, { payload }): OnboardingState => ({ ...state, companyOfficers: payload })),
  on(actions.OfficersConfirmed, (state, { payload }): OnboardingState => ({ ...state, officersConfirmed: payload })),
  on(actions.ShareholdersConfirmed, (state, { payload }): OnboardingState => ({
    ...state,
    shareholdersConfirmed: payload,
  })),
  on(actions.ShareholderDetailsUpdated, (state, { payload }): OnboardingState => ({
    ...state,
    shareholderDetailsUpdated: payload,
  })),
  on(actions.OnboardedUserDataUpdated, (state, { payload }): OnboardingState => ({
    ...state,
    personalDetailedEntered: payload,
  })),
  on(actions.Centered, (state, { payload }): OnboardingState => ({ ...state, centeredScreen: payload })),
  on(actions.SetInternalProgressIndex, (state, { payload }): OnboardingState => ({
    ...state,
    internalProgressIndex: payload,
  })),
);
