import { Component, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { LoaderService } from '@app/core/notices/loader.service';
import { TitleService } from '@app/core/pages/title.service';
import { messageOf } from '@app/core/requests/failure';
import { getAuthData } from '@app/core/session/auth.state';
import type { CaseFigures } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioStateComponent } from '@brio/state.component';
import { type Interval, durationText, intervals, rangeOf } from './intervals';

/** "user" counts the operator's own cases, "team" those of the role. */
type View = 'user' | 'team';

/** What is on show, and of whom and when it tells. */
interface Shown {
  view: View;
  interval: Interval;
  data: CaseFigures;
}

type Figure = [name: string, value: string | number, tone?: string];

/** How the cases of an operator or a team stand in one stretch of time. */
@Component({
  selector: 'app-dashboard-cm-v2',
  imports: [BrioIconButtonComponent, BrioPillsComponent, BrioSelectComponent, BrioStateComponent],
  host: { class: 'block min-h-0 flex-1 overflow-y-auto' },
  template: `
    <div class="flex flex-wrap items-center gap-3 border-b border-line px-gutter py-3">
      <br-pills
        class="mr-auto"
        label="Whose cases"
        [options]="views"
        [value]="view()"
        (onChange)="updateView($event.value)"
      />
      @if (failure() && shown()) {
        <p role="alert" class="text-error">The new figures did not load. {{ failure() }}</p>
      }
      <br-select
        hideLabel
        class="w-40"
        label="Period"
        [options]="periods"
        [value]="interval()"
        (valueChange)="updateTime($event)"
      />
      <br-icon-button label="Refresh" icon="refresh" [busy]="loading()" (onClick)="refreshData()" />
    </div>
    @if (failure() && !shown()) {
      <br-state kind="failed" heading="The figures did not load" [text]="failure()" (action)="refreshData()" />
    } @else {
      <div class="flex flex-col gap-8 px-gutter py-6" [attr.aria-busy]="loading()">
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
                  <dd class="text-2xl font-black" [class]="figure[2]" [class.text-ink-faint]="loading()">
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
  private readonly owner = inject(Store).selectSignal(getAuthData);
  protected readonly views = [
    { name: 'My cases', value: 'user' as const },
    { name: "My team's cases", value: 'team' as const },
  ];
  protected readonly periods = intervals.map((name) => ({ name, value: name }));

  protected readonly view = signal<View>('user');
  protected readonly interval = signal<Interval>('This Month');
  protected readonly shown = signal<Shown | undefined>(undefined);
  protected readonly loading = signal(false);
  protected readonly failure = signal('');
  private newest = 0;

  protected readonly groups = computed((): { heading: string; figures: Figure[] }[] => {
    const data = this.shown()?.data;
    const of = (name: Exclude<keyof CaseFigures, 'firstResponseTime'>) => data?.[name] ?? '–';
    const red = (count?: number) => (count ? 'text-error' : '');
    return [
      {
        heading: 'To do',
        figures: [
          ['Wait for a first reply', of('waitingForFirstReply')],
          ['Without an assignee', of('unassigned')],
          ['Overdue', of('overdue'), red(data?.overdue)],
          ['Escalated', of('escalated'), red(data?.escalated)],
        ],
      },
      {
        heading: 'Where they stand',
        figures: [
          ['Open', of('open')],
          ['Pending', of('pending')],
          ['Resolved', of('resolved')],
          ['Closed', of('closed')],
        ],
      },
      {
        heading: 'How we did',
        figures: [
          ['First response', data ? durationText(data.firstResponseTime[0]?.firstResponseTime ?? 0) : '–'],
          ['Satisfaction', of('satisfaction')],
          ['Reopened', of('reopened')],
        ],
      },
    ];
  });

  constructor() {
    inject(TitleService).setDashboardHeader('CM Dashboard');
    void this.refreshData();
  }

  protected updateView(view: View): void {
    this.view.set(view);
    void this.refreshData();
  }

  protected updateTime(interval: Interval): void {
    this.interval.set(interval);
    void this.refreshData();
  }

  /** Only the newest choice counts. If it fails, the marks go back to what the figures tell of. */
  protected async refreshData(): Promise<void> {
    const asked = ++this.newest;
    const [view, interval, { profile, roleName }] = [this.view(), this.interval(), this.owner()];
    const { from, to } = rangeOf(interval);
    const reference = (view === 'user' ? profile?.profile?.reference : roleName) ?? '';
    this.loading.set(true);
    this.failure.set('');
    this.loader.setBusy();
    try {
      const data = await this.cases.dashboardData(from, to, view, reference);
      if (asked === this.newest) this.shown.set({ view, interval, data });
    } catch (failure) {
      if (asked !== this.newest) return;
      this.failure.set(messageOf(failure));
      const { view: heldView = view, interval: heldInterval = interval } = this.shown() ?? {};
      this.view.set(heldView);
      this.interval.set(heldInterval);
    } finally {
      this.loader.unsetBusy();
      if (asked === this.newest) this.loading.set(false);
    }
  }
}
