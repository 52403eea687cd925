/*
 * Keeps the search settings of a notification list, requests the matching rows and publishes them
 * through a stream. Changing the page, page size or search query loads the list at once. The
 * source, the inbox switch and the strip filters are only stored, so a caller has to follow them
 * with `process` or one of the loading setters. Both `process` and the export build their query
 * with `transformParameters`.
 */
import { signal } from '@angular/core';
import { BehaviorSubject, type Observable, finalize, from } from 'rxjs';

import type { Notification } from './notification';
import type { LoaderService } from '@app/core/notices/loader.service';
import { type Page, fetchAllRows, firstRows } from '@app/core/requests/responses';
import type { NotificationService } from './notification.service';

export interface NotificationStripFilters {
  entityType?: string | null;
  dateFrom?: number | null;
  dateTo?: number | null;
  listAll: boolean;
}

/** The query for one list of notifications, and the page that it found. Each screen has its own. */
export class NotificationFilter {
  /**
   * A late subscriber gets the current list at once, or an empty one before the first response.
   */
  readonly notificationsOutputStream = new BehaviorSubject<Notification[]>([]);
  readonly loading = signal(false);
  readonly stripFilters: NotificationStripFilters = { listAll: false };
  page = 1;
  pageSize = 10;
  isInbox = true;
  searchQuery?: string;
  source?: string;
  total?: number;
  unreadCount = 0;
  /**
   * Number of the newest request, by which responses to older ones are recognised.
   */
  private latestRequest = 0;

  constructor(
    private readonly notifications: NotificationService,
    private readonly loader: LoaderService,
    /** Receives the error if the list fails to load. */
    private readonly onFailure: (failure: unknown) => void = () => undefined,
  ) {}

  setSource(source?: string): void {
    this.source = source;
  }

  setInbox(inbox: boolean): void {
    this.isInbox = inbox;
  }

  /**
   * The text "null" clears a filter, just as `undefined` does.
   */
  setStripFilter<K extends keyof NotificationStripFilters>(
    filter: K,
    value: NotificationStripFilters[K] | 'null',
  ): void {
    this.stripFilters[filter] = (value === 'null' ? undefined : value) as NotificationStripFilters[K];
  }

  setPage(page: number): void {
    this.page = page;
    this.process();
  }

  setPageSize(pageSize: number): void {
    this.pageSize = pageSize;
    this.process();
  }

  setSearchQuery(searchQuery: string): void {
    this.searchQuery = searchQuery;
    this.process();
  }

  /** Loads the list. Only the response to the latest request counts. */
  process(): void {
    // If request 4 is answered after request 5 has started, 4 no longer equals `latestRequest`, so
    // its rows or its error are dropped.
    const requestNumber = ++this.latestRequest;
    const isCurrent = () => requestNumber === this.latestRequest;
    this.loader.setBusy();
    this.loading.set(true);
    // `finalize` runs after success and failure alike, and for outdated requests too, so each
    // `setBusy` gets its `unsetBusy`.
    this.request(this.transformParameters())
      .pipe(finalize(() => this.loader.unsetBusy()))
      .subscribe({
        next: ({ items, metadata }) => {
          // Returns before `loading` is cleared, so the list still counts as loading until the
          // newest request is answered.
          if (!isCurrent()) return;
          this.loading.set(false);
          this.total = metadata?.total ?? 0;
          this.unreadCount = metadata?.unreadCount ?? 0;
          this.notificationsOutputStream.next([...items]);
        },
        error: (failure) => {
          if (!isCurrent()) return;
          this.loading.set(false);
          this.notificationsOutputStream.next([]);
          this.onFailure(failure);
        },
      });
  }

  /** Page 1 grows as the user scrolls, so it may take several requests. */
  private request(query: Record<string, string | number | boolean>): Observable<Page<Notification>> {
    if (this.page > 1) return this.notifications.getFilteredNotifications(query);
    // The paging fields from `firstRows` are spread last, so they replace those of the query.
    return from(firstRows(this.pageSize, (page) => this.notifications.getFilteredNotifications({ ...query, ...page })));
  }

  /** Loads the whole list, for an export. */
  processWithoutPagination(): Promise<Notification[]> {
    // Asks for everything whatever the strip filter says, without changing the stored filter.
    const query = { ...this.transformParameters(), listAll: true };
    return fetchAllRows((page) => this.notifications.getFilteredNotifications({ ...query, ...page }));
  }

  /**
   * Leaves out what isn't set. A new filter gives `listAll: false`, `customPageSize: 10`, `page:
   * 1` and `isInbox: true`, and nothing else.
   */
  transformParameters(): Record<string, string | number | boolean> {
    const { entityType, listAll, dateFrom, dateTo } = this.stripFilters;
    return {
      ...(this.isValid(entityType) && { entityType }),
      ...(this.isValid(listAll) && { listAll }),
      ...(this.isValid(dateFrom) && { dateFrom }),
      ...(this.isValid(dateTo) && { dateTo }),
      customPageSize: this.pageSize,
      page: this.page,
      isInbox: this.isInbox,
      ...(this.searchQuery && { searchQuery: this.searchQuery }),
      ...(this.source && { source: this.source }),
    };
  }

  /**
   * Rejects only `null`, `undefined` and the text "null". Values such as `false` and `0` pass, so
   * they do reach the query; a plain truth check would lose them.
   */
  isValid<T>(value: T): value is NonNullable<T> {
    return value != null && value !== 'null';
  }
}
