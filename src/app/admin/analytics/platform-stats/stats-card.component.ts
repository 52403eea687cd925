import { Component, type OnInit, input } from '@angular/core';

import { BrioChartComponent } from '@brio/chart.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import type { AbstractDashboardStats } from './abstract-dashboard-stats';
import { DashboardStatsStripFiltersComponent } from './dashboard-stats-strip-filters.component';

/** One group of figures with the choice of what they tell of. */
@Component({
  selector: 'app-stats-card',
  imports: [
    BrioChartComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioSwitchComponent,
    DashboardStatsStripFiltersComponent,
  ],
  host: { class: 'block' },
  template: `
    @let stats = card();
    @let filter = stats.statsFilter;
    <section class="flex flex-col gap-4" [attr.aria-label]="stats.heading">
      <div class="flex min-h-8 flex-wrap items-center justify-between gap-x-4 gap-y-1">
        <h2 class="text-lg font-black">{{ stats.heading }}</h2>
        <app-dashboard-stats-strip-filters
          [label]="stats.heading + (stats.isByUsers ? ', users' : ', period')"
          [dashboardFilter]="filter"
          [byUsers]="stats.isByUsers"
        />
      </div>
      @if (stats.hasVersions) {
        <br-switch
          label="Clients of the new onboarding"
          [checked]="filter.choice().showNewOnboarding"
          (checkedChange)="filter.ask({ showNewOnboarding: $event })"
        />
      }
      @if (filter.failure() && filter.data()) {
        <p role="alert" class="text-error">The new figures did not load. {{ filter.failure() }}</p>
      }
      <div [class.opacity-60]="filter.loading()" [attr.aria-busy]="filter.loading()">
        @if (!filter.data()) {
          @if (filter.failure(); as text) {
            <br-state kind="failed" heading="The figures did not load" [text]="text" (action)="filter.ask()" />
          } @else {
            <br-skeleton [rows]="5" />
          }
        } @else if (stats.chart(); as chart) {
          @if (stats.open; as open) {
            <br-chart
              fromZero
              [kind]="chart.kind"
              [label]="stats.heading"
              [labels]="chart.labels"
              [series]="chart.series"
              (choose)="open($event)"
            />
            <p class="mt-2 text-sm text-ink-soft empty:hidden">{{ stats.note() }}</p>
          } @else {
            <br-chart
              fromZero
              told
              [kind]="chart.kind"
              [label]="stats.heading"
              [labels]="chart.labels"
              [series]="chart.series"
            />
          }
        } @else {
          <br-state heading="Nothing to count" text="Choose a longer period to see more." />
        }
      </div>
    </section>
  `,
})
export class StatsCardComponent implements OnInit {
  readonly card = input.required<AbstractDashboardStats<any>>();

  ngOnInit(): void {
    void this.card().statsFilter.ask();
  }
}
