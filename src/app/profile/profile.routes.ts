/*
 * Maps the addresses below the profile to their pages, and loads the code of most of them only
 * when they are visited. A guard on a route decides before its page opens, and the one on the
 * company details covers their child pages too. The router takes the first route that matches, so
 * a new path must not be hidden by an earlier one.
 */
import { Routes } from '@angular/router';

import { lazy } from '@brio/lazy';
import { bridgeTo } from '@app/core/pages/version.bridge';
import { OnboardingGuard } from '@app/core/permissions/page.guards';
import { operatorPageGuard } from '@app/core/permissions/operator.guards';
import { AdminGuard } from '@app/core/session/session.guards';
import { ApiPageGuard } from './api/api.page.guard';
import { InboxBridgeComponent } from './inbox/inbox.bridge.component';

/**
 * The first entry needs `full`: the empty path is a prefix of every address, and its redirect
 * would otherwise catch all of them.
 */
export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'settings' },
  { path: 'inbox', title: 'Inbox', ...bridgeTo(InboxBridgeComponent) },
  {
    path: 'settings',
    title: 'Settings',
    loadComponent: () => lazy(import('./settings/settings.component')).then((m) => m.SettingsComponent),
  },
  {
    path: 'password',
    title: 'Change Password',
    // This component shares its class name with the one in password/v4, which the settings page
    // shows as a section. A change to one does not reach the other.
    loadComponent: () =>
      lazy(import('./password/classic/edit-password.component')).then((m) => m.EditPasswordComponent),
  },
  {
    path: 'details',
    title: 'Company Details',
    canActivate: [OnboardingGuard],
    children: [
      {
        path: '',
        pathMatch: 'full',
        loadComponent: () => lazy(import('./details/details.component')).then((m) => m.DetailsComponent),
      },
      {
        path: 'business-documents',
        loadComponent: () =>
          lazy(import('./details/business-documents.component')).then((m) => m.BusinessDocumentsComponent),
      },
      {
        path: 'shareholder-information',
        loadComponent: () =>
          lazy(import('./details/shareholder-details.component')).then((m) => m.ShareholderDetailsComponent),
      },
      {
        path: 'business-questionnaire',
        loadComponent: () => lazy(import('./details/risk-assessment.component')).then((m) => m.RiskAssessmentComponent),
      },
      { path: 'business-information', redirectTo: '/profile/details' },
    ],
  },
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
    // Both guards have to let the user pass. The path given to the second repeats this route's
    // address, so the two must change together.
    loadComponent: () =>
      lazy(import('./website-notifications/website-notifications.component')).then(
        (m) => m.WebsiteNotificationsComponent,
      ),
  },
];
