/*
 * Shows one trade and lets another business accept it as posted or bid on changed terms. The input
 * is copied into `current`, which is replaced whenever newer data arrives, and status, permissions
 * and rows are computed from it. Both ways of bidding run through the same path: choose terms,
 * check amount, funds and profile, ask for confirmation, then place the bid. Owners get their
 * settling bids and archiving instead. `MarketplaceOrdersUtils` holds the wallet side and is kept
 * in step by two effects.
 */
import {
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioArrivalDirective } from '@brio/arrival.directive';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { amountText } from '@app/core/format/amount';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getUserProfileData } from '@app/core/session/session.selector';
import { bidActions } from '@app/domain/marketplace/bid.actions';
import { BidTermsComponent } from '@app/domain/marketplace/bid-terms.component';
import { type Terms, bidTerms, dealText, postedTerms } from '@app/domain/marketplace/bid.terms';
import { type TradeBadge, orderStatus } from '@app/domain/marketplace/marketplace.order';
import { MarketplaceStatusDirective } from '@app/domain/history/marketplace.status.directive';
import { rateText } from '@app/domain/currencies/rate.text';
import { OfferLineComponent } from '@app/domain/marketplace/offer-line.component';
import { companyPaymentObstacle } from '@app/domain/payments/company.switches';
import { OfferSettlementComponent } from '@app/domain/offers/offer-settlement.component';
import { timeRows } from '@app/domain/marketplace/time.left';
import {
  OrderOfferState,
  endLabel,
  tradeEnd,
  isTradePaymentDue,
  isOpenTrade,
  isBidPaymentDue,
  settlingBids,
} from '@app/domain/marketplace/turn.rules';
import type { Order } from '@app/domain/orders/order';
import { fxAmount, listedTerms } from '@app/domain/orders/order.amounts';
import { isPaymentReported } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { tradeArchive } from '@app/platform/marketplace/trade.archive';
import { MarketplaceConfirmation } from './confirm-modal.component';
import { MarketplaceOrdersUtils, shortfallNotice } from './marketplace-orders.utils';
import { TradePanels } from './trade.panels';
import { WalletBalanceSectionComponent } from './wallet-balance-section.component';
import { WhatHappensNextComponent } from './what-happens-next.component';

/** A trade on the marketplace. Another business's trade can be accepted as posted, or bid on. */
@Component({
  selector: 'v-order-details',
  imports: [
    BrioBannerComponent,
    BidTermsComponent,
    BrioArrivalDirective,
    BrioButtonComponent,
    BrioPanelComponent,
    DetailRowsComponent,
    MarketplaceStatusDirective,
    MissingWalletComponent,
    OfferLineComponent,
    OfferSettlementComponent,
    WalletBalanceSectionComponent,
    WhatHappensNextComponent,
  ],
  templateUrl: './order-details.component.html',
})
export class OrderDetailsComponent {
  readonly order = input.required<Order>();
  /** The time left, as shown in the list of open trades. */
  readonly expiredIn = input<string | number>();
  /**
   * The value `marketplace-history` makes the rows show the trade as posted and not what is left
   * of it.
   */
  readonly fromComponent = input<string>();
  /** Emitted after each attempt to place a bid, whether it succeeded or not. */
  readonly loadOrdersEvent = output<boolean>();

  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly confirmation = inject(MarketplaceConfirmation);
  private readonly tradePanels = inject(TradePanels);
  private readonly orders = inject(OrderService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly user = inject(Store).selectSignal(getUserProfileData);
  protected readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeMarketPlaceMenu);
  protected readonly actions = bidActions();
  /**
   * Created with `new` and not injected, so each open panel has its own offer amount and wallet
   * state.
   */
  protected readonly marketplaceOrdersUtils = new MarketplaceOrdersUtils('orderDetails');

