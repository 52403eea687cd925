/*
 * Describes the state that holds the questions of the business questionnaire, and builds its
 * accessor with `openedFeature` from the key `onboarding-v4`.
 */
import { openedFeature } from '../feature';

/** A question of the business questionnaire. */
export interface OnboardingQuestion {
  id: number | string;
  title: string;
  type: string;
  [field: string]: any;
}

export interface OnboardingV4State {
  onboardingQuestions: OnboardingQuestion[];
}

export const ONBOARDING_V4_FEATURE = 'onboarding-v4';

export const getOnboardingV4 = openedFeature<OnboardingV4State>(ONBOARDING_V4_FEATURE);
