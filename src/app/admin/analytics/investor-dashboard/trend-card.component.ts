/*
 * Draws one monthly trend as a chart, with a date range that the user can change. The chosen range
 * and the response are held in one SelectedFigures object; the range field and the chart derive
 * from it through computed signals. A new range triggers a load, and its result flows through
 * trendOf into labels and series.
 */
import { Component, type OnInit, computed, inject, input } from '@angular/core';
import { endOfDay, subDays } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import { SelectedFigures } from '@app/core/lists/selected.figures';
import { BrioChartComponent } from '@brio/chart.component';
import { type BrioDateRange, BrioDateRangeComponent } from '@brio/date-range.component';
import { now } from '@brio/now';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { DashboardStatsService } from '../dashboard.stats.service';
import { type Aggregation, type MonthEntry, type SplitEntries, trendOf } from './trends';

interface Range {
  dateFrom: Date;
  dateTo: Date;
}

/** A monthly figure over a period: at first, the last 180 days. */
@Component({
  selector: 'app-trend-card',
  imports: [BrioChartComponent, BrioDateRangeComponent, BrioSkeletonComponent, BrioStateComponent],
  host: { class: 'block' },
  template: `
    <section class="flex flex-col gap-4" [attr.aria-label]="heading()">
      <div class="flex flex-wrap items-center justify-between gap-x-4 gap-y-2">
        <h2 class="text-lg font-black">{{ heading() }}</h2>
        <br-date-range
          hideLabel
          class="w-72 max-w-full"
          [label]="heading() + ', from and to'"
          [value]="range()"
          (valueChange)="onChangeDate($event)"
        />
      </div>
      @if (figures.failure() && figures.data()) {
        <p role="alert" class="text-error">The new figures did not load. {{ figures.failure() }}</p>
      }
      <div [class.opacity-60]="figures.loading()" [attr.aria-busy]="figures.loading()">
        @if (trend(); as trend) {
          @if (trend.labels.length) {
            <br-chart
              fromZero
              screenReaderTable
              [stacked]="trend.series.length > 1"
              [label]="heading()"
              [labels]="trend.labels"
              [series]="trend.series"
            />
          } @else {
            <br-state heading="Nothing in this period" text="Choose a longer period to see more." />
          }
        } @else if (figures.failure(); as text) {
          <br-state kind="failed" heading="The trend did not load" [text]="text" (action)="figures.load()" />
        } @else {
          <br-skeleton [rows]="5" />
        }
      </div>
    </section>
  `,
})
export class TrendCardComponent implements OnInit {
  readonly heading = input.required<string>();
  /** Identifies the figures in the request. */
  readonly action = input.required<string>();
  /**
   * Must suit the entries that the action returns: 'entries' ignores their counts, so monthly
   * totals would each count as one.
   */
  readonly aggregation = input.required<Aggregation>();

  private readonly service = inject(DashboardStatsService);
  /**
   * The function runs on load, not here, so it may read the action input although inputs have no
   * value yet at this point.
   */
  protected readonly figures = new SelectedFigures<Range, MonthEntry[] | SplitEntries | undefined>(
    { dateFrom: subDays(new Date(now()), 180), dateTo: new Date(now()) },
    // The back end expects dates in the long format of `Date.toString()`.
    async ({ dateFrom, dateTo }) => {
      const query = { dateFrom: `${dateFrom}`, dateTo: `${dateTo}` };
      const request = this.service.getDateBasedInvestorDashboardStats<MonthEntry[] | SplitEntries>(
        query,
        this.action(),
      );
      // Without data the answer becomes an empty list, which leads to the message about an empty
      // period; undefined would leave the skeleton in place.
      return (await firstValueFrom(request)).data ?? [];
    },
  );
  protected readonly range = computed((): BrioDateRange => {
    const { dateFrom: from, dateTo: to } = this.figures.selection();
    return { from, to };
  });
  protected readonly trend = computed(() => {
    const data = this.figures.data();
    if (!data) return undefined;
    if (!Array.isArray(data)) return trendOf(data, this.aggregation());
    // A plain list is passed as new users. The second series then has no values, so only the first
    // is kept, under the card's heading; a single series also keeps the chart unstacked.
    const { labels, series } = trendOf({ newUsers: data }, this.aggregation());
    return { labels, series: [{ ...series[0], name: this.heading() }] };
  });

  /**
   * Required inputs can be read from here on; in the constructor, reading the action would throw.
   */
  ngOnInit(): void {
    void this.figures.load();
  }

  protected onChangeDate({ from, to }: BrioDateRange): void {
    // A half-chosen range is ignored. The end moves to the last millisecond of its day, so a range
    // from 1 to 31 May includes the 31st.
    if (from && to) void this.figures.load({ dateFrom: from, dateTo: endOfDay(to) });
  }
}
