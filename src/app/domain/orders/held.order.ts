import { inject } from '@angular/core';

import { readAmount } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import type { HeldOperation } from '@app/domain/approvals/client.request';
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
    if (orderObstacle(order, 'give up')) return order;
    const clientRequest = await held.waiting(({ requestPayload }) => pays(requestPayload, order));
    return clientRequest ? { ...order, clientRequest } : order;
  };
}

/** Whether this is what an order waits for. Not every request names its order, and not every order its quote. */
function pays({ orderId, lfxToken, amount, targetAmount }: HeldOperation, order: Order): boolean {
  if (orderId) return isSameId(orderId, order.id);
  if (order.lfx_token) return lfxToken === order.lfx_token;
  return readAmount(amount) === readAmount(order.amountFrom) && readAmount(targetAmount) === readAmount(order.amountTo);
}
