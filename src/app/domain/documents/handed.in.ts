import type { EDocumentStatus } from './document';

type Id = number | string;

export interface UploadedDocument {
  typeId?: Id;
}

/** A document that the onboarding asks for, with the types that are taken for it. */
export interface DocumentToSubmit {
  id?: Id;
  required?: boolean;
  recommendations?: readonly { id?: Id; required?: boolean }[] | null;
}

/** Whether a paper may still be taken; one that was rejected has to be replaced. */
const mayCount = { PENDING: true, APPROVED: true, DISAPPROVED: false } satisfies Record<EDocumentStatus, boolean>;
export const isRejected = ({ status }: { status?: EDocumentStatus }): boolean => !!status && mayCount[status] === false;

/** The rejected papers for which nothing has come since. */
export const toReplace = <T extends UploadedDocument & { status?: EDocumentStatus }>(papers: readonly T[] = []): T[] =>
  papers.filter((one) => isRejected(one) && !papers.some((other) => other.typeId === one.typeId && !isRejected(other)));

/** Whether what is asked for has been handed in. */
export function isAvailable(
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
