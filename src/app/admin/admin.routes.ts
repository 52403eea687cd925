import { Routes } from '@angular/router';

import { NotAvailableComponent } from '@app/shared/components/not-available.component';
import { AdminFooterSideMenus, AdminSideMenus } from '@app/shared/data/admin.menu';
import { AdminPermissionGuard } from '@app/shared/guards/session.guards';
import { pagesToCome } from '@app/shared/utilities/pages.to.come';

export const routes: Routes = [
  { path: 'dashboard', title: 'Dashboard', component: NotAvailableComponent },
  ...pagesToCome('/admin/', [...AdminSideMenus, ...AdminFooterSideMenus], () => AdminPermissionGuard),
];
