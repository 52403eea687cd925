/*
 * Loads one order by the ID in the address and works out which step it is waiting for. Loads go
 * through a single subject, whether they come from a new address, a return to the page, a change
 * to a bid or a finished step, so a newer request replaces an older one. The response either fills
 * the order signal, from which the step and the title follow, or sets a failure message. Steps
 * report back through callbacks that merge their result into the order or load it again. A bid
 * named in the address opens once the order has arrived, even if the order itself isn't shown.
 */
import { Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';
import { Subject, catchError, of, switchMap } from 'rxjs';

import { HandOver } from '@app/core/pages/hand.over';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { getCompanyId } from '@app/core/session/session.selector';
import { onOpenedAgain } from '@app/core/lists/opened.again';
import { isSameId } from '@app/core/lists/by.id';
import { isBidder } from '@app/domain/marketplace/turn.rules';
import { onOfferChange } from '@app/domain/marketplace/bid.actions';
import { ExchangeLaterModalService } from '@app/domain/marketplace/exchange.later.modal.service';
import { MarketplaceStatusDirective } from '@app/domain/history/marketplace.status.directive';
import { OrderAddMoneyComponent } from '@app/domain/order-steps/order-add-money.component';
import { OrderAddRecipientComponent, type ProceededOrder } from '@app/domain/order-steps/order-add-recipient.component';
import { OrderStatusComponent } from '@app/domain/order-steps/order-status.component';
import { AwaitsApprovalComponent } from '@app/domain/payments/awaits-approval.component';
import { OrderTrackComponent } from '@app/domain/order-steps/order-track.component';
import { type OrderWithApproval, approvalLookup } from '@app/domain/orders/approval.lookup';
import type { Order, OrderResponse } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import type { UsageClaim } from '@app/domain/wallets/wallet';
import { AdditionalHelpPanelComponent } from '@app/platform/order/additional-help-panel.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { OrderAddOffersComponent } from './order-add-offers.component';
import { OrderSummaryComponent } from './order-summary.component';
import { OrderTradeComponent } from './order-trade.component';
import { afterStep, stepOf } from './order.step';

/** One of the client's orders, at the step it's waiting for. */
@Component({
  selector: 'app-order',
  imports: [
    AdditionalHelpPanelComponent,
    AwaitsApprovalComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconButtonComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    OrderAddMoneyComponent,
    OrderAddOffersComponent,
    OrderAddRecipientComponent,
    OrderStatusComponent,
    OrderSummaryComponent,
    OrderTrackComponent,
    OrderTradeComponent,
    MarketplaceStatusDirective,
    RouterLink,
  ],
  host: { class: 'mx-auto block w-full max-w-5xl px-gutter py-6' },
  templateUrl: './order.component.html',
})
export class OrderComponent {
  readonly id = input.required<string>();
  /** The ID of a bid to open: one on this order, or one made with it. */
  readonly offerId = input<string>();

  private readonly orders = inject(OrderService);
  private readonly withApproval = approvalLookup();
  private readonly offerPanels = inject(ExchangeLaterModalService);
  private readonly handOver = inject(HandOver);
  /**
   * Keeps no past values, so the constructor has to subscribe before the first request is made.
   */
  private readonly loadRequests = new Subject<string>();
  private readonly companyId = inject(Store).selectSignal(getCompanyId);

  protected readonly order = signal<OrderWithApproval | undefined>(undefined);
  protected readonly failure = signal('');
  protected readonly loading = signal(false);
  protected readonly claimResponse = signal<UsageClaim | undefined>(undefined);
  /**
   * Read once at creation. Users without this permission skip the step with the matching orders.
   */
  private readonly canBid = inject(AppDataService).checkIfPermissionExist(CorePermission.writeMarketPlaceMenu);
  /** Matching orders are offered once, to users who may bid on them. */
  private readonly hasSeenOffers = signal(false);
  /** The bid named in the URL opens once. */
  private hasOpenedBid = false;
  /** Whether to hide the help, as its step is done. */
  protected readonly hide = signal(false);
  /**
   * Undefined until an order is there. Without the right to bid, the offers count as seen, so that
   * step never comes up.
   */
  protected readonly step = computed(() => {
    const order = this.order();
    return order && stepOf(order, this.hasSeenOffers() || !this.canBid);
  });

  constructor() {
    const titles = inject(TitleService);
    effect(() => titles.setDashboardHeader(this.order()?.reference ?? 'Order'));
    // The outer switchMap drops the response to an earlier request, so a slow order can't
    // overwrite the one opened after it. The error is caught inside it, because an error that
    // reached the outer stream would end it and later reloads would do nothing.
    this.loadRequests
      .pipe(
        switchMap((id) =>
          this.orders.getOrderByID(id).pipe(
            switchMap(async ({ order }) => ({ order: order && (await this.withApproval(order)) })),
            catchError((failure) => {
              // Set before the empty response goes on, so that the subscriber sees there is a
              // message and doesn't replace it with "no order here".
              this.failure.set(messageOf(failure));
              return of<Partial<OrderResponse>>({});
            }),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe(({ order }) => {
        this.loading.set(false);
        // Every business can read the trades on the marketplace.
        const isFound = !!order && !this.belongsToOthers(order);
        // A failed reload leaves the previous order in its signal and only adds the message.
        if (isFound) this.order.set(order);
        else if (!this.failure()) this.failure.set('We found no order here. It may belong to another company.');
        // Called for orders of other companies too, since the client may be the bidder on them.
        if (order) this.openBid(order);
      });
    onOpenedAgain(() => this.loadOrderDetails());
    // An offer links two orders, and this page may show either of them.
    onOfferChange(({ destinationOrderId, sourceOrderId }) => {
      if ([destinationOrderId, sourceOrderId].some((id) => isSameId(id, this.id()))) this.loadOrderDetails();
    });
    // Runs for the first address and for each new order or bid, as the router can reuse the
    // component. Everything that belongs to the previous order is reset before the load. The rest
    // is untracked, so that these two inputs stay the only triggers.
    effect(() => {
      this.id();
      this.offerId();
      untracked(() => {
        this.hasOpenedBid = false;
        this.order.set(undefined);
        this.claimResponse.set(undefined);
        this.hasSeenOffers.set(false);
        this.hide.set(false);
        this.loadOrderDetails();
      });
    });
  }

  protected loadOrderDetails(): void {
    // An old message has to go first, or the subscriber would take it for the failure of this
    // request.
    this.failure.set('');
    this.loading.set(true);
    this.loadRequests.next(this.id());
  }

  /**
   * There are two ways on. 'accepted_offer' comes from the matching orders: they are marked as
   * seen before the reload, so the step can't return to them. Any other status is merged into the
   * order on screen without a request, and the help for the finished step is hidden.
   */
  protected onProceedCallback(event: ProceededOrder): void {
    this.claimResponse.set(event.claimResponse);
    if (event.status === 'accepted_offer') {
      this.hasSeenOffers.set(true);
      return this.loadOrderDetails();
    }
    this.order.update((order) => order && afterStep(order, event));
    this.hide.set(true);
  }

  /** Starts a new order like this one, which the client can change first. */
  protected placeAgain({ id }: Order): void {
    void this.handOver.open('/platform/order', { like: id });
  }

  /** Someone else has changed the order, or its rate is different now. */
  protected showCurrent(current: Order | undefined): void {
    // Without a current state, the order has to be requested again.
    if (current) this.order.set(current);
    else this.loadOrderDetails();
  }

  private belongsToOthers({ companyId, userRecord }: Order): boolean {
    // The order's own company ID comes first, then that of its user. The result is true only if an
    // owner is known and differs from the client's company.
    const owner = companyId ?? userRecord?.companyId;
    return !!owner && !isSameId(owner, this.companyId());
  }

  private openBid(order: Order): void {
    if (this.hasOpenedBid) return;
    // Set before the search, so a bid that isn't found isn't searched for again after each reload.
    // A new address resets it.
    this.hasOpenedBid = true;
    const offerId = this.offerId();
    // The bid can be one made on this order or one made with it, so both lists are searched, and
    // either may be absent.
    const offer = [...(order.offersDestined ?? []), ...(order.offersSourced ?? [])].find(({ id }) =>
      isSameId(id, offerId),
    );
    // Every business can read a trade with its bids, but a bid only concerns its two sides.
    const isOwner = [order, offer?.destinationOrder].some((trade) => trade && !this.belongsToOthers(trade));
    // For company 501 with a bid on an order of company 611, the owner check on that order fails
    // but the bidder check holds, so the panel opens. Changes made in the panel can load the order
    // again through the callback.
    if (offer && (isOwner || isBidder(offer, this.companyId())))
      this.offerPanels.viewBids(offer, order, () => this.loadOrderDetails());
  }
}
