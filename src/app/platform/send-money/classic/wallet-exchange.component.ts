/*
 * Converts money from one of the client's wallets into another currency. Opening the panel sets
 * the sold currency and then reads the balance of its wallet; changing or swapping currencies
 * renews the quote and the balance side by side. The balance feeds `shortage`, which blocks the
 * Convert button together with an unusable quote or a missing target wallet. A successful
 * conversion puts the returned wallet into the store, if there is one, and closes the panel.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { moneyText, readTypedAmount } from '@app/core/format/amount';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { Currency } from '@app/domain/currencies/currency';
import { updateEWallet } from '@app/domain/wallets/e-wallet.actions';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { shortageText } from '@app/domain/orders/order.amounts';
import type { Wallet } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { ConversionAmountsComponent } from './conversion-amounts.component';
import { PanelConversion } from './panel.conversion';

/** Converts money between the client's own wallets at the platform's rate. */
@Component({
  selector: 'app-wallet-exchange',
  imports: [BrioButtonComponent, BrioPanelComponent, ConversionAmountsComponent, MissingWalletComponent],
  template: `
    <br-panel heading="Convert between wallets" [busy]="busy()">
      <app-conversion-amounts
        [conversion]="conversion"
        [error]="shortage()"
        (sellAmountChange)="conversion.sell($event)"
        (buyAmountChange)="conversion.buy($event)"
        (currencyFromSelected)="setCurrencyFrom($event)"
        (currencyToSelected)="conversion.awaitQuote(utils.setCurrencyTo($event))"
        (swapped)="interchange()"
        (newRateRequested)="conversion.getLiveRate()"
      />
      @if (hasBalance()) {
        <p class="text-ink-soft">
          Available Balance: <b class="text-ink">{{ availableBalance() }}</b>
          @if (walletName(); as name) {
            in {{ name }}
          }
        </p>
      }
      @if (utils.currencyTo(); as currency) {
        <app-missing-wallet [currency]="currency" />
      }
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="cancel()" />
      <br-button
        panelFooter
        label="Convert"
        [busy]="busy()"
        [disabled]="conversion.isDisabled() || !!shortage() || hasNoWallet()"
        (onClick)="submit()"
      />
    </br-panel>
  `,
})
export class WalletExchangeComponent implements OnInit {
  /** Currency and balance of the wallet to convert from. */
  readonly currencyFromProp = input<Currency>();
  /**
   * The first balance shown. It gives way to the wallet's own figure as soon as `readBalance`
   * runs.
   */
  readonly balance = input<string | number>();

  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly action = oneAtATime();

  /**
   * Shared by the panel and both buttons, so Cancel is disabled as well while a conversion is on
   * its way.
   */
  protected readonly busy = this.action.busy;
  protected readonly conversion = new PanelConversion();
  protected readonly utils = this.conversion.utils;
  /** Balance of the paying wallet; empty while unknown. */
  private readonly currentBalance = linkedSignal<number | string>(() => this.balance() ?? '');
  /**
   * Empty while the wallet is unknown or has no label, which hides the "in …" part of the balance
   * line.
   */
  protected readonly walletName = signal('');
  /**
   * Compares with undefined instead of testing for truth, so a balance that reads as 0 still
   * counts as known.
   */
  protected readonly hasBalance = computed(() => readTypedAmount(this.currentBalance()) !== undefined);
  protected readonly availableBalance = computed(() =>
    moneyText(this.utils.currencyFrom()?.currencySymbol, this.currentBalance()),
  );
  /**
   * An unknown balance gives no shortage text and so doesn't block the conversion. An empty or
   * unreadable amount counts as 0.
   */
  protected readonly shortage = computed(() => {
    const amount = readTypedAmount(this.utils.order().amountFrom) ?? 0;
    return this.hasBalance() ? shortageText(this.currentBalance(), amount, amount) : '';
  });
  private readonly missingWallet = viewChild(MissingWalletComponent);
  /**
   * False until a bought currency is chosen, because the template only renders the child component
   * then.
   */
  protected readonly hasNoWallet = computed(() => !!this.missingWallet()?.isMissing());

