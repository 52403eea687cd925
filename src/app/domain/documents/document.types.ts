/** Which documents a company must bring. */
export enum EBusinessDocumentCompanyType {
  LIMITED_COMPANY = 'LIMITED_COMPANY',
  SOLE_TRADER = 'SOLE_TRADER',
}

/** No page asks for this yet. */
export enum EDocumentFileType {
  PDF = 'pdf',
  JPEG = 'jpeg',
  PNG = 'png',
}
