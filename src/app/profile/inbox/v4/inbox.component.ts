/*
 * Combines a filterable message list with a reading pane. Every filter change is written to one
 * `NotificationFilter` and then goes through `restart`, which returns to a short first page;
 * scrolling to the end enlarges that page instead of fetching a second one. Results flow back
 * through the output stream into `items`, and failures into `problem`. The open message is a
 * separate resource, filled either by an id handed over during navigation or directly by a click
 * in the list. On narrow screens `isReading` decides which of the two halves is visible.
 */
import { Component, ElementRef, computed, effect, inject, resource, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { endOfDay, startOfDay } from 'date-fns';
import { firstValueFrom, pairwise } from 'rxjs';

import { focusVisibleHalf } from '@app/core/helpers/focus.visible.half';
import { onOpenedAgain } from '@app/core/lists/opened.again';
import { onSearch } from '@app/core/lists/on.search';
import { LoaderService } from '@app/core/notices/loader.service';
import { HandOver } from '@app/core/pages/hand.over';
import { TitleService } from '@app/core/pages/title.service';
import { isNotFound, messageOf } from '@app/core/requests/failure';
import { InboxListComponent } from '@app/domain/messages/inbox-list.component';
import { NotificationFeed } from '@app/domain/messages/notification.feed';
import { NotificationFilter } from '@app/domain/messages/notification.filter';
import { kindOptions } from '@app/domain/messages/notification.kinds';
import { NotificationService } from '@app/domain/messages/notification.service';
import type { Notification } from '@app/domain/messages/notification';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import type { BrioDateRange } from '@brio/date-range.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { InboxContentComponent } from './inbox-content.component';

/**
 * The value 'notifications' is no entity type: `onChangeEntityType` recognises it and switches the
 * filter to inbox mode.
 */
const LABELS = [
  ...kindOptions('requests', 'users', 'accounts', 'reporting-requests', 'orders'),
  { name: 'Notifications', value: 'notifications' },
];

/**
 * Together with `nextSize` this gives 10, 20, 25, 30 and so on: from 10, max(20, 15) is 20, and
 * from 20, max(20, 25) is 25.
 */
const FIRST_SIZE = 10;
/** The first step adds more rows than the later ones. */
const nextSize = (size: number) => Math.max(20, size + 5);

/** The list of messages beside the selected one. It grows as the user scrolls. */
@Component({
  selector: 'inbox',
  imports: [
    BrioButtonComponent,
    BrioDateFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    InboxContentComponent,
    InboxListComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <div
      class="flex items-center gap-2 border-b border-line px-gutter py-3 max-md:flex-wrap"
      [class.max-md:hidden]="isReading()"
    >
      <br-input
        class="w-56 max-md:flex-1"
        hideLabel
        type="search"
        label="Search messages"
        placeholder="Search"
        [(value)]="searchQuery"
      />
      <br-pills
        class="flex-1 max-md:order-last max-md:basis-full"
        label="Kind"
        [options]="labels"
        [value]="activeFilter()"
        (onChange)="onChangeEntityType($event.value)"
      />
      <br-date-filter label="Date" [value]="dateRange()" (valueChange)="onChangeDate($event)" />
      <br-icon-button label="Refresh" icon="refresh" (onClick)="filter.process()" />
    </div>
    <div class="flex flex-1 md:min-h-0">
      <div
        class="w-[26rem] shrink-0 border-r border-line p-3 max-md:w-full max-md:border-0 md:overflow-y-auto"
        [class.max-md:hidden]="isReading()"
      >
        @if (problem(); as problem) {
          <br-state
            kind="failed"
            heading="Your messages did not load"
            [text]="problem"
            [busy]="filter.loading()"
            (action)="filter.process()"
          />
        } @else if (items().length) {
          <inbox-list
            [items]="items()"
            [selectedNotification]="selectedNotification()"
            (onClick)="selectEmail($event)"
          />
          <div #end class="py-4">
            @if (filter.loading()) {
              <br-skeleton rows="1" />
            }
          </div>
        } @else if (filter.loading()) {
          <br-skeleton rows="8" />
        } @else {
          <br-state
            icon="mail"
            heading="No messages yet"
            [filtered]="isFiltered()"
            text="Our messages about your money appear here."
            (action)="clear()"
          />
        }
      </div>
      <div class="min-w-0 flex-1 px-gutter py-6 md:overflow-y-auto" [class.max-md:hidden]="!isReading()">
        <br-button
          class="mb-3 -ml-3 w-fit md:hidden"
          variant="quiet"
          icon="arrow_back"
          label="All messages"
          (onClick)="openMessage.set(undefined)"
        />
        @if (openMessage.error(); as failure) {
          <br-state
            kind="failed"
            heading="The message did not open"
            [text]="messageOf(failure)"
            (action)="openMessage.reload()"
          />
        } @else if (openMessage.isLoading()) {
          <br-skeleton rows="6" />
        } @else {
          <inbox-content class="min-h-full" [item]="selectedNotification()" />
        }
      </div>
    </div>
  `,
})
export class InboxComponent {
  protected readonly labels = LABELS;
  protected readonly messageOf = messageOf;
  private readonly notifications = inject(NotificationService);
  protected readonly problem = signal('');
  protected readonly filter = new NotificationFilter(this.notifications, inject(LoaderService), (failure) =>
    this.problem.set(messageOf(failure)),
  );
  /**
   * The stream has to emit on subscription, or `toSignal` throws. The list is thus an array from
   * the start, which the effect in the constructor relies on.
   */
  protected readonly items = toSignal(this.filter.notificationsOutputStream, { requireSync: true });
  private readonly handOver = inject(HandOver);
  private readonly lastNavigation = inject(Router).lastSuccessfulNavigation;
  /** The open message, initially the one selected in the notification panel, if any. */
  protected readonly openMessage = resource({
    // Returning undefined keeps the resource idle, so nothing is loaded without a handed-over id.
    // Reading `lastNavigation` makes this run again after each successful navigation, even when
    // the inbox is already open. The result is a new object each time, so handing over the same id
    // twice loads the message twice.
    params: () => {
      const { notification } = this.handOver.received<{ notification: number }>();
      return this.lastNavigation() && notification ? { id: notification } : undefined;
    },
    loader: ({ params: { id } }) => this.read(id),
  });
  /**
   * Reading `value()` of a failed resource throws, hence the `hasValue()` test first.
   */
  protected readonly selectedNotification = computed(() =>
    this.openMessage.hasValue() ? this.openMessage.value() : undefined,
  );
  /**
   * Loading and failure count as reading too; otherwise a narrow screen would hide the skeleton
   * and the error message along with the pane. A message that was not found gives none of the
   * three, so the list is shown again.
   */
  protected readonly isReading = computed(
    () => !!this.selectedNotification() || this.openMessage.isLoading() || !!this.openMessage.error(),
  );
  protected readonly activeFilter = signal('');
  protected readonly searchQuery = signal('');
  protected readonly dateRange = signal<BrioDateRange>({ from: null, to: null });
  protected readonly isFiltered = computed(
    () => !!this.activeFilter() || !!this.searchQuery() || !!this.dateRange().from,
  );
  /**
   * Undefined whenever the list is not rendered, for example during a failure or when there are no
   * messages.
   */
  private readonly end = viewChild<ElementRef<HTMLElement>>('end');

  constructor() {
    const titles = inject(TitleService);
    titles.set('Inbox');
    titles.setDashboardHeader('Inbox');
    this.filter.notificationsOutputStream.subscribe(() => this.problem.set(''));
    // The text is trimmed for the filter only, so the input keeps what the user typed: ' rent '
    // searches for 'rent'.
    onSearch(this.searchQuery, (text) => {
      this.filter.searchQuery = text.trim();
      this.restart();
    });
    // Puts the filter into its starting state along the same path as a click on a kind, with no
    // kind selected.
    this.onChangeEntityType('');
    // Reload when a new notification arrives.
    const feedNotifications = inject(NotificationFeed).notifications;
    // `pairwise` waits for a second value, so the id present at the start causes no reload. A
    // change from 41 to 42 reloads the list, but one from undefined to 42 does not, since that is
    // only the feed being filled for the first time.
    toObservable(computed(() => feedNotifications()[0]?.id))
      .pipe(pairwise(), takeUntilDestroyed())
      .subscribe(([previousId]) => previousId && this.filter.process());
    onOpenedAgain(() => this.filter.process());
    focusVisibleHalf(this.isReading);
    // Observed again after each response, so that a tall window is filled too.
    effect((onCleanup) => {
      // Both signals are read before the early return, so the effect depends on both in either
      // case. With 10 of 37 messages shown the end marker is observed; once all 37 are there,
      // observing stops. A new observer reports the marker's current position straight away, so a
      // marker that is still visible after a response triggers the next step without any
      // scrolling.
      const [shownCount, end] = [this.items().length, this.end()?.nativeElement];
      if (!end || shownCount >= (this.filter.total ?? 0)) return;
      const observer = new IntersectionObserver(([{ isIntersecting }]) => isIntersecting && this.onScroll());
      observer.observe(end);
      onCleanup(() => observer.disconnect());
    });
  }

  protected onChangeEntityType(value: string): void {
    this.activeFilter.set(value);
    const isInbox = value === 'notifications';
    // 'notifications' gives an empty entity type with inbox mode on, no kind gives null with it
    // off, and another kind is passed as it is with it off. Both settings are written on each
    // change, so nothing remains from the previous kind.
    this.filter.setStripFilter('entityType', isInbox ? '' : value || null);
    this.filter.setInbox(isInbox);
    this.restart();
  }

  protected onChangeDate(range: BrioDateRange): void {
    this.dateRange.set(range);
    // Chosen days are widened to whole days in local time, in milliseconds. A range from 3 to 5
    // March runs from 00:00 on the 3rd to 23:59:59.999 on the 5th, so messages of the last day are
    // included. An open side stays null.
    this.filter.setStripFilter('dateFrom', range.from && startOfDay(range.from).getTime());
    this.filter.setStripFilter('dateTo', range.to && endOfDay(range.to).getTime());
    this.restart();
  }

  protected clear(): void {
    this.searchQuery.set('');
    // Set directly as well, without relying on the `onSearch` callback, because the two calls
    // below restart the list at once and would otherwise do so with the old text.
    this.filter.searchQuery = '';
    this.onChangeDate({ from: null, to: null });
    this.onChangeEntityType('');
  }

  protected selectEmail(item: Notification): void {
    // The list already has the whole message, so it is set as the resource's local value and no
    // request is made. Setting undefined, as the 'All messages' button does, closes it again.
    this.openMessage.set(item);
  }

  /** Returns `undefined` if the message no longer exists, so the user can choose another one. */
  private async read(id: number): Promise<Notification | undefined> {
    try {
      return await firstValueFrom(this.notifications.getNotification(id));
    } catch (failure) {
      if (isNotFound(failure)) return undefined;
      // Any other failure is passed on, which puts the resource into its error state and lets the
      // template offer a reload.
      throw failure;
    }
  }

  private onScroll(): void {
    // Growing while a response is pending would raise the size more than once for a single scroll.
    // The page stays at 1, so the larger size covers the rows already shown plus the new ones.
    if (!this.filter.loading()) this.filter.setPageSize(nextSize(this.filter.pageSize));
  }

  /** Starts again with a short list after each change of the filters. */
  private restart(): void {
    // The size is assigned before `setPage`, so the first page is asked for with the short length
    // and not with the one reached by scrolling.
    this.filter.pageSize = FIRST_SIZE;
    this.filter.setPage(1);
  }
}
