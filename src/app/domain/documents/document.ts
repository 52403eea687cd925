export interface DocumentType {
  id: number | string;
  title?: string;
  category?: string;
  companyId?: number;
  shareholderId?: number;
  [field: string]: any;
}

/** A KYC document of a client under review. */
export interface KycDocument {
  id: number | string;
  documentType?: DocumentType;
  [field: string]: any;
}

/** An onboarding document of the applicant under review; one with a `shareholderId` belongs to that shareholder. */
export interface OnboardingDocument {
  id: number | string;
  typeId?: number | string;
  status?: string;
  /** Its category. */
  documentType?: string;
  title?: string;
  shareholderId?: number;
  [field: string]: any;
}
