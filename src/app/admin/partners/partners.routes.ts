import type { Type } from '@angular/core';
import type { Route, Routes } from '@angular/router';

import { lazy } from '@brio/lazy';
import { AdminPermissionGuard } from '@app/core/permissions/operator.guards';

const page = (path: string, title: string, loadComponent: () => Promise<Type<unknown>>): Route => ({
  path: `partners/${path}`,
  title: `Admin - ${title}`,
  canActivate: [AdminPermissionGuard],
  loadComponent,
});

export const partnerPages: Routes = [
  page('clearbank', 'Bank Accounts', () =>
    lazy(import('./clearbank/clearbank.component')).then((m) => m.ClearBankComponent),
  ),
  page('banking-circle', 'Banking Circle Dashboard', () =>
    lazy(import('./banking-circle/banking-circle.component')).then((m) => m.BankingCircleComponent),
  ),
  page('currency-cloud', 'Currency Cloud', () =>
    lazy(import('./currency-cloud/currency-cloud.component')).then((m) => m.CurrencyCloudComponent),
  ),
  page('flutterwave', 'Flutterwave Dashboard', () =>
    lazy(import('./flutterwave/flutterwave.component')).then((m) => m.FlutterwaveComponent),
  ),
  page('manual-webhooks', 'Manual Webhooks', () =>
    lazy(import('./manual-webhooks/manual-webhook.component')).then((m) => m.ManualWebhookComponent),
  ),
  page('reconciliation', 'Reconciliation', () =>
    lazy(import('./reconciliation/reconciliation.component')).then((m) => m.ReconciliationComponent),
  ),
];
