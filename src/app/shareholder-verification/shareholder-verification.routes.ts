import { Routes } from '@angular/router';

import { NotAvailableComponent } from '@app/core/pages/not-available.component';

export const routes: Routes = [{ path: ':token', component: NotAvailableComponent }];
