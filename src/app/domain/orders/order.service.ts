/*
 * Sends the requests for conversion orders and the operators' actions on them, and keeps a booking
 * from being repeated when its response is lost. `bookOnce` and `convertOnce` go through
 * `OnceOnly` and `MoneyOnce`, which get a way to send the request and a way to find an order that
 * already exists. For new orders both come from `creationOptions`, which combines `newOrderReader`
 * with `requestedTerms`; changes to an existing order are recognised by `hasTerms` instead. The
 * other methods mostly map their arguments to a path and a body, and those that move money wrap
 * the request in `asMoneyRequest`.
 */
import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { Observable, firstValueFrom, map } from 'rxjs';

import { environment } from '@env';
import { agreedEndpoints, endpoint, endpoints } from '@app/core/requests/endpoints';
import { type MoneyRequest, asMoneyRequest } from '@app/core/requests/money.request';
import { type Page, newRows } from '@app/core/requests/responses';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { MarketplaceOffer } from './offer';
import type {
  ConversionPayment,
  ConversionPayout,
  Order,
  OrderResponse,
  OrderFunding,
  OrderPayout,
  OrderTransaction,
} from './order';
import { type OrderWithApproval, approvalLookup } from './approval.lookup';
import { recipientIdOf } from './order';
import { fxAmount } from './order.amounts';
import { type PaymentApprovalStatus, withoutFinishedPayout } from './queued.payout';
import { phaseOf } from './order.rules';
import type { PaymentResponse, WalletTransfer } from '@app/domain/wallets/wallet.payments';
import type { MayNeedApproval, Wallet } from '@app/domain/wallets/wallet';
import { MoneyOnce } from '@app/domain/wallets/money.action';
import { moneyMoved } from '@app/domain/wallets/money.moved';
import { readAmount } from '@app/core/format/amount';
import { readDate } from '@app/core/format/read.date';
import { isSameId } from '@app/core/lists/by.id';
import { OnceOnly } from '@app/core/requests/once.only';
import type { ChangeCheck, Seen } from '@app/core/requests/seen';
import { backEndClient, withCode } from '@app/core/requests/back.end.client';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { agreedOperatorEndpoints } from '@app/core/requests/operator.endpoints';
import type { ConversionOrder } from './conversion.utils';

const { orders } = endpoints;

/**
 * The same ID can be a number in one place and a string in another, so compare IDs with `isSameId`
 * or as strings, not with a bare `===`.
 */
type Id = number | string;

/**
 * What a caller passes to `addRecipient`. `orderID` and `accountID` are renamed before sending and
 * `otp` is taken out; the other fields go into the body under the names used here, so renaming one
 * changes the request.
 */
export interface OrderRecipient {
  orderID: Seen<Id>;
  accountID: Id | null;
  /**
   * Chooses the endpoint in `addRecipient` and is also sent in the body.
   */
  deliverToWallet: boolean;
  sendEmailToReceipient: boolean;
  purposeId: Id;
  customReferenceLabel?: string | null;
  /** Storage key of the supporting document. */
  key?: string | null;
  lfx_token?: string;
  overageFee?: number;
  subscriptionId?: string;
  usageId?: string;
  otp?: string;
}

/**
 * Either a bare name or an object whose name may be missing, so check the type before reading it.
 */
export type Provider = string | { name?: string };

interface OrderMovements {
  transactions: OrderTransaction[];
  /** The order's payout, while it is in a queue. */
  paymentApproval?: { vendor?: string; status?: PaymentApprovalStatus } | null;
}

/** The partners best suited to an order, and which of its steps are queued for them. */
interface RoutingDetails {
  bestLiquidityProviders: Provider[] | null;
  bestPaymentProviders: Provider[] | null;
  /**
   * Each level can be absent: the status can be null, and `isQueued` and both flags can be
   * missing. Read it with optional chaining.
   */
  preBookingStatus: { isQueued?: { fxQueued?: boolean; paymentQueued?: boolean } } | null;
}

/**
 * The fields that `fraudOrder` sends and `getFraudOrderById` reads back. `loss` is text while
 * `percentage` is a number.
 */
export interface FraudMark {
  percentage: number;
  loss: string;
  reason: string;
}

