import {
  type ClientRequest,
  EClientRequestStatus as Status,
  EClientRequestType as Type,
} from '../../src/app/domain/approvals/client.request';
import type { ConversionPayout } from '../../src/app/domain/orders/order';
import type { BankAccountTransfer, WalletPaymentRequest } from '../../src/app/domain/wallets/wallet.payments';

import { EPlatformAccessType } from '../../src/app/core/session/user.record';
import { byId } from '../routes/paged';
import { refuse } from '../refuse';
import { withdraw } from './account-transfers';
import { walletOfAccount } from './locks';
import { openWallet, payForConversion, payOut, receiverOf } from './payouts';
import type { Money } from './money';
import type { Person } from './people';
import { demandRecipient } from './stops';
import type { World } from '.';

/** What members of a client's team request. Colleagues may have to approve it. */
interface MemberRequest {
  action: string;
  payment?: WalletPaymentRequest;
  order?: ConversionPayout & { id: number };
  /** A payment from a bank account. */
  transfer?: BankAccountTransfer;
  wallet?: { currencyId: number; customReferenceLabel?: string };
}

/** A request held for approval, with everything needed to carry it out later. */
export type StoredRequest = ClientRequest & MemberRequest;

const hasPermission = ({ record }: Person, level: string, names: string[]) =>
  (record.permissions ?? []).some((entry) => entry?.accessLevel === level && names.includes(entry.permission.name));

/** Whether someone may approve requests that need one of these permissions. Their own then usually need no approval. */
export const canApprove = (person: Person, ...names: string[]) =>
  hasPermission(person, 'write', ['All']) || hasPermission(person, 'approve', names);

/** The permissions to decide on a request. One is enough. */
export function permissionsToDecide(action?: string): string[] {
  if (action === Type.WALLET_WITHDRAWAL) return ['Make Payment To Account'];
  if (action === Type.TRANSFER_TO_WALLET) return ['Make Payment To Another Business'];
  return ['Make Payment To Account', 'Make Payment To Another Business'];
}

/**
 * The gate for what members request: it is done at once, or held until a colleague approves it. Routes shouldn't pay
 * anybody themselves.
 */
export function carryOutOrQueue(world: World, person: Person, memberRequest: MemberRequest) {
  const clientRequest =
    needsApproval(world, person, memberRequest.action) && queueForApproval(world, person, memberRequest);
  return clientRequest ? { clientRequest } : carryOut(world, person.record, memberRequest);
}

/** Whether a colleague has to approve someone's request. */
export function needsApproval(world: World, person: Person, action?: string): boolean {
  const { companyId, accessType } = person.record;
  const hasNoApprovers = world.companiesWithoutTeam.has(companyId!) || accessType === EPlatformAccessType.LUMRA_ADMIN;
  return (
    !(hasNoApprovers || canApprove(person, ...permissionsToDecide(action))) ||
    world.companiesWithApproval.has(companyId!)
  );
}

function queueForApproval(world: World, { record }: Person, memberRequest: MemberRequest): ClientRequest {
  const { id, companyId, profile } = record;
  const request: StoredRequest = {
    ...memberRequest,
    id: 7001 + world.approvals.length,
    status: Status.REQUESTED,
    requestPayload: payloadOf(world.money, memberRequest),
    requestor: { id, companyId, profile },
    createdAt: new Date().toISOString(),
  };
  world.approvals.unshift(request);
  return publicRequest(request);
}

/** Carries out an approved request in the name of the person who made it. */
export function approve(world: World, request: StoredRequest): void {
  const { record } = world.people.find((person) => person.record.id === request.requestor!.id)!;
  request.status = Status.APPROVED;
  try {
    carryOut(world, record, request);
  } catch (error) {
    request.status = Status.REQUESTED;
    throw error;
  }
}

