import type { EDocumentStatus } from './document';

type Id = number | string;

export interface UploadedDocument {
  typeId?: Id;
  status?: EDocumentStatus;
}

/** A document that the onboarding asks for, with the types accepted for it. */
export interface DocumentToSubmit {
  id?: Id;
  required?: boolean;
  recommendations?: readonly { id?: Id; required?: boolean }[] | null;
}

/** Whether a document may still be accepted. A rejected one has to be replaced. */
const mayBeAccepted = { PENDING: true, APPROVED: true, DISAPPROVED: false } satisfies Record<EDocumentStatus, boolean>;
export const isRejected = ({ status }: UploadedDocument): boolean => !!status && mayBeAccepted[status] === false;

/**
 * Returns the rejected documents that haven't been replaced, neither by one of the same type nor by another that meets one of the
 * `requirements`. Once these are known, documents that are no longer requested don't count.
 */
export function documentsToReplace<T extends UploadedDocument>(
  documents: readonly T[] = [],
  requirements: readonly DocumentToSubmit[] = [],
): T[] {
  const notRejected = documents.filter((document) => !isRejected(document));
  const isReplaced = ({ typeId }: T) =>
    notRejected.some((other) => other.typeId === typeId) ||
    requirements.some(
      (requirement) => acceptsType(requirement, typeId) && isDocumentSubmitted(requirement, notRejected),
    );
  const isRequested = ({ typeId }: T) =>
    !requirements.length || requirements.some((requirement) => acceptsType(requirement, typeId));
  return documents.filter((document) => isRejected(document) && isRequested(document) && !isReplaced(document));
}

/** Whether a document submitted for this was rejected and hasn't been replaced yet. */
export function isRejectedFor(document: DocumentToSubmit, uploaded?: readonly UploadedDocument[] | null): boolean {
  return documentsToReplace(uploaded ?? [], [document]).some(({ typeId }) => acceptsType(document, typeId));
}

function acceptsType({ id, recommendations }: DocumentToSubmit, typeId?: Id): boolean {
  return recommendations?.length
    ? recommendations.some((recommendation) => recommendation.id === typeId)
    : id === typeId;
}

/** Whether the requested document has been submitted. */
export function isDocumentSubmitted(
  document?: DocumentToSubmit | null,
  uploaded?: readonly UploadedDocument[] | null,
): boolean {
  if (!document) return false;
  const isUploaded = ({ id }: { id?: Id }) => !!uploaded?.some(({ typeId }) => typeId === id);
  const { recommendations } = document;
  if (!recommendations?.length) return isUploaded(document);
  const required = recommendations.filter((recommendation) => recommendation.required);
  return required.length ? required.every(isUploaded) : recommendations.some(isUploaded);
}
