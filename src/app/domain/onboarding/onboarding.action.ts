/*
 * Defines the store actions that each carry a new value for one field of the onboarding state.
 * `createSetter` uses its field argument for typing alone: the compiler takes the payload type
 * from that field, but the field name is not part of the action. Code that handles an action
 * therefore has to know from its type which field to write. Changing a field here changes the
 * accepted payload, not where the value ends up.
 */
import { createAction } from '@ngrx/store';

import type { OnboardingState } from './onboarding.state';

/**
 * NgRx tells actions apart by these strings, so each one must stay unique.
 */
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
const createSetter = <T extends EOnboardingStatusAction, F extends keyof OnboardingState>(type: T, _field: F) =>
  createAction(type, (payload: OnboardingState[F]) => ({ payload }));

/**
 * Called with a value `v`, the creator returns an action with `payload: v` and the type
 * "[Onboarding] Onboarding shown after login". The creators below work alike.
 */
export const OnboardingScreenShownAfterLogin = createSetter(
  EOnboardingStatusAction.ONBOARDING_SHOWN_AFTER_LOGIN,
  'showAfterLogin',
);
/**
 * The type says pending and the creator says completion, but neither decides the outcome: that is
 * the value passed as payload. The same holds for the next five creators.
 */
export const EmailVerificationCompletion = createSetter(
  EOnboardingStatusAction.EMAIL_VERIFICATION_PENDING,
  'emailVerification',
);
export const CompanyVerificationCompletion = createSetter(
  EOnboardingStatusAction.COMPANY_VERIFICATION_PENDING,
  'companyVerification',
);
export const BusinessVerificationCompletion = createSetter(
  EOnboardingStatusAction.BUSINESS_VERIFICATION_PENDING,
  'businessVerification',
);
export const PersonalVerificationCompletion = createSetter(
  EOnboardingStatusAction.PERSONAL_VERIFICATION_PENDING,
  'personalVerification',
);
export const KybVerificationCompletion = createSetter(
  EOnboardingStatusAction.KYB_VERIFICATION_PENDING,
  'kybVerification',
);
export const ShuftiVerificationCompletion = createSetter(
  EOnboardingStatusAction.SHUFTI_VERIFICATION_PENDING,
  'shuftiVerification',
);
/**
 * Also needs a value; dispatching it without a payload does not compile unless the field's type
 * allows that.
 */
export const OnboardingCompleted = createSetter(EOnboardingStatusAction.ONBOARDING_COMPLETE, 'onboardingComplete');
export const RevisitStep = createSetter(EOnboardingStatusAction.REVISIT_ONBOARDING_STEP, 'currentPage');
export const SetOpenCorporateResponse = createSetter(
  EOnboardingStatusAction.SET_OPEN_CORPORATES_RESPONSE,
  'openCorporateResponse',
);
/**
 * Carries the selected company alone. The response set by `SetOpenCorporateResponse` belongs to a
 * separate field.
 */
export const SetCompanyDetails = createSetter(
  EOnboardingStatusAction.COMPANY_SELECTED_FROM_OPEN_CORPORATES,
  'selectedCompanyDetails',
);
/**
 * The payload is the whole value of `companyOfficers`, not a change to it, so an edit of one
 * officer has to send the complete value.
 */
export const OfficerListUpdated = createSetter(EOnboardingStatusAction.OFFICER_LIST_UPDATED, 'companyOfficers');
/**
 * Says nothing about the officers themselves; their list travels in `OfficerListUpdated`.
 */
export const OfficersConfirmed = createSetter(EOnboardingStatusAction.OFFICERS_DATA_CONFIRMED, 'officersConfirmed');
export const ShareholdersConfirmed = createSetter(
  EOnboardingStatusAction.SHAREHOLDERS_CONFIRMED,
  'shareholdersConfirmed',
);
export const ShareholderDetailsUpdated = createSetter(
  EOnboardingStatusAction.SHAREHOLDER_DETAILS_UPDATED,
  'shareholderDetailsUpdated',
);
/**
 * The payload has the type of `personalDetailedEntered`, whatever the action's text suggests about
 * user data.
 */
export const OnboardedUserDataUpdated = createSetter(
  EOnboardingStatusAction.ONBOARDED_USER_DATA_UPDATED,
  'personalDetailedEntered',
);
export const Centered = createSetter(EOnboardingStatusAction.CENTERED, 'centeredScreen');
/**
 * Takes the new index itself, not an amount to add to the current one.
 */
export const SetInternalProgressIndex = createSetter(
  EOnboardingStatusAction.SET_INTERNAL_PROGRESS_INDEX,
  'internalProgressIndex',
);
