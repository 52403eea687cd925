/*
 * Drives a currency pair through two objects: engine holds the pair and its live rate, and
 * shownTrend holds the past rates that the chart draws. A pair can come from the user, from the
 * currencyTrend input, or from the first two currencies as a fallback. These routes meet in
 * setCurrencyFrom and setCurrencyTo, whose getTrend flag says whether to load past rates and tell
 * the host. A trend from the host brings its own rates and is shown without loading. Saving a
 * favourite is left to the host, through an output.
 */
import {
  Component,
  DestroyRef,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import { Store } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import type { Currency } from '@app/domain/currencies/currency';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';
import type { CurrencyTrend } from '@app/domain/currencies/currency.trends.service';
import { type FavouritePair, isFavourite } from '@app/domain/currencies/favourite.filters';
import { RateChartComponent } from '@app/domain/currencies/rate-chart.component';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { ShownTrend } from '@app/domain/currencies/shown.trend';
import { ConversionUtils } from '@app/domain/orders/conversion.utils';
import { FixerService } from '@app/domain/orders/fixer.service';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { CreateAlertsSectionComponent } from './create-alerts-section.component';

/**
 * Each value is a number of days, handed to the chart. The first entry is the initial choice, so
 * reordering the list changes the default of 7 days.
 */
const periods = [
  { name: '1 week', value: 7 },
  { name: '1 month', value: 30 },
  { name: '3 months', value: 90 },
  { name: '6 months', value: 180 },
  { name: '1 year', value: 365 },
];

/** A pair's rates over time, its live rate, and actions for the pair. */
@Component({
  selector: 'app-currency-trends-chart',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioPillsComponent,
    CreateAlertsSectionComponent,
    CurrencySelectorComponent,
    RateChartComponent,
  ],
  host: { class: 'block' },
  template: `
    <div class="flex flex-wrap items-center gap-2">
      <app-currency-selector
        aria-label="From"
        role="group"
        [currencies]="engine.listCurrenciesFrom()"
        [activeCurrency]="currencyFrom() ?? undefined"
        (onClick)="setCurrencyFrom($event)"
      />
      <span class="text-ink-soft">to</span>
      <app-currency-selector
        aria-label="To"
        role="group"
        [currencies]="engine.listCurrenciesTo()"
        [activeCurrency]="currencyTo() ?? undefined"
        (onClick)="setCurrencyTo($event)"
      />
      <br-icon-button class="ml-auto" label="Refresh rates" icon="refresh" (onClick)="refreshRate()" />
    </div>
    <p class="mt-3 min-h-7 text-lg font-black" role="status">
      @if (engine.lumra_rate(); as rate) {
        1 {{ currencyFrom()?.currencyName }} = {{ rateFigure(rate) }} {{ currencyTo()?.currencyName }}
      }
    </p>
    <br-pills class="mt-2" label="Period" [options]="periods" [value]="period()" (valueChange)="onChange($event!)" />
    <app-rate-chart class="mt-3" [shownTrend]="shownTrend" [days]="period()" (retry)="getCurrencyTrendData()" />
    <div class="mt-5 flex flex-wrap gap-3">
      @if (canConvertAtOwnRate) {
        <br-button label="Convert at your rate" [disabled]="!pair()" (onClick)="convert()" />
      }
      @if (!isFavourite()) {
        <br-button
          variant="secondary"
          label="Add to favourites"
          [busy]="busy()"
          [disabled]="!pair()"
          (onClick)="addToFavourites()"
        />
      }
    </div>
    <br-accordion class="mt-6">
      <br-accordion-item heading="Create a rate alert">
        <app-create-alerts-section
          [currencies]="currencies()"
          [currencyFrom]="currencyFrom() ?? undefined"
          [currencyTo]="currencyTo() ?? undefined"
        />
      </br-accordion-item>
    </br-accordion>
  `,
})
export class CurrencyTrendsChartComponent {
  /** The pair chosen among the favourites, with its rates. */
  readonly currencyTrend = input<CurrencyTrend>();
  readonly favourites = input<readonly CurrencyTrend[]>([]);
  /** Whether a favourite is being added or removed. */
  readonly busy = input(false, { transform: booleanAttribute });
  /**
   * Asks the host to save the pair, given as currency ids. The host answers through busy and
   * favourites; once favourites holds the pair, the button disappears.
   */
  readonly emitNewCurrencyPair = output<FavouritePair>();
  /** Emits when the chart shows a pair of its own in place of `currencyTrend`. */
  readonly otherPairSelected = output<void>();

  private readonly analytics = inject(GoogleAnalytics);
  private readonly panels = inject(WalletModalService);
  private readonly store = inject(Store);
  protected readonly canConvertAtOwnRate = inject(AppDataService).checkIfPermissionExist(
    CorePermission.writeExchangeLaterMenu,
  );
  protected readonly currencies = this.store.selectSignal(getCurrencyData);
  /**
   * Made with new and not by injection, so Angular does not clean it up; the constructor registers
   * destroy for that.
   */
  protected readonly engine = new ConversionUtils(
    this.store,
    inject(WalletService),
    inject(FixerService),
    inject(ToasterService),
    inject(LoaderService),
  );
  protected readonly shownTrend = new ShownTrend();
  protected readonly periods = periods;
  protected readonly period = signal(periods[0].value);
  protected readonly rateFigure = rateFigure;
  protected readonly currencyFrom = computed(() => this.engine.currencyFrom());
  protected readonly currencyTo = computed(() => this.engine.currencyTo());
  /**
   * Undefined until both currencies are set, which disables the two buttons and makes
   * getCurrencyTrendData do nothing.
   */
  protected readonly pair = computed(() => {
    const [currencyFrom, currencyTo] = [this.currencyFrom(), this.currencyTo()];
    return currencyFrom && currencyTo ? { currencyFrom, currencyTo } : undefined;
  });

