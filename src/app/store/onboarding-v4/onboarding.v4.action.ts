/*
 * Defines the action that carries an onboarding record to the store as `onboardingData`.
 */
import { createAction, props } from '@ngrx/store';

import type { OnboardingRecord } from '@app/shared/models/onboarding/onboarding.record';

export const setOnboardingData = createAction(
  '[Onboarding V4] Set onboarding data',
  props<{ onboardingData: OnboardingRecord }>(),
);
