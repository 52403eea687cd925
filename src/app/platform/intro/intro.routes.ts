/*
 * Turns the product records into the routes of their introductions. Each route carries a
 * permission guard built from its product, and those with a skip guard add it after that; hold is
 * registered with the permission guard alone.
 */
import type { Type } from '@angular/core';
import type { CanActivateFn, Routes } from '@angular/router';

import { pageGuard } from '@app/core/permissions/page.guards';
import { CardIntroComponent } from './card-intro.component';
import {
  CardIntroGuard,
  CollectIntroGuard,
  ConvertIntroGuard,
  CustomerHubIntroGuard,
  PayIntroGuard,
} from './intro.guards';
import {
  CollectIntroComponent,
  ConvertIntroComponent,
  CustomerHubIntroComponent,
  HoldIntroComponent,
  PayIntroComponent,
} from './product-intros.component';
import { type Product, products } from './products';

/**
 * The path is the last segment of `intro`, so '/platform/intro/cards' gives 'cards'.
 */
const introRoute = ({ title, intro, permission }: Product, component: Type<unknown>, ...guards: CanActivateFn[]) => ({
  path: intro.split('/').at(-1),
  title,
  canActivate: [pageGuard([...permission]), ...guards],
  component,
});

/**
 * Without `pathMatch: 'full'` the empty path would match as a prefix of every address, and the
 * introductions below would redirect to the dashboard too.
 */
export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/platform/dashboard' },
  introRoute(products.card, CardIntroComponent, CardIntroGuard),
  introRoute(products.collect, CollectIntroComponent, CollectIntroGuard),
  introRoute(products.convert, ConvertIntroComponent, ConvertIntroGuard),
  introRoute(products.customerHub, CustomerHubIntroComponent, CustomerHubIntroGuard),
  introRoute(products.hold, HoldIntroComponent),
  introRoute(products.pay, PayIntroComponent, PayIntroGuard),
];