  /** The trade with its latest bids. */
  protected readonly current = linkedSignal(() => this.order());
  /** The currency that a bid is paid in. */
  private readonly currencyToId = computed(() => this.current().currencyToId ?? this.current().currencyTo.id);
  protected readonly terms = bidTerms(this.current);
  protected readonly showContent = signal(false);
  /** Whether the company may not trade or has no wallet for the currency it gets, or its balance is still loading. */
  protected readonly isDisabled = computed(
    () =>
      !!this.paymentObstacle() || !!this.missingWallet()?.isMissing() || this.marketplaceOrdersUtils.isBalanceLoading(),
  );
  protected readonly paymentObstacle = companyPaymentObstacle('byTrade', 'Trades');
  private readonly missingWallet = viewChild(MissingWalletComponent);
  /**
   * The end of a trade is shown only when no payment is due from it. With a payment outstanding,
   * the badge comes from `orderStatus` even though the trade has ended, so the open task isn't
   * hidden.
   */
  protected readonly orderStatus = computed((): TradeBadge => {
    const { offersDestined } = this.current();
    const [end, isToBePaid] = [tradeEnd(this.current()), isTradePaymentDue(this.current(), this.user()?.company?.id)];
    return end && !isToBePaid
      ? { class: 'default', message: endLabel(end) }
      : orderStatus({ offersDestined, isToBePaid });
  });
  /**
   * Without a time left, the button reads "Close".
   */
  protected readonly cancelButtonLabel = computed(() => (this.expiredIn() ? 'Cancel' : 'Close'));
  /**
   * Compares companies and not users, so a colleague's trade counts as own and can't be bid on.
   */
  protected readonly isOwn = computed(() => isSameId(this.current().userRecord?.companyId, this.user()?.company?.id));
  /** The company's own trades and those that aren't open can't be bid on. */
  protected readonly canBid = computed(() => this.canWrite && !this.isOwn() && isOpenTrade(this.current()));

  /**
   * Compares user ids, unlike `isOwn`. If user 5 posted the trade and its bids have recipients 5
   * and 8, user 5 sees only the one with 8; for anyone else the bids aren't filtered. Until the
   * user is known, the list is empty.
   */
  protected readonly offers = computed(() => {
    const [{ offersDestined = [], userRecordId }, user] = [this.current(), this.user()];
    if (!user) return [];
    return isSameId(userRecordId, user.id)
      ? offersDestined.filter(({ recipientUserRecordId }) => !isSameId(recipientUserRecordId, user.id))
      : offersDestined;
  });

  protected readonly archive = tradeArchive();
  protected readonly hasOpenBids = computed(
    () =>
      isOpenTrade(this.current()) &&
      !!this.current().offersDestined?.some(({ state }) => state === OrderOfferState.OFFERED),
  );

  /** The accepted bids through which one of the company's own trades settles: those on it, and those it has made on others. */
  protected readonly settlingOffers = computed(() => (this.isOwn() ? settlingBids(this.current()) : []));

  /** Whether this is the paid order for one bid, whose settlement shows the same figures. */
  protected readonly isSettledPart = computed(
    () => !!this.current().isInternal && isPaymentReported(this.current()) && !!this.settlingOffers().length,
  );

  /**
   * Picks one of three sets of amounts: agreed terms for an own sold trade, posted terms for other
   * past trades, and otherwise the remainder. With an `amountTo` of 1000 and 400 still pending, an
   * open trade shows 400, but the same trade opened from the history shows 1000. Past trades also
   * get the posting date in place of the time left.
   */
  protected readonly rows = computed(() => {
    const order = this.current();
    const { rate, createdAt, pendingExchangeLaterAmountFrom, pendingExchangeLaterAmountTo } = order;
    const isSold = tradeEnd(order) === 'sold';
    const isAgreed = isSold && this.isOwn();
    const isPast = isSold || this.fromComponent() === 'marketplace-history';
    // Owners see sold trades on the agreed terms. Other past trades are shown as posted, not by what is left of them.
    const posted = { from: fxAmount(order), to: order.amountTo, rate };
    const remaining = { from: pendingExchangeLaterAmountFrom, to: pendingExchangeLaterAmountTo, rate };
    const terms = isAgreed ? listedTerms(order) : isPast ? posted : remaining;
    const who = this.isOwn() ? 'You' : 'They';
    return [
      { key: 'Reference', value: order.reference },
      { key: `${who} sell`, value: amountText(terms.from, order.currencyFrom.currencyName) },
      { key: isAgreed ? 'You get' : `${who} want`, value: amountText(terms.to, order.currencyTo.currencyName) },
      { key: 'Rate', value: rateText(terms.rate, order) },
      ...(isPast ? [{ key: 'Posted', value: new FormatTimePipe().transform(createdAt, 'day') }] : timeRows(order)),
    ];
  });