/** Books conversion orders, sets their recipients and payments, and sends the operators' actions on them. */
@Service()
export class OrderService {
  private readonly api = backEndClient(environment.apiUrl);
  /**
   * `inject` works only in an injection context, such as these field initialisers; called later
   * from an ordinary method, it throws.
   */
  private readonly once = inject(OnceOnly);
  private readonly money = inject(MoneyOnce);
  private readonly withApproval = approvalLookup();
  private readonly store = inject(Store);

  /** How a client's order is read again before an action, to detect changes. */
  changeCheck(shown: OrderWithApproval, show: ChangeCheck<OrderWithApproval>['show']): ChangeCheck<OrderWithApproval> {
    // `read` passes the fresh order through the same approval lookup, so it has the type of
    // `shown`. `dependsOn` turns both into a flat list of simple values: a missing `archive`
    // equals false, a rate of "1.25" equals 1.25, and recipient ID 7 equals "7". A field left out
    // of that list can change without being noticed here.
    return {
      recordLabel: 'order',
      shown,
      show,
      read: async () => this.withApproval((await firstValueFrom(this.getOrderByID(shown.id))).order),
      dependsOn: (order) => [
        ...[order.status, phaseOf(order), !!order.archive, !!order.clientRequest],
        ...[readAmount(order.amountFrom), readAmount(order.amountTo), Number(order.rate)],
        ...[order.currencyFrom.id, order.currencyTo.id],
        // Part of a trade may have been sold in the meantime.
        ...[readAmount(order.pendingExchangeLaterAmountFrom), `${recipientIdOf(order) ?? ''}`],
      ],
    };
  }

  /** Books or changes an order, and finds it if the response is lost. Orders at the client's own rate lock part of a balance. */
  async bookOnce({ id, ...order }: Partial<ConversionOrder>): Promise<OrderResponse> {
    // Called only in the branch where `id` is truthy, which is why the assertion holds. Each call
    // requests the order anew.
    const read = () => firstValueFrom(this.getOrderByID(id!));
    // A truthy ID changes that order; otherwise a new one is booked. The ID was split off above,
    // so `order` holds only the terms and `send` has to add it again.
    const response = id
      ? await this.once.run<OrderResponse>({
          record: ['order', id],
          send: async () => {
            const updated: OrderResponse | null = await firstValueFrom(this.updateOrder({ ...order, id }));
            // If the response is empty, `OnceOnly` can't look up an order that already had these terms.
            return updated?.order ? updated : read();
          },
          // `undefined` means that the stored order doesn't have the requested terms. It doesn't
          // matter who set them: an order that already has them counts as done.
          resultIfDoneByAnyone: async () => {
            const current = await read();
            return hasTerms(current.order, order) ? current : undefined;
          },
        })
      : await this.once.run<OrderResponse>({
          ...this.creationOptions('book a conversion', order),
          send: () => firstValueFrom(this.createOrder(order)),
        });
    // Reached only after the request has succeeded, as a failure rejects at the `await` above. The
    // comparison is with `false` itself, so an order without `isLiveRate` counts as live and
    // dispatches nothing.
    if (order.isLiveRate === false) this.store.dispatch(moneyMoved());
    return response;
  }

  /** Books an order that is paid from a wallet immediately. It's also found if the response is lost. */
  async convertOnce(order: Partial<ConversionOrder>): Promise<OrderResponse & { wallet?: Wallet }> {
    return this.money.run<OrderResponse & { wallet?: Wallet }>({
      ...this.creationOptions('convert within wallets', order),
      // The request is handed to `sendMoneyRequest` instead of being subscribed to here, because
      // `convertWithinWallet` returns a `MoneyRequest` and not a plain observable.
      send: (_, sendMoneyRequest) => sendMoneyRequest(this.convertWithinWallet(order)),
    });
  }

