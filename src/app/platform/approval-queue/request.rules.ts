import { readAmount } from '@app/core/format/amount';
import type { Badges } from '@app/core/helpers/status.badge';
import { ClientPermissions } from '@app/core/permissions/client.permissions';
import { type ClientRequest, EClientRequestStatus, EClientRequestType } from '@app/domain/approvals/client.request';
import type { ClaimResponse } from '@app/domain/approvals/team.requests.service';
import type { Order } from '@app/domain/orders/order';
import type { Road } from '@app/domain/payments/payment.stops';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { PricingUtils } from '@app/domain/subscriptions/pricing.utils';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { UsageClaim } from '@app/domain/wallets/wallet';

const { ALL, APPROVE_MAKE_PAYMENT_ACCOUNT, APPROVE_MAKE_PAYMENT_TO_WALLET } = ClientPermissions;

/** The permissions of which one is enough to decide about a request. */
export function rightsToDecide(action: string): string[] {
  const toAccount = action === EClientRequestType.TRANSFER_TO_WALLET ? [] : APPROVE_MAKE_PAYMENT_ACCOUNT;
  const toWallet = action === EClientRequestType.WALLET_WITHDRAWAL ? [] : APPROVE_MAKE_PAYMENT_TO_WALLET;
  return [...ALL, ...toAccount, ...toWallet];
}

/** On which road money leaves once a request is approved; nothing where none does. */
export function roadOf({ action, requestPayload: { account, orderId, toCompany } }: ClientRequest): Road | undefined {
  if (toCompany) return 'toBusiness';
  if (!account) return undefined;
  return action === EClientRequestType.WALLET_WITHDRAWAL || orderId ? 'fromWalletToAccount' : 'toAccount';
}

export const statusBadges = {
  [EClientRequestStatus.REQUESTED]: ['Requested', 'warning'],
  [EClientRequestStatus.APPROVED]: ['Approved', 'success'],
  [EClientRequestStatus.REJECTED]: ['Rejected', 'error'],
  [EClientRequestStatus.QUEUED]: ['Queued', 'info'],
} satisfies Badges<EClientRequestStatus>;

/** Who is to receive the money, as far as the request says. */
export function receiverOf({ requestPayload: { account, toCompany } }: ClientRequest): string {
  return AccountUtils.getTitle(account as Recipient | undefined) || (toCompany?.companyName ?? '');
}

/** A request with the order that it pays. */
export type WithOrder = ClientRequest & { order?: Order };

/** Whether the order still says what its payment was asked for with. */
export function isAsAsked({ requestPayload: { amount, targetAmount }, order }: WithOrder): boolean {
  if (!order) return true;
  return readAmount(order.amountFrom) === readAmount(amount) && readAmount(order.amountTo) === readAmount(targetAmount);
}

export function askerOf({ requestor }: ClientRequest): string {
  const { firstName, lastName } = requestor?.profile ?? {};
  return [firstName, lastName].filter(Boolean).join(' ');
}

/** The reserved usage, as the back end wants it back with the decision. */
export function claimResponseOf(claim: UsageClaim): ClaimResponse {
  const { usage, lfx_token, overageFee, expiry, activeSubscription, overageFeeType } = claim;
  return {
    usageId: usage?.insertedUsage?.id,
    token: lfx_token,
    overageFee: overageFee ? `${overageFee}` : overageFee,
    expiry,
    subscriptionId: activeSubscription?.id,
    deductOverageFee: !PricingUtils.isAllowanceLeft(overageFeeType, claim),
  };
}
