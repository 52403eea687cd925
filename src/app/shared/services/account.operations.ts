import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import { endpoint, endpoints } from '../data/endpoints';
import { EUserStatus } from '../models/client/user.profile';
import { UserRecord } from '../models/client/user.record';
import {
  ApiAccess,
  CodeMeans,
  Invitation,
  LoginAnswer,
  LoginPayload,
  NewPassword,
  PendingRegistration,
  RegistrationAnswer,
  SignInResult,
  VerifyOtpPayload,
} from '../models/session';

/** Delivery means of one-time codes for a person who is not yet registered. */
export enum OTPModes {
  EMAIL = 'EMAIL',
  SMS = 'SMS',
}

interface UserAnswer {
  user: UserRecord;
}

const { session, registration, users, authenticator, developerApi } = endpoints;

/** The account and security operations of the session holder, one request each. */
export abstract class AccountOperations {
  /** What the sign-in page hands to the one-time-code page; memory only. */
  tempEmail?: string;
  tempPassword?: string;
  tempMobile?: string;
  tempReference?: string;
  tempUserRecordId?: number;
  mode?: CodeMeans;

  protected readonly http = inject(HttpClient);
  private readonly base = environment.apiUrl;

  login(payload: LoginPayload): Observable<LoginAnswer> {
    return this.http.post<LoginAnswer>(this.base + session.login, payload);
  }

  verifyEmail(token: string): Observable<{ success: boolean }> {
    return this.http.post<{ success: boolean }>(this.base + endpoint(session.verifyEmail, { token }), {});
  }

  forgotPassword(payload: { email: string }): Observable<unknown> {
    return this.http.post(this.base + session.forgotPassword, payload);
  }

  setPassword(token: string, payload: NewPassword): Observable<unknown> {
    return this.http.post(this.base + endpoint(session.setPassword, { token }), payload);
  }

  resetPassword(token: string, payload: NewPassword): Observable<unknown> {
    return this.http.post(this.base + endpoint(session.resetPassword, { token }), payload);
  }

  validateEmail(payload: object): Observable<PendingRegistration> {
    return this.http.post<PendingRegistration>(this.base + registration.create, payload);
  }

  register({ id, ...payload }: { id: string; password: string; browser: string }): Observable<RegistrationAnswer> {
    return this.http.post<RegistrationAnswer>(this.base + endpoint(registration.complete, { id }), payload);
  }

  inviteUser(invitation: Invitation): Observable<unknown> {
    return this.http.post(this.base + registration.invite, invitation);
  }

  getUserInviteDetailsByToken(id: string): Observable<PendingRegistration> {
    return this.http.get<PendingRegistration>(this.base + endpoint(registration.one, { id }));
  }

  updateUserInviteDetailsByToken(
    id: string,
    changes: { email: string } | { countryCode: string; telephone: string },
  ): Observable<unknown> {
    return this.http.patch(this.base + endpoint(registration.one, { id }), changes);
  }

  sendEmailOTPToUnregisteredUser(id: string, email: string): Promise<unknown> {
    return firstValueFrom(this.http.post(this.base + registration.emailCode, { id, email }));
  }

  sendPhoneOTPToUnregisteredUser(id: string, countryCode: string, telephone: string): Promise<unknown> {
    return firstValueFrom(this.http.post(this.base + registration.phoneCode, { id, countryCode, telephone }));
  }

  verifyOTPForGhost(id: string, mode: OTPModes, otp: string): Promise<unknown> {
    return firstValueFrom(this.http.post(this.base + registration.verifyCode, { id, mode, otp }));
  }

  verifyOTP(payload: VerifyOtpPayload): Observable<SignInResult> {
    const headers = {
      'lfx-profile-reference': payload.reference,
      'lfx-user-record-id': `${payload.userRecordId}`,
      'X-MFA': payload.otp,
    };
    return this.http.post<SignInResult>(`${this.base}/profile/verify-otp`, payload, { headers });
  }

  resendOTP(payload: { email?: string; password?: string; means: CodeMeans }): Observable<unknown> {
    return this.http.post(this.base + session.resendOtp, payload);
  }

  accountResendOTP(means?: CodeMeans): Observable<{ mode: CodeMeans }> {
    return this.http.post<{ mode: CodeMeans }>(this.base + session.accountResendOtp, { means });
  }

