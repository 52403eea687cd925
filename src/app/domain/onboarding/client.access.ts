import { Company } from '@app/core/session/company';
import { EOnboardingStatusV4, type OnboardingProgress, type OnboardingRecord } from './onboarding.record';

/** What keeps a client off the platform, most serious first. */
export type AccessStop =
  | 'deleted'
  | 'archived'
  | 'revoked'
  | 'rejected'
  /** Was approved, but its verification has been withdrawn. */
  | 'unverified'
  /** Hasn't submitted everything yet. */
  | 'unfinished'
  /** Has submitted everything and is waiting for our review. */
  | 'unchecked';

/** The sections that a company hasn't finished. */
export const unfinishedSections = ({ progress = [] }: Pick<OnboardingRecord, 'progress'>): OnboardingProgress[] =>
  progress.filter(({ percentageCompleted }) => percentageCompleted < 100);

/**
 * Why a client may not use the platform; `undefined` if it may. The company's status and the verification in its own record
 * decide. The onboarding may disagree, and only explains why the company isn't verified.
 */
export function accessStopOf(
  company: Pick<Company, 'status' | 'isKYBDone'> | null | undefined,
  onboarding: Pick<OnboardingRecord, 'status' | 'progress'> = {},
): AccessStop | undefined {
  const stop = Company.lockoutReason(company?.status);
  if (stop || company?.isKYBDone) return stop;
  if (onboarding.status === EOnboardingStatusV4.REJECTED) return 'rejected';
  if (onboarding.status === EOnboardingStatusV4.APPROVED) return 'unverified';
  const hasSubmittedAll =
    onboarding.status === EOnboardingStatusV4.USER_COMPLETED && !unfinishedSections(onboarding).length;
  return hasSubmittedAll ? 'unchecked' : 'unfinished';
}

/** Like `accessStopOf`, for records that may lack the verification: if unknown, it doesn't stop the client. */
export const knownAccessStopOf = (company?: Partial<Company> | null) =>
  accessStopOf({ status: company?.status, isKYBDone: company?.isKYBDone ?? true });

/** Shown to operators after the client's name. */
export const accessStopTexts = {
  deleted: 'was deleted',
  archived: 'is archived',
  revoked: 'has lost its access',
  rejected: 'is rejected',
  unverified: 'is no longer verified',
  unfinished: 'is not verified',
  unchecked: 'is not verified',
} satisfies Record<AccessStop, string>;