  constructor() {
    // An amount that is missing or not a number becomes 0, so the wallet check works with a number
    // even while the field is empty.
    effect(() => this.marketplaceOrdersUtils.setOfferAmount(this.terms.current().amount || 0));
    // The owner may change the currency while the trade is open here.
    effect(() => {
      // Depends on the computed id and not on the trade, so new bids in the same currency don't
      // make the wallet load again.
      const currencyToId = this.currencyToId();
      if (!this.canBid()) return;
      // Signals read inside these two calls mustn't become dependencies, or a change in the wallet
      // state could run the effect again.
      untracked(() => {
        void this.marketplaceOrdersUtils.setCurrencyTo(currencyToId, { isSwappable: false });
        this.marketplaceOrdersUtils.readWallet(currencyToId);
      });
    });
    onMoneyMoved(() => void this.readBids());
  }

  /** Asks for confirmation to accept the trade as posted, or to offer the changed terms. */
  protected showConfirmModal(): void {
    // Trade, terms and kind of offer are fixed before the question appears, and the action submits
    // exactly those. A refresh of `current` while the dialog is open therefore can't change what
    // the user agreed to.
    const order = this.current();
    const isChanged = this.terms.isFormChanged();
    const terms = isChanged ? this.terms.current() : postedTerms(order);
    // Only an acceptance as posted speaks of payment: with enough funds it announces the transfer,
    // otherwise it shows the shortfall, worded according to whether the balance is known. Changed
    // terms are just an offer, so they get the neutral question.
    const question = isChanged
      ? 'Are you sure you want to continue with the negotiation?'
      : this.marketplaceOrdersUtils.covers(terms.amount)
        ? 'Your funds will be transferred and the balance will be topped up immediately.'
        : shortfallNotice(
            amountText(terms.amount, order.currencyTo.currencyName),
            this.marketplaceOrdersUtils.isBalanceKnown(),
          );
    // `!isChanged` reaches `onSubmit` as `isAsPosted`, which is how `place` learns that the trade
    // is accepted and not negotiated.
    this.confirm(`${question} ${dealText(order, terms, true)}`, () => this.onSubmit(order, terms, !isChanged));
  }

  /** Shows or hides the form for new terms. Once the terms have changed, offers them. */
  protected onNegotiateClick(): void {
    if (this.terms.isFormChanged()) this.showConfirmModal();
    else this.showContent.update((isShown) => !isShown);
  }

  protected keepPostedTerms(): void {
    this.terms.reset();
    this.showContent.set(false);
  }

  protected confirmArchiving(): void {
    // The second callback may come without a trade; the one on screen is then kept.
    this.archive.confirm(
      this.current(),
      (current) => current && this.current.set(current),
      () => this.close(),
    );
  }

  protected answerBids(): void {
    // Closing has to come first, because `closeAll` would also close the panel opened on the next
    // line.
    this.close();
    this.tradePanels.openOwn(this.current());
  }

  protected close(): void {
    this.panels.closeAll();
  }

  /**
   * A failed request is swallowed and leaves the shown trade as it is. The id is compared again
   * after the wait, because the input may have moved on to another trade, whose data a late
   * response mustn't overwrite.
   */
  private async readBids(): Promise<void> {
    const { id } = this.current();
    const response = await firstValueFrom(this.orders.getOrderByID(id)).catch(() => undefined);
    if (response?.order && id === this.current().id) this.current.set(response.order);
  }

  /**
   * The checks run in this order and the first that fails shows its message, so the dialog opens
   * only when all three pass. A user who hasn't loaded yet fails the last one.
   */
  private confirm(content: string, action: () => Promise<void>): void {
    if (!this.terms.isBidAmountValid()) return this.toaster.warning(this.terms.problem());
    if (!this.marketplaceOrdersUtils.isSufficient()) return this.toaster.error('Insufficient wallet balance');
    if (!this.user()?.company?.isKYBDone)
      return this.toaster.warning('Please complete your KYC and profile to use LumraFX platform');
    this.confirmation.confirm({ fromComponent: 'order-details', content, action });
  }

  private async onSubmit(order: Order, terms: Terms, isAsPosted: boolean): Promise<void> {
    // The callback puts a newer state of the trade on screen if `place` supplies one, so the user
    // can decide again on current figures.
    const placed = await this.actions.place(
      order,
      terms,
      isAsPosted,
      (current) => current && this.current.set(current),
    );
    // If the panel was closed during the request, emitting would throw, and `close` could take
    // away another panel opened since.
    if (this.destroyRef.destroyed) return;
    // Emitted before the result is checked, so the parent also hears of a failed attempt; in that
    // case the panel stays open.
    this.loadOrdersEvent.emit(true);
    if (!placed) return;
    this.close();
    // Whatever the wallet hasn't covered is paid there.
    if (isBidPaymentDue(placed, true)) this.tradePanels.openBid(placed);
  }
}
