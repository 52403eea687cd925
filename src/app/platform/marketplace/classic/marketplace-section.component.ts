import { Component, booleanAttribute, inject, input, signal } from '@angular/core';

import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { MarketplaceBiddingsComponent } from './marketplace-biddings.component';
import { MarketplaceOrdersComponent } from './marketplace-orders.component';

/** The marketplace in two tabs: orders, and bids under negotiation. */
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
  /** Whether the page also has a form to start a trade, which then has the primary button. */
  readonly besideForm = input(false, { transform: booleanAttribute });
  /** Reloads the orders each time it turns true. */
  readonly refresh = input(false, { transform: booleanAttribute });

  protected readonly analytics = inject(GoogleAnalytics);
  protected readonly activeTab = signal<string | number | undefined>('activeOrders');
}
