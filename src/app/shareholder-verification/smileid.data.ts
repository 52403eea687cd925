/** Countries where identities are checked by a camera in the page. */
export const smileIdSupportedCountries = ['NG', 'KE', 'GH'];
/** Countries among them where the camera also captures the document. */
export const smileIdCountriesWithDocumentBiometricKyc = ['KE'];

export interface IdentityDocument {
  idName: string;
  /** The vendor's name for this type of document. */
  idType: string;
  regex: RegExp;
}

const document = (idName: string, idType: string, regex: RegExp): IdentityDocument => ({ idName, idType, regex });

/** The accepted documents of each country, and the format of their numbers. */
export const smileIdRequiredDocuments: Readonly<
  Record<string, { countryCode: string; documents: readonly IdentityDocument[] } | undefined>
> = {
  Ghana: {
    countryCode: 'GH',
    documents: [
      document("Driver's License", 'DRIVERS_LICENSE', /^[a-zA-Z0-9!-]{6,18}$/i),
      document('Passport', 'PASSPORT', /^[A-Z][0-9]{7,9}$/i),
      document('Social Security and National Insurance Trust', 'SSNIT', /^[a-zA-Z]{1}[a-zA-Z0-9]{12,14}$/i),
      document('Voter ID', 'VOTER_ID', /^[0-9]{10,12}$/),
      document('New Voter ID', 'NEW_VOTER_ID', /^[0-9]{10,12}$/),
    ],
  },
  Kenya: {
    countryCode: 'KE',
    documents: [
      document('Alien Card', 'ALIEN_CARD', /^[0-9]{6,9}$/),
      document("Driver's License", 'DRIVERS_LICENSE', /^[0-9]{1,9}$/),
      document('KYA Pin', 'KRA_PIN', /^[0-9]{1,9}$/),
      document('National ID', 'NATIONAL_ID', /^[0-9]{1,9}$/),
      document('National Id (Without photo)', 'NATIONAL_ID_NO_PHOTO', /^[0-9]{1,9}$/),
      document('Passport', 'PASSPORT', /^[A-Z0-9]{7,9}$/),
    ],
  },
  Nigeria: {
    countryCode: 'NG',
    documents: [
      document('Bank Verification Number', 'BVN', /^[0-9]{11}$/),
      document('National Identification Number Version 2', 'NIN_V2', /^[0-9]{11}$/),
      document('National Identification Number Slip', 'NIN_SLIP', /^[0-9]{11}$/),
      document("Driver's License", 'DRIVERS_LICENSE', /^[a-zA-Z]{3}([ -]{1})?[A-Z0-9]{6,12}$/i),
      document('Voter ID', 'VOTER_ID', /^[a-zA-Z0-9 ]{9,20}$/i),
    ],
  },
};
