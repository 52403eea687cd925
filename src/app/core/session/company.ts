import type { Address } from './address';

export enum ERiskType {
  LOW = 'LOW',
  MEDIUM = 'MEDIUM',
  HIGH = 'HIGH',
  VERY_HIGH = 'VERY_HIGH',
  OUT_OF_RISK_APPETITE = 'OUT_OF_RISK_APPETITE',
}

/** The risk levels of the current onboarding version. */
export enum ERiskTypeV4 {
  LOW = 'LOW',
  MEDIUM = 'MEDIUM',
  HIGH = 'HIGH',
  OUT_OF_RISK_APPETITE = 'OUT_OF_RISK_APPETITE',
}

export enum EPriority {
  P1 = 'P1',
  P2 = 'P2',
  P3 = 'P3',
}

export enum EClientStatus {
  ACTIVE = 'ACTIVE',
  INACTIVE = 'INACTIVE',
  BLOCKED = 'BLOCKED',
  DELETED = 'DELETED',
  FREEZED = 'FREEZED',
}

export enum EBusinessType {
  SINGLE_DIRECTOR = 'SINGLE_DIRECTOR',
  MULTI_DIRECTOR = 'MULTI_DIRECTOR',
  SOLE_TRADER = 'SOLE_TRADER',
}

/** The client company in a user record. */
export interface Company {
  id: number;
  reference?: string;
  companyName?: string;
  email?: string;
  countryCode?: string;
  telephone?: string;
  country?: string;
  companyNumber?: string;
  companyType?: string;
  companyCategory?: string;
  companySubCategory?: string;
  companyWebsite?: string;
  companyNumberOfEmployees?: number;
  incorporationDate?: string;
  /** The company's address, followed by its trading address. */
  address?: Address[];
  status?: EClientStatus;
  risk?: ERiskType;
  /** Score components as JSON. */
  riskScores?: string;
  priority?: EPriority;
  businessType?: EBusinessType;
  /** Whether the company has passed its checks. */
  isKYBDone?: boolean;
  isCompanyDetailsApproved?: boolean;
  /** An approval flag from the earlier onboarding, set by operators. */
  looksGood?: boolean;
  referralCode?: string;
  referralOrderCommission?: number;
}

/** Why a company's users can't sign in. Those of a frozen company can: they see its money, but can't move it. */
const lockoutReasons = {
  ACTIVE: undefined,
  FREEZED: undefined,
  BLOCKED: 'revoked',
  INACTIVE: 'archived',
  DELETED: 'deleted',
} as const satisfies Record<EClientStatus, string | undefined>;

const statusLabels = {
  ACTIVE: 'Active',
  FREEZED: 'Frozen',
  BLOCKED: 'Access revoked',
  INACTIVE: 'Archived',
  DELETED: 'Deleted',
} satisfies Record<EClientStatus, string>;

export const Company = {
  /** The status as operators see it. */
  statusLabel: (status?: EClientStatus | null) => (status ? (statusLabels[status] ?? status) : ''),
  /** What keeps all of the company's users from signing in. A company without a status was never shut out. */
  lockoutReason: (status?: EClientStatus | null) => (status ? lockoutReasons[status] : undefined),
  isBlocked: (status?: string | null) => status === EClientStatus.BLOCKED,
  isActive: (status?: string | null) => status === EClientStatus.ACTIVE,
  isArchive: (status?: string | null) => status === EClientStatus.INACTIVE,
  isDeleted: (status?: string | null) => status === EClientStatus.DELETED,
};
