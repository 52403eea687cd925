import { DestroyRef, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { amountText, readTypedAmount } from '@app/core/format/amount';
import { countdown } from '@app/core/helpers/countdown';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { Stake } from '@app/core/panels/confirmation.modal.service';
import { messageOf } from '@app/core/requests/failure';
import type { Currency } from '@app/domain/currencies/currency';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { ConversionUtils } from '@app/domain/orders/conversion.utils';
import { FixerService } from '@app/domain/orders/fixer.service';
import { OrderService } from '@app/domain/orders/order.service';
import { WalletService } from '@app/domain/wallets/wallet.service';

/** After so many seconds the back end takes a quote no more. */
const QUOTE_LIFE = 30;

/** The conversion that a classic panel prepares. A new quote comes only when the client asks for one. */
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
  private readonly isQuoted = signal(false);

  readonly secondsLeft = this.clock.left;
  /** The quote on show can no longer be booked. */
  readonly lfxTokenExpired = computed(() => this.isQuoted() && (!this.clock.left() || this.utils.isQuoteRefused()));
  /** Why the amount cannot be sold, beside its format. */
  readonly limit = signal('');
  readonly hasAmounts = computed(() => {
    const { amountFrom, amountTo } = this.utils.order();
    return !!readTypedAmount(amountFrom) && !!readTypedAmount(amountTo);
  });
  readonly canBook = computed(
    () => this.hasAmounts() && !!this.utils.lumraRate() && !this.utils.disableExchangeButton() && !this.limit(),
  );
  /** What keeps it back stands on the page; amounts that are missing are asked for by the press. */
  readonly isDisabled = computed(
    () => this.lfxTokenExpired() || !this.utils.lumraRate() || (this.hasAmounts() && !this.canBook()),
  );

  /** The client's own rate as it was typed: "0." is on its way to 0.85. */
  readonly rateText = computed(() => `${this.utils.order().rate || ''}`);
  /** Settles the currencies once they are known. */
  private choose?: () => Promise<unknown> | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.utils.destroy());
  }

  /** Waits for something that ends with a new quote, which then counts from now. */
  async quoted(ask: Promise<void>): Promise<void> {
    await ask;
    this.isQuoted.set(!!this.utils.lfx_token() && !!this.utils.rateAfterSpread());
    this.clock.start(QUOTE_LIFE);
    this.judge();
  }

  /** Begins with the currencies that `choose` settles. */
  async open(choose: () => Promise<unknown> | undefined): Promise<void> {
    this.choose = choose;
    // Failed parts are asked for again with the rate.
    await this.utils.init(false).catch(() => undefined);
    await this.getLiveRate();
  }

  async getLiveRate(): Promise<void> {
    try {
      await this.wallets.getCurrencies();
    } catch (failure) {
      return this.toaster.error(messageOf(failure));
    }
    if (this.utils.currencies()) {
      const { choose } = this;
      this.choose = undefined;
      await choose?.();
    }
    await this.quoted(this.utils.getLiveRate());
  }

  setRate(text: string): void {
    this.utils.order.update((order) => ({ ...order, rate: text.replaceAll(',', '') }));
    this.recalculate();
  }

  sell(amount: string): void {
    this.utils.setSellAmount(amount);
    if (!amount) this.utils.setBuyAmount('');
    this.recalculate();
  }

  /** The rate is another one, and with it what the sold amount buys and whether it can be sold. */
  recalculate(): void {
    this.utils.calculateSpread();
    this.judge();
  }

  buy(amount: string): void {
    this.utils.setBuyAmount(amount);
    this.utils.calculateReverseSpread();
    if (!amount) this.utils.setSellAmount('');
    this.judge();
  }

  /** What the client confirms: an exchange at the live rate, or an order at a rate of its own. */
  stake(): Stake {
    const { utils } = this;
    const { amountFrom, amountTo } = utils.order();
    const sold = amountText(amountFrom, utils.currencyFrom()?.currencyName);
    const bought = amountText(amountTo, utils.currencyTo()?.currencyName);
    const terms = `${bought} for ${sold}, at ${rateFigure(utils.lumraRate())}`;
    return utils.customRate()
      ? { about: `You get ${terms}, once another business accepts.`, verb: 'Post order' }
      : { about: `You get ${terms}.`, verb: `Exchange ${sold}` };
  }

  /** What can be sold beside the chosen currency, and bought. */
  offered(side: 'from' | 'to', all = false): Currency[] {
    const { utils } = this;
    const [others, chosen] =
      side === 'from'
        ? [utils.listCurrenciesFrom(all), utils.currencyFrom()]
        : [utils.listCurrenciesTo(all), utils.currencyTo()];
    return [...(chosen ? [chosen] : []), ...(others ?? [])];
  }

  /** Limits hold at the platform's rate only. */
  private judge(): void {
    const { utils } = this;
    const amount = readTypedAmount(utils.order().amountFrom);
    this.limit.set('');
    if (utils.customRate() || !amount || !utils.selectedCurrency()) return;
    if (utils.minMaxAmountInfo()) return this.limit.set(plain(utils.invalidAmountMessage()));
    const daily = readTypedAmount(`${utils.selectedCurrency()!.dailyLimit ?? ''}`);
    if (daily && amount > daily && utils.dailyLimitInfo()) this.limit.set(plain(utils.dailyLimitMessage()));
  }
}

/** The engine writes its messages with markup. */
function plain(message: string): string {
  return message.replace(/<[^>]*>/g, '');
}
