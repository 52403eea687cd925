/*
 * Maps addresses to the admin's client pages, which load on demand behind one permission guard.
 * The older list is registered for two generations, and its page can tell them apart by the
 * `isNewOnboarding` data.
 */
import type { Routes } from '@angular/router';

import { AdminPermissionGuard } from '@app/core/permissions/operator.guards';
import { lazy } from '@brio/lazy';

/** Routes of the older client list, for one generation of the onboarding. */
const olderListRoutes = (path: string, isNewOnboarding: boolean): Routes =>
  [path, path.replace('onboarding', 'business/:reference')].map((address) => ({
    path: address,
    title: 'Admin - Profiles',
    data: { isNewOnboarding },
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('../users/users.component')).then((m) => m.UsersComponent),
  }));

/**
 * Each call adds two addresses for the same page: "users/onboarding" also gives
 * "users/business/:reference", and the "v2/" path gives its counterpart.
 */
export const clientPages: Routes = [
  ...olderListRoutes('users/onboarding', false),
  ...olderListRoutes('v2/users/onboarding', true),
  {
    path: 'onboarding/profile',
    title: 'Client Accounts',
    canActivate: [AdminPermissionGuard],
    loadComponent: () =>
      lazy(import('../onboarding/profile/clients-tabs.component')).then((m) => m.ClientsTabsComponent),
  },
  {
    path: 'onboarding/profile/:id',
    title: 'Client Review',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('../onboarding/profile/review-page.component')).then((m) => m.ReviewPageComponent),
  },
];
