import { Company } from '@app/core/session/company';
import { EOnboardingStatusV4, type OnboardingProgress, type OnboardingRecord } from './onboarding.record';

/** What keeps a client off the platform, the gravest first. */
export type AccessStop =
  | 'deleted'
  | 'archived'
  | 'revoked'
  | 'rejected'
  /** It was approved, and its verification was taken back. */
  | 'unverified'
  /** It has still to tell or to hand in something. */
  | 'unfinished'
  /** It has told all, and waits for us. */
  | 'unchecked';

/** The sections that a company has not finished. */
export const missingOf = ({ progress = [] }: Pick<OnboardingRecord, 'progress'>): OnboardingProgress[] =>
  progress.filter(({ percentageCompleted }) => percentageCompleted < 100);

/**
 * Why a client may not use the platform; nothing where it may. Its standing and the verification in its own record decide
 * that; its onboarding, which may say something else, only tells why it is not verified.
 */
export function accessStopOf(
  company: Pick<Company, 'status' | 'isKYBDone'> | null | undefined,
  onboarding: Pick<OnboardingRecord, 'status' | 'progress'> = {},
): AccessStop | undefined {
  const stop = Company.lockoutReason(company?.status);
  if (stop || company?.isKYBDone) return stop;
  if (onboarding.status === EOnboardingStatusV4.REJECTED) return 'rejected';
  if (onboarding.status === EOnboardingStatusV4.APPROVED) return 'unverified';
  const hasToldAll = onboarding.status === EOnboardingStatusV4.USER_COMPLETED && !missingOf(onboarding).length;
  return hasToldAll ? 'unchecked' : 'unfinished';
}

/** The same for a record that may not say whether its company is verified: what is not known stops nobody. */
export const knownStopOf = (company?: Partial<Company> | null) =>
  accessStopOf({ status: company?.status, isKYBDone: company?.isKYBDone ?? true });

/** What operators read of a client, after its name. */
export const accessWords = {
  deleted: 'was deleted',
  archived: 'is archived',
  revoked: 'has lost its access',
  rejected: 'is rejected',
  unverified: 'is no longer verified',
  unfinished: 'is not verified',
  unchecked: 'is not verified',
} satisfies Record<AccessStop, string>;
