import { Injector, inject } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ClientRequest } from '@app/domain/approvals/client.request';
import { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import type { MayNeedApproval } from '@app/domain/wallets/wallet';
import type { Order } from './order';
import { isTrade, orderObstacle } from './order.rules';

/** An order, with the request that holds its payment for a colleague's approval. */
export type OrderWithApproval = Order & MayNeedApproval;

/** How long a list waits for the approval queue, in milliseconds. */
const MAX_WAIT = 2000;

const mayAwaitApproval = (order: Order) => !orderObstacle(order, 'give up');
const withRequest = (order: Order, clientRequest?: ClientRequest): OrderWithApproval => ({ ...order, clientRequest });

/** Looks up whether an order's payment is waiting for approval. Until then, the order can't be changed, paid or cancelled. */
export function approvalLookup() {
  const approvalQueue = inject(ApprovalQueue);
  return async (order: Order): Promise<OrderWithApproval> =>
    withRequest(order, mayAwaitApproval(order) ? await approvalQueue.paymentOf(order) : undefined);
}

/** The same for the rows of a list, if the user may see the queue. The list appears even if the queue is slow or fails. */
export function listApprovalLookup() {
  const approvalQueue = inject(ApprovalQueue);
  const injector = inject(Injector);
  return async (orders: readonly Order[]): Promise<OrderWithApproval[]> => {
    const candidates = orders.filter((order) => mayAwaitApproval(order) && !isTrade(order));
    const canSeeQueue = () => injector.get(AppDataService).checkIfPermissionExist(CorePermission.showApprovalQueue);
    if (!candidates.length || !canSeeQueue()) return [...orders];
    const paymentOf = await Promise.race([
      approvalQueue.paymentLookup().catch(() => undefined),
      new Promise<undefined>((resolve) => setTimeout(resolve, MAX_WAIT)),
    ]);
    return orders.map((order) => withRequest(order, candidates.includes(order) ? paymentOf?.(order) : undefined));
  };
}
