import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';

/** A company's industry: the sub-category, which is the name that users choose, and the category it belongs to. */
export interface Industry {
  name: string;
  category: string;
}

/** Finds an industry by name, preferring the given category, as several categories may contain the same name. */
export function industryOf(industries: readonly Industry[], { name, category }: Industry): Industry | undefined {
  const matches = industries.filter((industry) => industry.name === name);
  return matches.find((industry) => industry.category === category) ?? matches[0];
}

export const loadOnboardingIndustries = createAction('[Onboarding V4] Load Industries');
export const setOnboardingIndustries = createAction(
  '[Onboarding V4] Set Industries',
  props<{ industries: Industry[] }>(),
);
export const loadOnboardingIndustriesFailure = createAction(
  '[Onboarding V4] Load Industries Failure',
  props<{ message: string }>(),
);

interface IndustriesState {
  industries: Industry[];
  isLoading: boolean;
}

const initialState: IndustriesState = { industries: [], isLoading: false };

export const industriesFeature = createFeature({
  name: 'onboarding-industries',
  reducer: createReducer(
    initialState,
    on(loadOnboardingIndustries, ({ industries }): IndustriesState => ({ industries, isLoading: !industries.length })),
    on(setOnboardingIndustries, (_, { industries }): IndustriesState => ({ industries, isLoading: false })),
    on(loadOnboardingIndustriesFailure, (state): IndustriesState => ({ ...state, isLoading: false })),
  ),
});

export const getOnboardingIndustries = industriesFeature.selectIndustries;
export const areIndustriesLoading = industriesFeature.selectIsLoading;