  /** Returns a function that reads the client's newest orders with this sell amount and buy currency. */
  newOrderReader({
    amountFrom,
    currencyTo,
    isLiveRate,
  }: Partial<ConversionOrder>): () => Promise<(OrderResponse & { reference: string })[]> {
    // Spread after `page` below, so these values win if both have a field of the same name.
    const query = { marketplace: isLiveRate === false, listAll: false, currencyId: 0, walletId: 0 };
    const path = endpoint(agreedEndpoints.history.ofKind, { action: 'order' });
    const readNewOrders = newRows(
      (from) => (page) => this.api.list<Page<Order>>(path, { ...page, ...query, dateFrom: from?.getTime() }),
    );
    // The history rows are bare orders, so each is returned with its own fields, including
    // `reference`, plus itself as `order` to fit `OrderResponse`. A row with ID 5 becomes an
    // object with ID 5 whose `order` also has ID 5. Currency IDs are compared as text, so 2
    // matches "2".
    return async () =>
      (await readNewOrders())
        .filter((order) => fxAmount(order) === readAmount(amountFrom) && `${order.currencyTo?.id}` === `${currencyTo}`)
        .map((order) => ({ ...order, order }));
  }

  getOrdersForAdmin(query: { currencyToIds?: Id[]; currencyFromIds?: Id[] }): Observable<Page<Order>> {
    const { currencyToIds, currencyFromIds } = query;
    // Spread last in the request, so that the text replaces the arrays: `[1, 2]` is sent as "1,2".
    // A filter that isn't given stays undefined.
    const joined = { currencyToIds: currencyToIds?.join(), currencyFromIds: currencyFromIds?.join() };
    return this.api.list(agreedEndpoints.orders.active, { ...query, ...joined });
  }

  createOrder(order: Partial<ConversionOrder>): Observable<OrderResponse> {
    return this.api.post(orders.all, order);
  }

  convertWithinWallet(order: Partial<ConversionOrder>): MoneyRequest<OrderResponse & { wallet?: Wallet }> {
    return asMoneyRequest(this.api.post(orders.withinWallet, order));
  }

  updateOrder(order: Partial<ConversionOrder> & { id: Seen<Id> }): Observable<OrderResponse> {
    // The ID is used in the path and also stays in the body.
    return this.api.put(endpoint(orders.one, { id: order.id }), order);
  }

  updateOrderRate(id: Seen<Id>, rate: number): Observable<unknown> {
    return this.api.patch(endpoint(orders.rate, { id }), { rate });
  }

  convertWithinWalletUnified(order: Seen<ConversionPayment>, otp?: string): MoneyRequest<PaymentResponse> {
    // Set after the spread, so a `paymentType` in the order can't replace it.
    const payment = { ...order, paymentType: 'convertWithinWallets' };
    return asMoneyRequest(this.api.post(agreedEndpoints.payments.withinWallets, payment, withCode(otp)));
  }

  transferWithinWalletUnified(
    sourceWalletId: number,
    sourceAmount: number,
    targetWalletId: number,
    otp?: string,
  ): MoneyRequest<PaymentResponse> {
    // The code travels inside the body here, not through `withCode` as in the two conversions.
    const transfer = { sourceWalletId, sourceAmount, targetWalletId, otp };
    const payment: WalletTransfer = { paymentType: 'transferWithinWallets', ...transfer };
    return asMoneyRequest(this.api.post(orders.walletTransfer, payment));
  }

  convertWalletPayoutUnified(order: Seen<ConversionPayout>, otp?: string): MoneyRequest<PaymentResponse> {
    return asMoneyRequest(
      this.api.post(orders.walletPayout, { ...order, paymentType: 'convertWalletPayout' }, withCode(otp)),
    );
  }

  /**
   * `otp` is taken out of the rest so that it's passed only to `withCode` and doesn't end up in
   * the body.
   */
  addRecipient({ orderID, accountID, otp, ...recipient }: OrderRecipient): Observable<OrderResponse> {
    const path = recipient.deliverToWallet
      ? agreedEndpoints.orders.recipientAsWallet
      : agreedEndpoints.orders.recipient;
    return this.api.post(path, { recipient: accountID, order: orderID, ...recipient }, withCode(otp));
  }

  getOrderByID(id: Id): Observable<OrderResponse> {
    return this.api.one(endpoint(orders.one, { id }), 'order');
  }

  getOrderWithReference(reference: string): Observable<{ id: number }> {
    return this.api.one(endpoint(orders.byReference, { reference }), 'id');
  }

