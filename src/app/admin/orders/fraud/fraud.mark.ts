import { computed, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';

import { OrderService } from '@app/domain/orders/order.service';

/**
 * Loads the fraud mark of an order or request. `mark` is `undefined` while it loads, so that nothing is paid out without its
 * warning, and `null` if there is none or it can't be loaded.
 */
export function fraudMarkOf(reference: () => string | undefined) {
  const orders = inject(OrderService);
  const response = rxResource({ params: reference, stream: ({ params }) => orders.getFraudOrderById(params) });
  return {
    mark: computed(() => {
      if (response.isLoading()) return undefined;
      return (response.hasValue() && response.value().fraudOrder) || null;
    }),
    reload: () => response.reload(),
  };
}
