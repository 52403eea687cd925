/*
 * Lists one page of reminders from the store, narrowed to those that the user may see, with
 * buttons for the previous and next page. loadRecords() is the one way to change page: it sets the
 * page, has the service fill the store, and the computed list follows. A separate request for the
 * page after tells whether Next can be used. Clicking a reminder leaves for the dashboard and
 * opens its note there.
 */
import { Component, OnInit, booleanAttribute, computed, inject, input, output, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { HumanizeTimePipe } from '@app/core/format/humanize-time.pipe';
import { readDate } from '@app/core/format/read.date';
import { messageOf } from '@app/core/requests/failure';
import { getUserProfileData } from '@app/core/session/session.selector';
import { NotesModalService } from '@app/domain/notes/notes.modal.service';
import { BrioButtonComponent } from '@brio/button.component';
import { now } from '@brio/now';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { getReminders } from './notifications.state';
import type { IReminder } from './reminder';
import { ReminderService } from './reminder.service';

/** An operator's reminders. Clicking one opens its note on the operators' dashboard. */
@Component({
  selector: 'app-reminder-block',
  imports: [BrioButtonComponent, BrioSkeletonComponent, BrioStateComponent],
  host: { class: 'block' },
  template: `
    @if (failure(); as text) {
      <br-state kind="failed" heading="The reminders did not load" [text]="text" (action)="loadRecords(page())" />
    } @else {
      <ul class="-mx-3">
        @for (reminder of reminders(); track reminder.id) {
          <li>
            <button
              type="button"
              class="flex w-full items-start gap-3 rounded-md px-3 py-2.5 text-left transition-colors duration-quick hover:bg-sunken/60"
              (click)="openReminderModel(reminder)"
            >
              <span class="min-w-0 flex-1">
                <span class="block text-xs text-ink-soft">{{ dueText(reminder) }}</span>
                <span class="line-clamp-3 wrap-anywhere" [class.font-bold]="!isSeen(reminder)">{{
                  reminder.notes?.description
                }}</span>
              </span>
              @if (!isSeen(reminder)) {
                <span class="mt-2 size-2 shrink-0 rounded-full bg-brand"><span class="sr-only">New</span></span>
              }
            </button>
          </li>
        }
      </ul>
      @if (!reminders().length) {
        @if (loading()) {
          <br-skeleton rows="3" />
        } @else {
          <br-state
            icon="schedule"
            [heading]="page() > 1 ? 'No more reminders' : 'No reminders'"
            text="Your reminders appear here."
          />
        }
      }
    }
    @if (page() > 1 || hasMore()) {
      <div class="mt-4 flex justify-between gap-3">
        <br-button variant="secondary" label="Previous" [disabled]="page() < 2 || loading()" (onClick)="prevPage()" />
        <br-button variant="secondary" label="Next" [disabled]="!hasMore() || loading()" (onClick)="nextPage()" />
      </div>
    }
  `,
})
export class ReminderBlockComponent implements OnInit {
  /** Whether the component loads the first page itself. */
  readonly isInline = input(false, { transform: booleanAttribute });
  /** Emits when the user moves on to a note. */
  readonly onLeave = output();

  private readonly service = inject(ReminderService);
  private readonly panels = inject(NotesModalService);
  private readonly router = inject(Router);
  private readonly store = inject(Store);
  /**
   * The whole page, including reminders that this user isn't shown.
   */
  private readonly allReminders = this.store.selectSignal(getReminders);
  private readonly user = this.store.selectSignal(getUserProfileData);
  private readonly timePipe = new HumanizeTimePipe();
  protected readonly page = signal(1);
  protected readonly loading = signal(false);
  protected readonly failure = signal('');
  /**
   * Ids are compared as text, so a number and a string with the same digits match: 12 equals "12".
   */
  protected readonly reminders = computed(() =>
    this.allReminders().filter(
      ({ notes }) => notes?.settings?.showToAll || `${notes?.authorUserRecordId}` === `${this.user()?.id}`,
    ),
  );
  /** The next page, requested to find out whether there is one: responses have no total, and the page size is unknown. */
  private readonly followingPage = rxResource({
    // Based on the whole page, so that a page whose reminders are all hidden from this user can
    // still lead to a next one. An empty page returns undefined, which sends no request; that is
    // also the case while a page loads, since the service empties the store first.
    params: () => (this.allReminders().length ? this.page() + 1 : undefined),
    // Calls the plain request and not loadReminders(), which would put the following page in the
    // store and mark reminders as seen.
    stream: ({ params }) => this.service.getReminders(params),
  });
  protected readonly hasMore = computed(
    () => this.followingPage.hasValue() && !!this.followingPage.value().reminders.length,
  );

  ngOnInit(): void {
    // Otherwise nothing is requested here at first, and the list shows what the store already
    // holds.
    if (this.isInline()) void this.loadRecords(1);
  }

  nextPage(): void {
    if (this.hasMore()) void this.loadRecords(this.page() + 1);
  }

  prevPage(): void {
    if (this.page() > 1) void this.loadRecords(this.page() - 1);
  }

  isSeen({ isSeenByUser }: IReminder): boolean {
    return !!isSeenByUser;
  }

  async openReminderModel({ notes }: IReminder): Promise<void> {
    // A reminder without a note has nothing to open, so the user stays on the page.
    if (!notes) return;
    this.onLeave.emit();
    // The note opens only after the navigation has finished, while onLeave is emitted before it
    // starts.
    await this.router.navigateByUrl('/admin/dashboard');
    this.panels.showNotesPopup(`${notes.entity}`, `${notes.entityId}`, true, notes, notes.entityReference);
  }

  /** Such as "3 hours ago" or "In 2 days". */
  protected dueText({ notes }: IReminder): string {
    const date = notes?.settings?.reminderDate ?? null;
    const distance = this.timePipe.transform(date, '');
    // Without a distance there is no text at all, rather than a lone "In" or "ago".
    if (!distance) return '';
    return readDate(date).getTime() > now() ? `In ${distance}` : `${distance} ago`;
  }

  protected async loadRecords(page: number): Promise<void> {
    // Set before the request, so that the retry button asks for the page that failed. If page 3
    // fails, the page stays 3 and Previous leads to 2.
    this.page.set(page);
    this.failure.set('');
    this.loading.set(true);
    try {
      await this.service.loadReminders(`${this.user()?.id}`, page);
    } catch (failure) {
      this.failure.set(messageOf(failure));
    } finally {
      // Runs after a failure too; otherwise both page buttons would stay disabled.
      this.loading.set(false);
    }
  }
}
