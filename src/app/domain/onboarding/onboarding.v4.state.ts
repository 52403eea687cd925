import { createFeatureSelector } from '@ngrx/store';

import type { LocalisedDocuments } from './localised.documents';
import {
  type DocumentsToSubmitResponse,
  EOnboardingState,
  type OnboardingProgress,
  type OnboardingQuestion,
  type OnboardingRecord,
} from './onboarding.record';
import { now } from '@brio/now';

/** State of the latest request; `null` before the first one. */
export type Loading = 'loading' | 'loaded' | 'failed' | null;

/** One company's onboarding: the signed-in client's, or the one behind a shareholder's verification link. */
export interface OnboardingV4State {
  onboardingData: Partial<OnboardingRecord>;
  onboardingQuestions: OnboardingQuestion[];
  /** As sent by the back end. */
  documents: DocumentsToSubmitResponse;
  /** The requested documents in the form that upload screens need. */
  localisedDocuments: LocalisedDocuments;
  loading: Record<'record' | 'questions' | 'documents', Loading>;
}

const { SIGNUP_VERIFICATION, BUSINESS_INFORMATION, SHAREHOLDER_INFORMATION } = EOnboardingState;
const { COMPANY_DOCUMENTS, SHAREHOLDER_VERIFICATION, BUSINESS_QUESTIONNAIRE } = EOnboardingState;

const lastUpdatedAt = new Date(now()).toISOString();
export const defaultProgress: OnboardingProgress[] = [
  SIGNUP_VERIFICATION,
  BUSINESS_INFORMATION,
  SHAREHOLDER_INFORMATION,
  COMPANY_DOCUMENTS,
  SHAREHOLDER_VERIFICATION,
  BUSINESS_QUESTIONNAIRE,
].map((state) => ({ state, percentageCompleted: 0, lastUpdatedAt }));

const noDocuments = { documentsToSubmit: [], requiredDocumentCategories: [], requiredDocumentTitles: [] };

export const initialOnboardingV4State: OnboardingV4State = {
  onboardingData: { progress: defaultProgress },
  onboardingQuestions: [],
  documents: { company: noDocuments, shareholders: [{ ...noDocuments, shareholderId: null }] },
  localisedDocuments: { company: { documents: [] }, shareholders: [] },
  loading: { record: null, questions: null, documents: null },
};

export const ONBOARDING_V4_FEATURE = 'onboarding-v4';

export const getOnboardingV4 = createFeatureSelector<OnboardingV4State>(ONBOARDING_V4_FEATURE);
