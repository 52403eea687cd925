/*
 * Shows an order's outcome as a badge: its kind picks the style, and the operators' label is used
 * if there is one, otherwise the general label.
 */
import { Component, computed, input } from '@angular/core';

import { outcomeOf } from '@app/domain/history/outcome';
import type { Order } from '@app/domain/orders/order';

/** An order's state, in the words that operators use. */
@Component({
  selector: 'app-order-badge',
  template: `<span [class]="'br-badge br-badge-' + outcome().kind">{{
    outcome().operatorLabel ?? outcome().label
  }}</span>`,
})
export class OrderBadgeComponent {
  readonly order = input.required<Order>();

  protected readonly outcome = computed(() => outcomeOf(this.order()));
}
