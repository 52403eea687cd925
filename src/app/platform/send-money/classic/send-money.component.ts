/*
 * Runs a side panel that first books a conversion and then leads through the steps of the order
 * that comes out of it. Without an `order` input it opens a quote in `conversion`, and the
 * confirmation dialog's callback starts the booking. With one it skips the quote and reads that
 * order again. Both ways end in `bookedOrder`, the state that the rest hangs on: `step` and
 * `leaveQuestion` are derived from it, and completed steps write their result back to it. Requests
 * that read an order fall back to what is already known if they fail.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, linkedSignal, output, signal, viewChild } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { moneyText } from '@app/core/format/amount';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { Currency } from '@app/domain/currencies/currency';
import { type OrderWithApproval, approvalLookup } from '@app/domain/orders/approval.lookup';
import type { Order } from '@app/domain/orders/order';
import { AwaitsApprovalComponent } from '@app/domain/payments/awaits-approval.component';
import type { Recipient } from '@app/domain/wallets/recipient';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { OrderAddMoneyComponent } from '@app/domain/order-steps/order-add-money.component';
import { OrderAddRecipientComponent, type ProceededOrder } from '@app/domain/order-steps/order-add-recipient.component';
import { OrderStatusComponent } from '@app/domain/order-steps/order-status.component';
import { OrderTrackComponent } from '@app/domain/order-steps/order-track.component';
import { OrderService } from '@app/domain/orders/order.service';
import type { UsageClaim } from '@app/domain/wallets/wallet';
import { OrderTradeComponent } from '@app/platform/orders/order-trade.component';
import { afterStep, stepOf } from '@app/platform/orders/order.step';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { finishLaterQuestion } from '../finish.later.question';
import { AdditionalHelpPanelComponent } from '@app/platform/order/additional-help-panel.component';
import { ConversionAmountsComponent } from './conversion-amounts.component';
import { ConversionHelpComponent } from './conversion-help.component';
import { PanelConversion } from './panel.conversion';
import { transparentSpread } from './transparent.spread';
import { WalletOnlyComponent } from './wallet-only.component';

/** Converts at the platform's rate and sends the money: first the amount, then the steps of the booked order. */
@Component({
  selector: 'app-send-money',
  imports: [
    AdditionalHelpPanelComponent,
    AwaitsApprovalComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    ConversionAmountsComponent,
    ConversionHelpComponent,
    DetailRowsComponent,
    OrderAddMoneyComponent,
    OrderAddRecipientComponent,
    OrderStatusComponent,
    OrderTrackComponent,
    OrderTradeComponent,
    WalletOnlyComponent,
  ],
  templateUrl: './send-money.component.html',
})
export class SendMoneyComponent implements OnInit {
  /** The currency to start with: the bought one if `accountTo` is set, otherwise the sold one. */
  readonly selectedCurrency = input<Currency>();
  /**
   * In this class only its presence counts. It decides whether the starting currency is the bought
   * or the sold one, and whether `submit` compares the bought currency with it.
   */
  readonly accountTo = input<unknown>();
  /**
   * Prefills the amount to sell when the panel opens. Unset or empty leaves the amount alone.
   */
  readonly balance = input<string>();
  /** The recipient, if already known. An `account` also fixes the currency. */
  readonly accountId = input<number | string>();
  readonly account = input<Recipient>();
  /** A booked order to continue with. */
  readonly order = input<Order>();
  /**
   * `isToWallet` tells only 'wallet' apart, so 'bank' and the empty string count the same there.
   */
  readonly sendTo = input<'bank' | 'wallet' | ''>('bank');
  readonly sendToMyAccount = input(true);
  readonly sendToBeneficiaryAccount = input(true);
  readonly fromTransactionHistory = input<boolean | undefined>(false);
  readonly deliveryModeHide = input<boolean>();
  /** ID of the bank account that the client started from. */
  readonly sendFrom = input<string>();
  /** Emitted when the order has moved on or changed. */
  readonly emitRefreshEvent = output<boolean>();

