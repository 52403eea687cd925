/*
 * Shows one bid and lets the user accept it, reject it or offer new terms, each after a
 * confirmation. The `bid` signal is the centre: the trade, the terms, the turn and the amount due
 * derive from it, and it's replaced by answers to the user's actions and by changes reported from
 * elsewhere. `MarketplaceOrdersUtils` supplies the balance and the locked share, while this
 * component feeds it the offered amount and what is already locked for the bid. Answering stays
 * disabled until the costs, the balance and that locked amount have been read.
 */
import {
  Component,
  OnInit,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioArrivalDirective } from '@brio/arrival.directive';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { amountText, readAmount } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { RowsPage } from '@app/core/lists/rows.page';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getUserProfileData } from '@app/core/session/session.selector';
import { bidActions, bidSourceTrade, onOfferChange } from '@app/domain/marketplace/bid.actions';
import { companyPaymentObstacle } from '@app/domain/payments/company.switches';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { BidTermsComponent } from '@app/domain/marketplace/bid-terms.component';
import { type Terms, bidTerms, withFee } from '@app/domain/marketplace/bid.terms';
import { MarketplaceMessages } from '@app/domain/marketplace/marketplace.messages';
import { ownOfferStatus } from '@app/domain/marketplace/marketplace.order';
import { offerDetails } from '@app/domain/marketplace/offer.details';
import { OfferLineComponent } from '@app/domain/marketplace/offer-line.component';
import { OfferMessagesComponent } from '@app/domain/marketplace/offer-messages.component';
import { OfferSettlementComponent } from '@app/domain/offers/offer-settlement.component';
import { timeRows } from '@app/domain/marketplace/time.left';
import { isBidder, saleObstacle, turnOf } from '@app/domain/marketplace/turn.rules';
import type { MarketplaceOffer, OfferMessage } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { MarketplaceConfirmation } from './confirm-modal.component';
import { MarketplaceOrdersUtils, shortfallNotice } from './marketplace-orders.utils';
import { WalletBalanceSectionComponent } from './wallet-balance-section.component';
import { WhatHappensNextComponent } from './what-happens-next.component';

