import type { UserRecord } from '../../src/app/core/session/user.record';
import type { OrderTransaction } from '../../src/app/domain/orders/order';
import { mayStillGoOut } from '../../src/app/domain/orders/queued.payout';
import { approvalVendors } from '../../src/app/domain/payouts/payout.modes';
import type { PaymentApproval, PayoutRequest } from '../../src/app/domain/people/operator.records';
import type { Recipient } from '../../src/app/domain/wallets/recipient';
import { isPayout } from '../../src/app/domain/wallets/request.rules';
import type { TransferRequest, TransferState, TransferType } from '../../src/app/domain/wallets/transfer.request';

import { byId } from '../routes/paged';
import { refuse } from '../refuse';
import { demandOrderAllows, demandRequestAllows, payoutObstacle } from './allowed';
import { moveMoney } from './ledger';
import { recordSidePaid } from './marketplace';
import type { Money } from './money';
import { payoutStop } from './stops';
import type { StoredOrder } from './transfers';
import type { World } from '.';

const HOUR = 60 * 60 * 1000;
/** How long a bank takes with a payout, in milliseconds. Until then, one released by hand can be called back. */
const BANK_PROCESSING_TIME = 60_000;

/** A payout in a queue, with the recipient's account as it was when queued. */
export interface QueuedPayout extends PaymentApproval {
  account: Recipient;
  releasedBy?: string;
  /** When the bank will have made the payout. Unset until a manual one is released. */
  dueAt?: number;
}

/** Types of requests that bring money into a client's wallet. */
export const fundingTypes: string[] = [
  'account_to_wallet',
  'iban_to_wallet',
  'card_to_wallet',
  'bank_account_to_wallet',
  'pay_by_link_to_wallet',
  'wallet_topup',
];

const updatePayout = (payout: QueuedPayout, fields: Partial<QueuedPayout>) =>
  Object.assign(payout, fields, { updatedAt: new Date().toISOString() });

/** The order or request that is paid out. */
function subjectOf({ money }: World, reference: string) {
  const order = money.orders.find((order) => order.reference === reference);
  return { order, request: order ? undefined : money.requests.find((request) => request.reference === reference) };
}

/** Updates one side of a conversion between wallets along with its order. */
export function setLegState(
  { money }: World,
  { reference }: StoredOrder,
  type: TransferType,
  state: TransferState,
): void {
  const leg = money.requests.find((request) => request.reference === reference && request.type === type);
  if (leg) leg.state = state;
}

const demandPayoutAllowed = (...args: Parameters<typeof payoutStop>) => {
  const stop = payoutStop(...args);
  if (stop) refuse(409, stop);
};

/** Pays an order out, once and only if its money has come in. A payout into the client's own wallet has no recipient to check. */
export function completeOrderPayout(
  world: World,
  order: StoredOrder,
  transaction: OrderTransaction,
  account: Partial<Recipient> | null | undefined = transaction.accountTo ?? order.accountTo,
): StoredOrder {
  demandOrderAllows(world, order, 'pay out');
  if (account) demandPayoutAllowed(world, 'byOperator', order, account);
  const now = new Date().toISOString();
  const payout = { mode: 'escrow_to_user' as const, amount: order.amountTo, createdAt: now, ...transaction };
  const transactions = [...(order.transactions ?? []), payout];
  setLegState(world, order, 'wallet_topup', 'completed');
  const audits = [...(order.audits ?? []), { subType: 'Acknowledge Outward Transfer', createdAt: now }];
  Object.assign(order, {
    transactions,
    audits,
    transactionState: 'outward_remittance_complete',
    updatedAt: now,
    // The money went to a bank account after all, which is stored as it was at the time.
    ...(transaction.accountTo && { deliverToWallet: false, accountTo: transaction.accountTo as Recipient }),
  });
  recordSidePaid(world, order);
  return order;
}

/** Completes a request: a deposit has reached its wallet, or a payout its recipient. */
export function completeRequest(
  world: World,
  request: TransferRequest,
  operator?: Partial<UserRecord>,
): TransferRequest {
  const { money } = world;
  const { reference, type, walletId, amount } = request;
  const wallet = byId(money.wallets, walletId);
  if (isPayout(request)) demandPayoutAllowed(world, 'byOperator', request, request.account);
  const entry = money.ledger.find((entry) => entry.reference === reference && entry.walletId === walletId);
  if (!entry && wallet && fundingTypes.includes(type)) moveMoney(world, wallet, Number(amount), { reference, type });
  const audit = { subType: 'Acknowledge Wallet Request', createdAt: new Date().toISOString(), userRecord: operator };
  const audits = [...(request.audits ?? []), audit];
  return Object.assign(request, { state: 'completed', account: structuredClone(request.account), audits });
}

/** The newest payout of an order or request, unless it was taken out of its queue. */
export const lastPayout = ({ paymentApprovals }: World, reference: string): QueuedPayout | undefined =>
  paymentApprovals.find((payout) => payout.reference === reference);

