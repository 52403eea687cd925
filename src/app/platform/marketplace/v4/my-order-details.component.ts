/*
 * Lets the owner of a trade look through its bids and accept, counter, reject or archive. The
 * trade arrives as an input and is copied into a writable signal, which later changes replace; the
 * bids load separately, and nearly everything shown is computed from these two and the selected
 * bid. Two balances are kept apart: the wallet of the currency bought is only displayed, while the
 * wallet of the currency sold decides whether an acceptance is covered. Each action first asks for
 * confirmation, then calls the server, and then closes the panel or refreshes it.
 */
import {
  Component,
  DestroyRef,
  OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  resource,
  signal,
  viewChild,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioArrivalDirective } from '@brio/arrival.directive';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { add, amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { RowsPage } from '@app/core/lists/rows.page';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { GENERIC_ERROR } from '@app/core/requests/failure';
import { getCompanyId } from '@app/core/session/session.selector';
import { bidActions, onOfferChange } from '@app/domain/marketplace/bid.actions';
import { BidTermsComponent } from '@app/domain/marketplace/bid-terms.component';
import { type Terms, bidTerms, dealText, withFee } from '@app/domain/marketplace/bid.terms';
import { MarketplaceMessages } from '@app/domain/marketplace/marketplace.messages';
import { orderStatus } from '@app/domain/marketplace/marketplace.order';
import { rateFigure, rateText } from '@app/domain/currencies/rate.text';
import { OfferLineComponent } from '@app/domain/marketplace/offer-line.component';
import { companyPaymentObstacle } from '@app/domain/payments/company.switches';
import { OfferSettlementComponent } from '@app/domain/offers/offer-settlement.component';
import { timeRows } from '@app/domain/marketplace/time.left';
import {
  tradeEnd,
  endText,
  isBidder,
  isOpenBid,
  isSoldByOwnBid,
  isBidPaymentDue,
  saleObstacle,
  turnOf,
  type Turn,
} from '@app/domain/marketplace/turn.rules';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { listedTerms } from '@app/domain/orders/order.amounts';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { WalletBalance } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { tradeArchive } from '@app/platform/marketplace/trade.archive';
import { MarketplaceConfirmation } from './confirm-modal.component';
import { shortfallNotice } from './marketplace-orders.utils';
import { WhatHappensNextComponent } from './what-happens-next.component';

/**
 * Stands in while no bid is selected, so that readers of `turn` need no null check and nothing can
 * be accepted.
 */
const noTurn: Turn = { canAccept: false, canNegotiate: false, showWaitingMessage: false };

/** One of the company's own trades, and the bids on it to accept, counter or reject. */
@Component({
  selector: 'v-my-order-details',
  imports: [
    BrioBannerComponent,
    BidTermsComponent,
    BrioArrivalDirective,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    DetailRowsComponent,
    MissingWalletComponent,
    OfferLineComponent,
    OfferSettlementComponent,
    RouterLink,
    WhatHappensNextComponent,
  ],
  templateUrl: './my-order-details.component.html',
})
export class MyOrderDetailsComponent implements OnInit {
  readonly selectedOrder = input.required<Order>();
  /** Emitted when the trade has changed, for example because a bid was accepted or it was archived. */
  readonly changeOrderEvent = output<boolean>();

  protected readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly wallets = inject(WalletService);
  private readonly confirmation = inject(MarketplaceConfirmation);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly companyId = inject(Store).selectSignal(getCompanyId);
  private readonly permissions = inject(AppDataService);
  /**
   * Permissions are read once, when the component is created. They are plain values and not
   * signals, so computed values that use them don't react to a later change.
   */
  protected readonly canWrite = this.permissions.checkIfPermissionExist(CorePermission.writeMarketPlaceMenu);
  private readonly canSeeOrders = this.permissions.checkIfPermissionExist([
    ...CorePermission.showExchangeNowMenu,
    ...CorePermission.showExchangeLaterMenu,
  ]);
  protected readonly actions = bidActions();

  /**
   * The loader takes no page query: with `listAll` it asks for the bids of this trade in one go.
   * It reads the required input when called, so it can't run before the input has been set.
   */
  protected readonly bids = new RowsPage<MarketplaceOffer>(() =>
    firstValueFrom(this.wallets.getBiddings<MarketplaceOffer>({ orderId: this.selectedOrder().id, listAll: true })),
  );
  /**
   * Rows that haven't loaded stay null, while a loaded list without bids becomes an empty array.
   * The `??` fallbacks further down depend on that difference.
   */
  private readonly allBids = computed(() => this.bids.rows() && [...this.bids.rows()!]);
  /** The trade's current state: a bid on it may have been accepted. */
  protected readonly order = linkedSignal(() => this.selectedOrder());
  /** Stays selected when new bids arrive. */
  protected readonly selectedBid = linkedSignal<readonly MarketplaceOffer[] | null, MarketplaceOffer | undefined>({
    source: this.allBids,
    // Looks the selected id up in the new list, so the selection keeps its place but gets fresh
    // data. If it is gone, or nothing was selected, the first bid that can still be answered is
    // taken, or none. For bids 7 (closed), 8 and 9 (both open), the first load selects 8; if the
    // owner then picks 9, the next load keeps 9.
    computation: (bids, previous) =>
      bids?.find(({ id }) => id === previous?.value?.id) ?? bids?.find((bid) => !this.checkState(bid)),
  });
  /** Accepted bids, each of which settles through its own orders. */
  protected readonly acceptedBids = computed(() =>
    (this.allBids() ?? []).filter(({ internalOrderForOwnerId }) => !!internalOrderForOwnerId),
  );
  /**
   * The second argument tells `turnOf` which side the company is on. It is worked out per bid, so
   * the same rules serve bidder and owner.
   */
  protected readonly turn = computed(() => {
    const bid = this.selectedBid();
    return bid ? turnOf(bid, isBidder(bid, this.companyId()), this.order()) : noTurn;
  });
  protected readonly end = computed(() => tradeEnd(this.order()));
  protected readonly endText = endText;
  protected readonly hasPayment = computed(() => this.canSeeOrders && isSoldByOwnBid(this.selectedOrder()));
  /** The owner can reject an open bid, whoever has the turn. */
  protected readonly canReject = computed(() => !!this.selectedBid() && !this.checkState(this.selectedBid()!));

  /**
   * Takes the signals themselves and not their values, so the terms can follow both the trade and
   * the selected bid.
   */
  protected readonly terms = bidTerms(
    this.order,
    this.selectedBid,
    MarketplaceMessages.INVALID_CREATOR_NEGOTIATE.trim(),
  );
  /** Whether the counter-offer is shown in place of the bids. */
  protected readonly showContent = signal(false);
  protected readonly paymentObstacle = companyPaymentObstacle('byTrade', 'Trades');
  private readonly missingWallet = viewChild(MissingWalletComponent);
  /** Whether the company may not trade or has no wallet for the currency it gets, or its balance is still loading. */
  protected readonly isDisabled = computed(
    () => !!this.paymentObstacle() || !!this.missingWallet()?.isMissing() || this.spendableBalance.isLoading(),
  );

  /** Set if others have taken so much of the trade that the bid can't be accepted any more, only changed. */
  protected readonly saleObstacle = computed(() =>
    this.turn().canAccept ? saleObstacle(this.order(), this.selectedBid()!.amountTo) : undefined,
  );

  /**
   * Belongs to the wallet of the currency the company gets, and feeds only the last two rows of
   * the details. It plays no part in whether a bid can be paid.
   */
  private readonly balance = signal<WalletBalance | undefined>(undefined);
  /**
   * Exists only to change the resource's `params`. The loader isn't reactive, so the signals read
   * in `readSpendableBalance` don't start a new load; raising this number does.
   */
  private readonly movementCount = signal(0);
  /** What the paying wallet has for this trade: its available balance, and what is locked for the trade. */
  private readonly spendableBalance = resource({
    params: () => ({ movements: this.movementCount() }),
    loader: () => this.readSpendableBalance(),
  });
  /**
   * `hasValue` comes first, so a balance that is loading or has failed counts as not covered. If
   * `withFee` gives 101 and the spendable balance is 100, the bid isn't covered; at exactly 101 it
   * is. Without a selected bid the amount is taken as 0.
   */
  protected readonly isCovered = computed(
    () =>
      this.spendableBalance.hasValue() &&
      this.spendableBalance.value() >= withFee(this.order(), this.selectedBid()?.amountTo ?? 0),
  );
  /**
   * Until the bids have loaded, those delivered with the trade are used. An empty loaded list
   * doesn't fall back, because `??` replaces only null and undefined.
   */
  private readonly offers = computed(() => [...(this.allBids() ?? this.order().offersDestined ?? [])]);
  private readonly isToBePaid = computed(() => this.offers().some((bid) => isBidPaymentDue(bid, false)));
  protected readonly orderStatus = computed(() =>
    orderStatus({
      offersDestined: this.offers(),
      isToBePaid: this.isToBePaid() || this.selectedOrder().offersSourced?.some((bid) => isBidPaymentDue(bid, true)),
    }),
  );
  protected readonly archive = tradeArchive();
  /**
   * Narrows what the shared archive rule allows: a partially accepted bid or an outstanding
   * payment on one of the bids blocks archiving, even if the trade itself would permit it.
   */
  protected readonly canArchive = computed(() => {
    const isPartial = this.offers().some(({ state }) => state === 'partially_accepted');
    return this.archive.canArchive(this.order()) && !isPartial && !this.isToBePaid();
  });
  /**
   * Puts the latest bids into the order before asking for the listed terms, so the amounts follow
   * the loaded bids and not the older ones inside the trade. The company is the seller here:
   * `currencyFrom` is what it sells, `currencyTo` what it gets.
   */
  protected readonly rows = computed(() => {
    const order = this.order();
    const [sold, bought] = [order.currencyFrom.currencyName, order.currencyTo.currencyName];
    const { from, to, rate } = listedTerms({ ...order, offersDestined: this.offers() });
    // A balance that hasn't loaded yet mustn't look like an empty wallet.
    const balance = this.balance();
    return [
      { key: 'Reference', value: order.reference },
      { key: 'You sell', value: amountText(from, sold) },
      { key: this.end() === 'sold' ? 'You get' : 'You want', value: amountText(to, bought) },
      { key: 'Rate', value: rateText(rate, order) },
      ...timeRows(order),
      {
        key: `Available in your ${bought} wallet`,
        value: balance ? amountText(balance.availableBalance, bought) : '-',
      },
      { key: 'Including what is locked', value: balance ? amountText(balance.totalBalance, bought) : '-' },
    ];
  });

  constructor() {
    // Changes to offers on other trades are ignored. The order is replaced before the bids are
    // requested, so the end of the trade and the amounts are already current while the new list is
    // on its way; if the event carries no order, only the bids are refreshed.
    onOfferChange(({ destinationOrderId, destinationOrder }) => {
      if (!isSameId(destinationOrderId, this.order().id)) return;
      if (destinationOrder) this.order.set(destinationOrder);
      void this.bids.load();
    });
    onMoneyMoved(() => {
      void this.bids.load();
      void this.readBalance();
      // Unlike `reload`, this replaces a response that is still on its way.
      this.movementCount.update((count) => count + 1);
    });
  }

  /**
   * The first loads wait for this hook because both read the required input, which throws when
   * read in the constructor.
   */
  ngOnInit(): void {
    void this.bids.load();
    void this.readBalance();
  }

  /**
   * True means that the bid can no longer be answered, either because it isn't open itself or
   * because the whole trade has ended. Callers negate it to find answerable bids.
   */
  protected checkState(bid: MarketplaceOffer): boolean {
    return !isOpenBid(bid) || !!this.end();
  }

  /**
   * The radio value is the bid's id. Terms typed for the previous bid are dropped, so they can't
   * be sent as a counter-offer to this one.
   */
  protected radioBtn({ value }: { value: number }): void {
    this.selectedBid.set(this.allBids()?.find(({ id }) => id === value));
    this.terms.reset();
  }

  protected onNegotiateClick(): void {
    this.showContent.set(true);
  }

  /** Goes back to the bids and discards the typed terms. */
  protected showRadioBtn(): void {
    this.terms.reset();
    this.showContent.set(false);
  }

  /**
   * Serves both answers, depending on whether the counter-offer form is showing: a counter-offer
   * uses the typed terms, an acceptance the bid's own. It needs a selected bid. The notice about
   * missing funds is added only to an acceptance that isn't covered, and it is told whether the
   * balance is known at all, so that a failed read can be worded differently from a real
   * shortfall.
   */
  protected showConfirmModal(): void {
    const [isCounterOffer, bid] = [this.showContent(), this.selectedBid()!];
    const terms = isCounterOffer ? this.terms.current() : bid;
    const amount = amountText(withFee(this.order(), bid.amountTo ?? 0), this.order().currencyFrom.currencyName);
    const question = `Are you sure you want to ${isCounterOffer ? 'renegotiate' : 'accept'} this bid?`;
    const payment =
      isCounterOffer || this.isCovered() ? '' : ` ${shortfallNotice(amount, this.spendableBalance.hasValue())}`;
    // The action uses the bid, the terms and the kind of answer captured above. If a reload
    // changes the selection while the question is open, what gets sent is still what the text
    // described.
    this.confirmation.confirm({
      fromComponent: 'my-order-details-bid-accept-negotiate',
      content: `${question}${payment} ${dealText(this.order(), terms, false)}`,
      action: () => (isCounterOffer ? this.counter(bid, terms) : this.accept(bid)),
    });
  }

  protected showRejectModal(): void {
    const bid = this.selectedBid()!;
    // The owner may have asked for these terms in a counter-offer.
    const terms = `${amountText(bid.amount, this.order().currencyTo.currencyName)}, at a rate of ${rateFigure(bid.rate)}`;
    // The panel closes only when the rejection has succeeded; otherwise the bid stays in view.
    this.confirmation.confirm({
      fromComponent: 'my-order-details-bid-reject',
      content: `Are you sure you want to reject this bid? It is for ${terms}.`,
      action: async () => (await this.actions.reject(bid)) && this.close(),
    });
  }

  protected showArchiveModal(): void {
    // The second callback refreshes the panel with the trade's current state and leaves it open,
    // while the third reports the change and closes it.
    this.archive.confirm(
      this.order(),
      (current) => this.updateTrade(current),
      () => this.closeAfterChange(),
    );
  }

  /** Part of the trade was sold in the meantime, or a colleague was faster. */
  private updateTrade(current: Order | undefined): void {
    // Without a returned trade the old one stays, but the bids are still read again.
    if (current) this.order.set(current);
    void this.bids.load();
    // Emitting from an output of a destroyed component throws, and the panel may have been closed
    // while the request was running.
    if (!this.destroyRef.destroyed) this.changeOrderEvent.emit(true);
  }

  /** If the wallet hasn't covered everything, the panel stays open to pay the rest. */
  private async accept(bid: MarketplaceOffer): Promise<void> {
    // A falsy result means the acceptance didn't go through; the panel then stays as it is and the
    // parent isn't told of a change.
    const accepted = await this.actions.acceptOrDecline(bid, true);
    if (!accepted) return;
    if (isBidPaymentDue(accepted, false)) this.changeOrderEvent.emit(true);
    else this.closeAfterChange();
  }

  private async counter(bid: MarketplaceOffer, terms: Terms): Promise<void> {
    // A counter-offer closes the panel without emitting `changeOrderEvent`, unlike an acceptance
    // or archiving.
    if (await this.actions.revise(this.order(), bid, terms)) this.close();
  }

  private closeAfterChange(): void {
    // Emits before closing, because closing can destroy the component and its output can't emit
    // after that.
    this.changeOrderEvent.emit(true);
    this.close();
  }

  private close(): void {
    this.panels.closeAll();
  }

  /**
   * Finds the wallet first, then its balance. Without a wallet the signal isn't touched, so the
   * rows show "-" and not zero. After a failure an earlier balance remains visible and a message
   * appears.
   */
  private async readBalance(): Promise<void> {
    try {
      const wallet = await this.wallets.getWalletDetailsWithBalance(this.order().currencyTo.id);
      if (wallet) this.balance.set(await this.wallets.getWalletBalance(wallet));
    } catch {
      this.toaster.error(GENERIC_ERROR);
    }
  }

  /**
   * Money already locked under this trade's reference counts as available for it: 40 available and
   * 25 locked give 65. Without a wallet the answer is 0, a known balance that covers no positive
   * amount. Errors aren't caught here, so they put the resource in its error state, and
   * `isCovered` is then false.
   */
  private async readSpendableBalance(): Promise<number> {
    const { currencyFrom, reference } = this.order();
    const wallet = await this.wallets.getWalletDetailsWithBalance(currencyFrom.id);
    if (!wallet) return 0;
    // The two reads don't depend on each other, so they run side by side. If either fails, the
    // whole result fails, and no partial sum is used.
    const [{ availableBalance }, { lockedBalance }] = await Promise.all([
      this.wallets.getWalletBalance(wallet),
      this.wallets.getLockedBalanceByReference(reference),
    ]);
    return add(availableBalance, lockedBalance?.amount);
  }
}
