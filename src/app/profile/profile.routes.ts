import { Routes } from '@angular/router';

import { lazy } from '@brio/lazy';
import { NotAvailableComponent } from '@app/core/pages/not-available.component';
import { AdminGuard, operatorPageGuard } from '@app/core/session/session.guards';
import { ApiPageGuard } from './api/api.page.guard';
import { InboxBridgeComponent } from './inbox/inbox.bridge.component';

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'settings' },
  { path: 'inbox', title: 'Inbox', component: InboxBridgeComponent },
  {
    path: 'settings',
    title: 'Settings',
    loadComponent: () => lazy(import('./settings/settings.component')).then((m) => m.SettingsComponent),
  },
  {
    path: 'password',
    title: 'Change Password',
    loadComponent: () =>
      lazy(import('./password/classic/edit-password.component')).then((m) => m.EditPasswordComponent),
  },
  { path: 'details', title: 'Company Details', component: NotAvailableComponent },
  {
    path: 'early-access',
    title: 'Early Access',
    loadComponent: () => lazy(import('./early-access/early-access.component')).then((m) => m.EarlyAccessComponent),
  },
  {
    path: 'api',
    title: 'API Credentials',
    canActivate: [ApiPageGuard],
    loadComponent: () => lazy(import('./api/classic/api-tabs.component')).then((m) => m.ApiTabsComponent),
  },
  {
    path: 'website-notifications',
    title: 'Website Notifications',
    canActivate: [AdminGuard, operatorPageGuard('/profile/website-notifications')],
    component: NotAvailableComponent,
  },
];
