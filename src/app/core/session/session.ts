import type { EPlatformAccessType, PermissionEntry } from './user.record';

export interface FormattedPermission {
  accessLevel: string;
  role: string;
  permission: string;
  entityType: string;
}

export interface FormattedPermissions {
  roleName: string;
  permission: FormattedPermission[];
}

export interface LoginStateEvent {
  loggedIn: boolean;
  /** Idle period in seconds. */
  timeout?: number;
}

/** What the session reads of its token; the signature is the back end's concern. */
export interface SessionClaims {
  role: EPlatformAccessType;
  /** Minutes for which an operator's multi-factor code holds. */
  mfaTimeout?: number;
}

/** How one-time codes travel: authenticator app, text message, chat, phone call or e-mail. */
export type CodeChannel = 'totp' | 'sms' | 'whatsapp' | 'call' | 'email';

export interface LoginPayload {
  email: string;
  password: string;
  mode: 'email';
  browser: string;
  txnData?: string;
}

export interface LoginAnswer {
  mobile?: string;
  reference?: string;
  userRecordId?: number;
  mode?: CodeChannel;
}

export interface VerifyOtpPayload {
  email: string;
  password: string;
  otp: string;
  deviceLabel: string;
  reference: string;
  userRecordId: number;
}

/** What opens a session. */
export interface SignInResult {
  token: string;
  timeout?: number;
  /** May hold empty entries. */
  permissions?: (PermissionEntry | null)[];
  firstTimeLogin?: boolean;
}

export interface PendingRegistration {
  id: string;
  /** Who registers the business. */
  firstName: string;
  lastName: string;
  companyName: string;
  companyNumber: string;
  country: string;
  /** How they heard of the platform. */
  moreInfo: string;
  companyEmail: string;
  /** Dial code, a hyphen, the national number. */
  companyTelephone: string;
  isEmailVerified: boolean;
  isPhoneVerified: boolean;
}

export interface RegistrationAnswer extends SignInResult {
  /** The company's onboarding has begun with it. */
  onboarding: { id: number | string; companyId: number };
}

export interface Invitation {
  firstName: string;
  lastName: string;
  companyName: string;
  email: string;
  countryCode: string;
  telephone: string;
  originSource: string;
  country: string;
  companyNumber: string;
}

export interface NewPassword {
  password: string;
  confirmPassword: string;
}

/** A key to the developer API; its secret is shown once, when it is made. */
export interface ApiClient {
  id: number;
  userRecordId: number;
  status: 'active' | 'inactive';
}

/** A key that was just made. */
export interface NewApiKey {
  id?: number;
  apiKey: string;
}

export interface ApiAccess {
  id: number;
  userId: number;
  rateLimit: number;
  isApiEnabled: boolean;
  permission: string;
  ips: string[];
}

/** What the platform has seen of a call that a company tries out. */
export interface ApiTestCase {
  id: number;
  name: string;
  status: 'passed' | 'failed' | 'pending';
  message?: string;
  updatedAt: string;
}
