/*
 * Runs real navigations through a small route tree and checks the URL where they settle. A table
 * row describes a visitor, whose state is written straight into the store and the permission
 * service before an address is opened from the start page. The guards are the application's own
 * and the pages are blank, so the rows test redirects alone.
 */
import { provideHttpClient } from '@angular/common/http';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { SetProfile, SetRole, SetToken } from './auth.action';
import { EPlatformAccessType, UserRecord } from './user.record';
import { BillingPageGuard, OnboardingGuard } from '@app/core/permissions/page.guards';
import { AdminPermissionGuard } from '@app/core/permissions/operator.guards';
import { AdminGuard, LogoutGuard, UserGuard, VerifiedUserGuard } from './session.guards';

@Component({ template: '' })
class PageComponent {}

/**
 * Without guards the list is empty and the page is open, as the login and closed pages must be for
 * redirects to end there.
 */
const page = (path: string, ...canActivate: any[]) => ({ path, canActivate, component: PageComponent });
const { NORMAL_CLIENT, LUMRA_ADMIN } = EPlatformAccessType;

describe('guards', () => {
  beforeEach(() => {
    // A redirect is a new navigation through this same tree, so the guards on its target have to
    // admit the visitor too.
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(),
        provideRouter([
          { path: '', pathMatch: 'full', component: PageComponent },
          page('auth/login'),
          page('closed'),
          page('auth/logout', LogoutGuard),
          {
            path: 'platform',
            canActivate: [UserGuard],
            canActivateChild: [VerifiedUserGuard],
            children: [page('dashboard'), page('onboarding', OnboardingGuard), page('billing', BillingPageGuard)],
          },
          {
            path: 'admin',
            canActivate: [UserGuard, AdminGuard],
            children: [
              page('dashboard'),
              page('treasury/ledgers', AdminPermissionGuard),
              page('treasury/otc-deals', AdminPermissionGuard),
              page('nowhere', AdminPermissionGuard),
              page('onboarding/profile', AdminPermissionGuard),
            ],
          },
        ]),
      ],
    });
  });

  // An unchecked client who opens the dashboard passes `UserGuard`, is sent on by
  // `VerifiedUserGuard`, and must then be let into onboarding. For `LUMRA_ADMIN` the unchecked
  // company is no obstacle. `READ_LEDGERS` opens the ledgers but not the sibling page.
  it.each([
    // who, company checked, permissions, from, to
    [null, false, [], '/platform/dashboard', '/auth/login'],
    [null, false, [], '/auth/logout', '/'],
    [NORMAL_CLIENT, false, [], '/platform/dashboard', '/platform/onboarding'],
    [NORMAL_CLIENT, true, [], '/platform/dashboard', '/platform/dashboard'],
    [NORMAL_CLIENT, true, [], '/platform/billing', '/platform/dashboard'],
    [NORMAL_CLIENT, true, ['READ_BILLING'], '/platform/billing', '/platform/billing'],
    [NORMAL_CLIENT, true, [], '/admin/dashboard', '/closed'],
    [NORMAL_CLIENT, true, [], '/auth/logout', '/auth/logout'],
    [LUMRA_ADMIN, false, [], '/platform/dashboard', '/platform/dashboard'],
    [LUMRA_ADMIN, false, [], '/platform/onboarding', '/closed'],
    [LUMRA_ADMIN, false, [], '/admin/treasury/ledgers', '/admin/dashboard'],
    [LUMRA_ADMIN, false, ['READ_LEDGERS'], '/admin/treasury/ledgers', '/admin/treasury/ledgers'],
    [LUMRA_ADMIN, false, ['READ_LEDGERS'], '/admin/treasury/otc-deals', '/admin/dashboard'],
    [LUMRA_ADMIN, false, ['WRITE_ALL'], '/admin/nowhere', '/admin/dashboard'],
    [LUMRA_ADMIN, false, [], '/admin/onboarding/profile', '/admin/dashboard'],
    [LUMRA_ADMIN, false, ['READ_CLIENTS'], '/admin/onboarding/profile', '/admin/onboarding/profile'],
  ])('%s (verified: %s, rights: %o) opening %s ends on %s', async (accessType, isKYBDone, permissions, from, to) => {
    const store = TestBed.inject(Store);
    if (accessType) {
      // This token is no JWT, so it goes directly to the store: `refreshToken` would try to decode
      // it.
      store.dispatch(SetToken('token'));
      store.dispatch(SetRole(accessType));
      store.dispatch(SetProfile({ id: 1, accessType, company: { id: 1, isKYBDone } } as UserRecord));
    }
    TestBed.inject(NgxPermissionsService).loadPermissions(permissions);
    const harness = await RouterTestingHarness.create('/');
    // A rejected navigation doesn't fail the row by itself, as the final URL decides.
    await harness.navigateByUrl(from).catch(() => undefined);
    // A navigation that was merely cancelled would stay on `/`, which only the signed-out visit to
    // the logout page expects.
    expect(TestBed.inject(Router).url).toBe(to);
  });
});
