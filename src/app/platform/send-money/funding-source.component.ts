import { Component, computed, input, output, viewChild } from '@angular/core';

import { OrderAddMoneyComponent } from '@app/domain/order-steps/order-add-money.component';
import type { OrderWithApproval } from '@app/domain/orders/approval.lookup';
import type { Order } from '@app/domain/orders/order';
import type { UsageClaim } from '@app/domain/wallets/wallet';
import { SendStep } from '@app/platform/send-money/send.types';

/** Lets the client pay an order that already has a recipient. */
@Component({
  selector: 'v-funding-source',
  imports: [OrderAddMoneyComponent],
  template: `
    <app-order-add-money
      inSendPanel
      [order]="order()"
      [claimResponse]="claimResponse()"
      (changed)="changed.emit($event)"
      (onProceedCallback)="onUpdateOrder.emit($event)"
    />
    <ng-template #footer />
  `,
})
export class FundingSourceComponent extends SendStep {
  readonly order = input.required<Order>();
  readonly claimResponse = input<UsageClaim>();
  readonly onUpdateOrder = output<OrderWithApproval>();
  /** The current order, if someone else has changed it or a deleted recipient was replaced. */
  readonly changed = output<Order | undefined>();

  private readonly payment = viewChild(OrderAddMoneyComponent);

  override readonly busy = computed(() => !!this.payment()?.busy());
}
