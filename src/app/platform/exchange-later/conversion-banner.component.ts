/*
 * Lets the user choose a currency to sell, one to get and optionally a rate, and opens the
 * conversion panel with them. The pair starts with the user's first two favourites from the store
 * and becomes fixed once the user selects a currency. The two lists to choose from are derived
 * from that pair, so every selection updates both of them. When the panel calls back, the parent
 * is informed through an output.
 */
import { Component, computed, inject, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { getCurrencyData, getFavouriteCurrencies } from '@app/domain/currencies/currencies.selector';
import type { Currency } from '@app/domain/currencies/currency';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioNeededComponent } from '@brio/needed.component';

/** Selects a currency pair and a rate to start a trade with. */
@Component({
  selector: 'app-conversion-banner',
  imports: [BrioNeededComponent, BrioButtonComponent, BrioInputComponent, CurrencySelectorComponent],
  host: { class: 'block rounded-lg border border-line p-6' },
  template: `
    <h2 class="text-xl font-black">Set your own rate</h2>
    <p class="mt-1 text-ink-soft">Other businesses take it, or bid on it. You decide.</p>
    <div class="mt-5 flex flex-wrap items-end gap-4">
      <br-needed text="Choose what you sell." [missing]="!currencyFrom()">
        <span class="mb-1.5 block text-sm font-bold">You sell</span>
        <app-currency-selector
          [activeCurrency]="currencyFrom()"
          [currencies]="listCurrenciesFrom()"
          (onClick)="setCurrencyFrom($event)"
        />
      </br-needed>
      <br-needed text="Choose what you get." [missing]="!currencyTo()">
        <span class="mb-1.5 block text-sm font-bold">You get</span>
        <app-currency-selector
          [activeCurrency]="currencyTo()"
          [currencies]="listCurrenciesTo()"
          (onClick)="setCurrencyTo($event)"
        />
      </br-needed>
      <br-input
        optional
        class="w-72 max-md:w-full"
        label="Your rate"
        figure="rate"
        [prefix]="'1 ' + (currencyFrom()?.currencyName ?? '') + ' ='"
        [suffix]="currencyTo()?.currencyName ?? ''"
        [(value)]="rate"
      />
      <br-button label="Continue" (onClick)="submit()" />
      <br-button variant="quiet" label="How it works" (onClick)="showHowItWorks()" />
    </div>
  `,
})
export class ConversionBannerComponent {
  /**
   * Emitted from the callback given to the conversion panel, and not when the panel opens. The
   * value is always true.
   */
  readonly emitOrderPlacedEvent = output<boolean>();

  private readonly analytics = inject(GoogleAnalytics);
  private readonly walletPanels = inject(WalletModalService);
  private readonly panels = inject(PanelService);
  private readonly store = inject(Store);
  private readonly currencies = this.store.selectSignal(getCurrencyData);
  private readonly favourites = this.store.selectSignal(getFavouriteCurrencies);

  /** A pair selected by the user stays, even if the favourites change. */
  private readonly selectedPair = signal<{ from?: Currency; to?: Currency }>({});
  /**
   * Each side falls back on its own: the first favourite is sold and the second one is bought. A
   * side stays undefined while there is neither a selection nor a favourite for it.
   */
  protected readonly currencyFrom = computed(() => this.selectedPair().from ?? this.favourites()?.[0]);
  protected readonly currencyTo = computed(() => this.selectedPair().to ?? this.favourites()?.[1]);
  protected readonly rate = signal<number | null>(null);

  /**
   * Leaves out both sides of the pair, so neither selector offers the currency of the other side
   * and a selection can't produce a pair of equal currencies. A side that is still undefined
   * excludes nothing.
   */
  private readonly otherCurrencies = computed(() =>
    this.currencies().filter(({ id }) => id !== this.currencyFrom()?.id && id !== this.currencyTo()?.id),
  );
  /**
   * What the client sells has to be paid in, so this list requires isPayinEnabled. The other list
   * requires isPayoutEnabled, so a currency may appear in just one of them.
   */
  protected readonly listCurrenciesFrom = computed(() =>
    this.otherCurrencies().filter((currency) => currency.isPayinEnabled),
  );
  protected readonly listCurrenciesTo = computed(() =>
    this.otherCurrencies().filter((currency) => currency.isPayoutEnabled),
  );

  constructor() {
    // The returned currencies aren't used here, as the lists read them from the store. A failure
    // is ignored on purpose and leaves the selectors with what the store holds. Here inject is
    // allowed because the constructor runs in an injection context.
    void inject(WalletService)
      .getCurrencies()
      .catch(() => undefined);
  }

  protected setCurrencyFrom(from: Currency): void {
    this.track(GA_CATEGORY.BUYING_CURRENCY, GA_EVENTS.SELECTED);
    // Stores the other side as well, even if it was just a favourite until now. With USD and EUR
    // as favourites, selecting GBP here stores GBP and EUR, and EUR then stays if the favourites
    // change.
    this.selectedPair.set({ from, to: this.currencyTo() });
  }

  protected setCurrencyTo(to: Currency): void {
    this.track(GA_CATEGORY.SELLING_CURRENCY, GA_EVENTS.SELECTED);
    this.selectedPair.set({ from: this.currencyFrom(), to });
  }

  protected submit(): void {
    // The rate is optional: null isn't NaN, so an empty field passes. A rate that is NaN ends the
    // submission before anything is tracked or opened.
    if (Number.isNaN(this.rate())) return;
    this.track(GA_CATEGORY.TRANSACTION_CURRENCY_SELECTED, GA_EVENTS.CLICK);
    // Hands over the pair with an empty amount, which is left to the panel. A missing rate is
    // passed as undefined instead of null, while a rate of 0 would be passed on as 0.
    this.walletPanels.convertMoney({
      currencyFromProp: this.currencyFrom(),
      amountFromProp: '',
      currencyToProp: this.currencyTo(),
      rateProp: this.rate() ?? undefined,
      callback: () => this.emitOrderPlacedEvent.emit(true),
    });
    // The panel already has its copy of the rate, so the field can be emptied right away, without
    // waiting for the order. The pair is kept for the next one.
    this.rate.set(null);
  }

  protected showHowItWorks(): void {
    this.track(GA_CATEGORY.HOW_IT_WORKS, GA_EVENTS.CLICK);
    // The import runs when the panel is opened, which keeps its code out of the initial download
    // of this page.
    this.panels.open(() => lazy(import('./info-sidepanel.component')).then((m) => m.InfoSidepanelComponent));
  }

  private track(category: string, action: string): void {
    this.analytics.trackEvent(category, action, GA_LABEL.EXCHANGE_LATER);
  }
}
