import { Directive, computed, input } from '@angular/core';

import { Badge, StatusBadge } from '@app/core/helpers/status.badge';
import type { Order } from '@app/domain/orders/order';
import { outcomeOf } from './outcome';

/** Shows how much of an order at the client's own rate is sold, and what its sold parts are waiting for. */
@Directive({ selector: '[marketplaceStatus]' })
export class MarketplaceStatusDirective extends StatusBadge {
  readonly status = input<string | null>();
  readonly archive = input<boolean | null>();
  /** The whole order, if available. */
  readonly order = input<Order | null>();

  protected readonly badge = computed((): Badge => {
    const fields = { status: 'order_placed', exchangeLaterStatus: this.status(), archive: this.archive() };
    const { label, kind } = outcomeOf(this.order() ?? (fields as Order));
    return [label, kind];
  });
}
