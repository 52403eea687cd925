/*
 * Shows one side of a bid how its own order settles. Each new bid from the input runs an effect
 * that loads this side's order and puts it both in a local signal and in the store. The derived
 * order is picked from those two by ID, and the template's choices, such as paid, refunded, on
 * hold or still to pay, are made from it and from the bid's state. Payment steps ask for the bid
 * to be reloaded, and a changed bid coming back through the input starts the cycle again.
 */
import { Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { messageOf } from '@app/core/requests/failure';
import { OfferService } from '@app/domain/marketplace/offer.service';
import { isBidder } from '@app/domain/marketplace/turn.rules';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { isOnHold, isPaymentReported } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { OrderAddMoneyComponent } from '@app/domain/order-steps/order-add-money.component';
import { InternalOrderStatusComponent } from '@app/domain/order-steps/order-status.component';
import { OrderTrackComponent } from '@app/domain/order-steps/order-track.component';
import { SetInternalOrder } from '@app/domain/people/admin.action';
import { getAdmin } from '@app/domain/people/admin.state';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

/** How an accepted bid settles: each side pays for an order of its own, from a wallet or by bank transfer. */
@Component({
  selector: 'app-offer-settlement',
  imports: [
    BrioSkeletonComponent,
    BrioStateComponent,
    InternalOrderStatusComponent,
    MissingWalletComponent,
    OrderAddMoneyComponent,
    OrderTrackComponent,
  ],
  host: { class: 'block' },
  template: `
    @if (failure(); as reason) {
      <br-state kind="failed" heading="The settlement did not load" [text]="reason" (action)="load()" />
    } @else if (internalOrder(); as order) {
      <h3 class="mb-2 font-bold">Settlement</h3>
      @if (isPaid() || offer().state !== 'rejected') {
        <app-internal-order-status
          class="mb-4"
          [hasFallenThrough]="offer().state === 'rejected'"
          [status]="order.status"
          [transactionState]="order.transactionState"
        />
      }
      @if (isPaid()) {
        <app-order-track isSidePanel [order]="orderWithBid()!" />
      } @else if (offer().state === 'rejected') {
        <p>The other business has been refunded. There is nothing to pay.</p>
      } @else if (isOnHold()) {
        <p>
          <span class="br-badge br-badge-warning mr-1">On hold</span>
          Lumra has put this trade on hold. Please don’t pay for it until it resumes.
        </p>
      } @else if (canPay()) {
        <p class="mb-4">You pay {{ amountToPay() }}, and the other business pays {{ amountToReceive() }}.</p>
        <app-missing-wallet
          #missingWallet
          class="mb-4"
          [class.hidden]="order.deliverToWallet === false"
          [currency]="order.currencyTo"
        />
        @if (order.deliverToWallet === false || !missingWallet.isMissing()) {
          <app-order-add-money
            managedByStore
            [order]="order"
            (changed)="reloadBid()"
            (onProceedCallback)="reloadBid()"
          />
        }
      } @else {
        <p>A colleague who can trade still has to pay {{ amountToPay() }}.</p>
      }
    } @else if (orderId()) {
      <br-skeleton rows="3" />
    }
  `,
})
export class OfferSettlementComponent {
  readonly offer = input.required<MarketplaceOffer>();
  /** The company whose side is shown. */
  readonly companyId = input.required<number | string | undefined>();
  /**
   * If false, the payment steps are replaced by a note that a colleague has to pay the amount.
   */
  readonly canPay = input(true);

  private readonly orders = inject(OrderService);
  private readonly offers = inject(OfferService);
  private readonly store = inject(Store);
  private readonly admin = this.store.selectSignal(getAdmin);
  protected readonly failure = signal('');

  private readonly isBidder = computed(() => isBidder(this.offer(), this.companyId()));
  /**
   * Each side has an order of its own, so the ID depends on who is viewing. While it's missing,
   * nothing is loaded and the template shows no settlement at all, not even the skeleton.
   */
  protected readonly orderId = computed(() => {
    const { internalOrderForBidderId, internalOrderForOwnerId } = this.offer();
    return this.isBidder() ? internalOrderForBidderId : internalOrderForOwnerId;
  });
  /**
   * Keeps the last response even after the bid changes, so it must be read through
   * `internalOrder`, which checks the ID.
   */
  private readonly loadedOrder = signal<Order | undefined>(undefined);
  /** Payments update the order in the store, but the store may also hold the order of another bid. */
  protected readonly internalOrder = computed((): Order | undefined => {
    // The order matters: the store's copy wins if its ID matches, and the loaded copy steps in
    // only if it doesn't.
    const candidates = [this.admin().internalOrderForOffer, this.loadedOrder()];
    const order = candidates.find((candidate) => !!candidate && isSameId(candidate.id, this.orderId()));
    // Makes a copy because the candidate may belong to the store, whose state mustn't be changed
    // in place. A bid on hold sets `archive` even if the order's own flag is unset.
    return order ? { ...order, archive: order.archive || this.offer().isOnHold } : undefined;
  });

  /** Includes the bid, which shows whether the other business has paid. */
  protected readonly orderWithBid = computed((): Order | undefined => {
    const [order, offer] = [this.internalOrder(), this.offer()];
    // A bidder's order lists the bid under `offersSourced`, the owner's under `offersDestined`.
    // The bid goes into a list of one, replacing whatever list the order had under that key.
    return order && { ...order, ...(this.isBidder() ? { offersSourced: [offer] } : { offersDestined: [offer] }) };
  });
  protected readonly amountToPay = computed(() => this.amountTextOf('amountFrom', 'currencyFrom'));
  protected readonly amountToReceive = computed(() => this.amountTextOf('amountTo', 'currencyTo'));
  /**
   * False until the order is there, so the template relies on its outer check for the order before
   * it reads this.
   */
  protected readonly isPaid = computed(() => !!this.internalOrder() && isPaymentReported(this.internalOrder()!));
  protected readonly isOnHold = computed(() => !!this.internalOrder() && isOnHold(this.internalOrder()!));

  constructor() {
    // The inputs are required and can't be read in the constructor itself; the effect runs once
    // they are set.
    effect(() => {
      // Any change to the bid may be one of its payments.
      this.offer();
      // `load()` reads and writes signals before its first `await`. Without `untracked`, those
      // reads would become dependencies of the effect too, and more than the bid would trigger a
      // request.
      untracked(() => void this.load());
    });
  }

  /** Reloads the bid, which shows what has been paid. */
  protected reloadBid(): void {
    // Nothing waits for the result here. The order is loaded again when a new bid object arrives
    // through the input.
    void this.offers.reloadOffer(this.offer().id);
  }

  /**
   * Also runs when the user retries from the failure message. It doesn't reject if the request
   * fails, which is why its callers can ignore the promise.
   */
  protected async load(): Promise<void> {
    const id = this.orderId();
    // Cleared before the early return, as the template checks the failure first and an old one
    // would hide everything else.
    this.failure.set('');
    if (!id) return;
    try {
      const { order } = await firstValueFrom(this.orders.getOrderByID(id));
      // The bid may have changed during the request. If order 7 was requested and the bid now
      // points to order 8, the reply for 7 is dropped.
      if (id !== this.orderId()) return;
      this.loadedOrder.set(order);
      // From here on, the store's copy is the one shown, so that payments made through the store
      // become visible.
      this.store.dispatch(SetInternalOrder(order));
    } catch (failure) {
      // A late failure is dropped like a late reply, or it would cover the settlement of the
      // current bid.
      if (id === this.orderId()) this.failure.set(messageOf(failure));
    }
  }

  /**
   * The two keys must be passed as a pair from the same side; the types would also accept a mixed
   * pair. Returns an empty text until the order is loaded.
   */
  private amountTextOf(amount: 'amountFrom' | 'amountTo', currency: 'currencyFrom' | 'currencyTo'): string {
    const order = this.internalOrder();
    return order ? amountText(order[amount], order[currency].currencyName) : '';
  }
}
