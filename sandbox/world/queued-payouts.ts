import type { Recipient } from '../../src/app/domain/wallets/recipient';
import type { TransferRequest } from '../../src/app/domain/wallets/transfer.request';
import type { PaymentApproval, PaymentApprovalStatus } from '../../src/app/domain/people/operator.records';

import { refuse } from '../routes/caller';
import { byId } from '../routes/paged';
import type { Money } from './money';
import { completeRequest, payOrder } from './settlements';
import type { PaidOrder } from './transfers';
import type { World } from '.';

/** Who carries out what was queued under a payment mode. */
const vendors: Record<string, string> = {
  manual: 'Manual',
  clearbank: 'Clearbank',
  bankingCircle: 'Banking Circle',
  cab: 'CAB',
  emq: 'emq',
};
const hour = 60 * 60 * 1000;
/** How long a bank takes with a payout; until then it can be called back. */
const BANK_TIME = 60_000;

/** A payout of an order or a wallet request that waits in a queue. The account is that of the moment it was queued. */
export interface QueuedPayout extends PaymentApproval {
  vendor: string;
  account: Recipient;
  payload?: object;
  /** Who has released it. */
  releasedBy?: string;
  /** When the bank has paid it; not known before it is released. */
  dueAt?: number;
}

export interface PayoutWish {
  /** Of the order or request. */
  reference: string;
  amount: number | string;
  recipientId: number | string;
  /** The payment mode. */
  outwardPaymentType: string;
  payload?: object;
}

const isOrder = (subject: PaidOrder | TransferRequest): subject is PaidOrder => 'transactionState' in subject;
const isWaiting = ({ status }: PaymentApproval) => !['completed', 'rejected'].includes(status);
const subjectOf = ({ money }: World, reference: string): PaidOrder | TransferRequest | undefined =>
  money.orders.find((one) => one.reference === reference) ?? money.requests.find((one) => one.reference === reference);

/** The payout that waits, or is on its way, for an order or a request. */
export const waitingPayout = (world: World, reference: string): QueuedPayout | undefined =>
  world.queuedPayouts.find((one) => one.reference === reference && isWaiting(one));

/** Refuses to pay by another road what waits in a queue. */
export function demandUnqueued(world: World, reference: string): void {
  if (waitingPayout(world, reference)) refuse(409, 'This payout waits in the approval queue already.');
}

/** Puts the payout of an order or a wallet request into the queue of its payment mode. */
export function queuePayout(world: World, wish: PayoutWish): QueuedPayout {
  const { reference, amount, recipientId, outwardPaymentType, payload } = wish;
  const subject = subjectOf(world, reference) ?? refuse(404, 'There is no such order or request.');
  const vendor = vendors[outwardPaymentType] ?? refuse(422, 'There is no queue for this payment mode.');
  demandUnqueued(world, reference);
  if (!isPayable(subject)) refuse(409, 'This cannot be paid out now.');
  const known = isOrder(subject) ? subject.accountTo : subject.account;
  const account =
    byId(world.money.recipients, recipientId) ??
    (`${known?.id}` === `${recipientId}` ? known : undefined) ??
    refuse(422, 'This payout has no recipient.');
  const now = new Date().toISOString();
  const queued: QueuedPayout = {
    id: 6001 + Math.max(0, ...world.queuedPayouts.map(({ id }) => id - 6000)),
    ...{ reference, amount: Number(amount), status: 'pending', vendor, outwardPaymentType, payload },
    currency: isOrder(subject) ? subject.currencyTo : subject.currency,
    account: structuredClone(account),
    // Partners take theirs by themselves.
    ...(vendor !== 'Manual' && { dueAt: Date.now() + BANK_TIME }),
    ...{ createdAt: now, updatedAt: now },
  };
  world.queuedPayouts.unshift(queued);
  return queued;
}

