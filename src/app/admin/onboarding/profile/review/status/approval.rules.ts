/*
 * Decides from a record whether a company can be approved or rejected, and words its access to the
 * platform. approveButtonTooltip holds the conditions for approval; disableApprove and accessText
 * both build on it, so the button and the text agree. The functions only read their arguments.
 */
import type { Company } from '@app/core/session/company';
import { accessStopOf, accessStopTexts } from '@app/domain/onboarding/client.access';
import { EOnboardingStatusV4, type OnboardingRecord } from '@app/domain/onboarding/onboarding.record';

/** Returns what prevents a company's approval; empty if nothing does. */
export function approveButtonTooltip({ company, isUBOCheck }: OnboardingRecord): string {
  // Comes first because an individual profile can't be approved, even with both checks done.
  if (company?.isIndividualProfile) return 'Profile must be a business profile to proceed with approval.';
  return isUBOCheck && company?.isCompanyDetailsApproved
    ? ''
    : 'Both Company Check and UBO Check should be approved to proceed with approval';
}

export function disableApprove(applicant: OnboardingRecord): boolean {
  // An empty text means that nothing is in the way, so any text disables the button. A company
  // that is already approved can't be approved again.
  return applicant.status === EOnboardingStatusV4.APPROVED || !!approveButtonTooltip(applicant);
}

export function disableReject({ status }: OnboardingRecord): boolean {
  return status === EOnboardingStatusV4.REJECTED;
}

/** Describes whether the client may use the platform, or what still prevents it. */
export function accessText(applicant: OnboardingRecord, company?: Company): string {
  const stop = accessStopOf(company, applicant);
  const approvalObstacle = approveButtonTooltip(applicant);
  switch (stop) {
    // Nothing stops the client, yet its onboarding status may be something other than approved.
    // It's then called verified, and a rejection is mentioned as an addition.
    case undefined: {
      const isApproved = applicant.status === EOnboardingStatusV4.APPROVED;
      const isRejected = applicant.status === EOnboardingStatusV4.REJECTED;
      const decision = isApproved ? 'approved' : 'verified';
      return `This client is ${decision} and may use the platform${isRejected ? ', though it was rejected' : ''}.`;
    }
    case 'deleted':
      return 'This client was deleted. None of its users can sign in.';
    case 'archived':
    case 'revoked':
      return `This client ${accessStopTexts[stop]}. Its access is managed under "Controls", "Access".`;
    case 'rejected':
      return `This client is rejected. ${approvalObstacle}`;
    case 'unverified':
      return 'This client is no longer verified and cannot use the platform. Its verification is managed under "Controls", "KYC documents".';
    case 'unfinished':
    case 'unchecked':
      // The obstacle is empty once both checks are approved on a business profile, which leaves
      // only the decision itself to be made.
      return approvalObstacle || 'All checks are approved.';
  }
}
