import { createAction } from '@ngrx/store';

import type { OnboardingState } from './onboarding.state';

export enum EOnboardingStatusAction {
  ONBOARDING_SHOWN_AFTER_LOGIN = '[Onboarding] Onboarding shown after login',
  EMAIL_VERIFICATION_PENDING = '[Onboarding] Email verification pending',
  COMPANY_VERIFICATION_PENDING = '[Onboarding] Company verification pending',
  BUSINESS_VERIFICATION_PENDING = '[Onboarding] Business verification pending',
  PERSONAL_VERIFICATION_PENDING = '[Onboarding] Personal verification pending',
  KYB_VERIFICATION_PENDING = '[Onboarding] Kyb verification pending',
  SHUFTI_VERIFICATION_PENDING = '[Onboarding] Shufti verification pending',
  ONBOARDING_COMPLETE = '[Onboarding] Onboarding complete',
  REVISIT_ONBOARDING_STEP = '[Onboarding] Revisit onboarding step',
  SET_OPEN_CORPORATES_RESPONSE = '[Onboarding] Set open corporates response',
  COMPANY_SELECTED_FROM_OPEN_CORPORATES = '[Onboarding] Company selected from open corporates',
  OFFICER_LIST_UPDATED = '[Onboarding] Officer list updated',
  OFFICERS_DATA_CONFIRMED = '[Onboarding] Officers data confirmed',
  SHAREHOLDERS_CONFIRMED = '[Onboarding] Shareholders confirmed',
  SHAREHOLDER_DETAILS_UPDATED = '[Onboarding] Shareholder details updated',
  ONBOARDED_USER_DATA_UPDATED = '[Onboarding] Onboarded user data updated',
  CENTERED = '[Onboarding] Centered',
  SET_INTERNAL_PROGRESS_INDEX = '[Onboarding] Set internal progress index',
}

/** Creates an action that sets a single field of the state. */
const sets = <T extends EOnboardingStatusAction, F extends keyof OnboardingState>(type: T, _field: F) =>
  createAction(type, (payload: OnboardingState[F]) => ({ payload }));

export const OnboardingScreenShownAfterLogin = sets(
  EOnboardingStatusAction.ONBOARDING_SHOWN_AFTER_LOGIN,
  'showAfterLogin',
);
export const EmailVerificationCompletion = sets(
  EOnboardingStatusAction.EMAIL_VERIFICATION_PENDING,
  'emailVerification',
);
export const CompanyVerificationCompletion = sets(
  EOnboardingStatusAction.COMPANY_VERIFICATION_PENDING,
  'companyVerification',
);
export const BusinessVerificationCompletion = sets(
  EOnboardingStatusAction.BUSINESS_VERIFICATION_PENDING,
  'businessVerification',
);
export const PersonalVerificationCompletion = sets(
  EOnboardingStatusAction.PERSONAL_VERIFICATION_PENDING,
  'personalVerification',
);
export const KybVerificationCompletion = sets(EOnboardingStatusAction.KYB_VERIFICATION_PENDING, 'kybVerification');
export const ShuftiVerificationCompletion = sets(
  EOnboardingStatusAction.SHUFTI_VERIFICATION_PENDING,
  'shuftiVerification',
);
export const OnboardingCompleted = sets(EOnboardingStatusAction.ONBOARDING_COMPLETE, 'onboardingComplete');
export const RevisitStep = sets(EOnboardingStatusAction.REVISIT_ONBOARDING_STEP, 'currentPage');
export const SetOpenCorporateResponse = sets(
  EOnboardingStatusAction.SET_OPEN_CORPORATES_RESPONSE,
  'openCorporateResponse',
);
export const SetCompanyDetails = sets(
  EOnboardingStatusAction.COMPANY_SELECTED_FROM_OPEN_CORPORATES,
  'selectedCompanyDetails',
);
export const OfficerListUpdated = sets(EOnboardingStatusAction.OFFICER_LIST_UPDATED, 'companyOfficers');
export const OfficersConfirmed = sets(EOnboardingStatusAction.OFFICERS_DATA_CONFIRMED, 'officersConfirmed');
export const ShareholdersConfirmed = sets(EOnboardingStatusAction.SHAREHOLDERS_CONFIRMED, 'shareholdersConfirmed');
export const ShareholderDetailsUpdated = sets(
  EOnboardingStatusAction.SHAREHOLDER_DETAILS_UPDATED,
  'shareholderDetailsUpdated',
);
export const OnboardedUserDataUpdated = sets(
  EOnboardingStatusAction.ONBOARDED_USER_DATA_UPDATED,
  'personalDetailedEntered',
);
export const Centered = sets(EOnboardingStatusAction.CENTERED, 'centeredScreen');
export const SetInternalProgressIndex = sets(
  EOnboardingStatusAction.SET_INTERNAL_PROGRESS_INDEX,
  'internalProgressIndex',
);
