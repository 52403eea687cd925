import { EOnboardingStatusV4, type OnboardingRecord } from '@app/domain/onboarding/onboarding.record';

/** What keeps a company from being approved; nothing when it can be. */
export function approveButtonTooltip({ company, isUBOCheck }: OnboardingRecord): string {
  if (company?.isIndividualProfile) return 'Profile must be a business profile to proceed with approval.';
  return isUBOCheck && company?.isCompanyDetailsApproved
    ? ''
    : 'Both Company Check and UBO Check should be approved to proceed with approval';
}

export function disableApprove(applicant: OnboardingRecord): boolean {
  return applicant.status === EOnboardingStatusV4.APPROVED || !!approveButtonTooltip(applicant);
}

export function disableReject({ status }: OnboardingRecord): boolean {
  return status === EOnboardingStatusV4.REJECTED;
}