  /**
   * Depends on the favourites and on both currencies, so it is worked out again when the host's
   * list or the pair changes. A null currency is turned into undefined before the comparison.
   */
  protected readonly isFavourite = computed(() =>
    isFavourite(this.favourites(), this.currencyFrom() ?? undefined, this.currencyTo() ?? undefined),
  );

  constructor() {
    inject(DestroyRef).onDestroy(() => this.engine.destroy());
    this.engine.customRate.set(true);
    // One unit, in line with the 1 that the template prints before the rate.
    this.engine.setSellAmount('1');
    // Not awaited, so the effects below are set up at once. A failed start is swallowed so that it
    // does not surface as an unhandled rejection.
    this.engine.init(false).catch(() => undefined);
    // Runs when the currency list arrives or changes. With fewer than two currencies the pair is
    // left alone.
    effect(() => {
      const [from, to] = this.currencies();
      if (!from || !to) return;
      // A favourite may have been chosen before the currencies arrived.
      const trend = untracked(this.currencyTrend);
      // Untracked because showPair ends up reading pair(). If the effect depended on that,
      // choosing another currency would run it again and put the first two back.
      untracked(() => (trend ? this.showTrend(trend) : this.showPair(from, to)));
    });
    // Follows the host's choice of favourite. An input that goes back to undefined leaves the
    // chart as it is, so the host can clear its choice after otherPairSelected without disturbing
    // the user's own pair.
    effect(() => {
      const trend = this.currencyTrend();
      if (trend) untracked(() => this.showTrend(trend));
    });
  }

  /** Without `getTrend`, the live rate is left to the `setCurrencyTo` that follows. */
  protected setCurrencyFrom(currency: Currency, getTrend = true): void {
    this.track('ADD_TO_FAVORITE_CURRENCY_TRENDS_CURRENCY_FROM', GA_EVENTS.SELECTED);
    // The promise is not awaited, yet showSelectedPair reads the pair straight after. The engine
    // therefore has to update its currency before it first waits, or past rates would be loaded
    // for the old pair.
    void this.engine.setCurrencyFrom(currency, getTrend);
    if (getTrend) this.showSelectedPair();
  }

  /**
   * Here getTrend governs only the past rates and the event to the host; the engine is called in
   * the same way in both cases.
   */
  protected setCurrencyTo(currency: Currency, getTrend = true): void {
    this.track('ADD_TO_FAVORITE_CURRENCY_TRENDS_CURRENCY_TO', GA_EVENTS.SELECTED);
    void this.engine.setCurrencyTo(currency);
    if (getTrend) this.showSelectedPair();
  }

  protected onChange(days: number): void {
    this.track('SET_CURRENCY_TRENDS_DURATION', GA_EVENTS.SELECTED);
    // Only the number of days passed to the chart changes; past rates are not loaded again from
    // here.
    this.period.set(days);
  }

  protected refreshRate(): void {
    this.track('REFRESH_RATE', GA_EVENTS.CLICK);
    this.getCurrencyTrendData();
  }

  protected convert(): void {
    this.track('CONVERT_CURRENCY_PAIRS', GA_EVENTS.SELECTED);
    // The button is disabled without a pair, which is what makes the non-null assertion hold.
    const { currencyFrom: currencyFromProp, currencyTo: currencyToProp } = this.pair()!;
    this.panels.convertMoney({ currencyFromProp, amountFromProp: '', currencyToProp });
  }

  protected addToFavourites(): void {
    this.track('ADD_TO_FAVORITE_SUBMIT', GA_EVENTS.CLICK);
    const { currencyFrom, currencyTo } = this.pair()!;
    this.emitNewCurrencyPair.emit({ currencyFromId: currencyFrom.id, currencyToId: currencyTo.id });
  }

  /**
   * Serves the refresh button, a newly chosen pair and the chart's own retry.
   */
  protected getCurrencyTrendData(): void {
    const pair = this.pair();
    if (pair) void this.shownTrend.load(pair);
  }

  private showSelectedPair(): void {
    // Emitted before the loading starts, so the host can drop its selected favourite first.
    this.otherPairSelected.emit();
    this.getCurrencyTrendData();
  }

  /**
   * The order matters. The first call passes false and leaves the rates to the second, when both
   * currencies are in place; loading after the first would pair the new source with the previous
   * target.
   */
  private showPair(from: Currency, to: Currency): void {
    this.setCurrencyFrom(from, false);
    this.setCurrencyTo(to);
  }

  /**
   * Both calls pass false, so no past rates are loaded and otherPairSelected stays silent: this
   * pair is the host's own choice. The rates that came with the trend are then shown directly.
   */
  private showTrend(trend: CurrencyTrend): void {
    this.setCurrencyFrom(trend.currencyFrom, false);
    this.setCurrencyTo(trend.currencyTo, false);
    this.shownTrend.show(trend);
  }

  /**
   * The category is given by its key, so a misspelt one does not compile.
   */
  private track(category: keyof typeof GA_CATEGORY, action: string): void {
    this.analytics.trackEvent(GA_CATEGORY[category], action, GA_LABEL.CURRENCY_TRENDS_SCREEN);
  }
}
