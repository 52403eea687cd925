import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { jwtDecode } from 'jwt-decode';
import { Observable, Subject, catchError, firstValueFrom, of, retry, throwError, timer } from 'rxjs';

import { isResponseLost } from '@app/core/requests/failure';
import { Logout, SetPermission, SetProfile, SetRole, SetToken } from './auth.action';
import type { AuthState } from './auth.state';
import { getAuthData } from './auth.state';
import { environment } from '@env';
import { endpoints } from '@app/core/requests/endpoints';
import { PermissionEntry, UserRecord } from './user.record';
import { FormattedPermissions, LoginStateEvent, SessionClaims, SignInResult } from './session';
import { identifyChatUser } from '@app/core/analytics/external.chat';
import { OpenReplayTracker } from '@app/core/analytics/open.replay.tracker';
import { AccountOperations } from './account.operations';
import { onSignInPage } from './on.sign.in.page';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { LoaderService } from '@app/core/notices/loader.service';
import { Mparticle } from '@app/core/analytics/mparticle';
import { SentryService } from '@app/core/analytics/sentry.service';
import { SetPlatformTheme } from '@app/core/state/config.action';
import { SocketService } from './socket.service';
import { ToasterService } from '@app/core/notices/toaster.service';

const TOKEN_KEY = 'token';

