export interface UboVerification {
  shareholderId: number | string;
  identityStatus?: string;
  addressStatus?: string;
}

/** How far the documents of the client under review are verified. */
export interface VerificationState {
  businessIdentityStatus: string | null;
  businessAddressStatus: string | null;
  businessPepStatus: string | null;
  uboStatus: UboVerification[];
}

export const VERIFICATION_FEATURE = 'verificationFeature';

export const initialVerificationState: VerificationState = {
  businessIdentityStatus: null,
  businessAddressStatus: null,
  businessPepStatus: null,
  uboStatus: [],
};
