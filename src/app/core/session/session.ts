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

/** What we read from the session's token. Verifying its signature is up to the back end. */
export interface SessionClaims {
  role: EPlatformAccessType;
  /** Minutes for which an operator's multi-factor code stays valid. */
  mfaTimeout?: number;
}

/** How one-time codes are delivered: authenticator app, text message, WhatsApp, phone call or email. */
export type CodeChannel = 'totp' | 'sms' | 'whatsapp' | 'call' | 'email';

export interface LoginPayload {
  email: string;
  password: string;
  mode: 'email';
  browser: string;
  txnData?: string;
}

export interface LoginResponse {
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

/** The response that opens a session. */
export interface SignInResult {
  token: string;
  timeout?: number;
  /** May contain empty entries. */
  permissions?: (PermissionEntry | null)[];
  firstTimeLogin?: boolean;
}

export interface PendingRegistration {
  id: string;
  /** The person who registers the business. */
  firstName: string;
  lastName: string;
  companyName: string;
  companyNumber: string;
  country: string;
  /** How they heard about the platform. */
  moreInfo: string;
  companyEmail: string;
  /** Dial code, hyphen and national number. */
  companyTelephone: string;
  isEmailVerified: boolean;
  isPhoneVerified: boolean;
}

export interface RegistrationResponse extends SignInResult {
  /** The company's onboarding, which begins with the registration. */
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

/** A key for the developer API. Its secret is shown once, when the key is created. */
export interface ApiClient {
  id: number;
  userRecordId: number;
  status: 'active' | 'inactive';
}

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
  ips?: string[];
}

/** A call that a company tries out on the developer API, with the result that the platform saw. */
export interface ApiTestCase {
  id: number;
  name: string;
  status: 'passed' | 'failed' | 'pending';
  message?: string;
  updatedAt: string;
}
