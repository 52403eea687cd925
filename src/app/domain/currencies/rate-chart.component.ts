/*
 * Draws the daily rates held by a `ShownTrend`, or explains why there are none. Points come before
 * a failure, so rates that are still held stay visible when loading them again fails. After that
 * come the failure, a pair without rates, loading, and the invitation to choose a pair. The
 * extremes and the description all follow from the one computed chart.
 */
import { Component, booleanAttribute, computed, input, output } from '@angular/core';

import { BrioChartComponent } from '@brio/chart.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { nameOfPair, rateFigure } from './rate.text';
import { chartOf } from './rates';
import type { ShownTrend } from './shown.trend';

/** A pair's daily rates over a number of days, as a chart and in words. */
@Component({
  selector: 'app-rate-chart',
  imports: [BrioChartComponent, BrioSkeletonComponent, BrioStateComponent],
  host: { class: 'block' },
  template: `
    @let shown = chart();
    @if (shown?.points?.length) {
      <br-chart
        [height]="height()"
        [label]="description()"
        [labels]="shown!.labels"
        [series]="[{ name: description(), values: shown!.points }]"
        [maxLabels]="maxLabels()"
        [format]="format"
      />
      <p class="mt-2 text-sm text-ink-soft">
        Lowest <b class="text-ink">{{ format(lowest()) }}</b>, highest <b class="text-ink">{{ format(highest()) }}</b>
      </p>
    } @else if (shownTrend().failure(); as reason) {
      <br-state kind="failed" heading="The rates did not load" [text]="reason" (action)="retry.emit()" />
    } @else if (shownTrend().trend()) {
      <br-state
        icon="monitoring"
        heading="No rates yet"
        [filtered]="false"
        text="This pair has no daily rates so far."
      />
    } @else if (shownTrend().loading()) {
      <span role="status" class="sr-only">Loading</span>
      <br-skeleton class="w-full" [style.height.px]="height()" />
    } @else {
      <br-state
        icon="monitoring"
        heading="Choose two currencies"
        text="Their daily rates will appear here. You can also choose a pair from a list."
      />
    }
  `,
})
export class RateChartComponent {
  readonly shownTrend = input.required<ShownTrend>();
  /**
   * An upper limit: a pair with five daily rates shows five, even for 30 days.
   */
  readonly days = input.required<number>();
  readonly withYear = input(false, { transform: booleanAttribute });
  readonly maxLabels = input(10);
  readonly height = input(220);
  readonly retry = output<void>();

  protected readonly chart = computed(() => {
    const trend = this.shownTrend().trend();
    // Without a trend there is no chart; a trend without `data` gives an empty one, which leads to
    // "No rates yet".
    return trend && chartOf(trend.data ?? [], trend.updatedAt, this.days(), this.withYear());
  });
  /**
   * Covers the displayed days, not the whole history. `Math.min` of nothing is Infinity, so this
   * is for use only when there are points, as in the template.
   */
  protected readonly lowest = computed(() => Math.min(...(this.chart()?.points ?? [])));
  protected readonly highest = computed(() => Math.max(...(this.chart()?.points ?? [])));
  /**
   * Needs a trend and at least one point. Gives, for example, "GBP to EUR, from 1.1600 on 03-09 to
   * 1.1700 on 03-10".
   */
  protected readonly description = computed(() => {
    const { points = [], labels = [] } = this.chart() ?? {};
    const ends = `from ${rateFigure(points[0])} on ${labels[0]} to ${rateFigure(points.at(-1))} on ${labels.at(-1)}`;
    return `${nameOfPair(this.shownTrend().trend()!)}, ${ends}`;
  });
  /**
   * Shorter than `rateFigure`: 1923.08 becomes 1,923.1.
   */
  protected readonly format = (rate: number) => rate.toLocaleString('en', { maximumSignificantDigits: 5 });
}
