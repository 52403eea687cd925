/*
 * Declares the pages for signing in, signing up and recovering a password. LoginComponent is
 * imported directly and serves three paths, so it is there without a second request; the others
 * load their code when visited.
 */
import { Routes } from '@angular/router';

import { lazy } from '@brio/lazy';
import { UserGuard } from '@app/core/session/session.guards';
import { LoginComponent } from './login.component';

/**
 * Shared by the routes with and without an invite token.
 */
const register = () => lazy(import('./register/register.component')).then((m) => m.RegisterComponent);
const resetPassword = () => lazy(import('./reset-password.component')).then((m) => m.ResetPasswordComponent);

export const routes: Routes = [
  { path: '', pathMatch: 'full', component: LoginComponent, title: 'Login' },
  { path: 'login', component: LoginComponent, title: 'Login' },
  {
    path: 'verify-otp',
    title: 'Verify OTP',
    loadComponent: () => lazy(import('./verify-otp.component')).then((m) => m.VerifyOtpComponent),
  },
  { path: 'register', title: 'Sign Up', loadComponent: register },
  {
    path: 'register/:invite-token',
    title: 'Verify User Invite',
    loadComponent: register,
  },
  { path: 'verify-email/:token', component: LoginComponent, title: 'Verify Email' },
  {
    path: 'forgot-password',
    title: 'Forgot Password',
    loadComponent: () => lazy(import('./forgot-password.component')).then((m) => m.ForgotPasswordComponent),
  },
  { path: 'reset-password/:token', title: 'Reset password', loadComponent: resetPassword },
  {
    path: 'landing',
    canActivate: [UserGuard],
    // The guard runs before a visit activates the page. PreloadWhileTyping looks for the path
    // landing by its text, so renaming it here alone would end its preloading unnoticed.
    loadComponent: () => lazy(import('./landing.component')).then((m) => m.LandingComponent),
  },
  { path: 'set-password/:token', title: 'Set Password', loadComponent: resetPassword },
];
