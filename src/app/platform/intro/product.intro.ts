/*
 * Serves as the base of the introduction pages: it empties the dashboard header on creation, and
 * on skipping stores a flag before it opens the product.
 */
import { Directive, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { TitleService } from '@app/core/pages/title.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import { type Product, introKey } from './products';

/** The introduction of one product. The browser remembers that it was skipped, for the guards in `intro.guards.ts`. */
@Directive({ host: { class: 'flex flex-1 flex-col' } })
export abstract class ProductIntro {
  protected abstract readonly product: Product;
  protected readonly router = inject(Router);
  protected readonly loggedInUser = inject(Store).selectSignal(getUserProfileData);

  /**
   * Runs before a subclass has set its `product` field, so nothing in here may read it.
   */
  constructor() {
    inject(TitleService).setDashboardHeader('');
  }

  /**
   * The default is evaluated at each call, so the key gets the reference that the store holds at
   * that moment.
   */
  protected skip(reference = this.loggedInUser()?.profile?.reference): void {
    localStorage.setItem(introKey(this.product, reference), 'true');
    void this.router.navigateByUrl(this.product.path);
  }
}
