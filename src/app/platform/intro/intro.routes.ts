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

const page = ({ title, intro, permission }: Product, component: Type<unknown>, ...guards: CanActivateFn[]) => ({
  path: intro.split('/').at(-1),
  title,
  canActivate: [pageGuard([...permission]), ...guards],
  component,
});

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/platform/dashboard' },
  page(products.card, CardIntroComponent, CardIntroGuard),
  page(products.collect, CollectIntroComponent, CollectIntroGuard),
  page(products.convert, ConvertIntroComponent, ConvertIntroGuard),
  page(products.customerHub, CustomerHubIntroComponent, CustomerHubIntroGuard),
  page(products.hold, HoldIntroComponent),
  page(products.pay, PayIntroComponent, PayIntroGuard),
];
