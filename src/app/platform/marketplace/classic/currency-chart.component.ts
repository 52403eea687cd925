/*
 * Draws a pair's daily rates for the period chosen in the pills. The pills write the `period`
 * signal, `chart` passes it with the inputs to `chartOf`, and `series` wraps the resulting points
 * for the chart, so a new period or new rates update labels and values together.
 */
import { Component, computed, input, signal } from '@angular/core';

import { BrioChartComponent } from '@brio/chart.component';
import { BrioPillsComponent } from '@brio/pills.component';
import type { Moment } from '@app/core/format/read.date';
import { chartOf } from '@app/domain/currencies/rates';

/**
 * Values are numbers of days, as `chartOf` takes them. The first entry is the period shown at the
 * start.
 */
const periods = [
  { name: '1 week', value: 7 },
  { name: '1 month', value: 30 },
  { name: '3 months', value: 90 },
  { name: '6 months', value: 180 },
];

/** A chart of a pair's daily rate over the selected period. */
@Component({
  selector: 'app-currency-chart',
  imports: [BrioChartComponent, BrioPillsComponent],
  host: { class: 'block' },
  template: `
    <br-pills label="Period" [options]="periods" [(value)]="period" />
    <br-chart class="mt-3" [label]="label()" [labels]="chart().labels" [series]="series()" [format]="format" />
  `,
})
export class CurrencyChartComponent {
  /** One rate per day, oldest first. */
  readonly points = input.required<readonly number[]>();
  readonly lastDate = input.required<Moment>();
  readonly label = input.required<string>();

  protected readonly periods = periods;
  protected readonly period = signal(periods[0].value);
  protected readonly chart = computed(() => chartOf(this.points(), this.lastDate(), this.period()));
  /**
   * Reads the points from `chart()` and not from the input, which still holds the days outside the
   * period and wouldn't match the labels.
   */
  protected readonly series = computed(() => [{ name: this.label(), values: this.chart().points }]);
  /**
   * Keeps five digits in all, not five decimals: 1.164237 becomes 1.1642 and 182.456 becomes
   * 182.46.
   */
  protected readonly format = (rate: number) => rate.toLocaleString('en', { maximumSignificantDigits: 5 });
}