/** One of the company's own bids: its terms, whose turn it is, and how it settles once accepted. */
@Component({
  selector: 'v-my-bids-details',
  imports: [
    BrioBannerComponent,
    BidTermsComponent,
    BrioArrivalDirective,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioStateComponent,
    DetailRowsComponent,
    MissingWalletComponent,
    OfferLineComponent,
    OfferMessagesComponent,
    OfferSettlementComponent,
    WalletBalanceSectionComponent,
    WhatHappensNextComponent,
  ],
  templateUrl: './my-bids-details.component.html',
})
export class MyBidsDetailsComponent implements OnInit {
  readonly offer = input.required<MarketplaceOffer>();
  readonly selectedOrder = input.required<Order>();
  /** Whether the bid was already accepted when it was opened; its terms are then final. */
  readonly isAccepted = input(false);
  readonly emitBidUpdateEvent = output<boolean>();

  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly wallets = inject(WalletService);
  private readonly orders = inject(OrderService);
  private readonly confirmation = inject(MarketplaceConfirmation);
  protected readonly user = inject(Store).selectSignal(getUserProfileData);
  protected readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeMarketPlaceMenu);
  protected readonly actions = bidActions();
  protected readonly marketplaceOrdersUtils = new MarketplaceOrdersUtils('myBidDetails');

  /** The bid's current state, whichever side has changed it. */
  protected readonly bid = linkedSignal(() => this.offer());
  /**
   * The trade that comes with the bid takes precedence, so an updated bid also updates the trade.
   * `selectedOrder` fills in when the bid carries none.
   */
  protected readonly order = computed(() => this.bid().destinationOrder ?? this.selectedOrder());
  /**
   * Takes the signals themselves, so `order` and `bid` have to be declared above this field.
   */
  protected readonly terms = bidTerms(this.order, this.bid, MarketplaceMessages.INVALID_BIDDER_NEGOTIATE);
  protected readonly showContent = signal(false);
  protected readonly paymentObstacle = companyPaymentObstacle('byTrade', 'Trades');
  private readonly missingWallet = viewChild(MissingWalletComponent);
  /**
   * Turns true after the first attempt to read the locked amount, even a failed one, and stays
   * true during later reads.
   */
  private readonly isLockRead = signal(false);
  /** Whether the company may not trade or has no wallet for the currency it gets, or costs and balance are still loading. */
  protected readonly isDisabled = computed(
    () =>
      !!this.paymentObstacle() ||
      !!this.missingWallet()?.isMissing() ||
      this.sourceTrade.loading() ||
      this.marketplaceOrdersUtils.isBalanceLoading() ||
      !this.isLockRead(),
  );
  protected readonly amountText = amountText;
  protected readonly orderStatus = computed(() => ownOfferStatus(this.bid(), this.user()?.company?.id, this.order()));
  /**
   * `isBidder` is declared further down, which works because a computed signal doesn't run until
   * it's first read.
   */
  protected readonly turn = computed(() => turnOf(this.bid(), this.isBidder(), this.order()));
  protected readonly canAnswer = computed(
    () => this.canWrite && !this.isAccepted() && (this.turn().canAccept || this.turn().canNegotiate),
  );

  /** Set if others have taken so much of the trade that the bid can't be accepted any more, only changed. */
  protected readonly saleObstacle = computed(() =>
    this.turn().canAccept ? saleObstacle(this.order(), this.bid().amountTo) : undefined,
  );

  private readonly isBidder = computed(() => isBidder(this.bid(), this.user()?.company?.id));
  /**
   * The source trade is looked up just for the bidding side; for the other side the callback gives
   * `undefined`.
   */
  private readonly sourceTrade = bidSourceTrade(() => (this.isBidder() ? this.bid() : undefined));
  /** What the bid takes from the wallet, including any fee. */
  protected readonly amountDue = computed(() => withFee(this.sourceTrade.order(), this.bid().amount));
  /**
   * The resolved trade is put into the bid, so the details also work for a bid that came without
   * one.
   */
  protected readonly rows = computed(() => [
    { key: 'Reference', value: this.bid().reference ?? '' },
    ...offerDetails({ ...this.bid(), destinationOrder: this.order() }, this.isBidder()),
    ...timeRows(this.order()),
  ]);

  protected readonly offers = new RowsPage<MarketplaceOffer>(async () => {
    const { offers } = await this.orders.getOffersFromOrder(this.order().id);
    return { items: offers.filter((offer) => this.isListed(offer)) };
  });

  constructor() {
    // Keeps the locked share in step with the terms as they are edited. An empty amount counts as
    // 0.
    effect(() => this.marketplaceOrdersUtils.setOfferAmount(this.terms.current().amount || 0));
    // A change to another bid leaves this one alone, but the locked amount is read again in either
    // case.
    onOfferChange((offer) => {
      if (isSameId(offer.id, this.bid().id)) this.bid.set(offer);
      void this.readLockedAmount();
    });
    // Just the list is reloaded here, as `MarketplaceOrdersUtils` listens for moved money itself
    // and reloads the balance.
    onMoneyMoved(() => void this.offers.load());
  }

  ngOnInit(): void {
    // The trade's own `currencyToId` is used unless it's `undefined`; then the ID comes from the
    // currency record.
    const { currencyToId = this.order().currencyTo.id } = this.order();
    // USD is the default on the sold side. With swapping allowed, a trade that buys USD would swap
    // the pair and start reading the NGN wallet.
    void this.marketplaceOrdersUtils.setCurrencyTo(currencyToId, { isSwappable: false });
    // `setCurrencyTo` loads neither the lock rule nor the balance, so both are requested here, for
    // the currency the bid pays.
    void this.marketplaceOrdersUtils.loadLockedPercentage(currencyToId);
    void this.marketplaceOrdersUtils.getWalletDetails(currencyToId);
    void this.readLockedAmount();
    void this.offers.load();
  }

  protected readonly isSent = ({ senderUserRecordId }: OfferMessage) => isSameId(senderUserRecordId, this.user()?.id);

  /** Shows or hides the form for new terms. Once the terms have changed, offers them. */
  protected onNegotiateClick(): void {
    // With unchanged terms, the click just toggles the form. With changed ones, it goes on to the
    // checks and the confirmation.
    if (!this.terms.isFormChanged()) return this.showContent.update((isShown) => !isShown);
    if (!this.terms.isBidAmountValid()) return;
    if (!this.marketplaceOrdersUtils.isSufficient()) return this.toaster.error('Insufficient wallet balance');
    // Captured before the question is shown, so what is sent matches the summary the user
    // confirmed, even if `bid` or the form changes meanwhile.
    const [bid, terms] = [this.bid(), this.terms.current()];
    this.confirm(`Are you sure you want to continue with the negotiation? ${this.summaryOf(terms)}`, async () => {
      // Without a result, the panel stays open with the typed terms. After a success, the opener
      // is notified before the panels close.
      if (!(await this.actions.revise(this.order(), bid, terms))) return;
      this.emitBidUpdateEvent.emit(true);
      this.panels.closeAll();
    });
  }

  /** Accepts the bid's current terms, whatever was typed. */
  protected showConfirmModal(): void {
    // Takes the bid itself rather than `terms.current()`, which would include edits that were
    // never offered.
    const bid = this.bid();
    const amount = amountText(this.amountDue(), this.order().currencyTo.currencyName);
    // Money already locked for this bid counts towards it: with 200 available and 300 locked, an
    // amount due of 500 is covered, and 500.01 gets the shortfall notice. An unknown balance never
    // counts as covered.
    const question = this.marketplaceOrdersUtils.covers(this.amountDue())
      ? 'Are you sure you want to accept the bid, your funds will be transferred immediately?'
      : `Are you sure you want to accept the bid? ${shortfallNotice(amount, this.marketplaceOrdersUtils.isBalanceKnown())}`;
    this.confirm(`${question} ${this.summaryOf(bid)}`, async () => {
      const accepted = await this.actions.acceptOrDecline(bid, true);
      if (!accepted) return;
      // The panel stays open here, unlike after a negotiation, so everything derived from `bid`
      // moves on to the accepted state.
      this.bid.set(accepted);
      this.emitBidUpdateEvent.emit(true);
    });
  }

  protected showRejectModal(): void {
    const bid = this.bid();
    this.confirm(
      'Are you sure you want to reject this bid? It will end, and nothing stays locked for it.',
      async () => {
        // `false` declines, through the same call that accepts. Without a result, the bid stays as
        // it was.
        const rejected = await this.actions.acceptOrDecline(bid, false);
        if (!rejected) return;
        this.bid.set(rejected);
        this.emitBidUpdateEvent.emit(true);
      },
    );
  }

  /**
   * Hiding the form isn't enough: with edits left in it, the next click on negotiate would offer
   * them instead of opening the form.
   */
  protected keepTerms(): void {
    this.terms.reset();
    this.showContent.set(false);
  }

  private confirm(content: string, action: () => Promise<unknown>): void {
    this.confirmation.confirm({ fromComponent: 'my-bid-details', content, action });
  }

  private summaryOf(terms: Terms): string {
    return this.sourceTrade.dealText(this.order(), terms, this.isBidder());
  }

  /** Whether another bid on the same trade concerns the user. */
  private isListed({ id, userRecordId, recipientUserRecordId }: MarketplaceOffer): boolean {
    // Whoever posted the trade sees bids addressed to someone else; others see just the bids they
    // made themselves. For a poster with ID 5, a bid with recipient 8 is listed and one with
    // recipient 5 isn't. The bid on screen is left out in both cases.
    const userId = this.user()?.id;
    if (isSameId(id, this.bid().id)) return false;
    return isSameId(this.order().userRecordId, userId)
      ? !isSameId(recipientUserRecordId, userId)
      : isSameId(userRecordId, userId);
  }

  private async readLockedAmount(): Promise<void> {
    // The lock is looked up by both references joined with " + ", so trade `EL-9` and bid `EL-12`
    // give `EL-9 + EL-12`.
    const reference = `${this.order().reference} + ${this.bid().reference}`;
    const response = await this.wallets.getLockedBalanceByReference(reference).catch(() => undefined);
    // A failed request or a missing amount counts as nothing locked, so the wallet then has to
    // cover the bid from its available balance alone.
    this.marketplaceOrdersUtils.alreadyLocked.set(readAmount(response?.lockedBalance?.amount) || 0);
    // Set after a failure too, as the buttons would otherwise stay disabled for good.
    this.isLockRead.set(true);
  }
}
