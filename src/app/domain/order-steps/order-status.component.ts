import { Component, computed, input } from '@angular/core';

import type { Order } from '@app/domain/orders/order';
import { refundOf } from '@app/domain/orders/refund';
import { BrioStepperComponent } from '@brio/stepper.component';
import { internalOrderStage, orderSteps, stepsOf } from './order.stages';

/** How far a client's own order has come, and what comes next. */
@Component({
  selector: 'app-order-status',
  imports: [BrioStepperComponent],
  host: { class: 'block' },
  template: '<br-stepper [steps]="steps()" />',
})
export class OrderStatusComponent {
  /** Empty before there is an order. */
  readonly status = input.required<Order['status'] | ''>();
  readonly transactionState = input<Order['transactionState']>();
  /** Where it is at hand: it tells whether all of a refund has gone back. */
  readonly order = input<Order>();

  protected readonly steps = computed(() =>
    orderSteps(
      { status: this.status(), transactionState: this.transactionState() } as Order,
      !!refundOf(this.order() ?? {})?.left,
    ),
  );
}

/** The same for an order that settles one side of a trade. */
@Component({
  selector: 'app-internal-order-status',
  imports: [BrioStepperComponent],
  host: { class: 'block' },
  template: '<br-stepper [steps]="steps()" />',
})
export class InternalOrderStatusComponent {
  readonly status = input.required<Order['status']>();
  readonly transactionState = input<Order['transactionState']>();

  /** The other business has been refunded: what this one has paid goes back as well. */
  readonly hasFallenThrough = input(false);

  protected readonly steps = computed(() => {
    const stage = internalOrderStage({ status: this.status(), transactionState: this.transactionState() });
    return stepsOf(['Trade', 'Payment', this.hasFallenThrough() ? 'Refund' : 'Transfer'], stage);
  });
}
