export interface UboVerification {
  shareholderId: number | string;
  identityStatus?: string;
  addressStatus?: string;
}

/** Verification status of the documents of the client under review. */
export interface VerificationState {
  businessIdentityStatus: string | null;
  businessAddressStatus: string | null;
  businessPepStatus: string | null;
  uboStatus: UboVerification[];
}

/** Not used by any page yet. */
export const VERIFICATION_FEATURE = 'verificationFeature';

export const initialVerificationState: VerificationState = {
  businessIdentityStatus: null,
  businessAddressStatus: null,
  businessPepStatus: null,
  uboStatus: [],
};

// These take the slice's value. No page uses them yet.
export const getBusinessIdentityStatus = ({ businessIdentityStatus }: VerificationState) => businessIdentityStatus;
export const getBusinessAddressStatus = ({ businessAddressStatus }: VerificationState) => businessAddressStatus;
export const getUboStatus = ({ uboStatus }: VerificationState) => uboStatus;
export const getUboStatusById = ({ uboStatus }: VerificationState, shareholderId: number | string) =>
  uboStatus.find((ubo) => ubo.shareholderId === shareholderId);
