import type { Address } from './address';

export enum EUserStatus {
  ACTIVE = 'ACTIVE',
  INACTIVE = 'INACTIVE',
  BLOCKED = 'BLOCKED',
  DELETED = 'DELETED',
}

/** Profile types. The `CLIENT_…` ones are also the names of a client company's built-in team roles. */
export enum EUserProfileType {
  ADMIN = 'ADMIN',
  DIRECTOR = 'DIRECTOR',
  UBO = 'UBO',
  BOT = 'BOT',
  CLIENT_SUPER_ADMIN = 'CLIENT_SUPER_ADMIN',
  CLIENT_SUB_ADMIN = 'CLIENT_SUB_ADMIN',
  CLIENT_APPROVER = 'CLIENT_APPROVER',
  CLIENT_CREATOR = 'CLIENT_CREATOR',
  CLIENT_READER = 'CLIENT_READER',
  OTHER = 'OTHER',
}

/** The personal details in a user record. */
export interface UserProfile {
  id?: number;
  reference?: string;
  firstName?: string;
  lastName?: string;
  fullName?: string;
  email?: string;
  /** Sent when a person is added, but never read. */
  password?: string;
  countryCode?: string;
  telephone?: string;
  status?: EUserStatus;
  userType?: EUserProfileType;
  designation?: string;
  percentOwnershipInCompany?: number;
  dob?: string;
  bvn?: string;
  address?: Address[];
  createdAt?: string;
  lastLoginAt?: string;
  lastActivityAt?: string;
  sourceIp?: string;
  browser?: string;
  isEmailVerified?: boolean;
  isProfileComplete?: boolean;
  isKYCDone?: boolean;
  isUserDetailsApproved?: boolean;
  inviteScreenViewCount?: number;
}

export const UserProfile = {
  isBlocked: (status?: string | null) => status === EUserStatus.BLOCKED,
  isActive: (status?: string | null) => status === EUserStatus.ACTIVE,
  isArchive: (status?: string | null) => status === EUserStatus.INACTIVE,
  isDeleted: (status?: string | null) => status === EUserStatus.DELETED,
  /** Whether sign-in codes and links would go somewhere else after a change. Whoever makes it could take over the account. */
  changesContactDetails: (before: UserProfile = {}, change: UserProfile = {}) =>
    (['email', 'countryCode', 'telephone'] as const).some(
      (name) => change[name] !== undefined && (change[name] || '') !== (before[name] || ''),
    ),
};
