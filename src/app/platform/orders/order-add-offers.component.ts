/*
 * Lets a client who has just posted an order bid on opposite orders, or continue without bidding.
 * Each new value of the order input loads the list again, and the loaded orders and the selection
 * are kept in signals that the template reads. Placing bids goes through one action that rechecks
 * the order and its targets, sends a single request and can look up whether the bids already
 * exist. Success leads to the marketplace page, whereas skipping only emits to the parent. The
 * selection is rebuilt after each successful load, so it doesn't outlive the list it came from.
 */
import { Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { isOpenTrade } from '@app/domain/marketplace/turn.rules';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { messageOf } from '@app/core/requests/failure';
import { ensureUnchanged } from '@app/core/requests/seen';
import { OfferService } from '@app/domain/marketplace/offer.service';
import type { BidRequest, MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { OrderService } from '@app/domain/orders/order.service';
import { moneyActions } from '@app/domain/wallets/money.action';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { OrderOfferCardComponent } from './order-offer-card.component';

/**
 * Used both by the action and by the toast, so that the two give the same wording.
 */
const BIDS_PLACED = 'Your bids have been placed.';

/** A new order's bid on an opposite one, expressed from the opposite order's side. */
export function bidOf(order: Order, destinationOrderId: BidRequest['destinationOrderId']): BidRequest {
  // The rate is inverted because the opposite order counts from the other currency: a rate of 1.25
  // becomes 1 / 1.25 = 0.8. The amount is what the new order sells, which is the currency that the
  // opposite order wants. The rate must not be zero, as the division would give Infinity.
  const terms = { rate: 1 / order.rate, amount: fxAmount(order) };
  // A first bid has no earlier terms, so the original rate and amount are the same as the current
  // ones.
  return {
    ...terms,
    originalRate: terms.rate,
    originalAmount: terms.amount,
    // The back end calculates the other side.
    amountTo: 0,
    destinationOrderId,
    sourceOrderId: order.id,
  };
}

/** Other businesses' orders that are the opposite of a new one, to bid on right away. */
@Component({
  selector: 'app-order-add-offers',
  imports: [BrioButtonComponent, BrioSkeletonComponent, BrioStateComponent, OrderOfferCardComponent],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <h2 class="text-lg font-bold">Matching orders from other businesses</h2>
    @if (failure(); as text) {
      <br-state
        kind="failed"
        heading="The matching orders did not load"
        [text]="text"
        (action)="loadOppositeOrders()"
      />
    } @else if (oppositeOrders(); as orders) {
      @for (target of orders; track target.id) {
        <app-order-offer-card
          [baseOrder]="order()"
          [targetOrder]="target"
          [isActive]="isActive(target)"
          [disabled]="bidding.busy() || !(isActive(target) || isOpenTrade(target))"
          (toggled)="selectOrder(target)"
        />
      } @empty {
        <br-state
          heading="No matching orders yet"
          [filtered]="false"
          text="Your order is on the marketplace. We’ll tell you when someone bids on it."
        />
      }
    } @else {
      <br-skeleton rows="3" />
    }
    @if (selectedOrders().length) {
      <p>You bid {{ terms() }}.</p>
    }
    @if (selectedOrders().length > 1) {
      <p class="text-ink-soft">
        Your {{ amount() }} can only be sold once: bids that it no longer covers are withdrawn.
      </p>
    }
    <div class="flex flex-wrap justify-end gap-3">
      @if (selectedOrders().length) {
        <br-button variant="secondary" label="Continue without bids" [disabled]="bidding.busy()" (onClick)="skip()" />
        <br-button [label]="bidLabel()" [busy]="bidding.busy()" (onClick)="createOffers()" />
      } @else {
        <br-button label="Continue" (onClick)="skip()" />
      }
    </div>
  `,
})
export class OrderAddOffersComponent {
  readonly order = input.required<Order>();
  /**
   * Emits a copy of the order with the status 'accepted_offer', which the order page takes as "the
   * offers have been seen", not as proof of a bid.
   */
  readonly onProceedCallback = output<Order>();
  /** Someone else has changed the order: emits its current state. */
  readonly changed = output<Order | undefined>();

  private readonly orders = inject(OrderService);
  private readonly offers = inject(OfferService);
  private readonly toaster = inject(ToasterService);
  private readonly router = inject(Router);
  private readonly hasLeftPage = watchPageLeave();
  protected readonly bidding = moneyActions();
  protected readonly isOpenTrade = isOpenTrade;
  /**
   * Undefined shows the skeleton, while an empty array shows the message that there are no matches
   * yet.
   */
  protected readonly oppositeOrders = signal<Order[] | undefined>(undefined);
  /**
   * Holds order objects, but they are compared by ID, since each load brings new objects for the
   * same orders.
   */
  protected readonly selectedOrders = signal<Order[]>([]);
  /**
   * An empty string means no failure. A filled one takes precedence over the list in the template.
   */
  protected readonly failure = signal('');
  protected readonly amount = computed(() =>
    amountText(fxAmount(this.order()), this.order().currencyFrom.currencyName),
  );
  /** Each bid has the client's own terms, whatever the other business asks for. */
  protected readonly terms = computed(() => {
    const { amountTo, currencyTo, rate } = this.order();
    return `${this.amount()} for ${amountText(amountTo, currencyTo.currencyName)}, at your rate of ${rate}`;
  });

  constructor() {
    // The order is the one dependency. Signals that the load reads before its first await would
    // otherwise also trigger this effect. It runs after the inputs are set, so reading the
    // required input is possible here.
    effect(() => {
      this.order();
      untracked(() => void this.loadOppositeOrders());
    });
  }

  protected isActive({ id }: Order): boolean {
    return this.selectedOrders().some((order) => order.id === id);
  }

  protected selectOrder(target: Order): void {
    // Toggles by ID: with A and B selected, choosing A leaves B, and choosing C gives A, B and C.
    // The target is filtered out first, so it can't be in the selection twice.
    const otherOrders = this.selectedOrders().filter(({ id }) => id !== target.id);
    this.selectedOrders.set(this.isActive(target) ? otherOrders : [...otherOrders, target]);
  }

  protected bidLabel(): string {
    const { length } = this.selectedOrders();
    return length === 1 ? 'Place 1 bid' : `Place ${length} bids`;
  }

  protected skip(): void {
    // The status is set on a copy, so the parent's order object stays as it is.
    this.onProceedCallback.emit({ ...this.order(), status: 'accepted_offer' });
  }

  /** After a refusal, the selection stays for another attempt. */
  protected async createOffers(): Promise<void> {
    // Both are captured before anything is awaited. A recheck can reload the list and shrink the
    // selection, and the request must still be about the orders that the client confirmed.
    const [order, targets] = [this.order(), this.selectedOrders()];
    const recheck = (target: Order, show: (current?: Order) => unknown) =>
      ensureUnchanged(target.id, this.orders.changeCheck(target, show));
    try {
      await this.bidding.run({
        record: ['order', order.id],
        // The rechecks start together, and one rejection rejects them all. If the client's own
        // order has changed, the parent gets its current state, unless the page was left, because
        // an Angular output throws once its component is destroyed. If a target has changed, the
        // list is loaded again, which also prunes the selection.
        check: () =>
          Promise.all([
            recheck(order, (current) => this.hasLeftPage() || this.changed.emit(current)),
            ...targets.map((target) => recheck(target, () => this.loadOppositeOrders())),
          ]),
        // Relies on the order of the array in the check: the client's own order first, then the
        // targets. With order 7 and targets 41 and 42, the IDs 7, 41, 42 become one request for
        // order 7 with two bids.
        send: async ([id, ...ids], sendMoneyRequest) => {
          const bids = ids.map((target) => bidOf(order, target));
          return (await sendMoneyRequest(this.offers.placeMultipleBids(id, bids))).offers;
        },
        // Gives the action a way to find out that the bids exist already, from the order itself.
        resultIfDone: () => this.findPlacedBids(targets),
        message: BIDS_PLACED,
      });
      // Someone who has moved on to another page must not be pulled to the marketplace.
      if (this.hasLeftPage()) return;
      // The bids are placed, even if the next page doesn't load.
      const queryParams = { orderId: order.id };
      // A failed navigation is swallowed here, as it would otherwise land in the catch below and
      // be reported as if the bids had failed.
      await this.router.navigate(['/platform/marketplace'], { queryParams }).catch(() => undefined);
      this.toaster.success(BIDS_PLACED);
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    }
  }

  protected async loadOppositeOrders(): Promise<void> {
    // The currencies are swapped: an order that sells GBP for EUR looks for orders that sell EUR
    // for GBP. The ID is kept to recognise a late response.
    const { id, currencyTo, currencyFrom } = this.order();
    // Clears the old message but not the old list, so a reload keeps the cards on screen instead
    // of going back to the skeleton.
    this.failure.set('');
    try {
      const { orders } = await firstValueFrom(this.orders.getOrdersForCurrency(currencyTo.id, currencyFrom.id));
      // The input may have changed during the request, and a response for the previous order must
      // not fill the list of the new one.
      if (id !== this.order().id) return;
      // The selection is then rebuilt out of these new objects, so it follows the order of the
      // list rather than the order of the clicks.
      this.oppositeOrders.set(orders);
      // Only orders that are still offered stay selected, with the terms on screen.
      this.selectedOrders.update((selected) =>
        orders.filter((order) => isOpenTrade(order) && selected.some(({ id }) => id === order.id)),
      );
    } catch (failure) {
      if (id === this.order().id) this.failure.set(messageOf(failure));
    }
  }

  /** All bids are sent in one request, so either all of them exist or none. */
  private async findPlacedBids(targets: readonly Order[]): Promise<MarketplaceOffer[] | undefined> {
    // Read afresh, because the input still holds the order as it was before the bids. A missing
    // list counts as no bids.
    const { offersSourced = [] } = (await firstValueFrom(this.orders.getOrderByID(this.order().id))).order;
    // Correcting an order ends its earlier bids, which may have been on the same orders.
    const bids = offersSourced.filter(({ state }) => state !== 'rejected');
    const hasBid = ({ id }: Order) => bids.some((bid) => isSameId(bid.destinationOrderId, id));
    // One target without a live bid is enough for undefined: with targets 41 and 42 and a bid on
    // 41 alone, nothing counts as placed. Otherwise the order's whole list is returned, including
    // bids on other orders.
    return targets.every(hasBid) ? offersSourced : undefined;
  }
}
