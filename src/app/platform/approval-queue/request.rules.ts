import { readAmount } from '@app/core/format/amount';
import type { Badges } from '@app/core/helpers/status.badge';
import { ClientPermissions } from '@app/core/permissions/client.permissions';
import { EUserStatus } from '@app/core/session/user.profile';
import { type ClientRequest, EClientRequestStatus, EClientRequestType } from '@app/domain/approvals/client.request';
import type { ClaimResponse } from '@app/domain/approvals/team.requests.service';
import type { Order } from '@app/domain/orders/order';
import { orderObstacle } from '@app/domain/orders/order.rules';
import type { PaymentKind } from '@app/domain/payments/payment.stops';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { PricingUtils } from '@app/domain/subscriptions/pricing.utils';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { UsageClaim } from '@app/domain/wallets/wallet';

const { ALL, APPROVE_MAKE_PAYMENT_ACCOUNT, APPROVE_MAKE_PAYMENT_TO_WALLET } = ClientPermissions;

/** Permissions that allow deciding on a request; any one of them is enough. */
export function permissionsToDecide(action: string): string[] {
  const toAccount = action === EClientRequestType.TRANSFER_TO_WALLET ? [] : APPROVE_MAKE_PAYMENT_ACCOUNT;
  const toWallet = action === EClientRequestType.WALLET_WITHDRAWAL ? [] : APPROVE_MAKE_PAYMENT_TO_WALLET;
  return [...ALL, ...toAccount, ...toWallet];
}

/** How the money leaves once a request is approved; `undefined` if none does. */
export function paymentKindOf({
  action,
  requestPayload: { account, orderId, toCompany },
}: ClientRequest): PaymentKind | undefined {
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

/** The payee, as far as the request names one. */
export function recipientNameOf({ requestPayload: { account, toCompany } }: ClientRequest): string {
  return AccountUtils.getTitle(account as Recipient | undefined) || (toCompany?.companyName ?? '');
}

/** A request with the order it pays for. */
export type RequestWithOrder = ClientRequest & { order?: Order };

/** Why this request can no longer pay its order; `undefined` if it can. */
export function orderPaymentObstacle({
  requestPayload: { amount, targetAmount },
  order,
}: RequestWithOrder): string | undefined {
  if (!order) return undefined;
  const reason = orderObstacle(order, 'pay') && orderObstacle(order, 'pay at once');
  // Only operators can recover an order.
  const obstacle = reason && order.archive ? 'This order was archived.' : reason;
  if (obstacle) return `${obstacle} This request was not approved, and can be rejected.`;
  const isOrderUnchanged =
    readAmount(order.amountFrom) === readAmount(amount) && readAmount(order.amountTo) === readAmount(targetAmount);
  return isOrderUnchanged
    ? undefined
    : 'The order has changed since this payment was requested. Reject the request, so that it can be made again.';
}

export function requesterNameOf({ requestor }: ClientRequest): string {
  const { firstName, lastName } = requestor?.profile ?? {};
  return [firstName, lastName].filter(Boolean).join(' ');
}

const allowsSignIn = {
  [EUserStatus.ACTIVE]: true,
  [EUserStatus.INACTIVE]: false,
  [EUserStatus.BLOCKED]: false,
  [EUserStatus.DELETED]: false,
} satisfies Record<EUserStatus, boolean>;

/** Whether the requester can still sign in; `undefined` if their account is in a state that isn't known here. */
export function canSignIn({ requestor }: ClientRequest): boolean | undefined {
  return allowsSignIn[requestor?.profile?.status ?? EUserStatus.ACTIVE];
}

/** The reserved usage in the form the back end expects with the decision. */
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
