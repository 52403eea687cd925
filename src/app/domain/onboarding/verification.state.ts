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

/** No page asks for this yet. */
export const VERIFICATION_FEATURE = 'verificationFeature';

export const initialVerificationState: VerificationState = {
  businessIdentityStatus: null,
  businessAddressStatus: null,
  businessPepStatus: null,
  uboStatus: [],
};

// Each takes the slice's value.
// No page asks for these yet.
export const getBusinessIdentityStatus = ({ businessIdentityStatus }: VerificationState) => businessIdentityStatus;
export const getBusinessAddressStatus = ({ businessAddressStatus }: VerificationState) => businessAddressStatus;
export const getUboStatus = ({ uboStatus }: VerificationState) => uboStatus;
export const getUboStatusById = ({ uboStatus }: VerificationState, shareholderId: number | string) =>
  uboStatus.find((one) => one.shareholderId === shareholderId);
