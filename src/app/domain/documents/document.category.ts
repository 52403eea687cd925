/** Categories of onboarding documents, including the labels of the previous onboarding. */
export enum EDocumentCategoriesV4 {
  BUSINESS_DOCUMENTS = 'BUSINESS DOCUMENTS',
  PROOF_OF_BUSINESS_ADDRESS = 'PROOF OF BUSINESS ADDRESS',
  PROOF_OF_RESIDENTIAL_ADDRESS = 'PROOF OF RESIDENTIAL ADDRESS',
  /**
   * The value says "IDENTIFICATION" where the key says "IDENTITY", so the label can't be derived
   * from the key.
   */
  IDENTITY_DOCUMENTS = 'IDENTIFICATION DOCUMENTS',
  SUPPORTING_DOCUMENTS = 'SUPPORTING DOCUMENTS',
  LEGACY_PROOF_OF_BUSINESS_ADDRESS = 'Proof of Business Address (issued within the last 3 months)',
  /**
   * Differs from `BUSINESS_DOCUMENTS` only in case, so comparisons must be case-sensitive to tell
   * them apart.
   */
  LEGACY_BUSINESS_DOCUMENTS = 'Business Documents',
  LEGACY_IDENTITY_DOCUMENT = 'Identity Document for Business Owner / Director',
  LEGACY_RESIDENTIAL_DOCUMENTS = 'Proof of residential address',
}
