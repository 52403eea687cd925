/*
 * Shows a pair's rate, its chart over a chosen period and the buttons for that pair. When the pair
 * changes, an effect first shows any rates that came with it and then loads the latest ones into
 * `shownTrend`, which the template and the chart read. Refreshing and retrying use the same
 * `getCurrencyTrendData`. Adding a favourite only emits the two ids; the parent does the saving
 * and reports progress through `busy`.
 */
import { Component, booleanAttribute, computed, effect, inject, input, output, signal, untracked } from '@angular/core';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Currency } from '@app/domain/currencies/currency';
import type { CurrencyTrend } from '@app/domain/currencies/currency.trends.service';
import { type FavouritePair, isFavourite } from '@app/domain/currencies/favourite.filters';
import { RateChangeComponent } from '@app/domain/currencies/rate-change.component';
import { RateChartComponent } from '@app/domain/currencies/rate-chart.component';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { changeSinceStart, chartOf } from '@app/domain/currencies/rates';
import { ShownTrend } from '@app/domain/currencies/shown.trend';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPillsComponent } from '@brio/pills.component';

/** A currency pair, with or without its rates. */
export type SelectedPair = Partial<CurrencyTrend>;

/**
 * The values are days and serve as the keys of `maxLabels` too, so a period added here needs an
 * entry there, or its lookup gives undefined. For 3M, the value 90 leads to at most 3 dates.
 */
const periods = [
  { name: '1W', value: 7 },
  { name: '1M', value: 30 },
  { name: '3M', value: 90 },
  { name: '6M', value: 180 },
  { name: '1Y', value: 365 },
];
/** Maximum number of dates below the chart, by the period's length in days. */
const maxLabels: Record<number, number> = { 7: 7, 30: 4, 90: 3, 180: 6, 365: 12 };

/** The chart of a pair's rate, and the actions for that pair. */
@Component({
  selector: 'v-trend-chart',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioPillsComponent,
    FormatDatePipe,
    RateChangeComponent,
    RateChartComponent,
  ],
  host: { class: 'block' },
  template: `
    @if (shownTrend.trend(); as trend) {
      <div class="flex flex-wrap items-baseline gap-x-3 gap-y-1">
        <p class="text-3xl font-black">
          {{ rateFigure(trend.rate) }}
          <span class="text-xl font-normal text-ink-soft">{{ trend.currencyTo.currencyName }}</span>
        </p>
        <app-rate-change [change]="rateDifference(trend)" />
        <span class="text-sm text-ink-soft"
          >for 1 {{ trend.currencyFrom.currencyName }}, since {{ firstDay() | formatDate }}</span
        >
      </div>
    }
    @if (isChartExpandable()) {
      <div class="mt-4 flex items-center gap-2" [class.hidden]="!pair()">
        <br-pills
          class="-ml-3"
          label="Period"
          [options]="periods"
          [value]="period()"
          (valueChange)="onChange($event!)"
        />
        <br-icon-button
          class="ml-auto"
          label="Refresh rates"
          icon="refresh"
          [busy]="shownTrend.loading()"
          (onClick)="refreshRate()"
        />
      </div>
      <app-rate-chart
        withYear
        class="mt-3"
        [height]="320"
        [shownTrend]="shownTrend"
        [days]="period()"
        [maxLabels]="maxLabels[period()]"
        (retry)="getCurrencyTrendData()"
      />
    }
    <div class="mt-5 flex flex-wrap gap-3" [class.hidden]="!pair()">
      @if (isExpandable()) {
        <br-button
          variant="secondary"
          icon="monitoring"
          [label]="chartExpanded() ? 'Hide chart' : 'Show chart'"
          (onClick)="chartExpanded.set(!chartExpanded())"
        />
      }
      @if (canConvertAtOwnRate) {
        <br-button variant="secondary" label="Convert at your rate" (onClick)="convert()" />
      }
      @if (!isFavourite()) {
        <br-button variant="secondary" label="Add to favourites" [busy]="busy()" (onClick)="addToFavourites()" />
      }
    </div>
  `,
})
export class TrendChartComponent {
  readonly currencyFrom = input<Currency>();
  readonly currencyTo = input<Currency>();
  readonly currencyTrend = input<SelectedPair>();
  /** Whether the user can show and hide a pair's chart, which starts hidden. */
  readonly isExpandable = input(false, { transform: booleanAttribute });
  readonly favourites = input<readonly CurrencyTrend[]>([]);
  /** Whether a change to the favourites is in progress. */
  readonly busy = input(false, { transform: booleanAttribute });
  readonly emitNewCurrencyPair = output<FavouritePair>();

