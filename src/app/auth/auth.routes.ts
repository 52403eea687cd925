import { Routes } from '@angular/router';

import { LogoutGuard, UserGuard } from '@app/shared/guards/session.guards';
import { LoginComponent } from './login.component';

export const routes: Routes = [
  { path: '', component: LoginComponent, title: 'Login' },
  { path: 'login', component: LoginComponent, title: 'Login' },
  {
    path: 'verify-otp',
    title: 'Verify OTP',
    loadComponent: () => import('./verify-otp.component').then((m) => m.VerifyOtpComponent),
  },
  {
    path: 'logout',
    canActivate: [LogoutGuard],
    loadComponent: () => import('./logout.component').then((m) => m.LogoutComponent),
  },
  {
    path: 'landing',
    canActivate: [UserGuard],
    loadComponent: () => import('./landing.component').then((m) => m.LandingComponent),
  },
];
