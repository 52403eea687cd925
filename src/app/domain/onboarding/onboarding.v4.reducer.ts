import { createReducer, on } from '@ngrx/store';

import { getTranslatedLocalisedDocs } from './localised.documents';
import type { OnboardingCompany, OnboardingRecord } from './onboarding.record';
import * as actions from './onboarding.v4.action';
import { type Loading, type OnboardingV4State, initialOnboardingV4State } from './onboarding.v4.state';

type State = OnboardingV4State;

const having = (state: State, subject: keyof State['loading'], loading: Loading): State => ({
  ...state,
  loading: { ...state.loading, [subject]: loading },
});
const withRecord = (state: State, fields: Partial<OnboardingRecord>): State => ({
  ...state,
  onboardingData: { ...state.onboardingData, ...fields },
});
const withoutCompany = (state: State, ...names: (keyof OnboardingCompany)[]): State => {
  const company = { ...state.onboardingData.company };
  for (const name of names) delete company[name];
  return withRecord(state, { company });
};

export const onboardingV4Reducer = createReducer(
  initialOnboardingV4State,
  on(actions.loadOnboardingData, (state): State => having(state, 'record', 'loading')),
  on(actions.loadOnboardingDataFailure, (state): State => having(state, 'record', 'failed')),
  on(actions.setOnboardingData, (state, { onboardingData }): State => ({
    ...having(state, 'record', 'loaded'),
    onboardingData,
  })),
  on(actions.updateOnboardingData, (state, { onboardingData }): State => withRecord(state, onboardingData)),

  on(actions.unsetOnboardingCountry, (state): State => withoutCompany(state, 'country')),
  on(actions.unsetOnboardingIndustry, (state): State => withoutCompany(state, 'category', 'subCategory')),
  on(actions.unsetShareholderCountry, (state, { countries }): State =>
    withRecord(state, {
      shareholders: state.onboardingData.shareholders?.map((owner) =>
        countries.includes(owner.address?.country ?? '')
          ? { ...owner, address: { ...owner.address, country: undefined } }
          : owner,
      ),
    }),
  ),

  on(actions.loadOnboardingQuestions, (state): State => having(state, 'questions', 'loading')),
  on(actions.loadOnboardingQuestionsFailure, (state): State => having(state, 'questions', 'failed')),
  on(actions.setOnboardingQuestions, (state, { items }): State => ({
    ...having(state, 'questions', 'loaded'),
    onboardingQuestions: items,
  })),

  on(actions.loadLocalisedOnboardingDocuments, actions.refreshLocalisedOnboardingDocuments, (state): State =>
    having(state, 'documents', 'loading'),
  ),
  on(actions.loadOnboardingDocsFailure, (state): State => having(state, 'documents', 'failed')),
  on(actions.setLocalisedOnboardingDocs, (state, payload): State => ({
    ...having(state, 'documents', 'loaded'),
    ...getTranslatedLocalisedDocs(payload),
  })),
  on(actions.setDocumentsToSubmit, (state, { documents }): State => ({ ...state, documents })),
);