  archiveOrder(id: Seen<Id>, reason: string, archive: boolean): Observable<unknown> {
    return this.api.post(endpoint(orders.archive, { id }), { reason, archive });
  }

  /**
   * The path and its parameters are passed separately, not joined with `endpoint` first. The last
   * argument is the body, which is empty here.
   */
  cancelOrder(id: Seen<Id>, code: ConfirmationCode): Observable<unknown> {
    return this.api.requestWithCode(code, 'POST', orders.cancel, { id }, {});
  }

  getOrdersForCurrency(currencyToId: number, currencyFromId: number): Observable<{ orders: Order[] }> {
    return this.api.list(orders.opposite, { currencyToId, currencyFromId }, 'orders');
  }

  getRecommendedOrders(currencyFromId: number, currencyToId: number, rate: number): Observable<Page<Order>> {
    return this.api.list(orders.recommended, { currencyFromId, currencyToId, rate });
  }

  /**
   * Unlike the methods that return an observable, this one subscribes at once through
   * `firstValueFrom`, so the request doesn't wait for the caller to subscribe.
   */
  getOffersFromOrder(id: Id): Promise<{ offers: MarketplaceOffer[] }> {
    return firstValueFrom(this.api.list<{ offers: MarketplaceOffer[] }>(endpoint(orders.offers, { id }), {}, 'offers'));
  }

  getClosingTransaction(id: Id): Observable<{ transaction: OrderTransaction | null }> {
    return this.api.get(endpoint(orders.closing, { id }));
  }

  /** Records how the client pays for an order. Operators need a code to pay it from the client's funds. */
  createTransaction(
    transaction: OrderFunding,
    code?: ConfirmationCode | null,
  ): MoneyRequest<OrderResponse & MayNeedApproval> {
    const path = endpoint(orders.transactions, { id: transaction.order });
    return asMoneyRequest(this.api.post(path, transaction, withCode(code)));
  }

  /**
   * Callers get the result of `withoutFinishedPayout`, not the raw response.
   */
  getTransactions(id: Id): Observable<OrderMovements> {
    return this.api
      .list<OrderMovements>(endpoint(orders.transactions, { id }), {}, 'transactions')
      .pipe(map(withoutFinishedPayout));
  }

  setTransactionState(
    id: Seen<Id>,
    transactionState: string,
    extra: { gatewayTransactionID?: string },
    code: ConfirmationCode,
  ): MoneyRequest<OrderResponse> {
    return asMoneyRequest(this.api.requestWithCode(code, 'POST', orders.state, { id }, { transactionState, ...extra }));
  }

  setTransactionStateFromReference(
    reference: Seen<string>,
    transactionState: string,
  ): MoneyRequest<{ request: TransferRequest }> {
    return asMoneyRequest(this.api.post(endpoint(orders.referenceState, { reference }), { transactionState }));
  }

  /**
   * Reads from the same path that `setTransactionStateFromReference` posts to. `state` can be
   * missing, so callers must handle its absence.
   */
  getTransactionState(reference: string): Observable<{ state?: string }> {
    return this.api.maybe(endpoint(orders.referenceState, { reference }));
  }

  /**
   * The path takes no parameters: the order is identified by `transfer.order` in the body.
   * `outwardAcknowledge` sends the same kind of body but also needs the ID for its path.
   */
  transferToRecipient(transfer: OrderPayout, code: ConfirmationCode): MoneyRequest<OrderResponse> {
    return asMoneyRequest(this.api.requestWithCode(code, 'POST', orders.toRecipient, {}, transfer));
  }

  /** Identified by an order's ID, or by the reference of a request. */
  transferToWallet(
    orderId: Seen<Id> | null,
    reference: Seen<string> | undefined,
    code: ConfirmationCode,
  ): MoneyRequest<{ order?: Order; request?: TransferRequest }> {
    return asMoneyRequest(this.api.requestWithCode(code, 'POST', orders.toWallet, {}, { orderId, reference }));
  }

