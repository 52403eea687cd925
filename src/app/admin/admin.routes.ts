/*
 * Assembles the operators' area from the page lists of its sections under one parent route. The
 * parent has an empty path, so it adds nothing to the URL but gives its children common guards and
 * store features. The dashboard is loaded on demand, and the sections bring their own routes.
 */
import { provideEnvironmentInitializer } from '@angular/core';
import { Routes } from '@angular/router';
import { provideState } from '@ngrx/store';

import { lazy } from '@brio/lazy';
import { adminOrdersReducer } from '@app/domain/orders/admin.orders.reducer';
import { ADMIN_ORDERS_FEATURE } from '@app/domain/orders/admin.orders.state';
import { adminClientsReducer } from '@app/domain/people/clients.reducer';
import { ADMIN_CLIENTS_FEATURE } from '@app/domain/people/clients.state';
import { analyticsPages } from './analytics/analytics.routes';
import { casePages } from './cases/cases.routes';
import { clientPages } from './clients/clients.routes';
import { closePanelsOnPageChange, confirmLeavingAdmin, confirmLeavingPage } from './close.panels';
import { managePages } from './manage/manage.routes';
import { partnerPages } from './partners/partners.routes';
import { ADMIN_WALLET_FEATURE, adminWalletReducer } from './transactions/wallet/admin.wallets.feature';
import { transactionPages } from './transactions/transactions.routes';
import { treasuryPages } from './treasury/treasury.routes';

/**
 * The router takes the first match, so the order of the lists matters if paths overlap. The
 * redirects need `pathMatch: 'full'`: an empty path is a prefix of every URL, and 'transactions'
 * is one of 'transactions/exchange'.
 */
const pages: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'dashboard' },
  {
    path: 'dashboard',
    title: 'Admin Dashboard',
    loadComponent: () => lazy(import('./dashboard/dashboard.component')).then((m) => m.DashboardComponent),
  },
  { path: 'transactions', pathMatch: 'full', redirectTo: 'transactions/exchange' },
  ...clientPages,
  ...transactionPages,
  ...treasuryPages,
  ...partnerPages,
  ...casePages,
  ...analyticsPages,
  ...managePages,
];

/**
 * The providers belong to the route's own injector, so these store features are registered when
 * the area is first entered, not at startup.
 */
export const routes: Routes = [
  {
    path: '',
    canActivateChild: [confirmLeavingPage],
    canDeactivate: [confirmLeavingAdmin],
    providers: [
      provideEnvironmentInitializer(closePanelsOnPageChange),
      provideState(ADMIN_CLIENTS_FEATURE, adminClientsReducer),
      provideState(ADMIN_ORDERS_FEATURE, adminOrdersReducer),
      provideState(ADMIN_WALLET_FEATURE, adminWalletReducer),
    ],
    children: pages,
  },
];
