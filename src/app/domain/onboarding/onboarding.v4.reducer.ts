/*
 * Stores the onboarding record, the questions and the documents to submit, along with a loading
 * state for each. Load actions mark a part as loading, and the results or failures that the
 * effects dispatch settle it. A failure changes only that mark: earlier data stays, and the error
 * itself isn't stored.
 */
import { createReducer, on } from '@ngrx/store';

import { getTranslatedLocalisedDocs } from './localised.documents';
import type { OnboardingCompany, OnboardingRecord } from './onboarding.record';
import * as actions from './onboarding.v4.action';
import { type Loading, type OnboardingV4State, initialOnboardingV4State } from './onboarding.v4.state';

type State = OnboardingV4State;

/**
 * Changes one part and keeps the others, so a failed 'documents' leaves 'record' as loaded.
 */
const withLoading = (state: State, part: keyof State['loading'], loading: Loading): State => ({
  ...state,
  loading: { ...state.loading, [part]: loading },
});
/**
 * The merge is shallow: a given company or shareholders list replaces the stored one entirely.
 */
const withRecordFields = (state: State, fields: Partial<OnboardingRecord>): State => ({
  ...state,
  onboardingData: { ...state.onboardingData, ...fields },
});
const withoutCompanyFields = (state: State, ...names: (keyof OnboardingCompany)[]): State => {
  // Copied first, because delete would otherwise change the object that is still in the store.
  const company = { ...state.onboardingData.company };
  for (const name of names) delete company[name];
  return withRecordFields(state, { company });
};

/**
 * Setting a record replaces it and marks it loaded, whereas an update leaves the mark alone, as
 * does setDocumentsToSubmit. For excluded countries, only the matching shareholders are copied and
 * the others keep their identity.
 */
export const onboardingV4Reducer = createReducer(
  initialOnboardingV4State,
  on(actions.loadOnboardingData, (state): State => withLoading(state, 'record', 'loading')),
  on(actions.loadOnboardingDataFailure, (state): State => withLoading(state, 'record', 'failed')),
  on(actions.setOnboardingData, (state, { onboardingData }): State => ({
    ...withLoading(state, 'record', 'loaded'),
    onboardingData,
  })),
  on(actions.updateOnboardingData, (state, { onboardingData }): State => withRecordFields(state, onboardingData)),

  on(actions.unsetOnboardingCountry, (state): State => withoutCompanyFields(state, 'country')),
  on(actions.unsetOnboardingIndustry, (state): State => withoutCompanyFields(state, 'category', 'subCategory')),
  on(actions.unsetShareholderCountry, (state, { countries }): State =>
    withRecordFields(state, {
      shareholders: state.onboardingData.shareholders?.map((owner) =>
        countries.includes(owner.address?.country ?? '')
          ? { ...owner, address: { ...owner.address, country: undefined } }
          : owner,
      ),
    }),
  ),

  on(actions.loadOnboardingQuestions, (state): State => withLoading(state, 'questions', 'loading')),
  on(actions.loadOnboardingQuestionsFailure, (state): State => withLoading(state, 'questions', 'failed')),
  on(actions.setOnboardingQuestions, (state, { items }): State => ({
    ...withLoading(state, 'questions', 'loaded'),
    onboardingQuestions: items,
  })),

  on(actions.loadLocalisedOnboardingDocuments, actions.refreshLocalisedOnboardingDocuments, (state): State =>
    withLoading(state, 'documents', 'loading'),
  ),
  on(actions.loadOnboardingDocsFailure, (state): State => withLoading(state, 'documents', 'failed')),
  on(actions.setLocalisedOnboardingDocs, (state, payload): State => ({
    ...withLoading(state, 'documents', 'loaded'),
    ...getTranslatedLocalisedDocs(payload),
  })),
  on(actions.setDocumentsToSubmit, (state, { documents }): State => ({ ...state, documents })),
);
