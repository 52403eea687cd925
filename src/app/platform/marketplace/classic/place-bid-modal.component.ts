/*
 * Lets a client bid on an order, or take it exactly as posted when its terms were left alone.
 * `onSubmit` tells the two apart: edited terms go straight to `place`, posted ones need a
 * confirmation first. `place` sends the bid, then either reports success to the parent or puts a
 * changed order into the `order` model, from which the terms, the chart and the balance follow.
 * Chart and balance load separately, and a failure of either leaves the form usable.
 */
import { Component, OnInit, computed, inject, model, output, signal, viewChild } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { readAmount } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getUserProfileData } from '@app/core/session/session.selector';
import { type CurrencyTrend, UserCurrencyTrendsService } from '@app/domain/currencies/currency.trends.service';
import { bidActions } from '@app/domain/marketplace/bid.actions';
import { BidTermsComponent } from '@app/domain/marketplace/bid-terms.component';
import { type Terms, bidTerms, dealText, postedTerms } from '@app/domain/marketplace/bid.terms';
import { ExchangeLaterModalService } from '@app/domain/marketplace/exchange.later.modal.service';
import type { Order } from '@app/domain/orders/order';
import { companyPaymentObstacle } from '@app/domain/payments/company.switches';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { WhatHappensNextComponent } from '@app/platform/marketplace/v4/what-happens-next.component';
import { CurrencyChartComponent } from './currency-chart.component';

/** The form for a new bid, with a chart of the pair's rate. */
@Component({
  selector: 'app-place-bid-modal',
  imports: [
    BrioBannerComponent,
    BidTermsComponent,
    BrioButtonComponent,
    CurrencyChartComponent,
    MissingWalletComponent,
    WhatHappensNextComponent,
  ],
  host: { class: 'flex flex-col gap-5' },
  template: `
    @if (canBid) {
      <app-bid-terms [mustDiffer]="false" [order]="order()" [terms]="terms" />
      @if (paymentObstacle(); as text) {
        <br-banner kind="warning" [text]="text" />
      }
      <app-missing-wallet [currency]="order().currencyFrom" />
      <br-button
        label="Place bid"
        [busy]="actions.busy()"
        [disabled]="!terms.isBidAmountValid() || isDisabled()"
        (onClick)="onSubmit()"
      />
      <v-what-happens-next currentPage="orderDetails" [isCovered]="isCovered()" />
    } @else {
      <p class="text-ink-soft">You can view the marketplace, but not bid. Ask whoever manages your team.</p>
    }
    @if (trend(); as trend) {
      <app-currency-chart
        [points]="trend.data"
        [lastDate]="trend.updatedAt"
        [label]="order().currencyFrom.currencyName + ' in ' + order().currencyTo.currencyName"
      />
    }
  `,
})
export class PlaceBidModalComponent implements OnInit {
  /** Replaced by the current order if that has changed by the time the client bids. */
  readonly order = model.required<Order>();
  readonly emitBidPlacedEvent = output<boolean>();
  /** Asks the surrounding panel to close. */
  readonly onBidPlaced = output<void>();

