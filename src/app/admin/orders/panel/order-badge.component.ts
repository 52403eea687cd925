import { Component, computed, input } from '@angular/core';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import type { Order } from '@app/domain/orders/order';
import { getStatus } from '../../transactions/orders/order.rows';

const badges = {
  'strip-gray': 'br-badge br-badge-light',
  'strip-danger': 'br-badge br-badge-error',
  'strip-warning': 'br-badge br-badge-warning',
  'strip-success': 'br-badge br-badge-success',
  'strip-black': 'br-badge br-badge-dark',
};

/** Where an order stands, in the desk's words. */
@Component({
  selector: 'app-order-badge',
  imports: [EnumFormatterPipe],
  template: `
    @if (status(); as status) {
      <span [class]="badges[status.strip]">{{ status.text }}</span>
    } @else {
      <span class="br-badge br-badge-light">{{ order().transactionState ?? order().status | enumFormatter }}</span>
    }
  `,
})
export class OrderBadgeComponent {
  readonly order = input.required<Order>();

  protected readonly badges = badges;
  protected readonly status = computed(() => getStatus(this.order()));
}
