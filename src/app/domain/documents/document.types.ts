/** The kind of company, which determines the documents it must submit. */
export enum EBusinessDocumentCompanyType {
  LIMITED_COMPANY = 'LIMITED_COMPANY',
  SOLE_TRADER = 'SOLE_TRADER',
}

/** Not used by any page yet. */
export enum EDocumentFileType {
  PDF = 'pdf',
  JPEG = 'jpeg',
  PNG = 'png',
}
