import { isSameId } from '@app/core/lists/by.id';
import type { OnboardingDocument, OnboardingDocumentType, SubmittedDocument } from '@app/domain/documents/document';
import type { DocumentsToSubmitResponse, OnboardingRecord } from '@app/domain/onboarding/onboarding.record';

type Id = number | string;

/** Category of documents whose type is unknown. They're reviewed too. */
const UNKNOWN_CATEGORY = 'UPLOADED';

/** All document types requested from a company and its owners, each with the ID of who is asked for it. */
export function typesOf(
  { company, shareholders }: DocumentsToSubmitResponse,
  companyId: number,
): OnboardingDocumentType[] {
  return [
    ...(company.documentsToSubmit ?? []).map((type) => ({ ...type, companyId })),
    ...(shareholders ?? []).flatMap(({ shareholderId, documentsToSubmit }) =>
      (documentsToSubmit ?? []).map((type) => ({ ...type, shareholderId: shareholderId ?? undefined })),
    ),
  ];
}

/** Adds the category and title of a document's type. Documents from the earlier onboarding contain their own. */
export function withDocumentType(
  document: SubmittedDocument,
  types: readonly OnboardingDocumentType[],
  shareholderId?: Id,
): OnboardingDocument {
  const type = types.find(({ id }) => id === document.typeId) ?? document.legacyDocType;
  return {
    ...document,
    ...(shareholderId !== undefined && { shareholderId }),
    documentType: type?.category ?? UNKNOWN_CATEGORY,
    ...(type && { title: type.title }),
  };
}

/** All submitted documents: the company's, then those of each owner. */
export function documentsOf(
  { companyDocuments, shareholders }: OnboardingRecord,
  types: readonly OnboardingDocumentType[],
): OnboardingDocument[] {
  return [
    ...(companyDocuments ?? []).map((document) => withDocumentType(document, types)),
    ...(shareholders ?? []).flatMap(({ id, verification }) =>
      (verification?.documents ?? []).map((document) => withDocumentType(document, types, id)),
    ),
  ];
}

/** Document categories of one owner, or else of the company, in the order in which they're requested. */
export function categoriesOf(
  types: readonly OnboardingDocumentType[],
  documents: readonly OnboardingDocument[],
  shareholderId?: Id,
): string[] {
  const matchesShareholderId = (item: { shareholderId?: Id }) =>
    shareholderId === undefined ? item.shareholderId === undefined : isSameId(item.shareholderId, shareholderId);
  const names = [
    ...types.filter(matchesShareholderId).map(({ category }) => category),
    ...documents.filter(matchesShareholderId).map(({ documentType }) => documentType),
  ];
  return [...new Set(names.filter((name): name is string => !!name))];
}