  async ngOnInit(): Promise<void> {
    const currency = this.currencyFromProp();
    // Has to finish first: the balance is read for whichever sold currency `utils` holds
    // afterwards.
    await this.conversion.open(() => currency && this.utils.setCurrencyFrom(currency, false));
    // The platform picks the wallet by its currency, so it may not be the one that this panel was opened from.
    const currencyFrom = this.utils.currencyFrom();
    // Without a sold currency there is no wallet to look up, and the balance from the input stays.
    if (currencyFrom) await this.readBalance(currencyFrom);
  }

  protected async setCurrencyFrom(currency: Currency): Promise<void> {
    // The quote and the balance don't need each other, so both are requested at once. The currency
    // change is started first because `readBalance` later compares its result with the selected
    // currency.
    await Promise.all([this.conversion.awaitQuote(this.utils.setCurrencyFrom(currency)), this.readBalance(currency)]);
  }

  protected async interchange(): Promise<void> {
    // The elements are evaluated from left to right, so the swap is started before the sold
    // currency is read. This relies on the swap taking effect at once; the other way round, the
    // balance of the currency just swapped away would be read.
    const [quoteRequest, currency] = [this.utils.interchangeCurrencies(), this.utils.currencyFrom()];
    await Promise.all([this.conversion.awaitQuote(quoteRequest), currency && this.readBalance(currency)]);
  }

  protected async submit(): Promise<void> {
    // With an expired rate nothing is sent or tracked.
    if (this.conversion.lfxTokenExpired()) return;
    this.track(GA_EVENTS.CLICK);
    if (!this.conversion.hasAmounts() || !this.utils.lumraRate())
      return this.toaster.warning('Please enter conversion amount');
    await this.action.run(async () => {
      // Failures are tracked through the callback, so an empty response only has to end the
      // action. The panel stays open with its amounts.
      const response = (await this.utils.quickWalletConversion(() => this.track(GA_EVENTS.FAILURE))) as
        { wallet?: Wallet } | undefined;
      if (!response) return;
      this.toaster.success('Funds conversion request acknowledged');
      // The response may come without a wallet. The conversion still counts as acknowledged, and
      // the store keeps what it has.
      if (response.wallet) this.store.dispatch(updateEWallet({ ewallet: response.wallet }));
      // `cancel` does nothing but close the panel, so it also serves after a success.
      this.cancel();
      this.track(GA_EVENTS.SUCCESS);
    });
  }

  protected cancel(): void {
    this.panel.close();
  }

  /** Clears the previous currency's balance before reading the new one. */
  private async readBalance({ id }: Currency): Promise<void> {
    this.currentBalance.set('');
    this.walletName.set('');
    // A failed request is turned into a missing wallet. The balance then stays empty, which counts
    // as unknown and not as 0.
    const { wallet } = await firstValueFrom(this.wallets.getWalletDetails(id)).catch(() => ({ wallet: undefined }));
    if (!wallet) return;
    // Money locked for open trades can't be converted.
    const walletBalance = await this.wallets.getWalletBalance(wallet).catch(() => undefined);
    // The client may have picked another currency while the requests ran. If euros were chosen
    // first and dollars next, a late euro answer finds dollars selected and is dropped instead of
    // overwriting the dollar balance.
    if (this.utils.currencyFrom()?.id !== id) return;
    // Falls back to the wallet's plain balance if the available one couldn't be read. An available
    // balance of 0 is kept, as `??` only replaces null and undefined.
    this.currentBalance.set(walletBalance?.availableBalance ?? wallet.balance);
    this.walletName.set(wallet.customReferenceLabel ?? '');
  }

  private track(action: string): void {
    const { SUBMIT_CONVERT_WITHIN_WALLET_REQUEST } = GA_CATEGORY;
    this.analytics.trackEvent(SUBMIT_CONVERT_WITHIN_WALLET_REQUEST, action, GA_LABEL.CONVERT_WITHIN_WALLET_SIDE_PANEL);
  }
}