  sendOTP(reason: string): Observable<{ smsPartner: string }> {
    return this.http.post<{ smsPartner: string }>(this.base + session.sendOtp, { reason });
  }

  trackUnverifiedLogin(userRecordId: number): Promise<unknown> {
    return firstValueFrom(this.http.post(`${this.base}/users/track-unverified-login`, { userRecordId }));
  }

  getProfile(): Observable<UserAnswer> {
    return this.http.get<UserAnswer>(this.base + session.profile);
  }

  saveProfile(user: UserRecord): Observable<UserAnswer> {
    return this.http.put<UserAnswer>(this.base + session.profile, user);
  }

  updateUser(user: Partial<UserRecord> & { id: number }): Observable<UserAnswer> {
    return this.http.patch<UserAnswer>(this.base + endpoint(users.one, { id: user.id }), user);
  }

  updateUserDetails(user: Partial<UserRecord> & { id: number }): Observable<UserAnswer> {
    return this.http.patch<UserAnswer>(this.base + endpoint(users.details, { id: user.id }), user);
  }

  updateUserStatus(id: number, status: EUserStatus): Observable<UserAnswer> {
    return this.http.patch<UserAnswer>(this.base + endpoint(users.status, { id }), { status });
  }

  resetUserMFA(id: number): Observable<UserAnswer> {
    return this.http.delete<UserAnswer>(this.base + endpoint(users.authenticator, { id }));
  }

  updatePassword(payload: { password: string; newPassword: string; confirmPassword: string }): Observable<unknown> {
    return this.http.post(this.base + users.password, payload);
  }

  generateAuthenticatorSecret(): Promise<{ secret: string; url: string }> {
    return firstValueFrom(this.http.post<{ secret: string; url: string }>(this.base + authenticator.secret, {}));
  }

  saveAuthenticatorSecret(payload: { token: string; secret: string }): Promise<unknown> {
    return firstValueFrom(this.http.post(this.base + authenticator.save, payload));
  }

  /** The code to check travels as the held multi-factor code. */
  verifyAuthenticatorToken(): Promise<{ success?: boolean; token?: string }> {
    return firstValueFrom(this.http.post<{ success?: boolean; token?: string }>(this.base + authenticator.verify, {}));
  }

  getWhitelistingApiDetails(): Promise<{ apiKeyData?: ApiAccess }> {
    return firstValueFrom(this.http.get<{ apiKeyData?: ApiAccess }>(this.base + developerApi.whitelist));
  }

  updateWhilistingApi(access: ApiAccess, code: string): Promise<{ data: ApiAccess }> {
    return firstValueFrom(this.http.put<{ data: ApiAccess }>(this.base + developerApi.whitelist, access, mfa(code)));
  }

  generateUserApiKey(userRecordId: number, code: string): Promise<{ apiKey: string }> {
    return firstValueFrom(
      this.http.post<{ apiKey: string }>(this.base + developerApi.keys, { userRecordId }, mfa(code)),
    );
  }

  getUserApiKey(userRecordId: number): Promise<{ result?: unknown[] }> {
    return firstValueFrom(
      this.http.get<{ result?: unknown[] }>(this.base + endpoint(developerApi.userKeys, { userRecordId })),
    );
  }

  changeStatusUserApiKey(id: number | string, code: string): Promise<unknown> {
    return firstValueFrom(this.http.patch(this.base + endpoint(developerApi.keyStatus, { id }), {}, mfa(code)));
  }

  deleteApiKey(id: number | string, code: string): Promise<unknown> {
    return firstValueFrom(this.http.delete(this.base + endpoint(developerApi.key, { id }), mfa(code)));
  }

  getCertificationStatus(query: { listAll: false; customPageSize: number; page: number }): Promise<{
    items: unknown[];
    metadata: { total: number };
  }> {
    return firstValueFrom(
      this.http.get<{ items: unknown[]; metadata: { total: number } }>(this.base + developerApi.certification, {
        params: query,
      }),
    );
  }

  updateApiStatus(payload: { apiCertification: boolean }): Promise<unknown> {
    return firstValueFrom(this.http.put(this.base + developerApi.certification, payload));
  }

  deleteTestCases(): Promise<unknown> {
    return firstValueFrom(this.http.delete(this.base + developerApi.testCases));
  }
}

/** A one-time code for this request alone. */
const mfa = (code: string) => ({ headers: { 'X-MFA': code } });