  private readonly analytics = inject(GoogleAnalytics);
  private readonly panels = inject(WalletModalService);
  /**
   * Checked once, when the component is created, so a permission granted later doesn't make the
   * button appear in an existing chart.
   */
  protected readonly canConvertAtOwnRate = inject(AppDataService).checkIfPermissionExist(
    CorePermission.writeExchangeLaterMenu,
  );
  protected readonly shownTrend = new ShownTrend();
  protected readonly chartExpanded = signal(false);
  /**
   * A chart that can't be collapsed is always shown. A collapsible one is shown when expanded and
   * also while no pair is chosen, so choosing a pair hides it until the user asks for it.
   */
  protected readonly isChartExpandable = computed(() => !this.isExpandable() || this.chartExpanded() || !this.pair());
  protected readonly periods = periods;
  /**
   * Starts with the first period, 7 days.
   */
  protected readonly period = signal(periods[0].value);
  protected readonly maxLabels = maxLabels;
  protected readonly rateFigure = rateFigure;
  protected readonly rateDifference = changeSinceStart;
  /**
   * Uses the length of all the data instead of `period()`, so the date beside the rate change
   * stays the same when another period is picked.
   */
  protected readonly firstDay = computed(() => {
    const { data = [], updatedAt } = this.shownTrend.trend() ?? {};
    return chartOf(data, updatedAt, data.length, true).labels[0];
  });
  /**
   * Undefined until both currencies are set. It's computed again only when one of them changes, so
   * the effect below doesn't reload because of other inputs.
   */
  protected readonly pair = computed(() => {
    const [currencyFrom, currencyTo] = [this.currencyFrom(), this.currencyTo()];
    return currencyFrom && currencyTo ? { currencyFrom, currencyTo } : undefined;
  });

  protected readonly isFavourite = computed(() =>
    isFavourite(this.favourites(), this.currencyFrom() ?? undefined, this.currencyTo() ?? undefined),
  );

  constructor() {
    // Both inputs are read outside `untracked`, which makes them the effect's only dependencies.
    // Signals read while showing, tracking or loading would otherwise become dependencies too, and
    // a change to them could start another load.
    effect(() => {
      const [trend, pair] = [this.currencyTrend(), this.pair()];
      untracked(() => {
        // Shows the rates from the list until the latest ones arrive.
        if (trend?.data) this.shownTrend.show(trend as CurrencyTrend);
        // Rates from a list are shown even so, but tracking and loading need both currencies.
        if (!pair) return;
        this.track('ADD_TO_FAVORITE_CURRENCY_TRENDS_CURRENCY_FROM', GA_EVENTS.SELECTED);
        this.track('ADD_TO_FAVORITE_CURRENCY_TRENDS_CURRENCY_TO', GA_EVENTS.SELECTED);
        this.getCurrencyTrendData();
      });
    });
  }

  protected onChange(days: number): void {
    // Changing the period requests nothing: the chart gets the new number of days and works with
    // the rates it already has.
    this.track('SET_CURRENCY_TRENDS_DURATION', GA_EVENTS.SELECTED);
    this.period.set(days);
  }

  protected refreshRate(): void {
    // The click is tracked here and not in `getCurrencyTrendData`, which also runs for a new pair
    // and for a retry; those would be counted as refreshes.
    this.track('REFRESH_RATE', GA_EVENTS.CLICK);
    this.getCurrencyTrendData();
  }

  protected convert(): void {
    this.track('CONVERT_CURRENCY_PAIRS', GA_EVENTS.SELECTED);
    this.panels.convertMoney({
      currencyFromProp: this.currencyFrom(),
      amountFromProp: '',
      currencyToProp: this.currencyTo(),
    });
  }

  protected addToFavourites(): void {
    this.track('ADD_TO_FAVORITE_SUBMIT', GA_EVENTS.CLICK);
    // Must be called with a complete pair. The template sees to that by hiding the buttons while
    // there's none.
    const { currencyFrom, currencyTo } = this.pair()!;
    this.emitNewCurrencyPair.emit({ currencyFromId: currencyFrom.id, currencyToId: currencyTo.id });
  }

  protected getCurrencyTrendData(): void {
    // Does nothing without a complete pair, so callers needn't check. The load isn't awaited; the
    // refresh button follows it through `shownTrend.loading`.
    const pair = this.pair();
    if (pair) void this.shownTrend.load(pair);
  }

  /**
   * Accepts only keys of `GA_CATEGORY`, so a misspelt category fails to compile. The label is the
   * same for every event of this chart.
   */
  private track(category: keyof typeof GA_CATEGORY, action: string): void {
    this.analytics.trackEvent(GA_CATEGORY[category], action, GA_LABEL.CURRENCY_TRENDS_SCREEN);
  }
}
