import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivateChildFn, CanActivateFn, RedirectCommand, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { filter, firstValueFrom } from 'rxjs';

import { getUserProfileData } from './session.selector';
import { UserRecord } from './user.record';
import { AuthenticatorService } from './authenticator.service';

/** Demands a session. */
export const UserGuard: CanActivateFn = async () => {
  const session = inject(AuthenticatorService);
  const router = inject(Router);
  await session.recovered();
  return !!session.getToken() || router.parseUrl('/auth/login');
};

/** Opens to all, once it is known whether there is a session. */
export const SessionSettled: CanActivateFn = async () => {
  await inject(AuthenticatorService).recovered();
  return true;
};

/** Only a session can be logged out. Without one the page stays, and who opens the address anew is asked to sign in. */
export const LogoutGuard: CanActivateFn = () => {
  const router = inject(Router);
  if (inject(AuthenticatorService).getToken()) return true;
  return !router.navigated && router.parseUrl('/auth/login');
};

/** Opens the back office to operators. */
export const AdminGuard: CanActivateFn = async () => {
  const closed = closedPage();
  return UserRecord.isLumraAdmin((await signedInProfile()).accessType) || closed;
};

/** Keeps clients whose company has not passed its checks on the onboarding pages. */
export const VerifiedUserGuard: CanActivateChildFn = async (route) => {
  const session = inject(AuthenticatorService);
  const router = inject(Router);
  await session.recovered();
  // Routes without a path of their own only group pages, which are checked themselves.
  if (!route.url.length) return true;
  const open = /onboarding|auth/.test(ownPath(route)) || session.isAdmin() || !!session.profile?.company?.isKYBDone;
  return open || router.parseUrl('/platform/onboarding');
};

/** Says at the page's own address that it is not for this user. */
export function closedPage(): RedirectCommand {
  return new RedirectCommand(inject(Router).parseUrl('/closed'), { skipLocationChange: true });
}

/** The profile of the signed-in user, as soon as there is one. */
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
