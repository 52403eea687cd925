import type { EditWithout } from '@app/core/requests/seen';
import type { Company } from './company';
import type { UserProfile } from './user.profile';

/** Which side of the platform a user belongs to. */
export enum EPlatformAccessType {
  /** Operators of the platform. */
  LUMRA_ADMIN = 'LUMRA_ADMIN',
  CLIENT_ADMIN = 'CLIENT_ADMIN',
  /** Members of a client business. */
  NORMAL_CLIENT = 'NORMAL_CLIENT',
  BOT = 'BOT',
}

/** The operator role above all others. */
export const HEAD_ROLE = 'Super Admin';

/** A permission as the back end sends it. */
export interface PermissionEntry {
  accessLevel: string;
  role: { name: string };
  permission: { name: string; entityType: string };
}

/** Settings that operators manage for a client company. */
export interface CompanySettings {
  walletOutDisabled?: boolean;
  bankOutDisabled?: boolean;
  blockB2BTransfer?: boolean;
  blockBeneficiary?: boolean;
  allowTopupViaCard?: boolean;
  cardTopUpBlockedAt?: Date | string | null;
  forcedPobo?: boolean;
  eligibleForGlobalAndLocalAccount?: boolean;
  eligibleForClearbankUK?: boolean;
  eligibleForClearbankMCCY?: boolean;
  eligibleForBankingCircle?: boolean;
  eligibleForCFSB?: boolean;
  eligibleForProvidus?: boolean;
  triggerEDDQuestions?: boolean;
  triggerChasers?: boolean;
  apiCertification?: boolean;
  transactionSizeMultiplier?: number;
  transactionVolumeMultiplier?: number;
  transactionQuantityMultiplier?: number;
  transactionCounterPartyMultiplier?: number;
  allowInboundIndividuals?: boolean;
  allowInboundThirdParties?: boolean;
  allowOutboundIndividuals?: boolean;
  allowOutboundThirdParties?: boolean;
  firstPartyAltNames?: string[];
  otcOfflineAccept?: boolean;
  otcAutoDebitDefault?: boolean;
  expectedPricing?: string;
  salePricingNotes?: string;
}

export enum EOnboardingVersion {
  V1 = 'V1',
  V2 = 'V2',
  V3 = 'V3',
  V4 = 'V4',
}

export interface OnboardingData {
  onboardingVersion?: EOnboardingVersion;
  showNewOnboarding?: boolean;
  onboardingState?: string;
  /** The client's status with the account managers (AM) and with compliance (CM). */
  amStatus?: string;
  cmStatus?: string;
  /** When all checks were passed. */
  onboardedAt?: string;
  /** Chosen use cases as JSON. */
  platformUseCase?: string;
  /** Chosen purposes as JSON. */
  purposeOfUsingLumraServices?: string;
}

export interface ProfileSettings {
  defaultCurrencies?: { currencyFromId?: number; currencyToId?: number };
  /** Seconds of inactivity until the sign-out warning. */
  overrideTimeout?: number | null;
  /** Set once an authenticator app has been registered. */
  authenticatorSecret?: string;
  failedLoginAttempts?: number;
  forgotPasswordAttempts?: number;
}

interface Proof {
  /** URL of an image. */
  proof?: string;
}

/** Responses of the identity vendors. One with an error contains nothing else. */
export interface IdentityChecks {
  smileId?: {
    firstName?: string;
    middleName?: string;
    lastName?: string;
    gender?: string;
    dob?: string;
    telephone?: string;
    address?: string;
    /** A JPEG in Base64. */
    image?: string;
    error?: string;
  };
  smileIdCompany?: {
    companyName?: string;
    companyType?: string;
    companyActivity?: string;
    registrationDate?: string;
    address?: string;
    directors?: unknown;
    error?: string;
  };
  shuftiProVerificationResponse?: {
    /** The outcome of the check. */
    event?: string;
    proofs?: { face?: Proof; document?: Proof; address?: Proof };
  };
  shuftiProBusinessAMLResponse?: { reference?: string; event?: string };
}

/** Any user, operator or client. Other fields from the back end are passed through unchanged. */
export interface UserRecord {
  id: number;
  reference?: string;
  accessType: EPlatformAccessType;
  companyId?: number;
  company?: Company;
  profile?: UserProfile;
  profileId?: number;
  companySettings?: CompanySettings;
  onboardingData?: OnboardingData;
  profileSettings?: ProfileSettings;
  permissions?: (PermissionEntry | null)[];
  roleName?: string;
  roleId?: number;
  emailHashForIntercom?: string;
  kycVendorData?: IdentityChecks;
  riskScores?: string;
  bankRiskScores?: string;
  bankRisk?: string;
  updatedAt?: string;
}

export const UserRecord = {
  isLumraAdmin: (accessType?: string | null) => accessType === EPlatformAccessType.LUMRA_ADMIN,
  isClientAdmin: (accessType?: string | null) => accessType === EPlatformAccessType.CLIENT_ADMIN,
  isNormalClient: (accessType?: string | null) => accessType === EPlatformAccessType.NORMAL_CLIENT,
  isBOT: (accessType?: string | null) => accessType === EPlatformAccessType.BOT,
};

/** Flags that are sent at the top level of a change, even if the record holds them in one of its parts. */
export type UserFlag =
  | 'isUserDetailsApproved'
  | 'isCompanyDetailsApproved'
  | 'isDemoConducted'
  | 'showNewOnboarding'
  | 'triggerEDDQuestions'
  | 'triggerChasers';

/** A change to a user's record. Each part contains only the fields to change. */
export type UserChange = Partial<Record<keyof UserRecord | UserFlag, unknown>>;

/** Like `UserChange`, but without the approvals that let a client in. Only that of the company details can be withdrawn here. */
export interface UserEdit extends Partial<Record<UserFlag, never>> {
  profile?: EditWithout<UserProfile, 'isKYCDone' | 'isUserDetailsApproved'>;
  company?:
    | EditWithout<Partial<Company>, 'status' | 'isKYBDone' | 'isCompanyDetailsApproved' | 'looksGood'>
    | WithdrawnApproval;
  onboardingData?: EditWithout<OnboardingData, 'onboardingState'>;
}

interface WithdrawnApproval {
  isCompanyDetailsApproved: false;
}
