/*
 * Opens the identity check for a link, whose token reaches the component's required `token` input
 * by name.
 */
import { Routes } from '@angular/router';

import { ShareholderBiometricVerificationComponent } from './shareholder-biometric-verification.component';

export const routes: Routes = [
  { path: ':token', title: 'Identity check', component: ShareholderBiometricVerificationComponent },
];
