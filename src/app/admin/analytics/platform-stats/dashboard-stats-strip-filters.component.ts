/*
 * Shows pills that set either the period or the user group of a DashboardFilters object. It keeps
 * no selection itself: the current value is read from that object, and a choice is passed to its
 * load method.
 */
import { Component, computed, input } from '@angular/core';

import { EDateRange, EUserType } from '@app/domain/people/platform.statistics';
import { BrioPillsComponent } from '@brio/pills.component';
import type { DashboardFilters, StatsFilters } from './dashboard.filters';

const periods = [
  { name: 'Today', value: EDateRange.TODAY },
  { name: 'Week', value: EDateRange.THIS_WEEK },
  { name: 'Month', value: EDateRange.THIS_MONTH },
  { name: 'All', value: EDateRange.ALL },
];
const users = [
  { name: 'Existing User', value: EUserType.EXISTING_USER },
  { name: 'New Users', value: EUserType.NEW_USER },
];

/** Filters statistics by period or by user group. */
@Component({
  selector: 'app-dashboard-stats-strip-filters',
  imports: [BrioPillsComponent],
  host: { class: 'block' },
  template: `
    <br-pills
      [label]="label()"
      [options]="LABELS()"
      [value]="dashboardFilter().selection()[field()]"
      (onChange)="onChangeEntityType($event.value)"
    />
  `,
})
export class DashboardStatsStripFiltersComponent {
  readonly dashboardFilter = input.required<DashboardFilters<any>>();
  readonly label = input('Period');
  readonly byUserType = input(false);

  /**
   * Names the filter that the pills read and write. The type ties it to StatsFilters, so renaming
   * either field there breaks the build here.
   */
  protected readonly field = computed((): keyof StatsFilters & ('days' | 'userType') =>
    this.byUserType() ? 'userType' : 'days',
  );
  protected readonly LABELS = computed((): { name: string; value: string }[] => (this.byUserType() ? users : periods));

  protected onChangeEntityType(value: string): void {
    // Goes back to page 1, as the new selection may have fewer pages. The computed key changes one
    // filter: a choice of period sets days and leaves userType alone.
    void this.dashboardFilter().load({ [this.field()]: value, page: 1 });
  }
}
