/*
 * Joins the states of nine slices into one type and one matching start value. The root store takes
 * that value through getInitialState when it is set up, so a slice's start value is defined beside
 * the slice and only collected here.
 */
import { AdminState, initialAdminState } from '@app/domain/people/admin.state';
import { AuthState, initialAuthState } from '@app/core/session/auth.state';
import { ChatState, initialChatState } from '@app/domain/marketplace/chat.state';
import { CommonState, initialCommonState } from './common.state';
import { ConfigState, initialConfigState } from './config.state';
import { OnboardingState, initialOnboardingState } from '@app/domain/onboarding/onboarding.state';
import { OtcState, initialOtcState } from '@app/domain/marketplace/otc.state';
import { QuestionnaireState, initialQuestionnaireState } from '@app/domain/onboarding/questionnaire.state';
import { VerificationState, initialVerificationState } from '@app/domain/onboarding/verification.state';

/**
 * The keys are the names under which the slices sit in the store, so renaming one affects code
 * that reads the state by key.
 */
export interface AppState {
  auth: AuthState;
  config: ConfigState;
  admin: AdminState;
  common: CommonState;
  chat: ChatState;
  onboarding: OnboardingState;
  questionnaire: QuestionnaireState;
  verificationFeature: VerificationState;
  otcState: OtcState;
}

/**
 * The type annotation makes compilation fail if a slice is added to AppState without a start value
 * here.
 */
export const initialAppState: AppState = {
  auth: initialAuthState,
  config: initialConfigState,
  admin: initialAdminState,
  common: initialCommonState,
  chat: initialChatState,
  onboarding: initialOnboardingState,
  questionnaire: initialQuestionnaireState,
  verificationFeature: initialVerificationState,
  otcState: initialOtcState,
};

/**
 * Returns the shared object itself, not a copy, so it must not be mutated by a caller.
 */
export function getInitialState(): AppState {
  return initialAppState;
}
