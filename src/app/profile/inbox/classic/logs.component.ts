/*
 * Shows a paged notification list whose state, such as page, total and loading flag, lives in one
 * `NotificationFilter` shared with the filter strip and the pagination. Results come back through
 * the filter's output stream into `notifications`, while failures arrive through a callback into
 * `problem`, which takes the place of the list until the next result. A `source` narrows the list
 * and also makes the export button appear.
 */
import { Component, DestroyRef, OnInit, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';

import { onOpenedAgain } from '@app/core/lists/opened.again';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { CSVUtils } from '@app/domain/exports/csv.utils';
import { NotificationFilter } from '@app/domain/messages/notification.filter';
import { NotificationService } from '@app/domain/messages/notification.service';
import { NotificationsStripFilterComponent } from '@app/domain/messages/notifications/notifications-strip-filter.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { LogListComponent } from './log-list.component';

/** Notifications page by page, either all or those of one source. */
@Component({
  selector: 'app-logs',
  imports: [
    BrioButtonComponent,
    BrioPaginationComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    LogListComponent,
    NotificationsStripFilterComponent,
  ],
  host: { class: 'block' },
  template: `
    <div class="mb-5 flex items-center gap-3 max-md:flex-wrap">
      <app-notifications-strip-filter
        class="min-w-0 flex-1 max-md:basis-full"
        [notificationFilter]="notificationFilter"
        [source]="source()"
      />
      @if (source()) {
        <br-button
          variant="secondary"
          icon="download"
          label="Export"
          [busy]="exporting.busy()"
          (onClick)="exportAsCSV()"
        />
      }
    </div>
    @if (problem(); as problem) {
      <br-state
        kind="failed"
        heading="Notifications did not load"
        [text]="problem"
        [busy]="notificationFilter.loading()"
        (action)="notificationFilter.process()"
      />
    } @else if (notifications().length) {
      <app-log-list
        [class.opacity-60]="notificationFilter.loading()"
        [attr.aria-busy]="notificationFilter.loading()"
        [notifications]="notifications()"
      />
    } @else if (notificationFilter.loading()) {
      <br-skeleton rows="6" />
    } @else {
      <br-state icon="notifications" heading="Nothing here on these days" text="Choose earlier days or another kind." />
    }
    @if ((notificationFilter.total ?? 0) > 10 && !problem()) {
      <br-pagination
        label="Pages of notifications"
        [page]="notificationFilter.page"
        [pageSize]="customPageSize()"
        [pageSizes]="pageSizes"
        [total]="notificationFilter.total ?? 0"
        (pageChange)="notificationFilter.setPage($event)"
        (pageSizeChange)="pageSizeChanged($event)"
      />
    }
  `,
})
export class LogsComponent implements OnInit {
  /**
   * Handed to the filter once, in `ngOnInit`; a later change reaches the filter strip and the
   * export button, but does not call `setSource` again.
   */
  readonly source = input<string>();

  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly exporting = oneAtATime();
  protected readonly problem = signal('');
  protected readonly customPageSize = signal(10);
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));
  /**
   * The callback only records the failure text. Clearing it is left to the subscription in the
   * constructor.
   */
  protected readonly notificationFilter = new NotificationFilter(
    inject(NotificationService),
    inject(LoaderService),
    (failure) => this.problem.set(messageOf(failure)),
  );
  /**
   * `requireSync` needs a stream that emits as soon as it is subscribed to; otherwise `toSignal`
   * throws here. In return the signal never holds undefined, so the template can read `length`
   * directly.
   */
  protected readonly notifications = toSignal(this.notificationFilter.notificationsOutputStream, {
    requireSync: true,
  });

  constructor() {
    // A new result ends the failure state, so the list comes back after a successful retry.
    this.notificationFilter.notificationsOutputStream.subscribe(() => this.problem.set(''));
    onOpenedAgain(() => this.notificationFilter.process());
  }

  ngOnInit(): void {
    // Inputs are not set yet while the constructor runs, so this is the first place where the
    // source can be read.
    if (this.source()) this.notificationFilter.setSource(this.source());
  }

  protected pageSizeChanged(size: number): void {
    this.customPageSize.set(size);
    // Goes back to the first page before the new size is applied. Staying on page 5 while changing
    // from 10 to 50 rows would jump from rows 41-50 to rows 201-250, possibly past the end.
    this.notificationFilter.page = 1;
    this.notificationFilter.setPageSize(size);
  }

  /** Exports all matching notifications, not only the current page. */
  protected exportAsCSV(): Promise<void> {
    return this.exporting.run(async () => {
      try {
        const notifications = await this.notificationFilter.processWithoutPagination();
        // The request can outlast the component. If the user has left the page by then, no
        // download pops up elsewhere.
        if (!this.destroyRef.destroyed)
          CSVUtils.downloadWebsiteNotificationAsCSV(notifications, 'Website Notifications.csv');
      } catch (failure) {
        // Reported as a toast and not through `problem`, because a failed export should not
        // replace the list that is already on screen.
        this.toaster.error(messageOf(failure));
      }
    });
  }
}
