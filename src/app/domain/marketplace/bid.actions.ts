import { DestroyRef, computed, inject } from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { readAmount } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { newRows } from '@app/core/requests/responses';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { messageOf } from '@app/core/requests/failure';
import { type ChangeCheck, type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { type BidRequest, type MarketplaceOffer, termsOf } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { UpdateOffer } from '@app/domain/people/admin.action';
import { type MoneyAction, moneyActions } from '@app/domain/wallets/money.action';
import { type Terms, boughtAmount, dealText, offerQuestion, postedTerms } from './bid.terms';
import { OfferService } from './offer.service';
import { isAccepted } from './turn.rules';

export const LOOKING_INTO_IT = 'An error has occurred, we are looking into it.';

const [PLACED, REVISED, ACCEPTED, REJECTED, ARCHIVED] = [
  'Bid successfully placed',
  'Revised offer successfully',
  'Bid accepted',
  'Bid rejected',
  'Order archived successfully',
];

/** The request for a bid, without the ID of its order. */
function bidRequest(order: Order, { amount, rate }: Terms): Omit<BidRequest, 'destinationOrderId'> {
  const original = postedTerms(order);
  return {
    amount,
    originalAmount: original.amount,
    // The posted amount may have been rounded up.
    amountTo: Math.min(
      boughtAmount({ amount, rate }, order),
      readAmount(order.pendingExchangeLaterAmountFrom) || Infinity,
    ),
    rate,
    originalRate: original.rate,
    // 1 % of the posted amount, regardless of the bid.
    fee: original.amount / 100,
  };
}

/**
 * Actions on bids and their trades, each carried out only once. They show the user the result, and return `undefined` if they
 * failed or their page was left. They can change the locked amounts, so balances are reloaded afterwards.
 */
export function bidActions() {
  const [offers, orders] = [inject(OfferService), inject(OrderService)];
  const [toaster, store] = [inject(ToasterService), inject(Store)];
  const destroyRef = inject(DestroyRef);
  const confirmation = inject(ConfirmationModalService);
  const money = moneyActions();

  /** Navigates before the notice is shown, as notices disappear with their page. */
  type Navigate = () => Promise<unknown> | undefined;
  const run = async <T, S>(
    message: string,
    action: MoneyAction<T, S>,
    navigate?: Navigate,
    onEnd?: (result?: T) => void,
  ): Promise<T | undefined> => {
    try {
      const result = await money.run(action);
      // The action succeeded even if the next page doesn't load.
      await navigate?.()?.catch(() => undefined);
      toaster.success(message);
      onEnd?.(result);
      return destroyRef.destroyed ? undefined : result;
    } catch (failure) {
      toaster.error(messageOf(failure, LOOKING_INTO_IT));
      onEnd?.();
      return undefined;
    }
  };
  const readBid = async (id: number) => (await firstValueFrom(offers.getOfferDetails(id))).offer;
  const updateBid = (offer: MarketplaceOffer) => store.dispatch(UpdateOffer(offer));
  /** Updates the bid and its trade on all screens, even after a refusal. */
  const changeBid = <S>(message: string, id: number, action: MoneyAction<MarketplaceOffer, S>, navigate?: Navigate) =>
    run(message, action, navigate, (offer) => (offer ? updateBid(offer) : void offers.reloadOffer(id)));

  return {
    busy: money.busy,

    /** `show` receives the current trade if its owner changed it, or others have bought part of it. */
    place(order: Order, terms: Terms, shouldAcceptDirectly: boolean, show: ChangeCheck<Order>['show']) {
      const bid = bidRequest(order, terms);
      const readNewBids = newRows(
        (from) => (page) => offers.getBids({ ...page, dateFrom: from?.getTime(), listAll: false, myOrder: false }),
      );
      return run(PLACED, {
        actionKey: ['bid', order.id, shouldAcceptDirectly],
        check: () => ensureUnchanged(order.id, orders.changeCheck(order, show)),
        send: async (destinationOrderId, sendMoneyRequest) =>
          (await sendMoneyRequest(offers.placeBid({ ...bid, destinationOrderId }, shouldAcceptDirectly))).offer,
        existing: async () => (await readNewBids()).filter((offer) => isSameId(offer.destinationOrderId, order.id)),
        sent: bid,
      });
    },

    acceptOrDecline(offer: MarketplaceOffer, shouldAccept: boolean, code?: ConfirmationCode, navigate?: Navigate) {
      const state = shouldAccept ? 'accepted' : 'rejected';
      const action: MoneyAction<MarketplaceOffer, Seen<number>> = {
        record: ['bid', offer.id],
        check: () => offers.ensureOfferUnchanged(offer),
        send: async (id, sendMoneyRequest) =>
          (await sendMoneyRequest(offers.acceptOrRejectOffer([{ id, state }], code))).offers[0],
        resultIfDone: async () => {
          const current = await readBid(offer.id);
          return (shouldAccept ? isAccepted(current) : current.state === 'rejected') ? current : undefined;
        },
      };
      return changeBid(shouldAccept ? ACCEPTED : REJECTED, offer.id, action, navigate);
    },

    /** Pays both sides of an accepted bid. */
    settle(offer: MarketplaceOffer, orderId: Order['id'], code: ConfirmationCode) {
      return changeBid('Transfer successful', offer.id, {
        record: ['bid', offer.id],
        check: () => offers.ensureOfferUnchanged(offer),
        send: async (id, sendMoneyRequest) => {
          const { success, message } = await sendMoneyRequest(offers.settle(id, orderId, code));
          if (success === false) throw Object.assign(new Error(message), { error: { message } });
          return readBid(offer.id).catch(() => offer);
        },
        resultIfDone: async () => {
          const current = await readBid(offer.id);
          return current.state === 'completed' ? current : undefined;
        },
      });
    },

    reject(offer: MarketplaceOffer) {
      return changeBid(REJECTED, offer.id, {
        record: ['bid', offer.id],
        // A bid can be rejected out of turn.
        check: () => offers.ensureOfferUnchanged(offer, termsOf),
        send: async (id, sendMoneyRequest): Promise<MarketplaceOffer> => {
          if (!(await sendMoneyRequest(offers.rejectBid(id))).success) throw new Error(LOOKING_INTO_IT);
          return { ...offer, state: 'rejected' };
        },
        resultIfDone: async () => {
          const current = await readBid(offer.id);
          return current.state === 'rejected' ? current : undefined;
        },
      });
    },

    async revise(order: Order, offer: MarketplaceOffer, terms: Terms): Promise<MarketplaceOffer | undefined> {
      const { amount, rate } = terms;
      const amountTo = boughtAmount(terms, order);
      const code = await confirmation.codeFor(offerQuestion(order, [{ ...offer, amount, amountTo }]));
      if (code === undefined) return undefined;
      return changeBid(REVISED, offer.id, {
        record: ['bid', offer.id],
        check: () => offers.ensureOfferUnchanged(offer),
        send: async (id, sendMoneyRequest) =>
          (await sendMoneyRequest(offers.updateOffer(id, { rate, amount, amountTo }, code))).offer,
        resultIfDone: async () => {
          const current = await readBid(offer.id);
          return Number(current.amount) === amount && Number(current.rate) === rate ? current : undefined;
        },
      });
    },

    /** `show` receives the current trade if it has changed in the meantime, for example because part of it was sold. */
    archive(order: Order, show: ChangeCheck<Order>['show']) {
      return run(ARCHIVED, {
        record: ['order', order.id],
        check: () => ensureUnchanged(order.id, orders.changeCheck(order, show)),
        send: async (id) => {
          await firstValueFrom(orders.archiveOrder(id, '', true));
          return true;
        },
        resultIfDoneByAnyone: async () =>
          (await firstValueFrom(orders.getOrderByID(order.id))).order.archive || undefined,
      });
    },
  };
}

/** Loads the bidder's own trade that a bid sells, if any. That trade says where the money goes, and with which fee. */
export function bidSourceTrade(ownBid: () => MarketplaceOffer | undefined) {
  const orders = inject(OrderService);
  const loadedOrder = rxResource({
    params: () => ownBid()?.sourceOrderId || undefined,
    stream: ({ params }) => orders.getOrderByID(params),
  });
  const order = computed(() => (loadedOrder.hasValue() ? loadedOrder.value().order : undefined));
  return {
    order,
    /** While this is loading, the cost of accepting the bid is unknown. */
    loading: loadedOrder.isLoading,
    /** Says what one side pays and gets under the given terms. */
    dealText: (trade: Order, terms: Terms, isBidder: boolean): string =>
      `${dealText(trade, terms, isBidder, order())}${loadedOrder.error() ? ' A fee above your plan may be added.' : ''}`,
  };
}

/** Calls `callback` whenever either side has changed a bid, until the calling component is destroyed. */
export function onOfferChange(callback: (offer: MarketplaceOffer) => void): void {
  inject(Actions)
    .pipe(ofType(UpdateOffer), takeUntilDestroyed())
    .subscribe(({ offer }) => callback(offer));
}
