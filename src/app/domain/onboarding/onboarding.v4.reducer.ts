import { createReducer, on } from '@ngrx/store';

import { setOnboardingData } from './onboarding.v4.action';
import { OnboardingV4State, initialOnboardingV4State } from './onboarding.v4.state';

export const onboardingV4Reducer = createReducer(
  initialOnboardingV4State,
  on(setOnboardingData, (state, { onboardingData }): OnboardingV4State => ({ ...state, onboardingData })),
);
