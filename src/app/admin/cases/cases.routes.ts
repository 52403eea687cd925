/*
 * Defines the routes of the case pages for operators, each with its own title, guard and lazily
 * loaded component.
 */
import type { Routes } from '@angular/router';

import { lazy } from '@brio/lazy';
import { AdminPermissionGuard } from '@app/core/permissions/operator.guards';

/**
 * The guard is set on each route and not on a shared parent, so a new page has to list it as well.
 */
export const casePages: Routes = [
  {
    path: 'cases/inbox',
    title: 'Support Cases',
    canActivate: [AdminPermissionGuard],
    // The import sits inside the function, so the page's code is fetched when the route is first
    // opened and not at startup.
    loadComponent: () => lazy(import('./inbox.component')).then((m) => m.InboxComponent),
  },
  {
    path: 'cases/team',
    title: 'Team Cases',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./dashboard/dashboard-cm.component')).then((m) => m.DashboardCmComponent),
  },
  {
    path: 'cases/dashboard',
    title: 'Case Dashboard',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./dashboard/dashboard-cm-v2.component')).then((m) => m.DashboardCmV2Component),
  },
  {
    path: 'cases/templates',
    title: 'Case Templates',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./templates/template-cm.component')).then((m) => m.TemplateCmComponent),
  },
  {
    path: 'cases/macros',
    title: 'Macros',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./macros/macros.component')).then((m) => m.MacrosComponent),
  },
];