  private readonly hasLeftPage = watchPageLeave();
  /**
   * Injected without `optional`, so the component can only be created inside a CDK dialog.
   */
  private readonly panel = inject(DialogRef);
  private readonly orders = inject(OrderService);
  private readonly withApproval = approvalLookup();
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);

  /**
   * An explicitly selected currency wins over the one of the recipient's account. With neither,
   * the panel opens without setting a currency.
   */
  private readonly initialCurrency = computed(() => this.selectedCurrency() ?? this.account()?.currency);
  protected readonly isToWallet = computed(() => this.sendTo() === 'wallet');
  protected readonly conversion = new PanelConversion();
  /**
   * The same object that `conversion` works with, so amounts and currencies set here are the ones
   * that get quoted and booked.
   */
  protected readonly utils = this.conversion.utils;
  protected readonly walletOnly = viewChild(WalletOnlyComponent);
  /**
   * Starts as the `order` input but stays writable for booking and later steps. If the parent
   * passes a different order, that one replaces whatever was set here.
   */
  protected readonly bookedOrder = linkedSignal<OrderWithApproval | undefined>(() => this.order());
  protected readonly isLoading = signal(false);
  /** Skips the matching offers, which are only shown on the order's own page. */
  protected readonly step = computed(() => this.bookedOrder() && stepOf(this.bookedOrder()!, true));
  /**
   * Asks only while a booked order still lacks its recipient or its payment. At the payment step
   * the recipient is known, so the question leaves out the sentence about the missing one. In
   * other steps, and before booking, it is undefined.
   */
  protected readonly leaveQuestion = computed(() => {
    const [order, step] = [this.bookedOrder(), this.step()];
    return order && (step === 'recipient' || step === 'payment')
      ? finishLaterQuestion(order, step === 'payment')
      : undefined;
  });
  /**
   * Replaced on every completed step, also with undefined if the event brings no claim.
   */
  protected readonly claimResponse = signal<UsageClaim | undefined>(undefined);
  /**
   * Rows that explain the rate. With a spread of 0.5 per cent and an amount of 1000, the fee is
   * 1000 × 0.005 = 5, which leaves 995 as converted after the spread.
   */
  protected readonly costs = computed(() => {
    const [from, to] = [this.utils.currencyFrom()?.currencyName, this.utils.currencyTo()?.currencyName];
    const { conversationFeePerc, conversionFee, convertedAmount } = transparentSpread({
      amountFrom: this.utils.order().amountFrom,
      originalRate: this.utils.originalRate(),
      rateAfterSpread: this.utils.rateAfterSpread(),
    });
    // `transparentSpread` gives 0 both for an empty amount and for a missing rate. Stopping here
    // keeps rows with a blank percentage or an undefined rate off the screen.
    if (!convertedAmount) return [];
    return [
      { key: 'Rate before spread', value: `1 ${from} = ${this.utils.originalRate()} ${to}` },
      { key: `Spread, included in the rate (${conversationFeePerc}%)`, value: `${conversionFee} ${from}` },
      { key: 'Converted after spread', value: `${moneyText('', convertedAmount)} ${from}` },
    ];
  });

  ngOnInit(): void {
    // A booked order already has its amounts and rate, so no quote is opened for it.
    if (this.order()) return void this.reloadOrder(this.order()!);
    const [currency, accountId] = [this.initialCurrency() as Currency | undefined, this.accountId()];
    // The amount and the recipient are put in before `open` is called, so they are in place when
    // its callback sets the currency.
    if (this.balance()) this.utils.setSellAmount(this.balance()!);
    if (accountId) this.utils.setAccountTo(accountId);
    // The callback sets just one side of the pair: the bought currency if the money goes to a
    // given account, otherwise the sold one.
    void this.conversion.open(() => {
      if (!currency) return undefined;
      return this.accountTo() ? this.utils.setCurrencyTo(currency, false) : this.utils.setCurrencyFrom(currency, false);
    });
  }

  /** Clears the bought amount, so that the client has to check it again. */
  protected async setCurrencyFrom(currency: Currency): Promise<void> {
    // Clearing is chained to the currency change, so it runs after that has finished and
    // `awaitQuote` waits for both. If the change fails, the bought amount stays.
    await this.conversion.awaitQuote(this.utils.setCurrencyFrom(currency).then(() => this.utils.setBuyAmount('')));
  }

  /**
   * The recipient's account ties down the bought currency. The sold one stays free, which is why
   * `setCurrencyFrom` has no such check.
   */
  protected async setCurrencyTo(currency: Currency): Promise<void> {
    if (this.account()) return this.rejectCurrencyChange();
    await this.conversion.awaitQuote(this.utils.setCurrencyTo(currency));
  }

  /**
   * A swap would change the bought currency too, so it is refused under the same condition as
   * `setCurrencyTo`.
   */
  protected async interchange(): Promise<void> {
    if (this.account()) return this.rejectCurrencyChange();
    await this.conversion.awaitQuote(this.utils.interchangeCurrencies());
  }

  /**
   * The texts are a snapshot from the moment the dialog opens. Time passes until the client
   * answers, so `submit` checks the amounts and the rate once more.
   */
  protected showModal(): void {
    const texts = this.conversion.confirmationTexts();
    this.confirmation.show('confirm this transaction', () => this.submit(), null, false, undefined, texts);
  }

  /** Continues after a completed step of the order. */
  protected async onProceedCallback(event: ProceededOrder): Promise<void> {
    this.emitRefreshEvent.emit(true);
    // Stored before the order moves on, so that the next step already finds the claim.
    this.claimResponse.set(event.claimResponse);
    // Other statuses are worked out from the event by `afterStep`, without a request. Only an
    // accepted offer needs the order to be read back. If there is no booked order, the update
    // leaves it undefined.
    if (event.status !== 'accepted_offer') return this.bookedOrder.update((order) => order && afterStep(order, event));
    // A failed read becomes undefined, which keeps the previous order on screen.
    const response = await firstValueFrom(this.orders.getOrderByID(event.id)).catch(() => undefined);
    if (response) this.bookedOrder.set(response.order);
  }

  /** Shows the current order after it has changed, for example by a colleague or with a new rate. */
  protected showCurrentOrder(current: Order | undefined): void {
    this.emitRefreshEvent.emit(true);
    // The parent has been told to refresh by now, even if no current order came along and the
    // shown one stays.
    if (current) this.bookedOrder.set(current);
  }

  protected close(): void {
    this.panel.close();
  }

  /** Reads the listed order again, as a colleague may have paid or cancelled it in the meantime. */
  private async reloadOrder(listedOrder: Order): Promise<void> {
    this.isLoading.set(true);
    // If the order can't be read, the listed one is used below, so the client can still go on.
    const response = await firstValueFrom(this.orders.getOrderByID(listedOrder.id)).catch(() => undefined);
    const order = response?.order ?? listedOrder;
    // If the approval queue can't be read, keep the request from the list. The back end refuses a second payment anyway.
    this.bookedOrder.set(await this.withApproval(order).catch(() => ({ ...listedOrder, ...order })));
    // Reached even when both requests fail, as each has its own catch. Otherwise the panel would
    // stay in its loading state.
    this.isLoading.set(false);
  }

  private async submit(): Promise<void> {
    this.track(GA_EVENTS.CLICK);
    if (!this.conversion.hasAmounts() || !this.utils.lumraRate()) {
      this.track(GA_EVENTS.FAILURE);
      return this.toaster.warning('Please enter conversion amount');
    }
    // The rate may have run out while the confirmation dialog was open.
    if (this.conversion.lfxTokenExpired()) return this.toaster.warning('This rate has expired. Get a new one first.');
    // An account only accepts its own currency.
    if (this.accountTo() && this.utils.currencyTo()?.id !== this.initialCurrency()?.id)
      this.utils.carryForwardBeneficiary = undefined;
    const response = await this.utils.submit();
    // Without a response there is no order to continue with. The panel keeps its amounts and no
    // success is tracked.
    if (!response) return;
    this.track(GA_EVENTS.SUCCESS);
    // The client may have gone to another page while the booking ran. The toast then names the
    // order instead of this panel showing its next step.
    if (this.hasLeftPage())
      return this.toaster.success(
        `Your conversion ${response.order.reference} is booked. You’ll find it in your history.`,
      );
    // From here on `step` has a value, which takes the panel from the amounts to the order's
    // steps.
    this.bookedOrder.set(response.order);
  }

  private rejectCurrencyChange(): void {
    this.toaster.warning('Cannot change currency for selected beneficiaries.');
  }

  private track(action: string): void {
    this.analytics.trackEvent(
      GA_CATEGORY.CREATE_CONVERSION_REQUEST,
      action,
      GA_LABEL.SEND_MONEY_AT_LUMRA_RATE_SIDE_PANEL,
    );
  }
}
