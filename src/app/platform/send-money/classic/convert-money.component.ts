/*
 * Prepares an order in one `PanelConversion` and submits it, with the texts and checks around it
 * derived from that conversion's signals. `ngOnInit` switches to a custom rate, fills in the
 * initial values and opens the conversion, and the balance is read after that. Later changes of
 * currency go through `updateForPair`, which waits for a new quote and reads the balance of the
 * sold currency again. `submit` checks the rate and amounts before it sends anything, and closes
 * the panel only when the order has been accepted.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, OnInit, computed, inject, input, output, signal } from '@angular/core';
import { endOfDay } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { amountText } from '@app/core/format/amount';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { Currency } from '@app/domain/currencies/currency';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { orderPermissionCheck } from '@app/domain/order-steps/order.permission.check';
import { companyPaymentObstacle } from '@app/domain/payments/company.switches';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { ConversionAmountsComponent } from './conversion-amounts.component';
import { ConversionHelpComponent } from './conversion-help.component';
import { PanelConversion } from './panel.conversion';
import { RecommendedOrdersComponent } from './recommended-orders.component';

/** Posts a conversion at the client's own rate, for other businesses to bid on. */
@Component({
  selector: 'app-convert-money',
  imports: [
    BrioBannerComponent,
    BrioAmountInputComponent,
    BrioButtonComponent,
    BrioDateComponent,
    BrioPanelComponent,
    ConversionAmountsComponent,
    ConversionHelpComponent,
    RecommendedOrdersComponent,
  ],
  templateUrl: './convert-money.component.html',
})
export class ConvertMoneyComponent implements OnInit {
  readonly currencyFromProp = input<Currency>();
  readonly amountFromProp = input<string | number>();
  readonly currencyToProp = input<Currency>();
  readonly rateProp = input<string | number>();
  /**
   * Emits `true` once an order has been posted, just before the panel closes. Cancelling emits
   * nothing.
   */
  readonly emitRefreshEvent = output<boolean>();

  private readonly destroyRef = inject(DestroyRef);
  private readonly panel = inject(DialogRef);
  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly action = oneAtATime();

  private readonly permissionProblem = orderPermissionCheck()({ isLiveRate: false });
  private readonly paymentObstacle = companyPaymentObstacle('byTrade', 'Trades');
  /**
   * The permission problem is determined once, when the component is created, and takes
   * precedence. The payment obstacle is read inside the computation, so it can change while the
   * panel is open.
   */
  protected readonly obstacle = computed(() => this.permissionProblem || this.paymentObstacle());
  protected readonly busy = this.action.busy;
  /**
   * Has to be created in a field initializer, because `PanelConversion` calls `inject`. It thereby
   * gets this component's `DestroyRef`, which destroys its utils along with the panel.
   */
  protected readonly conversion = new PanelConversion();
  protected readonly utils = this.conversion.utils;
  protected readonly rateFigure = rateFigure;
  /** `undefined` until it's known. */
  protected readonly balance = signal<string | number | undefined>(undefined);
  /** Name of the paying wallet, which can't be changed for a trade. */
  protected readonly walletName = signal('');
  /**
   * Compares with `undefined` rather than testing for a falsy value, so a balance of 0 is still
   * shown.
   */
  protected readonly balanceText = computed(() =>
    this.balance() === undefined ? '' : amountText(this.balance(), this.utils.currencyFrom()?.currencyName),
  );
  /**
   * Unlike the balance, a fee of 0 gives an empty text.
   */
  protected readonly feeText = computed(() =>
    this.utils.fees() ? amountText(this.utils.fees(), this.utils.currencyFrom()?.currencyName) : '',
  );
  /**
   * The typed rate as a number, with 0 for anything that isn't usable yet. "0.85" gives 0.85,
   * while "0.", an empty text and a text that isn't a number all give 0, which `submit` treats as
   * missing.
   */
  protected readonly rate = computed(() => Number(this.utils.order().rate) || 0);
  protected readonly expiry = computed(() => this.utils.order().expiry ?? null);
  /**
   * Stays `undefined` until both currencies are known, so that nothing is looked up for half a
   * pair.
   */
  protected readonly pair = computed(() => {
    const [from, to] = [this.utils.currencyFrom(), this.utils.currencyTo()];
    return from && to ? { from: from.id, to: to.id } : undefined;
  });

