/*
 * Defines the analytics pages, whose components are loaded only when they are visited. They are
 * built by `page`, so that none can lack the permission guard.
 */
import type { Type } from '@angular/core';
import type { Route, Routes } from '@angular/router';

import { AdminPermissionGuard } from '@app/core/permissions/operator.guards';
import { lazy } from '@brio/lazy';

/**
 * The path is relative: 'reports' becomes 'analytics/reports'. The component comes as a function,
 * because a direct `import()` would start loading at once.
 */
const page = (path: string, title: string, loadComponent: () => Promise<Type<unknown>>): Route => ({
  path: `analytics/${path}`,
  title,
  canActivate: [AdminPermissionGuard],
  loadComponent,
});

export const analyticsPages: Routes = [
  page('platform-stats', 'Admin - Platform Stats', () =>
    lazy(import('./platform-stats/platform-stats.component')).then((m) => m.PlatformStatsComponent),
  ),
  page('investor-dashboard', 'Admin - Investor Dashboard', () =>
    lazy(import('./investor-dashboard/investor-dashboard.component')).then((m) => m.InvestorDashboardComponent),
  ),
  page('login-stats', 'Admin - Incorrect Logins', () =>
    lazy(import('./login-stats/login-stats.component')).then((m) => m.LoginStatsComponent),
  ),
  page('reports', 'Admin - Reports', () => lazy(import('./reports/reports.component')).then((m) => m.ReportsComponent)),
];
