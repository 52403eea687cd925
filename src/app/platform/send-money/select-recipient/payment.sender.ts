import { Service, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { MoneyAction } from '@app/domain/wallets/money.action';
import { newPayments } from '@app/domain/payments/new.transfers';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { BusinessUser } from '@app/domain/wallets/wallet.payments';
import { type ConversionPayment, type ConversionPayout, type Order, goesTo, isPaidBy } from '@app/domain/orders/order';
import type { PaymentResponse } from '@app/domain/wallets/wallet.payments';
import type { Wallet } from '@app/domain/wallets/wallet';
import { isPaymentReported } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { TransferRequestService } from '@app/domain/payments/transfer.request.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { isSameId } from '@app/core/lists/by.id';
import { readAmount } from '@app/core/format/amount';
import { withFullStop } from '@app/core/format/with.full.stop';
import type { MoneyRequest } from '@app/core/requests/money.request';
import { type ChangeCheck, type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { UnifiedRequestPayload } from '@app/platform/send-money/send.types';

interface CommonDetails {
  purposeId: number;
  reference?: string;
  /** Storage key of the supporting document. */
  key: string | null;
}

interface OrderPayment extends CommonDetails {
  order: Order;
  payload: UnifiedRequestPayload;
  source: Wallet;
  /** The client's own wallet that receives the money; otherwise `account` does. */
  target?: Wallet;
  account?: Seen<Recipient>;
  usageToken?: string;
  /** Called with the current order if it has changed in the meantime. */
  show: ChangeCheck<Order>['show'];
}

export interface WalletPayment extends CommonDetails {
  source: Wallet;
  amount: number;
  /** The business that receives the money; otherwise `account` does. */
  user?: BusinessUser;
  account?: Seen<Recipient>;
  usageToken?: string;
  /** Whether to use the request of the classic panels. */
  isClassic?: boolean;
}

/** Sends payments to the back end, and finds out what became of them. */
@Service()
export class PaymentSender {
  private readonly approvalQueue = inject(ApprovalQueue);
  private readonly orders = inject(OrderService);
  private readonly requests = inject(TransferRequestService);
  private readonly wallets = inject(WalletService);

  /** Returns the action that pays an order out. Payments into the client's own wallet need no code. */
  orderPayment(
    payment: OrderPayment,
    otp: string,
  ): MoneyAction<PaymentResponse, Seen<ConversionPayment | ConversionPayout>> {
    const amount = readAmount(payment.order.amountFrom);
    const findQueued = this.approvalQueue.since(
      ({ requestPayload: { amount: requestedAmount, account } }) =>
        readAmount(requestedAmount) === amount && !payment.target && isSameId(account?.id, payment.account?.id),
    );
    const acceptance = this.trackAcceptance();
    return {
      record: ['order', payment.order.id],
      check: () => {
        const { recordLabel, shown, read, dependsOn, show } = this.orders.changeCheck(payment.order, payment.show);
        return ensureUnchanged(conversionPaymentOf(payment), {
          recordLabel,
          shown: { order: shown, isQueued: false },
          read: async () => {
            const [order, queuedPayment] = await Promise.all([read(), this.approvalQueue.paymentOf(shown)]);
            return order && { order, isQueued: !!queuedPayment };
          },
          dependsOn: ({ order, isQueued }) => [...dependsOn(order), isQueued],
          show: (current) => show(current?.order),
        });
      },
      send: async (seen, sendMoneyRequest) =>
        acceptance.record(
          await sendMoneyRequest(
            'targetAccountId' in seen
              ? this.orders.convertWalletPayoutUnified(seen, otp)
              : this.orders.convertWithinWalletUnified(seen),
          ),
        ),
      resultIfDone: async () =>
        (await findQueued()).at(0) ??
        (await this.resultIfPaid(payment)) ??
        // Payments into the client's own wallet need no approval.
        (payment.target ? undefined : acceptance.placeholderIfAccepted().at(0)),
      message: messageFor(payment),
    };
  }

  walletPayment(payment: WalletPayment, otp: string): MoneyAction<PaymentResponse> {
    const { source, amount, purposeId, reference, user, account } = payment;
    const transferFilter = user
      ? ({ type: 'wallet_to_wallet', toSelf: 'outgoingOnly', to: [user.id, user.companyId, user.companyName] } as const)
      : ({ type: 'wallet_to_account', to: [account?.id] } as const);
    const findNewPayments = newPayments(this.requests, this.approvalQueue, {
      ...transferFilter,
      walletId: source.id,
      amount,
    });
    const acceptance = this.trackAcceptance();
    const sent = { amount, purposeId, customReferenceLabel: reference };
    return {
      actionKey: ['pay from a wallet', source.id, transferFilter.type, user?.id ?? account?.id],
      send: async (_, sendMoneyRequest) => acceptance.record(await sendMoneyRequest(this.requestFor(payment, otp))),
      existing: async () => {
        const payments = await findNewPayments();
        return payments.length
          ? payments
          : acceptance.placeholderIfAccepted().map((placeholder) => ({ ...sent, ...placeholder }));
      },
      sent,
      message: messageFor(payment),
    };
  }

  /**
   * A response that doesn't say what became of the payment is treated as empty, so that the payment is looked up. If the back end
   * has accepted it and it can't be found, it's waiting for a colleague's approval.
   */
  private trackAcceptance() {
    let isAccepted = false;
    return {
      record(response: PaymentResponse): PaymentResponse {
        isAccepted = true;
        const { clientRequest, reference, wallet, state } = response;
        return clientRequest || reference || wallet || state ? response : {};
      },
      placeholderIfAccepted: (): PaymentResponse[] => (isAccepted ? this.approvalQueue.placeholder() : []),
    };
  }

  private requestFor(payment: WalletPayment, otp: string): MoneyRequest<PaymentResponse> {
    const { source, amount, purposeId, key, user, account, reference, usageToken, isClassic } = payment;
    const shared = { walletID: source.id, amount, purposeId, key, otp };
    if (user) {
      const transfer = { ...shared, toUser: `${user.id}` };
      return isClassic ? this.wallets.transferToWallet(transfer) : this.wallets.transferToWalletUnifiedApi(transfer);
    }
    const payout = { ...shared, account: account!, customReferenceLabel: reference, lfx_token: usageToken };
    return isClassic ? this.wallets.requestRefund(payout) : this.wallets.requestRefundUnifiedApi(payout);
  }

  /** A colleague may have paid the order to someone else, or by bank transfer. */
  private async resultIfPaid({ order: { id }, account }: OrderPayment): Promise<PaymentResponse | undefined> {
    const { order } = await firstValueFrom(this.orders.getOrderByID(id));
    const matches = isPaymentReported(order) && isPaidBy(order, 'balance') && goesTo(order, account?.id);
    return matches ? { reference: order.reference } : undefined;
  }
}

/** Names the recipient, as a user who has left the page may be paying someone else by now. */
function messageFor({ account, user }: Pick<WalletPayment, 'account' | 'user'>): (response: PaymentResponse) => string {
  const name = account ? AccountUtils.getTitle(account) : user?.companyName;
  const to = name ? ` to ${name}` : '';
  return ({ clientRequest }) =>
    clientRequest ? `Your payment${to} is waiting for approval.` : withFullStop(`Your payment was sent${to}`);
}

function conversionPaymentOf(payment: OrderPayment): ConversionPayment | ConversionPayout {
  const { payload, source, purposeId, reference, key, target, account, usageToken } = payment;
  const shared = { ...payload, sourceWalletId: Number(source.id), purposeId, customPaymentReference: reference };
  if (target) return { ...shared, targetWalletId: target.id };
  return { ...shared, usageToken, targetAccountId: Number(account!.id), supportingDocS3Key: key };
}
