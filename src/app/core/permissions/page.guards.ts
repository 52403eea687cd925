/*
 * Builds route guards for client pages, which let the user in or return the address to go to
 * instead. Each guard waits for the session before it decides.
 */
import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { NgxPermissionsService } from 'ngx-permissions';

import { CorePermission } from './core.permissions';
import { UserRecord } from '@app/core/session/user.record';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { closedPage, signedInProfile } from '@app/core/session/session.guards';

/** Opens a client page to users who have the permission for its menu entry. */
export const pageGuard =
  (permission: string | string[]): CanActivateFn =>
  async () => {
    // Everything is injected before the first `await`, because the injection context is gone after
    // it.
    const session = inject(AuthenticatorService);
    const permissions = inject(NgxPermissionsService);
    const router = inject(Router);
    await session.recovered();
    // One permission of a list is enough. Otherwise the router gets a URL tree and redirects.
    return (await permissions.hasPermission(permission)) || router.parseUrl('/platform/dashboard');
  };

export const BillingPageGuard = pageGuard(CorePermission.showBillingMenu);
export const CardPageGuard = pageGuard(CorePermission.showCardMenu);
export const SubscriptionsPageGuard = pageGuard(CorePermission.showSubscriptionsMenu);

/** Opens client onboarding to clients only. */
export const OnboardingGuard: CanActivateFn = async () => {
  // Called ahead of the `await`, while `inject` still works.
  const redirect = closedPage();
  return UserRecord.isNormalClient((await signedInProfile()).accessType) || redirect;
};
