import { inject, isDevMode } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { NgxPermissionsService } from 'ngx-permissions';

import { menuEntryOf } from '@app/core/pages/admin.menu';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { environment } from '@env';

/** Checks an operator page against the permissions of its menu entry, in production builds. */
export const AdminPermissionGuard: CanActivateFn = (route, state) =>
  !environment.production || operatorPageGuard(`/admin/${route.routeConfig?.path}`)(route, state);

/** Checks a page in any area against its entry in the operators' menu. */
export const operatorPageGuard =
  (page: string): CanActivateFn =>
  async () => {
    const session = inject(AuthenticatorService);
    const permissions = inject(NgxPermissionsService);
    const router = inject(Router);
    await session.recovered();
    const entry = menuEntryOf(page);
    if (!entry && isDevMode()) console.error(`${page} has no entry in admin.menu.ts, so nobody can open it.`);
    const canOpen = !!entry && (!entry.permissions?.length || (await permissions.hasPermission(entry.permissions)));
    return canOpen || router.parseUrl('/admin/dashboard');
  };
