import { createAction, props } from '@ngrx/store';

import type { DocumentsToSubmitResponse, OnboardingResponse, OnboardingQuestion } from './onboarding.record';

type Id = number | string;
interface FailureProps {
  failure: unknown;
}

// The record

export const loadOnboardingData = createAction('[Onboarding V4] Load onboarding data', props<{ companyId: Id }>());
/** Replaces the stored record. */
export const setOnboardingData = createAction(
  '[Onboarding V4] Set onboarding data',
  props<Pick<OnboardingResponse, 'onboardingData'>>(),
);
/** Merges the fields of a record into the stored one. */
export const updateOnboardingData = createAction(
  '[Onboarding V4] Update onboarding data',
  props<Pick<OnboardingResponse, 'onboardingData'>>(),
);
export const loadOnboardingDataFailure = createAction(
  '[Onboarding V4] Load onboarding data failure',
  props<FailureProps>(),
);

// Details that rule a company out, removed from the stored record so that the client can enter them again

export const unsetOnboardingCountry = createAction('[Onboarding V4] Unset country');
export const unsetOnboardingIndustry = createAction('[Onboarding V4] Unset industry');
/** For shareholders who live in one of these countries. */
export const unsetShareholderCountry = createAction(
  '[Onboarding V4] Unset country of shareholders',
  props<{ countries: readonly string[] }>(),
);

// Questions

export const loadOnboardingQuestions = createAction('[Onboarding V4] Load questions');
export const setOnboardingQuestions = createAction(
  '[Onboarding V4] Set questions',
  props<{ items: OnboardingQuestion[] }>(),
);
export const loadOnboardingQuestionsFailure = createAction(
  '[Onboarding V4] Load questions failure',
  props<FailureProps>(),
);

// Documents to submit

/** With the `token` of a verification link, no session is needed. */
export const loadLocalisedOnboardingDocuments = createAction(
  '[Onboarding V4] Load documents to submit',
  props<{ companyId: Id; token?: string }>(),
);
/** Reloads without marking the page as busy, for example after a save that may change which documents are requested. */
export const refreshLocalisedOnboardingDocuments = createAction(
  '[Onboarding V4] Refresh documents to submit',
  props<{ companyId: Id }>(),
);
export const setLocalisedOnboardingDocs = createAction(
  '[Onboarding V4] Set localised documents',
  props<{ documents: DocumentsToSubmitResponse }>(),
);
export const setDocumentsToSubmit = createAction(
  '[Onboarding V4] Set documents to submit',
  props<{ documents: DocumentsToSubmitResponse }>(),
);
export const loadOnboardingDocsFailure = createAction('[Onboarding V4] Load documents failure', props<FailureProps>());
