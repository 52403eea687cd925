/*
 * Lists orders at a live quote and opens the selected one in the send-money panel, in its new or
 * its earlier form. When that panel closes, the list is refreshed through the view child.
 */
import { Component, inject, viewChild } from '@angular/core';

import type { Order } from '@app/domain/orders/order';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { OrderListComponent } from './order-list.component';

/** Conversions at a live quote, to continue or to look up. */
@Component({
  selector: 'app-send-money-history',
  imports: [OrderListComponent],
  template: '<app-order-list [marketplace]="false" [options]="options" (selectOrder)="selectOrder($event)" />',
})
export class SendMoneyHistoryComponent {
  private readonly panels = inject(WalletModalService);
  /**
   * Can be read once the view exists. Here that is in callbacks after a row was selected, so the
   * list is there by then.
   */
  private readonly list = viewChild.required(OrderListComponent);

  protected readonly options = [
    { name: 'Awaiting funds transfer verification', value: 'inward_remittance_pending' },
    { name: 'Funds transferred have been disputed', value: 'inward_remittance_disputed' },
    { name: 'Transfer to recipient pending', value: 'inward_remittance_confirmed' },
    { name: 'Transfer to recipient disputed', value: 'outward_remittance_disputed' },
    { name: 'Funds transferred to the recipient', value: 'outward_remittance_complete' },
    { name: 'Funds yet to be transferred to Lumra', value: 'order_placed' },
    { name: 'Cancelled', value: 'cancelled' },
  ];

  protected selectOrder(order: Order): void {
    if (this.panels.showNewUI()) {
      // This panel receives just the id of the order, while the other one receives the whole
      // order.
      this.panels.sendMoneyV4({ name: 'existing-fx', id: order.id });
    } else {
      this.panels.sendMoney({
        order,
        fromTransactionHistory: true,
        sendToMyAccount: true,
        sendToBeneficiaryAccount: true,
        sendTo: 'bank',
        // Lets the panel refresh the list while it is still open. The subscription below covers
        // its closing.
        callback: () => this.list().refresh(),
      });
    }
    // The order may have been paid in the meantime.
    this.panels.bsModalRef?.closed.subscribe(() => this.list().refresh());
  }
}
