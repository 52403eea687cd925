import { Component, booleanAttribute, inject, input, signal } from '@angular/core';

import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { MarketplaceBiddingsComponent } from './marketplace-biddings.component';
import { MarketplaceOrdersComponent } from './marketplace-orders.component';

/** The marketplace in two tabs: orders, and the bids under negotiation. */
@Component({
  selector: 'app-marketplace-section',
  imports: [BrioTabDirective, BrioTabsComponent, MarketplaceBiddingsComponent, MarketplaceOrdersComponent],
  host: { class: 'block' },
  template: `
    <br-tabs label="Marketplace" [(active)]="activeTab" (onSelect)="analytics.selectTab($event)">
      <br-tab id="activeOrders" heading="Orders">
        <ng-template>
          <app-marketplace-orders
            actionType="active"
            [onlyMyOrder]="onlyMyOrder()"
            [onlyMyBids]="onlyMyBids()"
            [refresh]="refresh()"
            [besideForm]="besideForm()"
          />
        </ng-template>
      </br-tab>
      <br-tab id="activeBids" heading="Active bids"
        ><ng-template><app-marketplace-biddings /></ng-template
      ></br-tab>
    </br-tabs>
  `,
})
export class MarketplaceSectionComponent {
  readonly onlyMyOrder = input(false, { transform: booleanAttribute });
  readonly onlyMyBids = input(false, { transform: booleanAttribute });
  /** The page has a form for a trade of its own, and with it the dark button. */
  readonly besideForm = input(false, { transform: booleanAttribute });
  /** Whenever it turns true, the orders are read anew. */
  readonly refresh = input(false, { transform: booleanAttribute });

  protected readonly analytics = inject(GoogleAnalytics);
  protected readonly activeTab = signal<string | number | undefined>('activeOrders');
}
