/*
 * Describes the root state and composes its first value from the initial state of each slice. A
 * new slice needs a key in the interface, in `initialAppState` and in the map of reducers.
 */
import { AdminState, initialAdminState } from './admin/admin.state';
import { AuthState, initialAuthState } from './auth/auth.state';
import { ChatState, initialChatState } from './chat/chat.state';
import { CommonState, initialCommonState } from './common/common.state';
import { ConfigState, initialConfigState } from './config/config.state';
import { OnboardingState, initialOnboardingState } from './onboarding/onboarding.state';
import { OtcState, initialOtcState } from './otc/otc.state';
import { QuestionnaireState, initialQuestionnaireState } from './questionnaire/questionnaire.state';
import { VerificationState, initialVerificationState } from './verification/verification.state';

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
 * Returns the shared object and not a copy. Logging out goes back to this same object, so a write
 * into it would survive the logout.
 */
export function getInitialState(): AppState {
  return initialAppState;
}
