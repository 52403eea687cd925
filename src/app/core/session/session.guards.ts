import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivateChildFn, CanActivateFn, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { NgxPermissionsService } from 'ngx-permissions';
import { filter, firstValueFrom } from 'rxjs';

import { getUserProfileData } from './session.selector';
import { environment } from '@env';
import { operatorPage } from '@app/core/pages/admin.menu';
import { UserRecord } from './user.record';
import { AuthenticatorService } from './authenticator.service';

/** Demands a session. */
export const UserGuard: CanActivateFn = async () => {
  const session = inject(AuthenticatorService);
  const router = inject(Router);
  await session.recovered();
  return !!session.getToken() || router.parseUrl('/auth/login');
};

/** Only a session can be logged out. Without one the page stays, and who opens the address anew is asked to sign in. */
export const LogoutGuard: CanActivateFn = () => {
  const router = inject(Router);
  if (inject(AuthenticatorService).getToken()) return true;
  return !router.navigated && router.parseUrl('/auth/login');
};

/** Opens the back office to operators. */
export const AdminGuard: CanActivateFn = async () => UserRecord.isLumraAdmin((await signedInProfile()).accessType);

/** Keeps clients whose company has not passed its checks on the onboarding pages. */
export const VerifiedUserGuard: CanActivateChildFn = async (route) => {
  const session = inject(AuthenticatorService);
  const router = inject(Router);
  await session.recovered();
  // What has no path of its own only groups pages, which are checked themselves.
  if (!route.url.length) return true;
  const open = /onboarding|auth/.test(ownPath(route)) || session.isAdmin() || !!session.profile?.company?.isKYBDone;
  return open || router.parseUrl('/platform/onboarding');
};

/** Checks an operator page against the permissions of its own menu entry. */
export const AdminPermissionGuard: CanActivateFn = (route, state) =>
  ownPath(route).includes('onboarding') ||
  !environment.production ||
  operatorPageGuard(`/admin/${route.routeConfig?.path}`)(route, state);

/** The same for a page that stands in another area. */
export const operatorPageGuard =
  (page: string): CanActivateFn =>
  async () => {
    const session = inject(AuthenticatorService);
    const permissions = inject(NgxPermissionsService);
    const router = inject(Router);
    await session.recovered();
    const entry = operatorPage(page);
    const isOpen = !!entry && (!entry.permissions?.length || (await permissions.hasPermission(entry.permissions)));
    return isOpen || router.parseUrl('/admin/dashboard');
  };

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
