/** Not used by any page yet. */
export const OnboardingVersion = { V1: 'V1', V2: 'V2', V3: 'V3' } as const;

/**
 * At run time each state is its lower-case text, such as 'directors' for DIRECTORS, so compare
 * with the member and not with its name.
 */
export enum EOnboardingV3State {
  EMAIL_VERIFICATION = 'email_verification',
  BUSINESS_INFORMATION = 'business_information',
  BASIC_QUESTIONNAIRE = 'basic_questionnaire',
  DIRECTORS = 'directors',
  DOCUMENT_VERIFICATION = 'document_verification',
  USER_COMPLETED = 'user_completed',
  ADMIN_APPROVED = 'admin_approved',
}

/**
 * The const assertion keeps the exact texts as literal types and makes the list read-only at
 * compile time.
 */
export const purposeOfUsingLumraServices = [
  'Perform currency conversion/exchange',
  'Make international payments',
  'Pay suppliers',
  'Receive funds from clients',
  'Make payments for business operations',
] as const;
