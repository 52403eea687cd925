/*
 * Defines the routes that open the kit page and its separate sections, each with its own title.
 * Components are loaded by dynamic import when their route is visited, so none of the sections is
 * imported statically here. Two of the routes also register a piece of store state that exists
 * only once they have been opened.
 */
import { Routes } from '@angular/router';
import { provideState } from '@ngrx/store';

import { lazy } from '@brio/lazy';
import { adminOrdersReducer } from '@app/domain/orders/admin.orders.reducer';
import { ADMIN_ORDERS_FEATURE } from '@app/domain/orders/admin.orders.state';
import { adminClientsReducer } from '@app/domain/people/clients.reducer';
import { ADMIN_CLIENTS_FEATURE } from '@app/domain/people/clients.state';

/**
 * The sections are siblings of `kit`, not children, so each one replaces the kit page instead of
 * nesting in it. The `kit` entry can stand first: it has no children, so for `kit/money` the
 * router finds a segment left over and tries the next entries.
 */
export const sheetRoutes: Routes = [
  { path: 'kit', title: 'Kit', loadComponent: () => lazy(import('./sheet.component')).then((m) => m.SheetComponent) },
  {
    path: 'kit/money',
    title: 'Recipients and money',
    // `loadComponent` needs the class, while the import yields the whole module, so `then` picks
    // the named export.
    loadComponent: () => lazy(import('./money.section')).then((m) => m.MoneySectionComponent),
  },
  {
    path: 'kit/messages',
    title: 'Messages and shortcuts',
    loadComponent: () => lazy(import('./messages.section')).then((m) => m.MessagesSectionComponent),
  },
  {
    path: 'kit/people',
    title: 'People and companies',
    loadComponent: () => lazy(import('./people.section')).then((m) => m.PeopleSectionComponent),
  },
  {
    path: 'kit/cases',
    title: 'Cases of operators',
    loadComponent: () => lazy(import('./cases.section')).then((m) => m.CasesSectionComponent),
  },
  {
    path: 'kit/clients',
    title: 'Clients of operators',
    loadComponent: () => lazy(import('./clients.section')).then((m) => m.ClientsSectionComponent),
  },
  {
    path: 'kit/orders',
    title: 'Orders of operators',
    providers: [provideState(ADMIN_ORDERS_FEATURE, adminOrdersReducer)],
    // The route's `providers` take effect before this component is created, so the orders slice is
    // already in the store when the section's widgets are built. `provideState` only adds to an
    // existing store, so the application has to provide the root store.
    loadComponent: () => lazy(import('./orders.section')).then((m) => m.OrdersSectionComponent),
  },
  {
    path: 'kit/client-details',
    title: 'Client details',
    loadComponent: () => lazy(import('./client-details.section')).then((m) => m.ClientDetailsSectionComponent),
  },
  {
    path: 'kit/treasury',
    title: 'A client of the treasury',
    providers: [provideState(ADMIN_CLIENTS_FEATURE, adminClientsReducer)],
    // The clients slice is registered on this route alone; another section that selects from it
    // would need the same `providers` entry.
    loadComponent: () => lazy(import('./treasury.section')).then((m) => m.TreasurySectionComponent),
  },
  {
    path: 'kit/referrals',
    title: 'Referrals and collection accounts',
    loadComponent: () => lazy(import('./referrals.section')).then((m) => m.ReferralsSectionComponent),
  },
  {
    path: 'kit/team',
    title: 'A client’s team',
    loadComponent: () => lazy(import('./team.section')).then((m) => m.TeamSectionComponent),
  },
  {
    path: 'kit/documents',
    title: 'Documents and checks',
    loadComponent: () => lazy(import('./documents.section')).then((m) => m.DocumentsSectionComponent),
  },
];
