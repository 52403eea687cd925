/*
 * Keeps one onboarding record in a slice of its own. Each action replaces the record as a whole,
 * without merging, and null stands until the first one arrives.
 */
import { createAction, createReducer, on, props } from '@ngrx/store';

import type { OnboardingRecord } from '@app/shared/models/onboarding/onboarding.record';

/**
 * Not the same key as `onboarding-v4`, which belongs to the questions.
 */
export const ONBOARDING_V4_FEATURE = 'onboardingV4';

export const setOnboardingData = createAction(
  '[Onboarding V4] Set onboarding data',
  props<{ onboardingData: OnboardingRecord }>(),
);

/** The checks that the signed-in client's company passes. */
export interface OnboardingV4State {
  onboardingData: OnboardingRecord | null;
}

const initialOnboardingV4State: OnboardingV4State = { onboardingData: null };

export const onboardingV4Reducer = createReducer(
  initialOnboardingV4State,
  on(setOnboardingData, (state, { onboardingData }): OnboardingV4State => ({ ...state, onboardingData })),
);