/** Holds the session of the signed-in user, and sends the account requests. */
@Service()
export class AuthenticatorService extends AccountOperations {
  /** The latest session state from the store. */
  user?: AuthState;
  token: string | null = null;
  profile: UserRecord | null = null;
  /** Idle period in seconds, from the last sign-in that included one. */
  timeout?: number;
  firstTimeLogin = false;
  /** An operator's current multi-factor code, and when it was entered. */
  mfaToken: string | null = null;
  mfaCreatedAt: Date | null = null;
  isCountriesSet = false;
  readonly userLoggedInSubject = new Subject<LoginStateEvent>();
  /** Emits the user when a session begins or is recovered, but not when its token is renewed. */
  readonly sessionStarted = new Subject<UserRecord>();

  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly socket = inject(SocketService);
  private readonly appData = inject(AppDataService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private recovery = Promise.resolve();

  constructor() {
    super();
    this.store.select(getAuthData).subscribe((auth) => {
      this.user = auth;
      this.token = auth.token;
      this.profile = auth.profile;
    });
  }

  getToken(): string | null {
    return this.token;
  }

  isLoggedIn(): boolean {
    return !!this.token;
  }

  isAdmin(): boolean {
    return UserRecord.isLumraAdmin(this.user?.role ?? this.profile?.accessType);
  }

  /** Always false, as nothing marks a forced refresh. */
  isForcedRefresh(): boolean {
    return false;
  }

  /** Why the session was ended for the user, shown at the next sign-in. */
  sessionEndReason = '';

  /**
   * Ends the session on the back end. The logout page then clears the client side. The request is retried once if its
   * response is lost. A session that was already over counts as ended.
   */
  logout(): Observable<unknown> {
    return this.api.post(endpoints.session.logout).pipe(
      retry({ count: 1, delay: (failure) => (isResponseLost(failure) ? timer(1000) : throwError(() => failure)) }),
      catchError((failure) => (failure.status === 401 ? of(null) : throwError(() => failure))),
    );
  }

  /** Applies a sign-in result. Role, permissions and token are set at once, and the profile follows. */
  async refreshLogin(result: Partial<SignInResult> & { user?: UserRecord }): Promise<void> {
    void this.refreshToken(result.token, result.user, result.timeout, result.permissions);
    if (result.firstTimeLogin) this.firstTimeLogin = true;
  }

  async refreshToken(
    token?: string | null,
    user?: UserRecord | null,
    timeout?: number,
    permissions?: (PermissionEntry | null)[],
  ): Promise<void> {
    if (timeout) this.timeout = timeout;
    if (token) {
      this.store.dispatch(SetRole(jwtDecode<SessionClaims>(token).role));
      this.applyPermissions(permissions);
      this.tempPassword = undefined;
    }
    if (token && environment.keepSession) sessionStorage.setItem(TOKEN_KEY, token);
    else sessionStorage.removeItem(TOKEN_KEY);
    this.store.dispatch(SetToken(token || null));

    if (!token) return this.clearUser();
    if (user) {
      this.setUpUser(user);
      this.analytics.setUser(user.company?.reference);
      return;
    }
    const profile = await this.fetchProfile(token);
    if (!profile) return;
    this.setUpUser(profile, profile.emailHashForIntercom);
    if (UserRecord.isNormalClient(profile.accessType)) OpenReplayTracker.track(profile.profile?.email);
    this.analytics.setUser(profile.reference);
  }

  /** Clears the user's permissions and everything in the store. The theme belongs to this browser, whoever signs in next. */
  clearUserData(): void {
    this.appData.postLogout();
    this.store.dispatch(Logout());
    const theme = localStorage.getItem('theme');
    if (theme) this.store.dispatch(SetPlatformTheme(theme));
  }

  /** Restores a session that was kept across a page reload. */
  recoverSession(): Promise<void> {
    return (this.recovery = this.recover());
  }

  /** Resolves once no recovery is running. The guards wait for this before they decide. */
  recovered(): Promise<void> {
    return this.recovery;
  }

  formatPermissions(permissions?: (PermissionEntry | null)[] | null): FormattedPermissions | undefined {
    if (!permissions) return undefined;
    const entries = permissions.filter((entry) => !!entry);
    return {
      roleName: entries.at(-1)?.role.name ?? '',
      permission: entries.map(({ accessLevel, role, permission }) => ({
        accessLevel,
        role: role.name,
        permission: permission.name,
        entityType: permission.entityType,
      })),
    };
  }

  setUserInExternalChat(user?: UserRecord | null, emailHashForIntercom?: string): void {
    identifyChatUser(user, emailHashForIntercom);
    const profile = user?.profile;
    if (environment.isSentryEnabled)
      SentryService.setUser(profile ? { email: profile.email, reference: profile.reference } : null);
  }

  /** No warning is shown when the user leaves or reloads the page. */
  setupRefreshWarning(): void {
    return;
  }

  clearRefreshWarning(): void {
    return;
  }

  private async recover(): Promise<void> {
    const token = environment.keepSession && sessionStorage.getItem(TOKEN_KEY);
    if (!token) return;
    this.store.dispatch(SetToken(token));
    const user = await this.fetchProfile(token);
    if (!user) return;
    this.store.dispatch(SetProfile(user));
    this.store.dispatch(SetRole(user.accessType));
    if (this.applyPermissions(user.permissions)) this.setUserInExternalChat(user);
    this.socket.setup(token);
    this.sessionStarted.next(user);
  }

  private applyPermissions(permissions?: (PermissionEntry | null)[] | null): boolean {
    const formatted = this.formatPermissions(permissions);
    if (!formatted) return false;
    this.store.dispatch(SetPermission(formatted.permission, formatted.roleName));
    this.appData.handleAuthenticationSuccess(formatted.permission);
    return true;
  }

  private setUpUser(user: UserRecord, emailHash?: string): void {
    const isNewSession = !this.profile;
    this.store.dispatch(SetProfile(user));
    this.setUserInExternalChat(user, emailHash);
    this.setupRefreshWarning();
    this.socket.setup(this.token!);
    this.userLoggedInSubject.next({ loggedIn: true, timeout: this.timeout });
    if (isNewSession) this.sessionStarted.next(user);
  }

  private clearUser(): void {
    this.store.dispatch(SetProfile(null));
    this.setUserInExternalChat(null);
    this.socket.close();
    this.clearRefreshWarning();
    this.mfaCreatedAt = null;
    this.mfaToken = null;
    this.isCountriesSet = false;
    OpenReplayTracker.stop();
    void Mparticle.signOut();
    this.analytics.setUser(undefined);
  }

  /** Returns the signed-in user's record, or `undefined` if it can't be loaded or the session has changed in the meantime. */
  private async fetchProfile(token: string): Promise<UserRecord | undefined> {
    this.loader.setBusy();
    try {
      const { user } = await firstValueFrom(this.getProfile());
      return token === this.token ? user : undefined;
    } catch {
      if (token === this.token && !this.profile) this.signOut();
      return undefined;
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Signs out a user whose record couldn't be loaded. */
  private signOut(): void {
    onSignInPage(this.router, () => this.toaster.error('Something went wrong. Please try again.'));
    void this.router.navigateByUrl('/auth/logout');
  }
}
