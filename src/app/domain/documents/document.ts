import type { EBusinessDocumentCompanyType } from './document.types';

export enum EDocumentStatus {
  APPROVED = 'APPROVED',
  PENDING = 'PENDING',
  DISAPPROVED = 'DISAPPROVED',
}

/** A type of document, or a purpose of payments. */
export interface DocumentType {
  id: number | string;
  title?: string;
  category?: string;
}

/** A document type requested from a company under review or from one of its shareholders. */
export interface OnboardingDocumentType extends DocumentType {
  description?: string;
  /** How many files to submit. It's also the maximum, except for supporting documents. */
  minimum?: number;
  /** File extensions, without the dot. */
  allowedFileTypes?: string[];
  companyType?: EBusinessDocumentCompanyType | '';
  companyId?: number;
  shareholderId?: number | string;
}

/** A KYC document of a company or shareholder. */
export interface KycDocument {
  id: number | string;
  documentType?: DocumentType;
  status?: 'pending' | 'approved' | 'disapproved';
  /** Whether an operator has marked it as ready for compliance. */
  preApproved?: boolean;
  /** Where the file is stored, or its address in the company register. */
  link?: string;
  country?: string;
  /** ID of the user it belongs to. */
  userRecordId?: number;
  shareholderId?: number | string;
  createdAt?: string;
}

/** A document submitted with payments: an invoice, or other proof of what they are for. */
export interface SupportingDocument {
  id: number | string;
  /** Storage key of the file. */
  url: string;
  /** The purpose that the document proves. */
  name?: string;
  /** Reference of the order or request it was submitted with. */
  reference?: string;
  userId?: number;
  userRecordId?: number;
  /** How it was submitted, such as "MANUAL". */
  source?: string;
  isFavorite?: boolean;
  createdAt?: string;
}

/** A file that a company or shareholder submitted during onboarding. */
export interface SubmittedDocument {
  id: number | string;
  typeId?: number | string;
  /** Storage key of the file, or its address in the company register. */
  link?: string;
  /** A signed link to the file. */
  url?: string;
  originalFilename?: string;
  mimeType?: string;
  size?: number;
  country?: string;
  status?: EDocumentStatus;
  /** Whether an operator has marked it as ready for compliance. */
  preApproved?: boolean;
  legacyDocType?: { category?: string; title?: string };
}

/** A document of the applicant under review; one with a `shareholderId` belongs to that shareholder. */
export interface OnboardingDocument extends SubmittedDocument {
  /** The document's category. */
  documentType?: string;
  title?: string;
  shareholderId?: number | string;
}
