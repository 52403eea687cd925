import { Routes } from '@angular/router';

import { NotAvailableComponent } from '@app/core/pages/not-available.component';
import { AdminFooterSideMenus, AdminSideMenus } from '@app/core/pages/admin.menu';
import { AdminPermissionGuard } from '@app/core/session/session.guards';
import { pagesToCome } from '@app/core/pages/pages.to.come';

export const routes: Routes = [
  { path: 'dashboard', title: 'Dashboard', component: NotAvailableComponent },
  { path: 'transactions', pathMatch: 'full', redirectTo: 'transactions/exchange' },
  ...pagesToCome('/admin/', [...AdminSideMenus, ...AdminFooterSideMenus], () => AdminPermissionGuard),
];
