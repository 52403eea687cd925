/*
 * Shows the shared recipient form as a step of the send panel and relays what happens in it. The
 * order comes in as an input, and a proceeded or changed order leaves through the outputs. Whether
 * the form is busy and what was entered are read from the form itself when asked for, so this step
 * keeps no copy that could go stale.
 */
import { Component, computed, input, output, viewChild } from '@angular/core';

import {
  type EnteredRecipient,
  OrderAddRecipientComponent,
  type ProceededOrder,
} from '@app/domain/order-steps/order-add-recipient.component';
import { orderPermissionCheck } from '@app/domain/order-steps/order.permission.check';
import type { Order } from '@app/domain/orders/order';
import { SendStep } from '@app/platform/send-money/send.types';
import { BrioBannerComponent } from '@brio/banner.component';

/** Asks who receives the money of an order that no wallet can cover. The client then pays by bank transfer. */
@Component({
  selector: 'v-order-recipient',
  imports: [BrioBannerComponent, OrderAddRecipientComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    @if (canContinue()) {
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
  /** The current order, if someone else or a new rate has changed it. */
  readonly changed = output<Order | undefined>();

  private readonly permissionProblem = orderPermissionCheck();
  /**
   * The banner promises that the client can go on, so it's hidden if the permission check reports
   * a problem with this order.
   */
  protected readonly canContinue = computed(() => !this.permissionProblem(this.order()));
  private readonly recipient = viewChild(OrderAddRecipientComponent);

  /**
   * False until the form is rendered, as the view query finds nothing before that.
   */
  override readonly busy = computed(() => !!this.recipient()?.busy());

  entered(): EnteredRecipient | undefined {
    return this.recipient()?.entered();
  }
}
