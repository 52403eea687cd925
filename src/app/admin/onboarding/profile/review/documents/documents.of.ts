import { isSameId } from '@app/core/lists/by.id';
import type { OnboardingDocument, OnboardingDocumentType, SubmittedDocument } from '@app/domain/documents/document';
import type { DocumentsToSubmitResponse, OnboardingRecord } from '@app/domain/onboarding/onboarding.record';

type Id = number | string;

/** Category of documents whose type is unknown. They're reviewed too. */
const UNSORTED = 'UPLOADED';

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
export function named(
  document: SubmittedDocument,
  types: readonly OnboardingDocumentType[],
  shareholderId?: Id,
): OnboardingDocument {
  const type = types.find(({ id }) => id === document.typeId) ?? document.legacyDocType;
  return {
    ...document,
    ...(shareholderId !== undefined && { shareholderId }),
    documentType: type?.category ?? UNSORTED,
    ...(type && { title: type.title }),
  };
}

/** All submitted documents: the company's, then those of each owner. */
export function documentsOf(
  { companyDocuments, shareholders }: OnboardingRecord,
  types: readonly OnboardingDocumentType[],
): OnboardingDocument[] {
  return [
    ...(companyDocuments ?? []).map((document) => named(document, types)),
    ...(shareholders ?? []).flatMap(({ id, verification }) =>
      (verification?.documents ?? []).map((document) => named(document, types, id)),
    ),
  ];
}

/** Document categories of one owner, or else of the company, in the order in which they're requested. */
export function categoriesOf(
  types: readonly OnboardingDocumentType[],
  documents: readonly OnboardingDocument[],
  shareholderId?: Id,
): string[] {
  const isOurs = (one: { shareholderId?: Id }) =>
    shareholderId === undefined ? one.shareholderId === undefined : isSameId(one.shareholderId, shareholderId);
  const names = [
    ...types.filter(isOurs).map(({ category }) => category),
    ...documents.filter(isOurs).map(({ documentType }) => documentType),
  ];
  return [...new Set(names.filter((name): name is string => !!name))];
}
