import type { OrderTransaction } from '../../src/app/domain/orders/order';
import { approvalVendors } from '../../src/app/domain/payouts/payout.modes';
import type { PaymentApproval } from '../../src/app/domain/people/operator.records';

import { refuse } from '../routes/caller';
import { byId } from '../routes/paged';
import type { PaidOrder } from './transfers';
import type { World } from '.';

/** What an operator has sent to the queue. */
export interface QueuedPayout {
  reference: string;
  amount: number;
  recipientId: number | string;
  /** A payment mode, as "bankingCircle". */
  outwardPaymentType: string;
}

/** The payout of an order or a request that is still on its way out. */
export const waitingPayout = ({ paymentApprovals }: World, reference: string): PaymentApproval | undefined =>
  paymentApprovals.find((one) => one.reference === reference && ['pending', 'processing'].includes(one.status));

/** An operator pays the order out: only once, and only what has come in. */
export function settle(paid: PaidOrder, transaction: OrderTransaction): PaidOrder {
  if (!['inward_remittance_confirmed', 'outward_remittance_disputed'].includes(`${paid.transactionState}`))
    refuse(409, 'This order cannot be paid out now.');
  const now = new Date().toISOString();
  const out = { mode: 'escrow_to_user' as const, amount: paid.amountTo, createdAt: now, ...transaction };
  const transactions = [...(paid.transactions ?? []), out];
  return Object.assign(paid, { transactions, transactionState: 'outward_remittance_complete', updatedAt: now });
}

export function queuePayout(world: World, payout: QueuedPayout): PaymentApproval {
  const { reference, amount, recipientId, outwardPaymentType } = payout;
  const { money, paymentApprovals } = world;
  const vendor = approvalVendors[outwardPaymentType] ?? refuse(422, 'No queue pays in this way.');
  if (waitingPayout(world, reference)) refuse(409, 'This payout waits for its approval already.');
  const order = money.orders.find((one) => one.reference === reference);
  if (order && !['inward_remittance_confirmed', 'outward_remittance_disputed'].includes(`${order.transactionState}`))
    refuse(409, 'This order cannot be paid out now.');
  const request = money.requests.find((one) => one.reference === reference);
  if (!order && !['requested', 'disputed'].includes(`${request?.state}`))
    refuse(409, 'This request has been settled already.');
  const now = new Date().toISOString();
  const approval: PaymentApproval = {
    ...{ id: 61_001 + paymentApprovals.length, reference, amount: Number(amount), status: 'pending', vendor },
    account: byId(money.recipients, recipientId) ?? refuse(422, 'This payout has no recipient.'),
    ...{ createdAt: now, updatedAt: now },
  };
  paymentApprovals.unshift(approval);
  return approval;
}

/** The money has gone out: the order or the request is done, and the client sees it. */
export function completePayout({ money }: World, approval: PaymentApproval): void {
  const { reference, vendor, account } = approval;
  const order = money.orders.find((one) => one.reference === reference);
  const request = money.requests.find((one) => one.reference === reference);
  if (order) settle(order, { paymentGateway: vendor, accountTo: account ?? undefined });
  if (request) request.state = 'completed';
  for (const entry of money.ledger) if (entry.reference === reference) entry.state = 'completed';
  Object.assign(approval, { status: 'completed', updatedAt: new Date().toISOString() });
}
