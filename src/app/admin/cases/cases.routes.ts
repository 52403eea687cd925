import type { Routes } from '@angular/router';

import { lazy } from '@brio/lazy';
import { AdminPermissionGuard } from '@app/core/session/session.guards';

export const casePages: Routes = [
  {
    path: 'cases/inbox',
    title: 'Cases',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./inbox.component')).then((m) => m.InboxComponent),
  },
  {
    path: 'cases/macros',
    title: 'Macros',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./macros/macros.component')).then((m) => m.MacrosComponent),
  },
];
