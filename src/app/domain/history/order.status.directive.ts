import { Directive, computed, input } from '@angular/core';

import { Badge, StatusBadge } from '@app/core/helpers/status.badge';
import type { Order } from '@app/domain/orders/order';
import { outcomeOf } from './outcome';

/** Shows the state of a client's order, from its status and the state of its money. */
@Directive({ selector: '[orderStatus]' })
export class OrderStatusDirective extends StatusBadge {
  readonly status = input<string | null>();
  readonly transactionState = input<string | null>();
  readonly isCancelled = input<boolean | null>();
  /** The whole order, if available: its outcome can depend on fields that aren't inputs here. */
  readonly order = input<Order | null>();

  protected readonly badge = computed((): Badge => {
    const fields = {
      status: this.status(),
      transactionState: this.transactionState(),
      isCancelled: this.isCancelled(),
    };
    const { label, kind } = outcomeOf(this.order() ?? (fields as Order));
    return [label === 'Completed' ? 'Funds transferred' : label, kind];
  });
}
