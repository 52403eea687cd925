/*
 * Decides from an owner's data alone what applies to them: automatic selection, KYC checks and
 * approval. The functions keep no state, and the tooltip relies on the same test as the lock, so
 * the two agree.
 */
import { isSameId } from '@app/core/lists/by.id';
import type { OnboardingDocument } from '@app/domain/documents/document';
import {
  EShareholderKYCStatus,
  EShareholderStatus,
  type OnboardingShareholder,
} from '@app/domain/onboarding/onboarding.record';
import { EShareholderType } from '@app/domain/onboarding/shareholder.type';

const { PENDING, IN_PROGRESS, APPROVED } = EShareholderKYCStatus;

/** Active owners of a quarter of the company or more are always verified. */
export const autoSelectedForOnboarding = ({ percentOwnershipInCompany = 0, status }: OnboardingShareholder) =>
  percentOwnershipInCompany >= 25 && status === EShareholderStatus.ACTIVE;

export const selectForOnboardingTooltip = (owner: OnboardingShareholder) =>
  autoSelectedForOnboarding(owner)
    ? 'Shareholder automatically selected for verification due to over 25% ownership. Cannot be disabled.'
    : 'Select shareholder for onboarding verification.';

/** Only individuals have an identity to verify. */
export const showKYCChecks = ({ ownerType }: OnboardingShareholder) => ownerType === EShareholderType.INDIVIDUAL;

/**
 * An owner without a KYC status also passes, as only the two unfinished ones are ruled out.
 */
export const showViewKYCDetails = ({ kycStatus }: OnboardingShareholder) =>
  kycStatus !== PENDING && kycStatus !== IN_PROGRESS;

export const isShareholderApproved = ({ kycStatus }: OnboardingShareholder) => kycStatus === APPROVED;

/** Returns `false` if there are no documents. */
export function areDocumentsApproved(
  { id }: OnboardingShareholder,
  documents: readonly OnboardingDocument[] | null,
): boolean {
  // A list that is null counts as empty.
  const ownerDocuments = (documents ?? []).filter(({ shareholderId }) => isSameId(shareholderId, id));
  // The length test is needed because every is true for an empty list. One approved and one
  // pending document give false.
  return !!ownerDocuments.length && ownerDocuments.every(({ status }) => status === 'APPROVED');
}