  private readonly trends = inject(UserCurrencyTrendsService);
  private readonly toaster = inject(ToasterService);
  private readonly wallets = inject(WalletService);
  private readonly panels = inject(ExchangeLaterModalService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly user = inject(Store).selectSignal(getUserProfileData);
  /**
   * Read once on creation. Without it the template leaves out the whole form and shows just the
   * chart.
   */
  protected readonly canBid = inject(AppDataService).checkIfPermissionExist(CorePermission.writeMarketPlaceMenu);
  readonly actions = bidActions();

  /**
   * Checked after waiting for the server, so that a late reply doesn't change or close anything
   * once the client has gone elsewhere.
   */
  private readonly hasLeftPage = watchPageLeave();
  /**
   * Receives the signal, not its value: a required model can't be read yet while fields are
   * initialised, and the order may be replaced later.
   */
  protected readonly terms = bidTerms(this.order);
  protected readonly paymentObstacle = companyPaymentObstacle('byTrade', 'Trades');
  /**
   * Undefined until the form is rendered, which `isDisabled` treats as no missing wallet.
   */
  private readonly missingWallet = viewChild(MissingWalletComponent);
  /** Whether the company may not trade, or has no wallet for the currency it gets. */
  protected readonly isDisabled = computed(() => !!this.paymentObstacle() || !!this.missingWallet()?.isMissing());
  /** The available balance of the wallet that pays. */
  private readonly availableBalance = signal(0);
  /**
   * An empty amount counts as 0 and so as covered. With 1,000 available, a bid of 12,000 isn't.
   * Until the balance has loaded it is 0, so a positive amount starts out as not covered.
   */
  protected readonly isCovered = computed(() => this.availableBalance() >= (this.terms.current().amount || 0));
  protected readonly trend = signal<CurrencyTrend | undefined>(undefined);

  constructor() {
    // Only the balance is read again, as a movement of money doesn't affect the chart.
    onMoneyMoved(() => void this.readWallet());
  }

  /**
   * The first point at which the required order can be read, which is why this isn't done in the
   * constructor.
   */
  ngOnInit(): void {
    this.loadPair();
  }

  protected async onSubmit(): Promise<void> {
    // A profile that hasn't loaded is treated like an unfinished one: nothing is sent.
    if (!this.user()?.company?.isKYBDone)
      return this.toaster.warning('Please complete your KYC and profile to use LumraFX platform');
    if (!this.terms.isBidAmountValid()) return;
    // Read once, so that the confirmation text and the request describe the same order even if the
    // model changes while the dialog is open.
    const order = this.order();
    // The comparison is with the posted terms, not with whether the client typed: 12,000 changed
    // to 11,000 and back to 12,000 still takes the trade as posted.
    if (this.terms.isFormChanged()) return this.place(order, this.terms.current(), false);
    const terms = postedTerms(order);
    // Both texts are empty unless the order was replaced while the form was open. Then the
    // question and the summary each mention it, so that the client doesn't agree to terms from
    // memory.
    const [asItIsNow, changeNotice] = this.terms.haveTermsChanged()
      ? [' as it is now', 'It has changed since you opened it. ']
      : ['', ''];
    this.confirmation.confirm({
      text: `take this trade${asItIsNow}`,
      summary: changeNotice + dealText(order, terms, true),
      confirmLabel: 'Take the trade',
      // Uses the order and terms captured above, so that exactly what was confirmed is sent.
      callback: () => this.place(order, terms, true),
    });
  }

  private async place(order: Order, terms: Terms, shouldAcceptDirectly: boolean): Promise<void> {
    // Passed to the request to receive a changed order. The model has to be set before `loadPair`,
    // which reads the currencies from it.
    const show = (current?: Order) => {
      if (!current || this.hasLeftPage()) return;
      this.order.set(current);
      this.loadPair();
    };
    // Without an offer in return the form stays open with its terms, ready for another attempt.
    const offer = await this.actions.place(order, terms, shouldAcceptDirectly, show);
    if (!offer || this.hasLeftPage()) return;
    // The parent hears about the bid before it is asked to close, while it can still pass the
    // event on.
    this.emitBidPlacedEvent.emit(true);
    this.onBidPlaced.emit();
    // Only a trade taken as posted leads on to its bid. If the offer comes without its order, the
    // model supplies it, as that may be newer than the `order` argument.
    if (shouldAcceptDirectly) this.panels.viewBids(offer, offer.destinationOrder ?? this.order());
  }

  /** Loads what depends on the trade's currencies, which its owner can change. */
  private loadPair(): void {
    // Removes the old pair's chart at once. Otherwise it would appear under the new currency names
    // while loading, or for good if loading fails.
    this.trend.set(undefined);
    void this.loadCurrencyTrend();
    void this.readWallet();
  }

  /** A balance that doesn't load counts as 0: the client may still have to send the money. */
  private async readWallet(): Promise<void> {
    // A bidder pays in the currency the order buys: for an order that sells GBP for EUR, this
    // reads the EUR wallet.
    const wallet = await this.wallets.getWalletDetailsWithBalance(this.order().currencyTo.id).catch(() => undefined);
    const balance = wallet && (await this.wallets.getWalletBalance(wallet).catch(() => undefined));
    this.availableBalance.set(readAmount(balance?.availableBalance) || 0);
  }

  private async loadCurrencyTrend(): Promise<void> {
    const { currencyFrom, currencyTo } = this.order();
    // A failed request, or one that completes without a value, gives undefined, which hides the
    // chart.
    const response = await firstValueFrom(this.trends.detail(currencyFrom.id, currencyTo.id)).catch(() => undefined);
    this.trend.set(response?.trend);
  }
}