export function queuePayout(world: World, payoutRequest: PayoutRequest): QueuedPayout {
  const { reference, amount, recipientId, outwardPaymentType } = payoutRequest;
  const { money, paymentApprovals } = world;
  const vendor = approvalVendors[outwardPaymentType] ?? refuse(422, 'No queue makes payments of this kind.');
  const { order, request } = subjectOf(world, reference);
  if (order) demandOrderAllows(world, order, 'pay out');
  else demandRequestAllows(world, request ?? refuse(404, 'There is no such payment.'), 'complete');
  const account = byId(money.recipients, recipientId) ?? refuse(422, 'This payout has no recipient.');
  demandPayoutAllowed(world, 'byOperator', (order ?? request)!, account);
  // An operator who queues a disputed payment has settled the dispute.
  if (order?.transactionState === 'outward_remittance_disputed') order.transactionState = 'inward_remittance_confirmed';
  if (request?.state === 'disputed') request.state = 'requested';
  const now = new Date().toISOString();
  const payout: QueuedPayout = {
    id: Math.max(61_000, ...paymentApprovals.map(({ id }) => id)) + 1,
    reference,
    amount: Number(amount),
    currency: order?.currencyTo ?? request?.currency,
    status: 'pending',
    vendor,
    account: structuredClone(account),
    createdAt: now,
    updatedAt: now,
    // Partners make their payouts without a release.
    ...(vendor !== 'Manual' && { dueAt: Date.now() + BANK_PROCESSING_TIME }),
  };
  paymentApprovals.unshift(payout);
  return payout;
}

/** Why a payout has to stay in its queue, as things may have changed since it was queued. */
function stopInQueue(world: World, { reference, account }: QueuedPayout): string | undefined {
  const { order, request } = subjectOf(world, reference);
  const isDisputed = order?.transactionState === 'outward_remittance_disputed' || request?.state === 'disputed';
  return payoutStop(world, 'fromQueue', (order ?? request)!, account, isDisputed);
}

/** Completes a payout with its order or request, or rejects it if they no longer allow one. */
export function completePayout(world: World, payout: QueuedPayout): void {
  const { order, request } = subjectOf(world, payout.reference);
  const stop = stopInQueue(world, payout);
  if (stop) refuse(409, stop);
  const canBePaidOut = !payoutObstacle(world, order, request);
  updatePayout(payout, { status: canBePaidOut ? 'completed' : 'rejected' });
  if (!canBePaidOut) return;
  if (order) completeOrderPayout(world, order, { paymentGateway: payout.vendor, accountTo: payout.account });
  if (request) completeRequest(world, Object.assign(request, { account: payout.account }));
}

/** Completes the payouts that are due. Those that are stopped keep waiting. */
export function completeDuePayouts(world: World): void {
  for (const payout of world.paymentApprovals)
    if (mayStillGoOut(payout) && payout.dueAt && payout.dueAt <= Date.now() && !stopInQueue(world, payout))
      completePayout(world, payout);
}

const demandQueuedPayout = (world: World, id: number) =>
  byId(world.paymentApprovals, id) ?? refuse(404, 'This payout is no longer in the queue.');

export function releasePayout(world: World, id: number, operator: string): void {
  const payout = demandQueuedPayout(world, id);
  const { account, releasedBy = 'Somebody' } = payout;
  if (payout.status !== 'pending') refuse(409, `${releasedBy} has approved this payout already.`);
  const currentAccount = byId(world.money.recipients, account.id);
  if (currentAccount?.accountNumber !== account.accountNumber || currentAccount?.nationalId !== account.nationalId)
    refuse(409, 'The recipient’s account has changed since this payout was queued. Deny it, and look at the account.');
  const { order, request } = subjectOf(world, payout.reference);
  const stop = payoutObstacle(world, order, request) ?? stopInQueue(world, payout);
  if (stop) refuse(409, stop);
  updatePayout(payout, { status: 'processing', releasedBy: operator, dueAt: Date.now() + BANK_PROCESSING_TIME });
}

export function callPayoutBack(world: World, id: number): void {
  const payout = demandQueuedPayout(world, id);
  if (payout.status !== 'processing') refuse(409, 'This payout can no longer be called back.');
  updatePayout(payout, { status: 'pending', releasedBy: undefined, dueAt: undefined });
}

/** Takes a payout out of its queue, so that it can be made another way. */
export function removePayout(world: World, id: number): void {
  const payout = demandQueuedPayout(world, id);
  if (payout.status !== 'pending') refuse(409, 'This payout is on its way already.');
  world.paymentApprovals.splice(world.paymentApprovals.indexOf(payout), 1);
}

/** The initial queues: reference of the order or request, vendor, status, age in hours. */
const sampleQueue: [string, string, PaymentApproval['status'], number][] = [
  ['TO-52394', 'Manual', 'pending', 1],
  ['EN-73308', 'Manual', 'pending', 2],
  ['EN-73317', 'CAB', 'pending', 3],
  ['EN-73311', 'Manual', 'pending', 5],
  ['EN-73320', 'Banking Circle', 'downloaded', 7],
  ['TO-52408', 'emq', 'pending', 9],
  ['TO-52401', 'Manual', 'pending', 21],
  ['EN-73314', 'Manual', 'completed', 26],
];

export const createPaymentApprovals = ({ orders, requests }: Money): QueuedPayout[] =>
  sampleQueue.map(([reference, vendor, status, hours], index) => {
    const order = orders.find((order) => order.reference === reference);
    const request = requests.find((request) => request.reference === reference);
    const createdAt = new Date(Date.now() - hours * HOUR).toISOString();
    return {
      id: 61_001 + index,
      reference,
      status,
      vendor,
      createdAt,
      updatedAt: createdAt,
      amount: Number(order?.amountTo ?? request?.amount),
      currency: order?.currencyTo ?? request?.currency,
      account: structuredClone((order?.accountTo ?? request?.account)!),
    };
  });