  outwardAcknowledge(payout: OrderPayout, id: Seen<Id>, code: ConfirmationCode): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.requestWithCode(code, 'POST', orders.outward, { id }, payout));
  }

  getAdditionalOrderDetails(id: Id): Observable<{ response?: RoutingDetails }> {
    return this.api.maybe(endpoint(orders.details, { id }));
  }

  deleteFromPaymentRoutingQueue(reference: Seen<string>): Promise<{ success: boolean }> {
    return firstValueFrom(this.api.delete<{ success: boolean }>(endpoint(orders.routingQueue, { reference })));
  }

  getTransactionMonitoringResponse(reference: string): Promise<{ response: unknown }> {
    return firstValueFrom(this.api.maybe<{ response: unknown }>(endpoint(orders.monitoring, { reference })));
  }

  /** Not used by any page yet. */
  generatePaymentPurposeDownloadLink(id: Id): Observable<{ link: string }> {
    return this.api.post(endpoint(orders.purposeDocument, { id }));
  }

  /**
   * Marking, unmarking and reading share one path and differ only in the HTTP method, so all three
   * must use the same reference.
   */
  fraudOrder(reference: Seen<string>, percentage: number, loss: string, reason: string): Observable<unknown> {
    return this.api.post(endpoint(orders.fraud, { reference }), { percentage, loss, reason });
  }

  revertFraudOrder(reference: Seen<string>): Observable<unknown> {
    return this.api.delete(endpoint(orders.fraud, { reference }));
  }

  getFraudOrderById(reference: string): Observable<{ fraudOrder: FraudMark | null }> {
    return this.api.maybe(endpoint(orders.fraud, { reference }));
  }

  /** `refundable` is what was left when the refund was requested: if two operators refund at once, one is refused. */
  refundPayoutOrder(
    reference: Seen<string>,
    amount: number,
    currency: number,
    refundReason: string,
    provider: string,
    message: string,
    refundable: number,
  ): MoneyRequest<unknown> {
    const refund = { amount, currency, refundReason, provider, message, refundable };
    return asMoneyRequest(this.api.post(endpoint(agreedOperatorEndpoints.payouts.refund, { reference }), refund));
  }

  /**
   * Shared by both ways of booking, so that they recognise an existing order alike. The reader is
   * created before anything is sent, once per call.
   */
  private creationOptions(action: string, order: Partial<ConversionOrder>) {
    return { actionKey: [action], existing: this.newOrderReader(order), sent: requestedTerms(order) };
  }
}

/** Whether an order has the requested terms. At the client's own rate, this includes the expiry. */
function hasTerms(order: Order, requested: Partial<ConversionOrder>): boolean {
  const { currencyFrom, currencyTo, amountFrom, amountTo, rate, isLiveRate, expiry } = requested;
  // Amounts and rates are converted first because an order may hold them as text. A request
  // without a rate never matches, as `Number(undefined)` is NaN, which doesn't equal itself.
  // Expiries are compared by `getTime()`, since two `Date` objects with the same time aren't equal
  // under `===`.
  return (
    isSameId(order.currencyFrom.id, currencyFrom) &&
    isSameId(order.currencyTo.id, currencyTo) &&
    fxAmount(order) === readAmount(amountFrom) &&
    readAmount(order.amountTo) === readAmount(amountTo) &&
    Number(order.rate) === Number(rate) &&
    order.isLiveRate === isLiveRate &&
    (isLiveRate || !expiry || readDate(order.expiry).getTime() === expiry.getTime())
  );
}

/** What a client wants from a conversion. At the live rate, this excludes the quote and the buy amount, as they change. */
function requestedTerms({ lfx_token: _, spread: __, ...order }: Partial<ConversionOrder>): Partial<ConversionOrder> {
  // The token and spread are already removed in both cases. A missing `isLiveRate` is treated as
  // live.
  if (order.isLiveRate === false) return order;
  const { currencyFrom, currencyTo, amountFrom, isLiveRate, preselectPayment, customReferenceLabel } = order;
  // At the live rate, selling 100 for 124 and then for 125 after a new quote gives the same terms,
  // because only the 100 is kept. A new order field has to be added to this list to count; at the
  // client's own rate it's included automatically.
  return { currencyFrom, currencyTo, amountFrom, isLiveRate, preselectPayment, customReferenceLabel };
}
