/*
 * Lists the products whose permission the user holds, and offers a referral link to those allowed
 * to invite. Both checks run once, while the component is created, so the list is a plain array
 * and not a signal. Each entry leads to two places: its title to a route within the app, its icon
 * button to the public website.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { invitation } from '@app/platform/dashboard/dashboard.actions';
import { WidgetComponent } from '@app/platform/dashboard/widget.component';
import { products } from '@app/platform/intro/products';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { environment } from '@env';

/** The products open to the user, each with links to its introduction and its public web page. */
@Component({
  selector: 'products-widget',
  imports: [BrioIconButtonComponent, RouterLink, WidgetComponent],
  host: { class: 'block' },
  template: `
    <app-widget heading="More from Lumra">
      @if (canInvite) {
        <button widgetTool type="button" class="br-link text-sm" (click)="invite()">Refer a business</button>
      }
      <ul class="grid gap-x-12 gap-y-2 sm:grid-cols-2">
        @for (product of availableProducts; track product.path) {
          <li class="flex items-center gap-3">
            <a class="group min-w-0 flex-1 rounded-sm py-1" [routerLink]="product.intro">
              <b class="block group-hover:underline">{{ product.title }}</b>
              <span class="block text-sm text-ink-soft">{{ product.text }}</span>
            </a>
            <br-icon-button
              icon="open_in_new"
              [label]="product.title + ' on our website'"
              (onClick)="explore(product.key)"
            />
          </li>
        }
      </ul>
    </app-widget>
  `,
})
export class ProductsWidgetComponent {
  /**
   * Has to be the first field, because the initialisers of `canInvite` and `availableProducts`
   * call it.
   */
  private readonly permissions = inject(AppDataService);
  protected readonly canInvite = this.permissions.checkIfPermissionExist(CorePermission.writeReferralsMenu);
  protected readonly invite = invitation();
  /**
   * Filtering keeps the order of the `products` object, so that object decides the order on the
   * page.
   */
  protected readonly availableProducts = Object.values(products).filter(({ permission }) =>
    this.permissions.checkIfPermissionExist(permission),
  );

  protected explore(key: string): void {
    // A key of `cards` would open `/Product/cards` under the website's address. With `noopener`,
    // the new tab gets no `window.opener` reference to the platform.
    window.open(`${environment.WEBSITE_URL}/Product/${key}`, '_blank', 'noopener');
  }
}
