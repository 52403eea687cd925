import { Routes } from '@angular/router';

import { NotAvailableComponent } from '@app/shared/components/not-available.component';

export const routes: Routes = [{ path: 'dashboard', title: 'Dashboard', component: NotAvailableComponent }];