/** Has the bank pay what was released and is due by now. Called with each request, or by a test that does not wait. */
export function carryOutPayouts(world: World, now = Date.now()): void {
  for (const queued of world.queuedPayouts) {
    if (!isWaiting(queued) || !(queued.dueAt! <= now)) continue;
    const subject = subjectOf(world, queued.reference);
    const isOpen = !!subject && isPayable(subject);
    change(queued, { status: isOpen ? 'completed' : 'rejected' });
    if (!isOpen) continue;
    const { account: accountTo, amount, vendor: paymentGateway } = queued;
    if (isOrder(subject))
      payOrder(subject, { accountTo, amount, ...(paymentGateway !== 'Manual' && { paymentGateway }) });
    else completeRequest(world, subject);
  }
}

/** An operator releases a payout, or calls it back. */
export function setPayoutStatus(world: World, id: number, status: string, operator: string): void {
  const queued = queuedPayout(world, id);
  if (status === 'processing') {
    if (queued.status !== 'pending')
      refuse(409, `${queued.releasedBy ?? 'Somebody'} has released this payout already.`);
    const { accountNumber, nationalId } = byId(world.money.recipients, queued.account.id) ?? queued.account;
    if (accountNumber !== queued.account.accountNumber || nationalId !== queued.account.nationalId)
      refuse(409, 'The recipient’s account has changed since this payout was queued. Deny it, and check the account.');
    change(queued, { status, releasedBy: operator, dueAt: Date.now() + BANK_TIME });
  } else if (status === 'pending') {
    if (queued.status !== 'processing') refuse(409, 'This payout can no longer be called back.');
    change(queued, { status, releasedBy: undefined, dueAt: undefined });
  } else refuse(422, 'A payout is released or called back.');
}

/** Takes a payout out of its queue, so that its order or request can be paid otherwise. */
export function removePayout(world: World, id: number): void {
  const queued = queuedPayout(world, id);
  if (queued.status !== 'pending') refuse(409, 'This payout is on its way already.');
  world.queuedPayouts.splice(world.queuedPayouts.indexOf(queued), 1);
}

const queuedPayout = (world: World, id: number) =>
  byId(world.queuedPayouts, id) ?? refuse(404, 'This payout is no longer in the queue.');

function change(queued: QueuedPayout, fields: Partial<QueuedPayout>): void {
  Object.assign(queued, fields, { updatedAt: new Date().toISOString() });
}

function isPayable(subject: PaidOrder | TransferRequest): boolean {
  if (isOrder(subject))
    return ['inward_remittance_confirmed', 'outward_remittance_disputed'].includes(`${subject.transactionState}`);
  return !subject.archive && ['requested', 'disputed'].includes(subject.state);
}

/** What waits at the start: the payouts of these orders and requests, with who pays them, their status and hours ago. */
const queued: [string, string, PaymentApprovalStatus, number][] = [
  ['TO-52394', 'manual', 'pending', 1],
  ['EN-73308', 'manual', 'pending', 2],
  ['EN-73317', 'cab', 'pending', 3],
  ['EN-73311', 'manual', 'pending', 5],
  ['EN-73320', 'bankingCircle', 'downloaded', 7],
  ['TO-52408', 'emq', 'pending', 9],
  ['TO-52401', 'manual', 'pending', 21],
  ['EN-73314', 'manual', 'completed', 26],
];

export function createQueuedPayouts({ orders, requests }: Money): QueuedPayout[] {
  return queued.flatMap(([reference, mode, status, hours], index) => {
    const order = orders.find((one) => one.reference === reference);
    const request = requests.find((one) => one.reference === reference);
    const account = order?.accountTo ?? request?.account;
    if (!account) return [];
    const at = new Date(Date.now() - hours * hour).toISOString();
    return {
      ...{ id: 6001 + index, reference, status, vendor: vendors[mode], outwardPaymentType: mode },
      ...{ amount: Number(order?.amountTo ?? request?.amount), currency: order?.currencyTo ?? request?.currency },
      ...{ account: structuredClone(account), createdAt: at, updatedAt: at },
    };
  });
}
