import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { IntercomAnalytics } from '@app/core/analytics/intercom.analytics';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { messageOf } from '@app/core/requests/failure';
import { type ChangeCheck, type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { type OrderWithApproval, approvalLookup } from '@app/domain/orders/approval.lookup';
import { type Order, type OrderTransfer, isPaidBy } from '@app/domain/orders/order';
import { isPaymentReported } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { APPROVAL_NOTICE } from '@app/domain/payments/awaits-approval.component';
import { moneyActions } from '@app/domain/wallets/money.action';
import type { UsageClaim } from '@app/domain/wallets/wallet';

/** For a payment from a wallet, `virtualAccountId` is "wallet". */
export type Funding = OrderTransfer &
  ({ paymentMode: 'bank_transfer' } | { paymentMode: 'virtual_account' | 'wallet'; virtualAccountId: number | string });

/** Pays for an order from a balance, or records a bank transfer for it, but only once. */
export function orderFunding() {
  const orders = inject(OrderService);
  const toaster = inject(ToasterService);
  const analytics = inject(GoogleAnalytics);
  const messenger = inject(IntercomAnalytics);
  const session = inject(AuthenticatorService);
  const withApproval = approvalLookup();
  const { busy, run } = moneyActions();
  const track = (action: string) =>
    analytics.trackEvent(GA_CATEGORY.TRANSFER_MONEY_ACKNOWLEDGE, action, GA_LABEL.EXCHANGE_NOW);
  const trackByUser = (category: string) =>
    analytics.trackEvent(
      category,
      GA_EVENTS.CLICK,
      session.firstTimeLogin ? GA_LABEL.NEW_USER : GA_LABEL.EXISTING_USER,
    );

  /** Returns the order if it was paid, or reported as paid, in this way. One waiting for approval counts as paid from a balance. */
  const readIfSubmitted = async (id: Order['id'], { paymentMode }: Funding): Promise<OrderWithApproval | undefined> => {
    const order = await withApproval((await firstValueFrom(orders.getOrderByID(id))).order);
    const paymentOption = paymentMode === 'bank_transfer' ? 'transfer' : 'balance';
    const isPaidAsRequested = order.clientRequest
      ? paymentOption === 'balance'
      : isPaymentReported(order) && isPaidBy(order, paymentOption);
    return isPaidAsRequested ? order : undefined;
  };

  return {
    busy,
    /** Tracks the click itself. The send panel of the new interface only tracks the result. */
    trackClick({ paymentMode }: Funding): void {
      if (paymentMode === 'bank_transfer') trackByUser(GA_CATEGORY.TRANSFERRED_FUNDS);
      track(GA_EVENTS.CLICK);
    },
    /**
     * Returns the updated order, or `undefined` after a failure, which the user is shown. If the order has changed in the
     * meantime, `show` receives it. `recheckRecipient` checks the recipient's account, and has to reject if that has changed.
     */
    async payOrReport(
      order: Order,
      funding: Funding,
      show: ChangeCheck<Order>['show'],
      claim?: UsageClaim,
      code?: ConfirmationCode | null,
      recheckRecipient?: () => Promise<unknown>,
    ): Promise<OrderWithApproval | undefined> {
      const { id, sendEmailToReceipient } = order;
      const payment = {
        ...funding,
        subscriptionId: claim?.activeSubscription?.id,
        usageId: claim?.usage?.insertedUsage?.id,
        sendEmailToReceipient,
      };
      try {
        const paid = await run<OrderWithApproval, Seen<Order['id']>>({
          record: ['order', id],
          details: funding,
          check: async () => {
            await recheckRecipient?.();
            return ensureUnchanged(id, orders.changeCheck(order, show));
          },
          send: async (seenId, sendMoneyRequest) => {
            const { order, clientRequest } = await sendMoneyRequest(
              orders.createTransaction({ order: seenId, ...payment }, code),
            );
            return clientRequest ? { ...order, clientRequest } : order;
          },
          resultIfDone: () => readIfSubmitted(id, funding),
          message: ({ clientRequest }) => {
            if (clientRequest) return APPROVAL_NOTICE;
            return funding.paymentMode === 'bank_transfer'
              ? 'We will send a confirmation when your money has arrived.'
              : 'Your order is paid.';
          },
        });
        trackByUser(GA_CATEGORY.ORDER_REQUEST);
        track(GA_EVENTS.SUCCESS);
        messenger.trackEvent(GA_CATEGORY.TRANSFER_MONEY_ACKNOWLEDGE, GA_EVENTS.SUCCESS);
        return paid;
      } catch (failure) {
        toaster.warning(messageOf(failure));
        track(GA_EVENTS.FAILURE);
        return undefined;
      }
    },
  };
}
