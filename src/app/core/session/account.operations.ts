/*
 * Maps each account task to one request, through a client that is bound to the API's address.
 * Methods that return a promise subscribe at once through `firstValueFrom`, while those that
 * return an Observable leave subscribing to the caller. Confirmation codes travel separately from
 * the data, mostly by way of `withCode`. Where an id or a secret is typed as `Seen`, the caller
 * has to get it from a check such as `ensureUnchanged` first, so a plain value doesn't compile.
 * The class is abstract and keeps only the client and what the sign-in steps hand over to each
 * other.
 */
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import { agreedEndpoints, endpoint, endpoints } from '@app/core/requests/endpoints';
import type { PagedResponse } from '@app/core/lists/paged.list';
import { EUserStatus } from './user.profile';
import { type UserChange, type UserEdit, UserRecord } from './user.record';
import {
  ApiAccess,
  ApiClient,
  ApiTestCase,
  CodeChannel,
  Invitation,
  LoginResponse,
  LoginPayload,
  NewApiKey,
  NewPassword,
  PendingRegistration,
  RegistrationResponse,
  SignInResult,
  VerifyOtpPayload,
} from './session';
import { backEndClient, withCode } from '@app/core/requests/back.end.client';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import type { Seen } from '@app/core/requests/seen';

/** Ways to send one-time codes to someone who isn't registered yet. */
export enum OTPModes {
  EMAIL = 'EMAIL',
  SMS = 'SMS',
}

/**
 * Updates return a `Partial` of this, so their callers have to cope with a response that has no
 * `user`.
 */
interface UserResponse {
  user: UserRecord;
}

const { session, registration, users, authenticator, developerApi } = endpoints;

/** Requests about accounts and security, such as signing in, registration, profiles, authenticators and API keys. */
export abstract class AccountOperations {
  /** What the sign-in page passes to the one-time-code page. Kept in memory only. */
  tempEmail?: string;
  tempPassword?: string;
  tempMobile?: string;
  tempReference?: string;
  tempUserRecordId?: number;
  mode?: CodeChannel;

  /**
   * Created once for each instance, with the `apiUrl` of that moment. Subclasses can send their
   * own requests through it.
   */
  protected readonly api = backEndClient(environment.apiUrl);

  login(payload: LoginPayload): Observable<LoginResponse> {
    return this.api.post<LoginResponse>(session.login, payload);
  }

  /**
   * The token goes into the endpoint, so the body is just an empty object.
   */
  verifyEmail(token: string): Observable<{ success: boolean }> {
    return this.api.post<{ success: boolean }>(endpoint(session.verifyEmail, { token }), {});
  }

  forgotPassword(payload: { email: string }): Observable<unknown> {
    return this.api.post(session.forgotPassword, payload);
  }

  setPassword(token: string, payload: NewPassword): Observable<unknown> {
    return this.api.post(endpoint(session.setPassword, { token }), payload);
  }

  resetPassword(token: string, payload: NewPassword): Observable<unknown> {
    return this.api.post(endpoint(session.resetPassword, { token }), payload);
  }

  validateEmail(payload: object): Observable<PendingRegistration> {
    return this.api.post<PendingRegistration>(registration.create, payload);
  }

  /**
   * The id is split off for the endpoint, and only the remaining fields, `password` and `browser`,
   * are sent as the body.
   */
  register({ id, ...payload }: { id: string; password: string; browser: string }): Observable<RegistrationResponse> {
    return this.api.post<RegistrationResponse>(endpoint(registration.complete, { id }), payload);
  }

  inviteUser(invitation: Invitation): Observable<unknown> {
    return this.api.post(registration.invite, invitation);
  }

  getUserInviteDetailsByToken(id: string): Observable<PendingRegistration> {
    return this.api.get<PendingRegistration>(endpoint(registration.one, { id }));
  }

  /**
   * The union makes a telephone number without its country code a type error. The changes go to
   * the same endpoint that `getUserInviteDetailsByToken` reads.
   */
  updateUserInviteDetailsByToken(
    id: string,
    changes: { email: string } | { countryCode: string; telephone: string },
  ): Observable<unknown> {
    return this.api.patch(endpoint(registration.one, { id }), changes);
  }

