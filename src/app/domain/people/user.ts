export enum EOnboardingVersion {
  V1 = 'V1',
  V2 = 'V2',
  V3 = 'V3',
  V4 = 'V4',
}

export const OnboardingVersion = { V1: 'V1', V2: 'V2', V3: 'V3' } as const;

export enum EOnboardingV3State {
  EMAIL_VERIFICATION = 'email_verification',
  BUSINESS_INFORMATION = 'business_information',
  BASIC_QUESTIONNAIRE = 'basic_questionnaire',
  DIRECTORS = 'directors',
  DOCUMENT_VERIFICATION = 'document_verification',
  USER_COMPLETED = 'user_completed',
  ADMIN_APPROVED = 'admin_approved',
}

/** Where an applicant stands with the account managers. */
export enum EOnboardingAMStatus {
  WAITING_FOR_INFORMATION_FROM_CLIENT = 'WAITING_FOR_INFORMATION_FROM_CLIENT',
  WAITING_FOR_ACCOUNT_MANAGER_REVIEW = 'WAITING_FOR_ACCOUNT_MANAGER_REVIEW',
  WAITING_FOR_ACCOUNT_MANAGER_FOLLOWUP = 'WAITING_FOR_ACCOUNT_MANAGER_FOLLOWUP',
  PASSED_TO_COMPLIANCE = 'PASSED_TO_COMPLIANCE',
}

/** Where an applicant stands with compliance. */
export enum EOnboardingCMStatus {
  WAITING_FOR_COMPLIANCE_REVIEW = 'WAITING_FOR_COMPLIANCE_REVIEW',
  COMPLIANCE_REVIEW_IN_PROGRESS = 'COMPLIANCE_REVIEW_IN_PROGRESS',
  HIGH_RISK_MLRO_REVIEW_NEEDED = 'HIGH_RISK_MLRO_REVIEW_NEEDED',
  MLRO_REVIEW_NEEDED = 'MLRO_REVIEW_NEEDED',
  COMPLIANCE_PROFILE_REVIEW_COMPLETED = 'COMPLIANCE_PROFILE_REVIEW_COMPLETED',
  PASSED_TO_AM_FOR_FURTHER_INFORMATION = 'PASSED_TO_AM_FOR_FURTHER_INFORMATION',
}

export const purposeOfUsingLumraServices = [
  'Perform currency conversion/exchange',
  'Make international payments',
  'Pay suppliers',
  'Receive funds from clients',
  'Make payments for business operations',
] as const;
