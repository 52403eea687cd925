import type { Routes } from '@angular/router';

import { AdminPermissionGuard } from '@app/core/session/session.guards';
import { lazy } from '@brio/lazy';

export const clientPages: Routes = [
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