  /**
   * Reads the inputs once. Values that the parent changes later have no effect on an open panel.
   */
  ngOnInit(): void {
    const [from, to, amount, rate] = [
      this.currencyFromProp(),
      this.currencyToProp(),
      this.amountFromProp(),
      this.rateProp(),
    ];
    // Comes first because `PanelConversion` skips the platform's limits while this is set.
    // Otherwise the initial amount could be checked against limits that don't apply here.
    this.utils.customRate.set(true);
    this.utils.setRate(rate);
    if (amount) this.utils.setSellAmount(amount);
    // The currencies are selected in a callback because it can only run once their list has
    // loaded. If loading fails, `PanelConversion` keeps the callback for the next attempt.
    void this.conversion
      .open(async () => {
        // One after the other, so that the second selection starts when the first has finished.
        if (from) await this.utils.setCurrencyFrom(from, false);
        if (to) await this.utils.setCurrencyTo(to, false);
      })
      .then(() => this.readBalance());
  }

  protected async setCurrencyFrom(currency: Currency): Promise<void> {
    await this.updateForPair(this.utils.setCurrencyFrom(currency));
  }

  protected async setCurrencyTo(currency: Currency): Promise<void> {
    await this.updateForPair(this.utils.setCurrencyTo(currency));
  }

  /**
   * Swapping changes the sold currency too, so the balance has to be read again along with the
   * quote.
   */
  protected async interchange(): Promise<void> {
    await this.updateForPair(this.utils.interchangeCurrencies());
  }

  /** A new quote doesn't replace a typed rate, so the rate is set as well. */
  protected async useLiveRate(): Promise<void> {
    await this.conversion.getLiveRate();
    const liveRate = this.utils.originalRate();
    // Without a live rate the typed one is kept. The number is turned into text because `setRate`
    // expects what a client would type: 0.85 becomes "0.85".
    if (liveRate) this.conversion.setRate(`${liveRate}`);
  }

  /**
   * Moves the expiry to the last millisecond of the chosen day in local time, so the order stays
   * valid throughout that day: 5 March at 00:00 becomes 5 March at 23:59:59.999. Clearing the date
   * removes the expiry.
   */
  protected setExpiry(day: Date | null): void {
    this.utils.order.update((order) => ({ ...order, expiry: day ? endOfDay(day) : undefined }));
  }

  /**
   * Each click is tracked, and then either a failure for missing input or, later, a success. A
   * submission that `utils.submit` reports as unsuccessful ends without either and leaves the
   * panel open.
   */
  protected async submit(): Promise<void> {
    this.track(GA_CATEGORY.CONVERT_MONEY_SIDE_PANEL_SUBMIT, GA_EVENTS.CLICK);
    if (!this.rate() || !this.conversion.hasAmounts()) {
      this.track(GA_CATEGORY.CONVERT_MONEY_SIDE_PANEL_SUBMIT, GA_EVENTS.FAILURE);
      return this.toaster.warning('Please enter conversion amount');
    }
    await this.action.run(async () => {
      if (!(await this.utils.submit())) return;
      this.track(GA_CATEGORY.CONVERT_MONEY_SIDE_PANEL_SUBMIT, GA_EVENTS.SUCCESS);
      this.toaster.success('Your order is on the marketplace.');
      // The panel may have been closed while the request was running. The order exists by then, so
      // the success is still tracked and announced, but emitting from a destroyed component would
      // throw.
      if (this.destroyRef.destroyed) return;
      this.emitRefreshEvent.emit(true);
      this.close();
      this.track(GA_CATEGORY.CONVERT_MONEY_SIDE_PANEL_SUBMIT, GA_EVENTS.CLOSE);
    });
  }

  protected cancel(): void {
    this.track(GA_CATEGORY.CONVERT_MONEY_SIDE_PANEL_CANCEL, GA_EVENTS.CLICK);
    this.close();
  }

  /**
   * Closes without tracking a cancellation, which is why `submit` calls this and not `cancel`.
   */
  protected close(): void {
    this.panel.close();
  }

  /** Updates the rate and the balance for the new pair. */
  private async updateForPair(quoteRequest: Promise<void>): Promise<void> {
    await Promise.all([this.conversion.awaitQuote(quoteRequest), this.readBalance()]);
  }

  private async readBalance(): Promise<void> {
    const id = this.utils.currencyFrom()?.id;
    // Cleared before the request, so that the previous wallet's balance is never shown next to the
    // new currency.
    this.balance.set(undefined);
    this.walletName.set('');
    if (!id) return;
    const response = await firstValueFrom(this.wallets.getWalletDetails(id)).catch(() => undefined);
    // Drops an answer that arrives too late. If the client switches from currency 1 to currency 2
    // while 1 is loading, the answer for 1 no longer matches and the request for 2 fills in the
    // balance.
    if (this.utils.currencyFrom()?.id !== id) return;
    // A failed request leaves the balance `undefined`, which means unknown. An answer without a
    // wallet or balance counts as 0.
    this.balance.set(response && (response.wallet?.balance ?? 0));
    this.walletName.set(response?.wallet?.customReferenceLabel ?? '');
  }

  private track(category: string, action: string): void {
    this.analytics.trackEvent(category, action, GA_LABEL.CONVERT_MONEY_SIDE_PANEL);
  }
}
