/*
 * Lists marketplace orders by giving OrderListComponent its fixed `marketplace` flag and its own
 * status options, and opens the details of a selected order in a shared panel.
 */
import { Component, inject } from '@angular/core';

import type { Order } from '@app/domain/orders/order';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { OrderListComponent } from './order-list.component';

/** Orders at the client's own rate. */
@Component({
  selector: 'app-marketplace-history',
  imports: [OrderListComponent],
  template: ` <app-order-list [marketplace]="true" [options]="options" (selectOrder)="selectOrder($event)" /> `,
})
export class MarketplaceHistoryComponent {
  private readonly panels = inject(SharedPanels);

  protected readonly options = [
    { name: 'Pending', value: 'pending' },
    { name: 'Partial', value: 'partial' },
    { name: 'Incomplete', value: 'incomplete' },
    { name: 'Completed', value: 'complete' },
  ];

  /**
   * Nothing waits for the panel to close. The list refreshes itself through its own onMoneyMoved
   * handler.
   */
  protected selectOrder(order: Order): void {
    const inputs = { order, fromComponent: 'marketplace-history' };
    this.panels.open('OrderDetailsComponent', { inputs, size: 'md' });
  }
}
