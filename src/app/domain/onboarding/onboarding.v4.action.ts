import { createAction, props } from '@ngrx/store';

import type { OnboardingRecord } from './onboarding.record';

export const setOnboardingData = createAction(
  '[Onboarding V4] Set onboarding data',
  props<{ onboardingData: OnboardingRecord }>(),
);
