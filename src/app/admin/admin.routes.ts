import { Routes } from '@angular/router';
import { provideState } from '@ngrx/store';

import { lazy } from '@brio/lazy';
import { NotAvailableComponent } from '@app/core/pages/not-available.component';
import { AdminFooterSideMenus, AdminSideMenus } from '@app/core/pages/admin.menu';
import { AdminPermissionGuard } from '@app/core/session/session.guards';
import { pagesToCome } from '@app/core/pages/pages.to.come';
import { adminOrdersReducer } from '@app/domain/orders/admin.orders.reducer';
import { ADMIN_ORDERS_FEATURE } from '@app/domain/orders/admin.orders.state';

const pages: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'dashboard' },
  { path: 'dashboard', title: 'Dashboard', component: NotAvailableComponent },
  { path: 'transactions', pathMatch: 'full', redirectTo: 'transactions/exchange' },
  {
    path: 'cases/macros',
    title: 'Macros',
    canActivate: [AdminPermissionGuard],
    loadComponent: () => lazy(import('./cases/macros/macros.component')).then((m) => m.MacrosComponent),
  },
  ...pagesToCome('/admin/', [...AdminSideMenus, ...AdminFooterSideMenus], () => AdminPermissionGuard),
];

export const routes: Routes = [
  { path: '', providers: [provideState(ADMIN_ORDERS_FEATURE, adminOrdersReducer)], children: pages },
];
