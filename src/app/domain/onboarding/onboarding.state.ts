/*
 * Describes the progress of the earlier onboarding, its starting values and a selector for its
 * completion. The selector reads the feature named 'onboarding', so the reducer has to be
 * registered under exactly that name: otherwise the selector takes onboardingComplete from
 * undefined and throws.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';

/** Progress of the legacy client onboarding. */
export interface OnboardingState {
  currentPage: string;
  openCorporateResponse: unknown;
  showAfterLogin: boolean;
  emailVerification: boolean;
  companyVerification: boolean;
  businessVerification: boolean;
  personalVerification: boolean;
  selectedCompanyDetails: unknown;
  centeredScreen: boolean;
  companyOfficers: unknown[];
  personalDetailedEntered: boolean;
  officersConfirmed: boolean;
  shareholdersConfirmed: boolean;
  shareholderDetailsUpdated: boolean;
  kybVerification: boolean;
  shuftiVerification: boolean;
  onboardingComplete: boolean;
  internalProgressIndex: number;
}

/**
 * Every step starts as not done, while centeredScreen starts as true. Before a choice is made,
 * selectedCompanyDetails is false and openCorporateResponse is null, so comparing both with null
 * would give different answers.
 */
export const initialOnboardingState: OnboardingState = {
  currentPage: '',
  openCorporateResponse: null,
  showAfterLogin: false,
  emailVerification: false,
  companyVerification: false,
  businessVerification: false,
  personalVerification: false,
  selectedCompanyDetails: false,
  centeredScreen: true,
  companyOfficers: [],
  personalDetailedEntered: false,
  officersConfirmed: false,
  shareholdersConfirmed: false,
  shareholderDetailsUpdated: false,
  kybVerification: false,
  shuftiVerification: false,
  onboardingComplete: false,
  internalProgressIndex: 0,
};

/** Whether the client has provided everything that the earlier onboarding asked for. */
export const isOnboardingComplete = createSelector(
  createFeatureSelector<OnboardingState>('onboarding'),
  ({ onboardingComplete }) => onboardingComplete,
);
