/*
 * Turns the status of an onboarding review into a short text, with a general formatter and then a
 * dash to fall back on.
 */
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { EOnboardingAMStatus as AM, EOnboardingCMStatus as CM } from '@app/domain/onboarding/onboarding.record';

const enumFormatter = new EnumFormatterPipe();

/** Account manager (AM) and compliance (CM) statuses, short enough for a table column. */
const shortTexts: Readonly<Record<AM | CM, string>> = {
  [AM.WAITING_FOR_INFORMATION_FROM_CLIENT]: 'Waiting for client',
  [AM.WAITING_FOR_ACCOUNT_MANAGER_REVIEW]: 'To review',
  [AM.WAITING_FOR_ACCOUNT_MANAGER_FOLLOWUP]: 'To follow up',
  [AM.PASSED_TO_COMPLIANCE]: 'With compliance',
  [CM.WAITING_FOR_COMPLIANCE_REVIEW]: 'To review',
  [CM.COMPLIANCE_REVIEW_IN_PROGRESS]: 'In review',
  [CM.HIGH_RISK_MLRO_REVIEW_NEEDED]: 'High risk, to MLRO',
  [CM.MLRO_REVIEW_NEEDED]: 'To MLRO',
  [CM.COMPLIANCE_PROFILE_REVIEW_COMPLETED]: 'Reviewed',
  [CM.PASSED_TO_AM_FOR_FURTHER_INFORMATION]: 'Back with AM',
};

/**
 * The cast only satisfies the type of the index: compliance statuses and unknown strings are
 * looked up in the same way. A status without an entry in `shortTexts` goes through the formatter,
 * and a dash appears if that yields no text.
 */
export const statusText = (status?: string | null): string =>
  shortTexts[status as AM] ?? (enumFormatter.transform(status) || '-');
