import { inject } from '@angular/core';

import type { ClientRequest } from '@app/domain/approvals/client.request';
import { HeldRequests } from '@app/domain/approvals/held.requests';
import type { ApprovalAnswer } from '@app/domain/wallets/wallet';
import type { Order } from './order';
import { orderObstacle } from './order.rules';

/** An order, with the request by which its payment waits for a colleague. */
export type HeldOrder = Order & ApprovalAnswer;

const mayWait = (order: Order) => !orderObstacle(order, 'give up');
const withPayment = (order: Order, clientRequest?: ClientRequest): HeldOrder => ({ ...order, clientRequest });

/** Finds out whether the payment for an order waits for a colleague: until they have decided, nothing is done with it. */
export function heldOrders() {
  const held = inject(HeldRequests);
  return async (order: Order): Promise<HeldOrder> =>
    withPayment(order, mayWait(order) ? await held.paymentOf(order) : undefined);
}

/** The same for the rows of a list, which come in any case. */
export function heldRows() {
  const held = inject(HeldRequests);
  return async (orders: readonly Order[]): Promise<HeldOrder[]> => {
    const paymentOf = orders.some(mayWait) ? await held.payments().catch(() => undefined) : undefined;
    return orders.map((order) => withPayment(order, mayWait(order) ? paymentOf?.(order) : undefined));
  };
}
