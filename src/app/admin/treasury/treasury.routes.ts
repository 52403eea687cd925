/*
 * Defines the treasury's routes, each behind the admin permission guard and each loading its
 * component's code on demand.
 */
import type { Type } from '@angular/core';
import type { Route, Routes } from '@angular/router';

import { lazy } from '@brio/lazy';
import { AdminPermissionGuard } from '@app/core/permissions/operator.guards';

/**
 * Builds one route, so that no page can be added through it without the guard. The path gets the
 * prefix here: "ledgers" becomes "treasury/ledgers".
 */
const page = (path: string, title: string, loadComponent: () => Promise<Type<unknown>>): Route => ({
  path: `treasury/${path}`,
  title,
  canActivate: [AdminPermissionGuard],
  loadComponent,
});

/**
 * Each `import()` sits inside a function, so it runs when its route is loaded and not when this
 * list is read. The paths are written out in full because the bundler needs literal ones to split
 * the code.
 */
export const treasuryPages: Routes = [
  page('otc-deals', 'OTC Deals', () =>
    lazy(import('./otc-deals/otc-deals.component')).then((m) => m.OtcDealsComponent),
  ),
  page('ledgers', 'Ledgers', () => lazy(import('./ledgers/ledger-list.component')).then((m) => m.LedgerListComponent)),
  page('custom-rates', 'Admin - Custom Rates', () =>
    lazy(import('./custom-rates/exchange-rates.component')).then((m) => m.ExchangeRatesComponent),
  ),
  page('escrow-accounts', 'Admin - Escrow Accounts', () =>
    lazy(import('./escrow-accounts/lumra-accounts.component')).then((m) => m.LumraAccountsComponent),
  ),
  page('spread-rates', 'Admin - Spread Rates', () =>
    lazy(import('./spread-rates/spread-rate.component')).then((m) => m.SpreadRateComponent),
  ),
  page('liquidity', 'Admin - Liquidity Management', () =>
    lazy(import('./liquidity/liquidity-providers.component')).then((m) => m.LiquidityProvidersComponent),
  ),
  page('processors', 'Admin - Liquidity Management', () =>
    lazy(import('./processors/lp-pp-management.component')).then((m) => m.LpPpManagementComponent),
  ),
];
