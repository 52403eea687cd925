/*
 * Shows case statistics as groups of tiles for the operator or their team over a chosen period.
 * Changes to the view or period and the refresh button all go through refreshData, which passes
 * them to the SelectedFigures object that holds the selection, data and loading state. The groups
 * are computed from its data, so the tiles follow by themselves. After a failed load, earlier
 * figures stay visible below an alert; without any, a failure message replaces the tiles.
 */
import { Component, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { SelectedFigures } from '@app/core/lists/selected.figures';
import { LoaderService } from '@app/core/notices/loader.service';
import { TitleService } from '@app/core/pages/title.service';
import { getAuthData } from '@app/core/session/auth.state';
import type { CaseFigures } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioStateComponent } from '@brio/state.component';
import { type Interval, durationText, intervals, rangeOf } from './intervals';

/** "user" shows the operator's own cases, "team" those of the operator's role. */
type View = 'user' | 'team';

/**
 * The optional third element is a CSS class for the value, used to highlight counts that need
 * attention.
 */
type Figure = [name: string, value: string | number, tone?: string];

/** Case statistics of an operator or a team for a selected period. */
@Component({
  selector: 'app-dashboard-cm-v2',
  imports: [BrioIconButtonComponent, BrioPillsComponent, BrioSelectComponent, BrioStateComponent],
  host: { class: 'block min-h-0 flex-1 overflow-y-auto' },
  template: `
    <div class="flex flex-wrap items-center gap-3 border-b border-line px-gutter py-3">
      <br-pills
        class="mr-auto -ml-3"
        label="Whose cases"
        [options]="views"
        [value]="figures.selection().view"
        (onChange)="refreshData({ view: $event.value })"
      />
      @if (figures.failure() && figures.data()) {
        <p role="alert" class="text-error">The new figures did not load. {{ figures.failure() }}</p>
      }
      <br-select
        hideLabel
        class="w-40"
        label="Period"
        [options]="periods"
        [value]="figures.selection().interval"
        (valueChange)="refreshData({ interval: $event })"
      />
      <br-icon-button label="Refresh" icon="refresh" [busy]="figures.loading()" (onClick)="refreshData()" />
    </div>
    @if (figures.failure() && !figures.data()) {
      <br-state kind="failed" heading="The figures did not load" [text]="figures.failure()" (action)="refreshData()" />
    } @else {
      <div class="flex flex-col gap-8 px-gutter py-6" [attr.aria-busy]="figures.loading()">
        @for (group of groups(); track group.heading) {
          <section>
            <h2 class="text-lg font-bold">{{ group.heading }}</h2>
            <dl
              class="mt-3 grid grid-cols-2 gap-px overflow-hidden rounded-lg border border-line bg-line md:grid-cols-4"
            >
              @for (figure of group.figures; track figure[0]) {
                <div
                  class="flex flex-col-reverse justify-end gap-1 bg-raised p-4"
                  [class.col-span-2]="$first && group.figures.length % 2"
                >
                  <dt class="text-ink-soft">{{ figure[0] }}</dt>
                  <dd class="text-2xl font-black" [class]="figure[2]" [class.text-ink-faint]="figures.loading()">
                    {{ figure[1] }}
                  </dd>
                </div>
              }
            </dl>
          </section>
        }
      </div>
    }
  `,
})
export class DashboardCmV2Component {
  private readonly cases = inject(CaseManagementService);
  private readonly loader = inject(LoaderService);
  private readonly auth = inject(Store).selectSignal(getAuthData);
  protected readonly views = [
    { name: 'My cases', value: 'user' as const },
    { name: "My team's cases", value: 'team' as const },
  ];
  /**
   * The name of an interval is both its label and its value, so the select hands back exactly what
   * rangeOf expects.
   */
  protected readonly periods = intervals.map((name) => ({ name, value: name }));

  /**
   * Starts with the operator's own cases for this month. The function turns a selection into a
   * request.
   */
  protected readonly figures = new SelectedFigures<{ view: View; interval: Interval }, CaseFigures>(
    { view: 'user', interval: 'This Month' },
    ({ view, interval }) => {
      // Read at the time of each load, so a refresh uses the profile and role that are in the
      // store by then.
      const { profile, roleName } = this.auth();
      const { from, to } = rangeOf(interval);
      // The meaning of the reference depends on the view: the person's own reference for "user",
      // the name of the role for "team". It is an empty string if the store has neither.
      const reference = (view === 'user' ? profile?.profile?.reference : roleName) ?? '';
      return this.cases.dashboardData(from, to, view, reference);
    },
  );

  /**
   * Also gives all groups before the first response, with dashes as values, so the layout does not
   * jump. In a group with an odd number of tiles the template widens the first one: the three of
   * "How we did" then fill two rows of two, or one row of four. A response without a first
   * response time is shown as a duration of 0, not as a dash.
   */
  protected readonly groups = computed((): { heading: string; figures: Figure[] }[] => {
    const data = this.figures.data();
    // The first response time is excluded, as it is a nested list that needs durationText. A count
    // of 0 is kept, because ?? replaces only null and undefined.
    const valueOf = (name: Exclude<keyof CaseFigures, 'firstResponseTime'>) => data?.[name] ?? '–';
    // Zero and missing counts stay neutral: 3 overdue cases are shown in the error colour, 0 are
    // not.
    const toneOf = (count?: number) => (count ? 'text-error' : '');
    return [
      {
        heading: 'To do',
        figures: [
          ['Awaiting a first reply', valueOf('waitingForFirstReply')],
          ['Unassigned', valueOf('unassigned')],
          ['Overdue', valueOf('overdue'), toneOf(data?.overdue)],
          ['Escalated', valueOf('escalated'), toneOf(data?.escalated)],
        ],
      },
      {
        heading: 'By status',
        figures: [
          ['Open', valueOf('open')],
          ['Pending', valueOf('pending')],
          ['Resolved', valueOf('resolved')],
          ['Closed', valueOf('closed')],
        ],
      },
      {
        heading: 'How we did',
        figures: [
          ['First response', data ? durationText(data.firstResponseTime?.[0]?.firstResponseTime ?? 0) : '–'],
          ['Satisfaction', valueOf('satisfaction')],
          ['Reopened', valueOf('reopened')],
        ],
      },
    ];
  });

  constructor() {
    inject(TitleService).setDashboardHeader('CM Dashboard');
    // Loads the initial selection. A constructor can't wait for it, so the tiles show dashes until
    // the response arrives.
    void this.refreshData();
  }

  /**
   * Takes just the part of the selection that changed, for example { view: 'team' }; the refresh
   * button passes nothing and so loads the current selection again. The global loader is shown for
   * the duration, in addition to the figures' own loading state.
   */
  protected async refreshData(change: Partial<{ view: View; interval: Interval }> = {}): Promise<void> {
    this.loader.setBusy();
    await this.figures.load(change);
    this.loader.unsetBusy();
  }
}
