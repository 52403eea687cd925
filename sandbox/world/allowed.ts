import { isOutstanding } from '../../src/app/domain/approvals/client.request';
import { type OrderAction, orderObstacle, orderPhaseText } from '../../src/app/domain/orders/order.rules';
import type { Order } from '../../src/app/domain/orders/order';
import { mayStillGoOut } from '../../src/app/domain/orders/queued.payout';
import { type RequestAction, requestObstacle } from '../../src/app/domain/wallets/request.rules';
import type { TransferRequest } from '../../src/app/domain/wallets/transfer.request';

import { refuse } from '../refuse';
import { offerSettledBy, settlingOrdersOf } from './marketplace';
import type { QueuedPayout } from './payment-approvals';
import type { World } from '.';

/** The queued payout of an order or request, unless it is completed or rejected. */
export const waitingPayout = ({ paymentApprovals }: World, reference: string): QueuedPayout | undefined =>
  paymentApprovals.find((payout) => payout.reference === reference && mayStillGoOut(payout));

function queuedStepOf(world: World, reference: string) {
  const { fxQueued, paymentQueued } = world.routingQueue.get(reference) ?? {};
  if (fxQueued) return 'conversion';
  return paymentQueued || waitingPayout(world, reference) ? 'payout' : undefined;
}

/** Whether the payment for an order has been requested and may still be made. */
const isPaymentOutstanding = ({ approvals }: World, { id }: Order) =>
  approvals.some((request) => request.order?.id === id && isOutstanding(request));

/** The order through which the other business pays for an accepted bid. */
function otherSideOf(world: World, order: Order): Order | undefined {
  const offer = offerSettledBy(world, order);
  return offer && settlingOrdersOf(world, offer).find((side) => side !== order);
}

/** Refuses actions that the pages don't offer either. */
export function demandOrderAllows(world: World, order: Order, action: OrderAction): void {
  const queued = isPaymentOutstanding(world, order) ? 'approval' : queuedStepOf(world, order.reference);
  const obstacle = orderObstacle(order, action, { queued, otherSide: otherSideOf(world, order) });
  if (obstacle) refuse(409, obstacle);
}

/** Why a queued payout can't be made, judging by its order or request. `undefined` if it can. */
export const payoutObstacle = (world: World, order?: Order, request?: TransferRequest): string | undefined =>
  order
    ? orderObstacle(order, 'pay out', { otherSide: otherSideOf(world, order) })
    : request && requestObstacle(request, 'complete');

/** Refuses an action based on an outdated state, as a colleague may have decided in the meantime. */
export function demandUnchangedState(shownState: string | undefined, { state }: { state?: string }): void {
  if (shownState && shownState !== state)
    refuse(409, 'This request has changed since you saw it, so nothing was done.');
}

/** Like `demandOrderAllows`, for a request to move money of a wallet. */
export function demandRequestAllows(world: World, request: TransferRequest, action: RequestAction): void {
  const { reference } = request;
  const order = world.money.orders.find((order) => order.reference === reference);
  const obstacle = requestObstacle(request, action, {
    isQueued: !!queuedStepOf(world, reference),
    orderState: order?.transactionState,
    orderPhaseText: order && orderPhaseText(order),
    isOrderArchived: order?.archive,
  });
  if (obstacle) refuse(409, obstacle);
}

/** A payment on a bank statement is credited only once, wherever operators enter it. */
export function demandNewPayment({ creditedPayments }: World, id: string): void {
  if (creditedPayments.has(id.trim())) refuse(409, `The payment ${id.trim()} has been credited already.`);
  creditedPayments.add(id.trim());
}