  /**
   * The request starts with the call, even if nobody awaits the promise. Failures reject it, so
   * callers have to handle them there.
   */
  sendEmailOTPToUnregisteredUser(id: string, email: string): Promise<unknown> {
    return firstValueFrom(this.api.post(registration.emailCode, { id, email }));
  }

  sendPhoneOTPToUnregisteredUser(id: string, countryCode: string, telephone: string): Promise<unknown> {
    return firstValueFrom(this.api.post(registration.phoneCode, { id, countryCode, telephone }));
  }

  /**
   * One endpoint checks both kinds of code, so `mode` has to match the method that sent the code:
   * `EMAIL` after `sendEmailOTPToUnregisteredUser`, `SMS` after `sendPhoneOTPToUnregisteredUser`.
   */
  verifyOTPForGhost(id: string, mode: OTPModes, otp: string): Promise<unknown> {
    return firstValueFrom(this.api.post(registration.verifyCode, { id, mode, otp }));
  }

  verifyOTP(payload: VerifyOtpPayload): Observable<SignInResult> {
    // Header values have to be strings, so a `userRecordId` of 42 is sent as "42". The template
    // would also turn undefined into the text "undefined", so the id must be known by now.
    const headers = {
      'lfx-profile-reference': payload.reference,
      'lfx-user-record-id': `${payload.userRecordId}`,
      'X-MFA': payload.otp,
    };
    return this.api.post<SignInResult>(agreedEndpoints.session.verifyOtp, payload, headers);
  }

  /**
   * Takes the email address and password because nobody is signed in yet at this step.
   * `accountResendOTP` asks for no such details.
   */
  resendOTP(payload: { email?: string; password?: string; means: CodeChannel }): Observable<unknown> {
    return this.api.post(session.resendOtp, payload);
  }

  /**
   * `means` may be left out, so rely on the `mode` in the response to tell the user where to look
   * for the code.
   */
  accountResendOTP(means?: CodeChannel): Observable<{ mode: CodeChannel }> {
    return this.api.post<{ mode: CodeChannel }>(session.accountResendOtp, { means });
  }

  sendOTP(reason: string): Observable<{ smsPartner: string }> {
    return this.api.post<{ smsPartner: string }>(session.sendOtp, { reason });
  }

  trackUnverifiedLogin(userRecordId: number): Promise<unknown> {
    return firstValueFrom(this.api.post(agreedEndpoints.session.unverifiedLogin, { userRecordId }));
  }

  /**
   * `'user'` is the property of `UserResponse` that holds the record.
   */
  getProfile(): Observable<UserResponse> {
    return this.api.one<UserResponse>(session.profile, 'user');
  }

  /**
   * Takes a whole `UserRecord`, as this is a PUT. To send just some fields, use `updateUser`,
   * which is a PATCH and accepts a partial record.
   */
  saveProfile(user: UserRecord & Pick<UserChange, 'triggerEDDQuestions'>): Observable<Partial<UserResponse>> {
    return this.api.put<UserResponse>(session.profile, user);
  }

  /** Operators need a code to block or unblock a client's member, and to change anybody's email address or phone number. */
  updateUser(
    user: Partial<UserRecord> & { id: number },
    code?: ConfirmationCode | null,
  ): Observable<Partial<UserResponse>> {
    // The id is used twice: in the endpoint, and in the body as part of `user`. `withCode` also
    // accepts a missing code, for changes that need none.
    return this.api.patch<UserResponse>(endpoint(users.one, { id: user.id }), user, withCode(code));
  }

  /** Plain edits take any id. Approvals take a `Seen` id, as the record has to be read again before the decision. */
  updateUserDetails(user: { id: number } & UserEdit, code?: ConfirmationCode | null): Observable<Partial<UserResponse>>;
  updateUserDetails(user: { id: Seen<number> } & UserChange): Observable<Partial<UserResponse>>;
  /**
   * Callers can't use this wider signature, only the two overloads above. An approval therefore
   * can't be sent with a plain id, nor together with a code.
   */
  updateUserDetails(
    user: { id: number } & UserChange,
    code?: ConfirmationCode | null,
  ): Observable<Partial<UserResponse>> {
    return this.api.patch<UserResponse>(endpoint(users.details, { id: user.id }), user, withCode(code));
  }

