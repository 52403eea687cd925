import { Component, computed, input, output, viewChild } from '@angular/core';

import { OrderAddMoneyComponent } from '@app/domain/order-steps/order-add-money.component';
import type { HeldOrder } from '@app/domain/orders/held.order';
import type { Order } from '@app/domain/orders/order';
import type { UsageClaim } from '@app/domain/wallets/wallet';
import { SendStep } from '@app/platform/send-money/send.types';

/** How a client pays an order that has its recipient already: as where it was placed. */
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
  readonly onUpdateOrder = output<HeldOrder>();
  /** Someone else was quicker: the order as it is by now. */
  readonly changed = output<Order | undefined>();

  private readonly payment = viewChild(OrderAddMoneyComponent);

  override readonly busy = computed(() => !!this.payment()?.busy());
}
