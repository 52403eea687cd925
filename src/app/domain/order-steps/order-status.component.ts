import { Component, computed, input } from '@angular/core';

import type { Order } from '@app/domain/orders/order';
import { refundOf } from '@app/domain/orders/refund';
import { BrioStepperComponent } from '@brio/stepper.component';
import { internalOrderStage, orderSteps, stepsOf } from './order.stages';

/** The progress of a client's own order, and its next step. */
@Component({
  selector: 'app-order-status',
  imports: [BrioStepperComponent],
  host: { class: 'block' },
  template: '<br-stepper [steps]="steps()" />',
})
export class OrderStatusComponent {
  /** Empty before there's an order. */
  readonly status = input.required<Order['status'] | ''>();
  readonly transactionState = input<Order['transactionState']>();
  /** If available, shows whether the order was only refunded in part. */
  readonly order = input<Order>();

  protected readonly steps = computed(() =>
    orderSteps(
      { status: this.status(), transactionState: this.transactionState() } as Order,
      !!refundOf(this.order() ?? {})?.remaining,
    ),
  );
}

/** The progress of an order that settles one side of a trade. */
@Component({
  selector: 'app-internal-order-status',
  imports: [BrioStepperComponent],
  host: { class: 'block' },
  template: '<br-stepper [steps]="steps()" />',
})
export class InternalOrderStatusComponent {
  readonly status = input.required<Order['status']>();
  readonly transactionState = input<Order['transactionState']>();

  /** Whether the trade fell through, so that what this business has paid is returned. */
  readonly hasFallenThrough = input(false);

  protected readonly steps = computed(() => {
    const stage = internalOrderStage({ status: this.status(), transactionState: this.transactionState() });
    return stepsOf(['Trade', 'Payment', this.hasFallenThrough() ? 'Refund' : 'Transfer'], stage);
  });
}
