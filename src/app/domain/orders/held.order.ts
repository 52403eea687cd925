import { inject } from '@angular/core';

import { HeldRequests } from '@app/domain/approvals/held.requests';
import type { ApprovalAnswer } from '@app/domain/wallets/wallet';
import type { Order } from './order';
import { orderObstacle } from './order.rules';

/** An order, with the request by which its payment waits for a colleague. */
export type HeldOrder = Order & ApprovalAnswer;

/** Finds out whether the payment for an order waits for a colleague: until they have decided, nothing is done with it. */
export function heldOrders() {
  const held = inject(HeldRequests);
  return async (order: Order): Promise<HeldOrder> => {
    const clientRequest = orderObstacle(order, 'give up') ? undefined : await held.paymentOf(order);
    return clientRequest ? { ...order, clientRequest } : order;
  };
}
