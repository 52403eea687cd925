import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { isResponseLost } from '@app/core/requests/failure';
import type { Order, TransactionState } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';

export type UnderlyingOrder = Pick<Order, 'status' | 'transactionState'> & Partial<Order>;

/**
 * Reads the order that a queued payout, or one half of a conversion, belongs to. Operators who may not read orders only
 * get its state. Returns `undefined` if the response contains no state.
 */
export function underlyingOrderReader() {
  const orders = inject(OrderService);
  const readOrder = async (reference: string): Promise<Order> => {
    const { id } = await firstValueFrom(orders.getOrderWithReference(reference));
    return (await firstValueFrom(orders.getOrderByID(id))).order;
  };
  return async (reference: string): Promise<UnderlyingOrder | undefined> => {
    const [stateResponse, order] = await Promise.all([
      firstValueFrom(orders.getTransactionState(reference)),
      readOrder(reference).catch((failure) => {
        if (isResponseLost(failure)) throw failure;
        return undefined;
      }),
    ]);
    const transactionState = stateResponse?.state as TransactionState | undefined;
    return transactionState && { status: 'deposit_recorded', ...order, transactionState };
  };
}
