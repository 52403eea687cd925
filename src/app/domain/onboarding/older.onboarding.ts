/** Steps of the previous onboarding version. */
export enum EOnboardingV3State {
  EMAIL_VERIFICATION = 'email_verification',
  BUSINESS_INFORMATION = 'business_information',
  BASIC_QUESTIONNAIRE = 'basic_questionnaire',
  DIRECTORS = 'directors',
  DOCUMENT_VERIFICATION = 'document_verification',
  USER_COMPLETED = 'user_completed',
  ADMIN_APPROVED = 'admin_approved',
}

/** What clients say they want to use the platform for. The misspelling is the stored value. */
export const platformUses = ['Foreign Exchange', 'Openinig Bank Account', 'Payment Transaction'];
/** Display name, with the misspelling corrected. */
export const platformUseName = (use: string) => use.replace('Openinig', 'Opening');

export const purposeOfUsingLumraServices = [
  'Perform currency conversion/exchange',
  'Make international payments',
  'Pay suppliers',
  'Receive funds from clients',
  'Make payments for business operations',
];
