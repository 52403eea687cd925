import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivateChildFn, CanActivateFn, RedirectCommand, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { filter, firstValueFrom } from 'rxjs';

import { getUserProfileData } from './session.selector';
import { UserRecord } from './user.record';
import { AuthenticatorService } from './authenticator.service';

/** Requires a session. */
export const UserGuard: CanActivateFn = async () => {
  const session = inject(AuthenticatorService);
  const router = inject(Router);
  await session.recovered();
  return !!session.getToken() || router.parseUrl('/auth/login');
};

/** Lets everyone in, once it's known whether there is a session. */
export const SessionSettled: CanActivateFn = async () => {
  await inject(AuthenticatorService).recovered();
  return true;
};

/** Requires a session. Without one, the user stays on the current page, or has to sign in if the app was opened here. */
export const LogoutGuard: CanActivateFn = () => {
  const router = inject(Router);
  if (inject(AuthenticatorService).getToken()) return true;
  return !router.navigated && router.parseUrl('/auth/login');
};

/** Lets only operators into the back office. */
export const AdminGuard: CanActivateFn = async () => {
  const redirect = closedPage();
  return UserRecord.isLumraAdmin((await signedInProfile()).accessType) || redirect;
};

/** Keeps clients whose company has not passed its checks on the onboarding pages. */
export const VerifiedUserGuard: CanActivateChildFn = async (route) => {
  const session = inject(AuthenticatorService);
  const router = inject(Router);
  await session.recovered();
  // Routes without a path only group pages, which are checked themselves.
  if (!route.url.length) return true;
  const canOpen = /onboarding|auth/.test(ownPath(route)) || session.isAdmin() || !!session.profile?.company?.isKYBDone;
  return canOpen || router.parseUrl('/platform/onboarding');
};

/** Shows that a page isn't available to this user, while keeping its address. */
export function closedPage(): RedirectCommand {
  return new RedirectCommand(inject(Router).parseUrl('/closed'), { skipLocationChange: true });
}

/** Resolves to the signed-in user's record as soon as there is one. */
export function signedInProfile(): Promise<UserRecord> {
  return firstValueFrom(
    inject(Store)
      .select(getUserProfileData)
      .pipe(filter((profile) => !!profile)),
  );
}

function ownPath(route: ActivatedRouteSnapshot): string {
  return route.url.map((segment) => segment.path).join('/');
}