function carryOut(world: World, record: Person['record'], { payment, order, transfer, wallet }: MemberRequest) {
  if (payment) return payOut(world, record, payment);
  if (transfer) return withdraw(world, record, transfer);
  if (wallet) return { wallet: openWallet(world, record.companyId, wallet) };
  const bookedOrder = byId(world.money.orders, order!.id) ?? refuse(404, 'There is no such order.');
  return payForConversion(world, bookedOrder, demandRecipient(world, order!.targetAccountId), order!);
}

/** A request as the back end returns it. */
export function publicRequest({
  payment: _payment,
  order: _order,
  transfer: _transfer,
  wallet: _wallet,
  ...request
}: StoredRequest): ClientRequest {
  return request;
}

function payloadOf(
  money: Money,
  { payment, order, transfer, wallet }: Omit<MemberRequest, 'action'>,
): ClientRequest['requestPayload'] {
  if (wallet) return { ...wallet };
  // A copy, as the recipient may change after the request.
  const accountOf = (id: number | string) => structuredClone(byId(money.recipients, id));
  if (transfer) {
    const { amount, customReferenceLabel, accountId, recipient } = transfer;
    return {
      amount,
      customReferenceLabel,
      account: accountOf(recipient),
      fromWallet: walletOfAccount({ money }, accountId),
    };
  }
  const { sourceAmount: amount, sourceWalletId, customPaymentReference: customReferenceLabel } = (payment ?? order)!;
  const fromWallet = byId(money.wallets, sourceWalletId);
  if (order) {
    const { id: orderId, lfxToken, targetAmount, targetAccountId } = order;
    return {
      amount,
      fromWallet,
      customReferenceLabel,
      orderId,
      lfxToken,
      targetAmount,
      account: accountOf(targetAccountId),
    };
  }
  const { account, business } = structuredClone(receiverOf(money, payment!));
  return { amount, fromWallet, customReferenceLabel, account, ...(business && { toCompany: business }) };
}

const HOUR = 60 * 60 * 1000;
/** Start of the requester's email address, payee, amount, status, age in hours. The queue doesn't record who decided. */
const sampleRequests: [requester: string, payee: string, amount: number, status: Status, hours: number][] = [
  ['tomas', 'Tallow & Finch Studio', 4_280, Status.REQUESTED, 1.2],
  ['owen', 'Pennine Print Works', 1_146.5, Status.REQUESTED, 3.4],
  ['tomas', 'Kestrel Retail Group', 2_950, Status.REQUESTED, 5],
  ['elsie', 'Atelier Bonnard', 6_480.5, Status.QUEUED, 20],
  ['tomas', 'Severn Valley Dairy', 812.4, Status.APPROVED, 27],
  ['owen', 'Oakline Packaging GmbH', 9_730, Status.REJECTED, 49],
  ['tomas', 'Marlow Freight Sp. z o.o.', 41_870.9, Status.APPROVED, 74],
  ['elsie', 'Amelia Hart', 350, Status.APPROVED, 98],
];

/** Northgate's payments that need or needed a colleague's approval. */
export function createApprovals(people: Person[], money: Money): StoredRequest[] {
  return sampleRequests.map(([requester, payee, amount, status, hours], index) => {
    const { record } = people.find((person) => person.record.profile?.email === `${requester}@northgate.example`)!;
    const account = money.recipients.find((recipient) => recipient.representativeName === payee)!;
    const source = money.wallets.find(
      (wallet) => wallet.companyId === 501 && wallet.currencyId === account.currencyId,
    )!;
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
      id: 7001 + sampleRequests.length - 1 - index,
      action: business ? Type.TRANSFER_TO_WALLET : Type.WALLET_WITHDRAWAL,
      status,
      payment,
      requestPayload: payloadOf(money, { payment }),
      requestor: { id: record.id, companyId: record.companyId, profile: record.profile },
      createdAt: new Date(Date.now() - hours * HOUR).toISOString(),
    };
  });
}
