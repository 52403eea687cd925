import { DestroyRef, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { amountText, readTypedAmount } from '@app/core/format/amount';
import { countdown } from '@app/core/helpers/countdown';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { ConfirmationTexts } from '@app/core/panels/confirmation.modal.service';
import { messageOf } from '@app/core/requests/failure';
import type { Currency } from '@app/domain/currencies/currency';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { ConversionUtils } from '@app/domain/orders/conversion.utils';
import { FixerService } from '@app/domain/orders/fixer.service';
import { OrderService } from '@app/domain/orders/order.service';
import { WalletService } from '@app/domain/wallets/wallet.service';

/** Seconds until the back end stops accepting a quote. */
const QUOTE_LIFETIME = 30;

/** The conversion that a classic panel prepares. An expired quote isn't renewed automatically. */
export class PanelConversion {
  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  readonly utils = new ConversionUtils(
    inject(Store),
    this.wallets,
    inject(FixerService),
    this.toaster,
    inject(LoaderService),
    inject(OrderService),
  );
  private readonly clock = countdown();
  private readonly hasQuote = signal(false);
  /** Whether the currencies and their rate are loading. */
  readonly isLoading = signal(false);

  readonly secondsLeft = this.clock.secondsLeft;
  /** Whether the displayed quote can no longer be booked. */
  readonly lfxTokenExpired = computed(
    () => this.hasQuote() && (!this.clock.secondsLeft() || this.utils.isQuoteRefused()),
  );
  /** The limit that the sold amount breaks, as a message. Errors in its format are separate. */
  readonly limitError = signal('');
  readonly hasAmounts = computed(() => {
    const { amountFrom, amountTo } = this.utils.order();
    return !!readTypedAmount(amountFrom) && !!readTypedAmount(amountTo);
  });
  readonly canBook = computed(
    () => this.hasAmounts() && !!this.utils.lumraRate() && !this.utils.disableExchangeButton() && !this.limitError(),
  );
  /** The reason is on the page. Missing amounts don't disable the button: clicking it asks for them. */
  readonly isDisabled = computed(
    () => this.lfxTokenExpired() || !this.utils.lumraRate() || (this.hasAmounts() && !this.canBook()),
  );

  /** The client's own rate as typed, such as "0." on the way to 0.85. */
  readonly rateText = computed(() => `${this.utils.order().rate || ''}`);
  /** Runs once all currencies are known. */
  private selectInitialCurrencies?: () => Promise<unknown> | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.utils.destroy());
  }

  /** Waits for `quoteRequest`, which ends with a new quote, then restarts the countdown. */
  async awaitQuote(quoteRequest: Promise<void>): Promise<void> {
    await quoteRequest;
    this.hasQuote.set(!!this.utils.lfx_token() && !!this.utils.rateAfterSpread());
    this.clock.start(QUOTE_LIFETIME);
    this.checkLimits();
  }

  async open(selectInitialCurrencies: () => Promise<unknown> | undefined): Promise<void> {
    this.selectInitialCurrencies = selectInitialCurrencies;
    this.isLoading.set(true);
    // `getLiveRate` retries whatever failed to load.
    await this.utils.init(false).catch(() => undefined);
    await this.getLiveRate();
  }

  getLiveRate(): Promise<void> {
    this.isLoading.set(true);
    return this.loadRate().finally(() => this.isLoading.set(false));
  }

  private async loadRate(): Promise<void> {
    try {
      await this.wallets.getCurrencies();
    } catch (failure) {
      return this.toaster.error(messageOf(failure));
    }
    if (this.utils.currencies()) {
      const { selectInitialCurrencies } = this;
      this.selectInitialCurrencies = undefined;
      await selectInitialCurrencies?.();
    }
    await this.awaitQuote(this.utils.getLiveRate());
  }

  setRate(text: string): void {
    this.utils.enterRate(text.replaceAll(',', ''));
    this.recalculate();
  }

  sell(amount: string): void {
    this.utils.setSellAmount(amount);
    if (!amount) this.utils.setBuyAmount('');
    this.utils.calculateSpread();
    this.checkLimits();
  }

  /** Applies another rate to the amount typed last, and checks the limits again. */
  recalculate(): void {
    this.utils.recalculate();
    this.checkLimits();
  }

  buy(amount: string): void {
    this.utils.setBuyAmount(amount);
    this.utils.calculateReverseSpread();
    if (!amount) this.utils.setSellAmount('');
    this.checkLimits();
  }

  /** What the client confirms: an exchange at the live rate, or an order at their own. */
  confirmationTexts(): ConfirmationTexts {
    const { utils } = this;
    const { amountFrom, amountTo } = utils.order();
    const sold = amountText(amountFrom, utils.currencyFrom()?.currencyName);
    const bought = amountText(amountTo, utils.currencyTo()?.currencyName);
    const terms = `${bought} for ${sold}, at ${rateFigure(utils.lumraRate())}`;
    return utils.customRate()
      ? { summary: `You get ${terms}, once another business accepts.`, confirmLabel: 'Post order' }
      : { summary: `You get ${terms}.`, confirmLabel: `Exchange ${sold}` };
  }

  /** The selected currency, followed by the others that can be sold or bought. */
  selectableCurrencies(side: 'from' | 'to', includeAll = false): Currency[] {
    const { utils } = this;
    const [others, selected] =
      side === 'from'
        ? [utils.listCurrenciesFrom(includeAll), utils.currencyFrom()]
        : [utils.listCurrenciesTo(includeAll), utils.currencyTo()];
    return [...(selected ? [selected] : []), ...(others ?? [])];
  }

  /** Checks the limits, which only apply at the platform's rate. */
  private checkLimits(): void {
    const { utils } = this;
    const amount = readTypedAmount(utils.order().amountFrom);
    this.limitError.set('');
    if (utils.customRate() || !amount || !utils.selectedCurrency()) return;
    if (utils.minMaxAmountInfo()) return this.limitError.set(withoutMarkup(utils.invalidAmountMessage()));
    const dailyLimit = readTypedAmount(`${utils.selectedCurrency()!.dailyLimit ?? ''}`);
    if (dailyLimit && amount > dailyLimit && utils.dailyLimitInfo())
      this.limitError.set(withoutMarkup(utils.dailyLimitMessage()));
  }
}

/** `ConversionUtils` puts markup into its messages. */
function withoutMarkup(message: string): string {
  return message.replace(/<[^>]*>/g, '');
}
