import type { Routes } from '@angular/router';

import { lazy } from '@brio/lazy';
import { AdminPermissionGuard } from '@app/core/session/session.guards';

export const partnerPages: Routes = [
  {
    path: 'partners/clearbank',
    title: 'Admin - Bank Accounts',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./clearbank/clearbank.component')).then((m) => m.ClearBankComponent),
  },
];
