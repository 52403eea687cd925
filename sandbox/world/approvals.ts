import {
  type ClientRequest,
  EClientRequestStatus as Status,
  EClientRequestType as Type,
} from '../../src/app/domain/approvals/client.request';
import type { ConversionPayout, Order } from '../../src/app/domain/orders/order';
import type { WalletPaymentRequest } from '../../src/app/domain/wallets/wallet.payments';

import { byId } from '../routes/paged';
import { refuse } from '../refuse';
import { openWallet, payOrderOut, payOut, receiverOf } from './payouts';
import type { Money } from './money';
import type { Person } from './people';
import type { World } from '.';

/** What is held, with all that is needed to do it later. */
export interface HeldRequest extends ClientRequest {
  payment?: WalletPaymentRequest;
  order?: ConversionPayout & { id: number };
  wallet?: { currencyId: number; customReferenceLabel?: string };
}

const holds = ({ record }: Person, level: string, names: string[]) =>
  (record.permissions ?? []).some((one) => one?.accessLevel === level && names.includes(one.permission.name));

/** What of a person's own payments nobody else has to approve, and what of others' they may decide about. */
export const mayApprove = (person: Person, ...names: string[]) =>
  holds(person, 'write', ['All']) || holds(person, 'approve', names);

/** Which right is enough to decide about a request. */
export function rightFor(action?: string): string[] {
  if (action === Type.WALLET_WITHDRAWAL) return ['Make Payment To Account'];
  if (action === Type.TRANSFER_TO_WALLET) return ['Make Payment To Another Business'];
  return ['Make Payment To Account', 'Make Payment To Another Business'];
}

/** Whether a colleague has to approve what someone asks for. */
export function needsApproval(world: World, person: Person, action?: string): boolean {
  const { companyId } = person.record;
  const isFree = world.companiesWithoutTeam.has(companyId!) || mayApprove(person, ...rightFor(action));
  return !isFree || world.companiesWithApproval.has(companyId!);
}

/** What a colleague may approve at any moment is not paid in another way meanwhile. */
export function demandNotHeld({ approvals }: World, { id }: Pick<Order, 'id'>): void {
  if (approvals.some(({ order, status }) => status === Status.REQUESTED && order?.id === id))
    refuse(409, 'This payment waits for its approval already.');
}

/** Puts what someone wants into the queue, when a colleague has to approve it. */
export function hold(
  world: World,
  person: Person,
  held: Pick<HeldRequest, 'action' | 'payment' | 'order' | 'wallet'>,
): ClientRequest | undefined {
  const { id, companyId, profile } = person.record;
  if (!needsApproval(world, person, held.action)) return undefined;
  const request: HeldRequest = {
    ...held,
    id: 7001 + world.approvals.length,
    status: Status.REQUESTED,
    requestPayload: payloadOf(world.money, held),
    requestor: { id, companyId, profile },
    createdAt: new Date().toISOString(),
  };
  world.approvals.unshift(request);
  return shown(request);
}

/** Does what was asked for. */
export function carryOut(world: World, { payment, order, wallet, requestor }: HeldRequest): void {
  const { record } = byId(
    world.people.map((person) => ({ ...person, id: person.record.id })),
    requestor!.id,
  )!;
  if (payment) payOut(world, record, payment);
  if (order) {
    const booked = byId(world.money.orders, order.id) ?? refuse(404, 'There is no such order.');
    payOrderOut(world, booked, byId(world.money.recipients, order.targetAccountId)!, order);
  }
  if (wallet) openWallet(world, record.companyId, wallet);
}

/** As the back end sends it. */
export function shown({ payment: _, order: _order, wallet: _wallet, ...request }: HeldRequest): ClientRequest {
  return request;
}

function payloadOf(money: Money, { payment, order, wallet }: Partial<HeldRequest>): ClientRequest['requestPayload'] {
  const { sourceAmount: amount, sourceWalletId, customPaymentReference: customReferenceLabel } = payment ?? order ?? {};
  const fromWallet = byId(money.wallets, sourceWalletId);
  if (wallet) return { ...wallet };
  // As it was when it was asked for, whatever becomes of the account since.
  if (order)
    return {
      ...{ amount, fromWallet, customReferenceLabel, lfxToken: order.lfxToken, targetAmount: order.targetAmount },
      account: structuredClone(byId(money.recipients, order.targetAccountId)),
    };
  const { account, business } = structuredClone(receiverOf(money, payment!));
  return { amount, fromWallet, customReferenceLabel, account, ...(business && { toCompany: business }) };
}

const HOUR = 60 * 60 * 1000;
/** E-mail name of who asked, payee, amount, what became of it, hours ago. Who decided, the queue does not say. */
const asked: [asker: string, payee: string, amount: number, status: Status, hours: number][] = [
  ['tomas', 'Tallow & Finch Studio', 4_280, Status.REQUESTED, 1.2],
  ['owen', 'Pennine Print Works', 1_146.5, Status.REQUESTED, 3.4],
  ['tomas', 'Kestrel Retail Group', 2_950, Status.REQUESTED, 5],
  ['elsie', 'Atelier Bonnard', 6_480.5, Status.QUEUED, 20],
  ['tomas', 'Severn Valley Dairy', 812.4, Status.APPROVED, 27],
  ['owen', 'Oakline Packaging GmbH', 9_730, Status.REJECTED, 49],
  ['tomas', 'Marlow Freight Sp. z o.o.', 41_870.9, Status.APPROVED, 74],
  ['elsie', 'Amelia Hart', 350, Status.APPROVED, 98],
];

/** Northgate's payments that needed a second person. */
export function createApprovals(people: Person[], money: Money): HeldRequest[] {
  return asked.map(([asker, payee, amount, status, hours], index) => {
    const { record } = people.find((one) => one.record.profile?.email === `${asker}@northgate.example`)!;
    const account = money.recipients.find((one) => one.representativeName === payee)!;
    const source = money.wallets.find((one) => one.companyId === 501 && one.currencyId === account.currencyId)!;
    const business = money.businesses.find(({ companyName }) => companyName === payee);
    const payment: WalletPaymentRequest = {
      paymentType: business ? 'walletToBusiness' : 'walletPayout',
      sourceWalletId: source.id,
      sourceAmount: amount,
      purposeId: 27,
      ...(business ? { targetCompanyId: `${business.id}` } : { targetAccountId: Number(account.id) }),
      customPaymentReference: business ? undefined : (account.customReferenceLabel ?? undefined),
    };
    return {
      id: 7001 + asked.length - 1 - index,
      action: business ? Type.TRANSFER_TO_WALLET : Type.WALLET_WITHDRAWAL,
      status,
      payment,
      requestPayload: payloadOf(money, { payment }),
      requestor: { id: record.id, companyId: record.companyId, profile: record.profile },
      createdAt: new Date(Date.now() - hours * HOUR).toISOString(),
    };
  });
}
