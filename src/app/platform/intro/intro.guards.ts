/*
 * Builds route guards that let an introduction open unless local storage holds the skip flag for
 * that product and user, and that otherwise answer with a redirect to the product's own path.
 */
import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';

import { signedInProfile } from '@app/core/session/session.guards';
import { type Product, introKey, products } from './products';

/** Redirects to the product if the user has skipped its introduction. */
const introGuard =
  (product: Product): CanActivateFn =>
  async () => {
    // `inject()` works only in the synchronous part of a guard, so the router is taken before the
    // `await`.
    const router = inject(Router);
    const { profile } = await signedInProfile();
    const isSkipped = localStorage.getItem(introKey(product, profile?.reference)) === 'true';
    return !isSkipped || router.parseUrl(product.path);
  };

export const CardIntroGuard = introGuard(products.card);
export const CollectIntroGuard = introGuard(products.collect);
export const ConvertIntroGuard = introGuard(products.convert);
export const CustomerHubIntroGuard = introGuard(products.customerHub);
export const PayIntroGuard = introGuard(products.pay);
