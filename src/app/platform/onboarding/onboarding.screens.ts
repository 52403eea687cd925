import { EOnboardingState } from '@app/domain/onboarding/onboarding.record';

/** The screens in order. Selecting products and the company are parts of the first one. */
export enum EOnboardingScreenFlow {
  SIGNUP_VERIFICATION = 1,
  PRODUCT_SELECTION = 1.1,
  COMPANY_SELECTION = 1.2,
  DASHBOARD = 2,
  BUSINESS_INFORMATION = 3,
  BUSINESS_QUESTIONNAIRE = 4,
  COMPANY_DOCUMENTS = 5,
  SHAREHOLDER_INFORMATION = 6,
  SHAREHOLDER_VERIFICATION = 7,
  PRICING = 8,
}

export const screenOf: Readonly<Record<EOnboardingState, EOnboardingScreenFlow>> = {
  [EOnboardingState.SIGNUP_VERIFICATION]: EOnboardingScreenFlow.SIGNUP_VERIFICATION,
  [EOnboardingState.BUSINESS_INFORMATION]: EOnboardingScreenFlow.BUSINESS_INFORMATION,
  [EOnboardingState.BUSINESS_QUESTIONNAIRE]: EOnboardingScreenFlow.BUSINESS_QUESTIONNAIRE,
  [EOnboardingState.RISK_ASSESSMENT]: EOnboardingScreenFlow.BUSINESS_QUESTIONNAIRE,
  [EOnboardingState.COMPANY_DOCUMENTS]: EOnboardingScreenFlow.COMPANY_DOCUMENTS,
  [EOnboardingState.SHAREHOLDER_INFORMATION]: EOnboardingScreenFlow.SHAREHOLDER_INFORMATION,
  [EOnboardingState.SHAREHOLDER_VERIFICATION]: EOnboardingScreenFlow.SHAREHOLDER_VERIFICATION,
  [EOnboardingState.PRICING]: EOnboardingScreenFlow.PRICING,
};

/** The key by which screens and menu refer to a section. */
export const keyOf = (screen: EOnboardingScreenFlow): string => EOnboardingScreenFlow[screen].toLowerCase();
