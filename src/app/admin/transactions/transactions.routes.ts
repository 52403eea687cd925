/*
 * Declares the operators' transaction pages, each behind the same permission guard. The paths are
 * relative to wherever this array is mounted. Each page is a dynamic import wrapped in `lazy`,
 * which keeps its code out of the initial bundle, and `then` picks the component class out of the
 * loaded module.
 */
import type { Routes } from '@angular/router';

import { lazy } from '@brio/lazy';
import { AdminPermissionGuard } from '@app/core/permissions/operator.guards';

export const transactionPages: Routes = [
  {
    path: 'transactions/exchange',
    title: 'Admin Transactions',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./exchange/exchange.component')).then((m) => m.ExchangeComponent),
  },
  {
    path: 'transactions/wallet',
    title: 'Wallet Transactions',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./wallet/wallet.component')).then((m) => m.WalletComponent),
  },
  {
    path: 'transactions/monitoring',
    title: 'Transaction Monitoring',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./monitoring/monitoring.component')).then((m) => m.MonitoringComponent),
  },
  {
    path: 'transactions/beneficiaries',
    title: 'Admin Beneficiaries',
    canActivate: [AdminPermissionGuard],
    loadComponent: () =>
      lazy(import('./beneficiaries/beneficiaries-admin.component')).then((m) => m.BeneficiariesAdminComponent),
  },
];
