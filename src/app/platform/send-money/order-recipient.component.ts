import { Component, computed, input, output, viewChild } from '@angular/core';

import { OrderAddRecipientComponent, type ProceededOrder } from '@app/domain/order-steps/order-add-recipient.component';
import { orderRights } from '@app/domain/order-steps/order.rights';
import type { Order } from '@app/domain/orders/order';
import { SendStep } from '@app/platform/send-money/send.types';
import { BrioBannerComponent } from '@brio/banner.component';

/** Who gets the money of an order that no wallet can pay: the client then transfers it from a bank. */
@Component({
  selector: 'v-order-recipient',
  imports: [BrioBannerComponent, OrderAddRecipientComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    @if (mayGoOn()) {
      <br-banner
        text="None of your wallets holds enough for this order. Choose who gets the money, and then pay by bank transfer."
      />
    }
    <app-order-add-recipient
      inSendPanel
      [isSidePanel]="true"
      [fromTransactionHistory]="true"
      [order]="order()"
      (changed)="changed.emit($event)"
      (onProceedCallback)="proceeded.emit($event)"
    />
    <ng-template #footer />
  `,
})
export class OrderRecipientComponent extends SendStep {
  readonly order = input.required<Order>();
  readonly proceeded = output<ProceededOrder>();
  /** Another rate, or someone else was quicker: the order as it is by now. */
  readonly changed = output<Order | undefined>();

  private readonly rights = orderRights();
  protected readonly mayGoOn = computed(() => !this.rights(this.order()));
  private readonly recipient = viewChild(OrderAddRecipientComponent);

  override readonly busy = computed(() => !!this.recipient()?.busy());
}
