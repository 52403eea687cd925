import { Injector, inject } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ClientRequest } from '@app/domain/approvals/client.request';
import { HeldRequests } from '@app/domain/approvals/held.requests';
import type { ApprovalAnswer } from '@app/domain/wallets/wallet';
import type { Order } from './order';
import { isTrade, orderObstacle } from './order.rules';

/** An order, with the request by which its payment waits for a colleague. */
export type HeldOrder = Order & ApprovalAnswer;

/** In milliseconds. */
const PATIENCE = 2000;

const mayWait = (order: Order) => !orderObstacle(order, 'give up');
const withPayment = (order: Order, clientRequest?: ClientRequest): HeldOrder => ({ ...order, clientRequest });

/** Finds out whether the payment for an order waits for a colleague: until they have decided, nothing is done with it. */
export function heldOrders() {
  const held = inject(HeldRequests);
  return async (order: Order): Promise<HeldOrder> =>
    withPayment(order, mayWait(order) ? await held.paymentOf(order) : undefined);
}

/** The same for the rows of a list, to who may see the queue. The list comes in any case, and soon. */
export function heldRows() {
  const held = inject(HeldRequests);
  const injector = inject(Injector);
  return async (orders: readonly Order[]): Promise<HeldOrder[]> => {
    const asked = orders.filter((order) => mayWait(order) && !isTrade(order));
    const seesQueue = () => injector.get(AppDataService).checkIfPermissionExist(CorePermission.showApprovalQueue);
    if (!asked.length || !seesQueue()) return [...orders];
    const paymentOf = await Promise.race([
      held.payments().catch(() => undefined),
      new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE)),
    ]);
    return orders.map((order) => withPayment(order, asked.includes(order) ? paymentOf?.(order) : undefined));
  };
}
