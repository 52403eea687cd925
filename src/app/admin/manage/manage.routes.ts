import type { Routes } from '@angular/router';

import { lazy } from '@brio/lazy';
import { AdminPermissionGuard } from '@app/core/session/session.guards';

export const managePages: Routes = [
  { path: 'admin-users', pathMatch: 'full', redirectTo: 'manage/configuration' },
  {
    path: 'manage/configuration',
    title: 'Admin - Configuration',
    canActivate: [AdminPermissionGuard],
    loadComponent: () =>
      lazy(import('./configuration/configurations.component')).then((m) => m.ConfigurationsComponent),
  },
];