  /**
   * The id comes from reading the user again, so a status isn't set on the basis of an outdated
   * screen.
   */
  updateUserStatus(id: Seen<number>, status: EUserStatus): Observable<Partial<UserResponse>> {
    return this.api.patch<UserResponse>(endpoint(users.status, { id }), { status });
  }

  /**
   * Unlike in `updateUser`, the code is a required argument, so there is no way to call this
   * without one.
   */
  resetUserMFA(id: number, code: ConfirmationCode): Observable<Partial<UserResponse>> {
    return this.api.requestWithCode(code, 'DELETE', users.authenticator, { id });
  }

  updatePassword(payload: { password: string; newPassword: string; confirmPassword: string }): Observable<unknown> {
    return this.api.post(users.password, payload);
  }

  generateAuthenticatorSecret(): Promise<{ secret: string; url: string }> {
    return firstValueFrom(this.api.post<{ secret: string; url: string }>(authenticator.secret, {}));
  }

  /**
   * `generateAuthenticatorSecret` returns the secret as a plain string, which isn't accepted here
   * until it has been through a check that makes it `Seen`.
   */
  saveAuthenticatorSecret(payload: { token: string; secret: Seen<string> }): Promise<unknown> {
    return firstValueFrom(this.api.post(authenticator.save, payload));
  }

  /** The code to check is `mfaToken`, which is sent as a header. */
  verifyAuthenticatorToken(): Promise<{ success?: boolean; token?: string }> {
    return firstValueFrom(this.api.post<{ success?: boolean; token?: string }>(authenticator.verify, {}));
  }

  getWhitelistingApiDetails(): Promise<{ apiKeyData?: ApiAccess }> {
    return firstValueFrom(this.api.get<{ apiKeyData?: ApiAccess }>(developerApi.whitelist));
  }

  updateWhilistingApi(access: ApiAccess, code: string): Promise<{ data: ApiAccess }> {
    return firstValueFrom(this.api.put<{ data: ApiAccess }>(developerApi.whitelist, access, withCode(code)));
  }

  /**
   * Here the user's id is sent in the body, whereas `getUserApiKey` puts it into the endpoint. The
   * new key is in the response.
   */
  generateUserApiKey(userRecordId: number, code: string): Promise<NewApiKey> {
    return firstValueFrom(this.api.post<NewApiKey>(developerApi.keys, { userRecordId }, withCode(code)));
  }

  getUserApiKey(userRecordId: number): Promise<{ result?: ApiClient[] }> {
    return firstValueFrom(this.api.get<{ result?: ApiClient[] }>(endpoint(developerApi.userKeys, { userRecordId })));
  }

  /**
   * The body is empty, so the request doesn't name the status that is wanted. What the user
   * expects depends on the key's present status, which is why the id has to be `Seen`.
   */
  changeStatusUserApiKey(id: Seen<number | string>, code: string): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(developerApi.keyStatus, { id }), {}, withCode(code)));
  }

  deleteApiKey(id: Seen<number | string>, code: string): Promise<unknown> {
    return firstValueFrom(this.api.delete(endpoint(developerApi.key, { id }), withCode(code)));
  }

  /**
   * The literal type `false` rules out asking for the whole list, so callers have to go through it
   * page by page.
   */
  getCertificationStatus(query: {
    listAll: false;
    customPageSize: number;
    page: number;
  }): Promise<PagedResponse<ApiTestCase>> {
    return firstValueFrom(this.api.list<PagedResponse<ApiTestCase>>(developerApi.certification, query));
  }

  /**
   * Writes to the same endpoint that `getCertificationStatus` reads, but with a flag instead of a
   * list.
   */
  updateApiStatus(payload: { apiCertification: boolean }): Promise<unknown> {
    return firstValueFrom(this.api.put(developerApi.certification, payload));
  }

  /**
   * There is no id to pick out a single test case: the request addresses the collection.
   */
  deleteTestCases(): Promise<unknown> {
    return firstValueFrom(this.api.delete(developerApi.testCases));
  }
}
