import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { IntercomAnalytics } from '@app/core/analytics/intercom.analytics';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { ConfirmationCode } from '@app/core/requests/coded.requests';
import { messageOf } from '@app/core/requests/failure';
import { type Look, type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { type HeldOrder, heldOrders } from '@app/domain/orders/held.order';
import { type Order, type OrderTransfer, isPaidBy } from '@app/domain/orders/order';
import { isPaidFor } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { APPROVAL_NOTICE } from '@app/domain/payments/awaits-approval.component';
import { moneyActions } from '@app/domain/wallets/money.action';
import type { UsageClaim } from '@app/domain/wallets/wallet';

/** From a wallet, a virtual account has the id "wallet". */
export type Funding = OrderTransfer &
  ({ paymentMode: 'bank_transfer' } | { paymentMode: 'virtual_account' | 'wallet'; virtualAccountId: number | string });

/** Records how an order is paid, once. */
export function orderFunding() {
  const orders = inject(OrderService);
  const toaster = inject(ToasterService);
  const analytics = inject(GoogleAnalytics);
  const messenger = inject(IntercomAnalytics);
  const session = inject(AuthenticatorService);
  const held = heldOrders();
  const { busy, run } = moneyActions();
  const track = (action: string) =>
    analytics.trackEvent(GA_CATEGORY.TRANSFER_MONEY_ACKNOWLEDGE, action, GA_LABEL.EXCHANGE_NOW);
  const trackByUser = (category: string) =>
    analytics.trackEvent(
      category,
      GA_EVENTS.CLICK,
      session.firstTimeLogin ? GA_LABEL.NEW_USER : GA_LABEL.EXISTING_USER,
    );

  /**
   * The order, once the back end knows of its payment, or a colleague has to approve it: from a balance or by bank
   * transfer, as was asked for.
   */
  const recorded = async (id: Order['id'], { paymentMode }: Funding): Promise<HeldOrder | undefined> => {
    const order = await held((await firstValueFrom(orders.getOrderByID(id))).order);
    const way = paymentMode === 'bank_transfer' ? 'transfer' : 'balance';
    const isMeant = order.clientRequest ? way === 'balance' : isPaidFor(order) && isPaidBy(order, way);
    return isMeant ? order : undefined;
  };

  return {
    busy,
    /** Counts the press itself. The send panel of the new interface counts what comes of it alone. */
    trackPress({ paymentMode }: Funding): void {
      if (paymentMode === 'bank_transfer') trackByUser(GA_CATEGORY.TRANSFERRED_FUNDS);
      track(GA_EVENTS.CLICK);
    },
    /**
     * Gives the order as it is then, or nothing when it was refused; the user has been told why. Where it has changed
     * meanwhile, `show` gets it. `confirmRecipient` looks at the account that it goes to, and fails where that has changed.
     */
    async record(
      order: Order,
      funding: Funding,
      show: Look<Order>['show'],
      claim?: UsageClaim,
      code?: ConfirmationCode | null,
      confirmRecipient?: () => Promise<unknown>,
    ): Promise<HeldOrder | undefined> {
      const { id, sendEmailToReceipient } = order;
      const payment = {
        ...funding,
        subscriptionId: claim?.activeSubscription?.id,
        usageId: claim?.usage?.insertedUsage?.id,
        sendEmailToReceipient,
      };
      try {
        const paid = await run<HeldOrder, Seen<Order['id']>>({
          record: ['order', id],
          details: funding,
          check: async () => {
            await confirmRecipient?.();
            return ensureUnchanged(id, orders.look(order, show));
          },
          send: async (seen, move) => {
            const { order, clientRequest } = await move(orders.createTransaction({ order: seen, ...payment }, code));
            return clientRequest ? { ...order, clientRequest } : order;
          },
          done: () => recorded(id, funding),
          told: ({ clientRequest }) => {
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
