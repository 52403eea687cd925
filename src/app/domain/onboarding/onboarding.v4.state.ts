import type { EQuestionType } from './onboarding.question';
import type { OnboardingRecord } from './onboarding.record';
import { openedFeature } from '@app/core/state/feature';

/** A question of the business questionnaire. */
export interface OnboardingQuestion {
  id: number | string;
  title: string;
  type: EQuestionType;
  options?: string[];
  /** The choices as JSON. */
  config?: string;
}

export interface OnboardingV4State {
  /** The checks that the signed-in client's company passes. */
  onboardingData: OnboardingRecord | null;
  onboardingQuestions: OnboardingQuestion[];
}

export const initialOnboardingV4State: OnboardingV4State = { onboardingData: null, onboardingQuestions: [] };

export const ONBOARDING_V4_FEATURE = 'onboarding-v4';

export const getOnboardingV4 = openedFeature<OnboardingV4State>(ONBOARDING_V4_FEATURE);
