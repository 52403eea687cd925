/*
 * Sends the path segment after the parent path to the payment page as `id`.
 */
import { Routes } from '@angular/router';

import { PayByLinkComponent } from './pay-by-link.component';

export const routes: Routes = [{ path: ':id', title: 'Payment', component: PayByLinkComponent }];
