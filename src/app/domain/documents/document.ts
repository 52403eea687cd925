import type { EBusinessDocumentCompanyType } from './document.types';

export enum EDocumentStatus {
  APPROVED = 'APPROVED',
  PENDING = 'PENDING',
  DISAPPROVED = 'DISAPPROVED',
}

/** What a document can be, or what a payment can be for. */
export interface DocumentType {
  id: number | string;
  title?: string;
  category?: string;
}

/** A type that a company under review, or one of its shareholders, is asked for. */
export interface OnboardingDocumentType extends DocumentType {
  description?: string;
  /** How many files it takes. */
  minimum?: number;
  /** Endings of file names, without the point. */
  allowedFileTypes?: string[];
  companyType?: EBusinessDocumentCompanyType | '';
  companyId?: number;
  shareholderId?: number | string;
}

/** A KYC document of a client under review. */
export interface KycDocument {
  id: number | string;
  documentType?: DocumentType;
  status?: 'pending' | 'approved' | 'disapproved';
  /** An operator holds it ready for compliance. */
  preApproved?: boolean;
  /** Where the file lies; papers of the company register have their address there. */
  link?: string;
  country?: string;
  /** Whose it is. */
  userRecordId?: number;
  shareholderId?: number | string;
  createdAt?: string;
}

/** A paper that comes with payments: an invoice, or another proof of what they are for. */
export interface SupportingDocument {
  id: number | string;
  /** Names the file in the store. */
  url: string;
  /** The purpose it proves. */
  name?: string;
  /** Of the order or request that it came with. */
  reference?: string;
  userId?: number;
  userRecordId?: number;
  /** How it came, such as "MANUAL". */
  source?: string;
  isFavorite?: boolean;
  createdAt?: string;
}

/** A file that a company or a shareholder has handed in during the onboarding. */
export interface SubmittedDocument {
  id: number | string;
  typeId?: number | string;
  /** Names the file in the store; papers of the company register have their address there. */
  link?: string;
  /** A signed address. */
  url?: string;
  originalFilename?: string;
  mimeType?: string;
  size?: number;
  country?: string;
  status?: EDocumentStatus;
  /** An operator holds it ready for compliance. */
  preApproved?: boolean;
  legacyDocType?: { category?: string; title?: string };
}

/** A document of the applicant under review; one with a `shareholderId` belongs to that shareholder. */
export interface OnboardingDocument extends SubmittedDocument {
  /** Its category. */
  documentType?: string;
  title?: string;
  shareholderId?: number | string;
}
