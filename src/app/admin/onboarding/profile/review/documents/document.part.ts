import { isSameId } from '@app/core/lists/by.id';
import { EDocumentStatus, type OnboardingDocument } from '@app/domain/documents/document';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { documentsOf } from './documents.of';

/** Actions on a document require that its file and status are still those that the operator has seen. */
export const documentPart = (shown: OnboardingDocument) => ({
  recordLabel: 'document',
  shown,
  selectPart: (record: OnboardingRecord) =>
    documentsOf(record, []).find(
      (document) => isSameId(document.id, shown.id) && isSameId(document.shareholderId, shown.shareholderId),
    ),
  dependsOn: ({ link, status }: OnboardingDocument) => [link, status ?? EDocumentStatus.PENDING],
});
