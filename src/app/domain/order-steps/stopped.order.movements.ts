import { type Signal, computed, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';

import type { Order, OrderTransaction } from '@app/domain/orders/order';
import { isOnHold, phaseOf } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';

/**
 * The transactions of an order that's on hold, or whose payout is disputed: only they show whether its money is still here.
 * `undefined` until they have loaded.
 */
export function stoppedOrderMovements(order: () => Order | undefined): Signal<readonly OrderTransaction[] | undefined> {
  const orders = inject(OrderService);
  const stoppedOrderId = computed(() => {
    const current = order();
    return current && (isOnHold(current) || phaseOf(current) === 'payoutDisputed') ? current.id : undefined;
  });
  const movements = rxResource({ params: stoppedOrderId, stream: ({ params }) => orders.getTransactions(params) });
  return computed(() => (movements.hasValue() ? movements.value().transactions : undefined));
}
