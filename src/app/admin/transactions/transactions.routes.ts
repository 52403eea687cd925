import type { Routes } from '@angular/router';

import { lazy } from '@brio/lazy';
import { AdminPermissionGuard } from '@app/core/session/session.guards';

export const transactionPages: Routes = [
  {
    path: 'transactions/exchange',
    title: 'Admin Transactions',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./exchange/exchange.component')).then((m) => m.ExchangeComponent),
  },
];
