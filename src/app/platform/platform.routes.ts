import { Routes } from '@angular/router';

import { NotAvailableComponent } from '@app/shared/components/not-available.component';
import { OnboardingGuard } from '@app/shared/guards/page.guards';

export const routes: Routes = [
  { path: 'dashboard', title: 'Dashboard', component: NotAvailableComponent },
  { path: 'onboarding', title: 'Onboarding', canActivate: [OnboardingGuard], component: NotAvailableComponent },
];
