/*
 * Shows the operator's reminders of one type, a page at a time and grouped by date. The selection,
 * the loaded page, the loading state and any error live in one filter object that the template
 * reads and whose load() it calls with the parts that change. While a reload runs, existing rows
 * stay visible but faded; the skeleton appears when there are none. The text for an empty list
 * waits until loading has ended, so it doesn't flash up before the answer.
 */
import { Component, computed, inject } from '@angular/core';

import { DashboardStatsService } from '@app/admin/analytics/dashboard.stats.service';
import { onOpenedAgain } from '@app/core/lists/opened.again';
import { GroupByDatePipe } from '@app/core/format/group-by-date.pipe';
import { EReminderType } from '@app/domain/messages/reminder';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { onPanelsClosed } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { ReminderFilters } from './reminder.filters';
import { RemindersCardComponent } from './reminders-card.component';

/**
 * Keyed by the reminder type, so a new type offered in LABELS needs a heading here as well.
 */
const emptyHeadings = {
  [EReminderType.UPCOMING]: 'Nothing is coming up',
  [EReminderType.TODAY]: 'Nothing for today',
  [EReminderType.PAST]: 'No past reminders',
};

/** The operator's reminders, which come from notes and orders. */
@Component({
  selector: 'app-reminders',
  imports: [
    BrioPaginationComponent,
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    GroupByDatePipe,
    RemindersCardComponent,
  ],
  host: { class: 'flex min-w-0 flex-1 flex-col' },
  template: `
    @let filter = reminderFilter;
    @let shown = filter.data();
    <div class="flex min-h-8 flex-wrap items-center justify-between gap-x-4">
      <h2 class="text-lg font-black">Reminders</h2>
      <br-pills
        label="Reminders"
        [options]="LABELS"
        [value]="filter.selection().type"
        (onChange)="filter.load({ type: $event.value, page: 1 })"
      />
    </div>
    @if (filter.failure(); as text) {
      @if (shown) {
        <p role="alert" class="mt-3 text-error">The reminders did not load. {{ text }}</p>
      } @else {
        <br-state kind="failed" heading="The reminders did not load" [text]="text" (action)="filter.load()" />
      }
    }
    @if (!shown?.items?.length && filter.loading()) {
      <br-skeleton class="mt-4" [rows]="5" />
    }
    <div class="flex-1" [class.opacity-60]="filter.loading()" [attr.aria-busy]="filter.loading()">
      @for (group of datedReminders() | groupByDate: 'date'; track group.date) {
        <h3 class="mt-3 border-b border-line pb-2 text-xs font-bold text-ink-soft">{{ group.date }}</h3>
        <ul>
          @for (reminder of group.elements; track reminder.id) {
            <li class="border-b border-line"><app-reminders-card [reminder]="reminder" /></li>
          }
        </ul>
      } @empty {
        @if (shown && !filter.loading()) {
          <br-state
            icon="schedule"
            [heading]="emptyHeadings[filter.selection().type]"
            text="Reminders appear here when they are due. Set one on a note about a client or an order."
          />
        }
      }
    </div>
    @if ((shown?.total ?? 0) > 10) {
      <br-pagination
        class="mt-4"
        label="Pages of reminders"
        [page]="filter.selection().page"
        [pageSize]="filter.selection().customPageSize"
        [total]="shown!.total"
        (pageChange)="filter.load({ page: $event })"
        (pageSizeChange)="filter.load({ page: 1, customPageSize: $event })"
      />
    }
  `,
})
export class RemindersComponent {
  /**
   * Choosing another type or page size also goes back to page 1, because the current page may not
   * exist in the new result: 25 reminders fill three pages of 10 but only one of 50. The
   * pagination depends on a total above 10, not on the chosen size, so it is still there to switch
   * back from 50.
   */
  protected readonly reminderFilter = new ReminderFilters(inject(DashboardStatsService));
  protected readonly LABELS = [
    { name: 'Upcoming', value: EReminderType.UPCOMING },
    { name: 'Today', value: EReminderType.TODAY },
    { name: 'Past', value: EReminderType.PAST },
  ];
  protected readonly emptyHeadings = emptyHeadings;
  /**
   * A reminder without its own date takes the one from its note's settings, so that both the
   * grouping and the card have it. The reminders are copied rather than changed, which leaves the
   * loaded data as it was. Each load also gives the cards new objects, and with them the seen
   * state the back end reported.
   */
  protected readonly datedReminders = computed(() =>
    this.reminderFilter
      .data()
      ?.items.map((reminder) => ({ ...reminder, date: reminder.date ?? reminder.notes?.settings?.reminderDate })),
  );

  constructor() {
    void this.reminderFilter.load();
    // Notes and orders open from the cards, and work done there may change the reminders, so the
    // list is loaded again with no change to the selection.
    onPanelsClosed(() => void this.reminderFilter.load());
    onOpenedAgain(() => void this.reminderFilter.load());
  }
}
