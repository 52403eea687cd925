import { createSelector } from '@ngrx/store';

import { isSameId } from '@app/core/lists/by.id';
import { EBusinessEntityType } from '@app/domain/onboarding/business.entity.type';
import { getOnboardingV4 } from '@app/domain/onboarding/onboarding.v4.state';
import { getAdmin } from './admin.state';

export const getAdminUsers = createSelector(getAdmin, ({ adminUsers }) => adminUsers);
export const getApplicantData = createSelector(getAdmin, ({ applicantV4 }) => applicantV4);
export const getApplicantProgress = createSelector(getApplicantData, (applicant) => applicant?.progress ?? []);
/** The loaded questions with the applicant's answers. */
export const getApplicantQuestionAnswers = createSelector(getOnboardingV4, getApplicantData, (onboarding, applicant) =>
  onboarding.onboardingQuestions.map((question) => ({
    ...question,
    answer: applicant?.riskAssessment?.find(({ questionId }) => isSameId(questionId, question.id))?.answer,
  })),
);
export const getApplicantSelectedProducts = createSelector(
  getApplicantData,
  (applicant) => applicant?.selectedProducts ?? [],
);
export const isApplicantSoleTrader = createSelector(
  getApplicantData,
  (applicant) => applicant?.company?.type === EBusinessEntityType.INDIVIDUAL_BUSINESS,
);
