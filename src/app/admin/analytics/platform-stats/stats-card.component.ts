/*
 * Draws the shared frame for one group of figures: heading, optional note, legend, filters and the
 * chart or a message in its place. The parent passes its stats object as card, and the template
 * reads that object's signals. Loading starts once in ngOnInit; after that the version switch and
 * the retry action call filter.load again. Without data the body shows a failure or a skeleton.
 * Data that is present during a request is shown dimmed, and a failure then appears as an alert
 * above it.
 */
import { Component, type OnInit, booleanAttribute, computed, input } from '@angular/core';

import { BrioFiguresComponent } from '@brio/figures.component';
import { BrioPopoverComponent } from '@brio/popover.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import type { AbstractDashboardStats } from './abstract-dashboard-stats';
import { DashboardStatsStripFiltersComponent } from './dashboard-stats-strip-filters.component';

/** A group of figures with its filters. */
@Component({
  selector: 'app-stats-card',
  imports: [
    BrioFiguresComponent,
    BrioPopoverComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioSwitchComponent,
    DashboardStatsStripFiltersComponent,
  ],
  host: { class: 'block' },
  template: `
    @let stats = card();
    @let filter = stats.statsFilter;
    <section [attr.aria-label]="stats.heading">
      <div class="flex min-h-8 flex-wrap items-center gap-x-4 gap-y-1">
        <h2 [class]="large() ? 'text-lg font-black' : 'text-base font-bold'">{{ stats.heading }}</h2>
        @if (stats.note(); as note) {
          <br-popover class="-ml-3" label="What these figures include">{{ note }}</br-popover>
        }
        <span class="inline-flex gap-4 text-ink-soft empty:hidden">
          @for (name of legend(); track name) {
            <span class="inline-flex items-center gap-1.5"
              ><span class="size-2.5 rounded-sm" [class]="$first ? 'bg-chart-1' : 'bg-chart-2'"></span>{{ name }}</span
            >
          }
        </span>
        @if (stats.hasVersions) {
          <span class="ml-auto inline-flex items-center gap-2 text-ink-soft">
            <span aria-hidden="true">New onboarding</span>
            <br-switch
              hideLabel
              label="Clients from the new onboarding"
              [checked]="filter.selection().showNewOnboarding"
              (checkedChange)="filter.load({ showNewOnboarding: $event })"
            />
          </span>
        }
        <app-dashboard-stats-strip-filters
          [class]="!large() ? '-ml-3 w-full' : stats.hasVersions ? '-mr-3' : '-mr-3 ml-auto'"
          [label]="stats.heading + (stats.isByUserType ? ', users' : ', period')"
          [dashboardFilter]="filter"
          [byUserType]="stats.isByUserType"
        />
      </div>
      @if (filter.failure() && filter.data()) {
        <p role="alert" class="mt-3 text-error">The new figures did not load. {{ filter.failure() }}</p>
      }
      <div class="mt-3" [class.opacity-60]="filter.loading()" [attr.aria-busy]="filter.loading()">
        @if (!filter.data()) {
          @if (filter.failure(); as text) {
            <br-state kind="failed" heading="The figures did not load" [text]="text" (action)="filter.load()" />
          } @else {
            <br-skeleton [rows]="4" />
          }
        } @else if (stats.chart(); as chart) {
          @if (stats.open; as open) {
            <br-figures
              [kind]="chart.kind"
              [label]="stats.heading"
              [labels]="chart.labels"
              [series]="chart.series"
              (selected)="open($event)"
            />
          } @else {
            <br-figures [kind]="chart.kind" [label]="stats.heading" [labels]="chart.labels" [series]="chart.series" />
          }
        } @else if (filter.loading()) {
          <br-skeleton [rows]="4" />
        } @else {
          <br-state heading="Nothing to show" text="Choose a longer period to see more." />
        }
      </div>
    </section>
  `,
})
export class StatsCardComponent implements OnInit {
  /**
   * The figures differ in type from card to card, and the template needs none of that type, hence
   * any. As a required input it throws if it is read before the parent has bound it, so nothing
   * here reads it during construction.
   */
  readonly card = input.required<AbstractDashboardStats<any>>();
  /** For the two main cards of the page. */
  readonly large = input(false, { transform: booleanAttribute });
  /** The names of the series if there are several. */
  protected readonly legend = computed(() => {
    // A chart of null and a chart with one series both give an empty legend, as the heading is
    // then enough. Two series such as Exchange Now and Exchange Later give two entries. The
    // template colours the first one differently from those after it, so the order of the series
    // matters.
    const series = this.card().chart()?.series ?? [];
    return series.length > 1 ? series.map(({ name }) => name) : [];
  });

  /**
   * This is the earliest hook in which the required input has its value. It runs once per
   * component, so the first request is made here and later ones come from the filters, the switch
   * or the retry action.
   */
  ngOnInit(): void {
    void this.card().statsFilter.load();
  }
}
