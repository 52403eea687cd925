/*
 * Maps the addresses of the management pages to components that are loaded on demand. Each page
 * has its title and passes the same permission guard before it opens. Pages that keep data in the
 * store also bring their state and effects along as route providers.
 */
import type { Routes } from '@angular/router';

import { provideEffects } from '@ngrx/effects';
import { provideState } from '@ngrx/store';

import { lazy } from '@brio/lazy';
import { AdminPermissionGuard } from '@app/core/permissions/operator.guards';
import { pricingPlans$ } from './pricing/pricing.effects';
import { pricingFeature } from './pricing/pricing.feature';
import { templates$ } from './templates/templates.effects';
import { templatesFeature } from './templates/templates.feature';

/**
 * The old-style address has no guard of its own, but it redirects to a route that has one. The
 * full match keeps longer addresses that start with `admin-users` from being redirected.
 */
export const managePages: Routes = [
  { path: 'admin-users', pathMatch: 'full', redirectTo: 'manage/configuration' },
  {
    path: 'manage/configuration',
    title: 'Admin - Configuration',
    canActivate: [AdminPermissionGuard],
    loadComponent: () =>
      lazy(import('./configuration/configurations.component')).then((m) => m.ConfigurationsComponent),
  },
  {
    path: 'manage/questionnaire',
    title: 'Admin - Questionnaire',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./questionnaire/questionnaire.component')).then((m) => m.QuestionnaireComponent),
  },
  {
    path: 'manage/pricing',
    title: 'Admin - Pricing',
    canActivate: [AdminPermissionGuard],
    providers: [provideState(pricingFeature), provideEffects({ pricingPlans$ })],
    // The pricing state and its effects are registered with this route instead of at startup, so
    // code that selects or dispatches pricing data depends on this route having been entered.
    loadComponent: () => lazy(import('./pricing/pricing.component')).then((m) => m.PricingComponent),
  },
  {
    path: 'manage/plan-mover',
    title: 'Admin - Plan Mover',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./plan-mover/bulk-plan-mover.component')).then((m) => m.BulkPlanMoverComponent),
  },
  {
    path: 'manage/invoices',
    title: 'Admin - Invoices',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./invoices/invoices.component')).then((m) => m.InvoicesComponent),
  },
  {
    path: 'manage/templates',
    title: 'Admin - Templates',
    canActivate: [AdminPermissionGuard],
    providers: [provideState(templatesFeature), provideEffects({ templates$ })],
    // As with pricing, the templates state and effects belong to the route and must stay listed
    // with it.
    loadComponent: () => lazy(import('./templates/templates.component')).then((m) => m.TemplatesComponent),
  },
  {
    path: 'manage/audit-log',
    title: 'Admin - Audit Log',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./audit-log/audit-log.component')).then((m) => m.AuditLogComponent),
  },
];
