import { computed, effect, signal, untracked } from '@angular/core';

import type { PageQuery } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { type PagedResponse, emptyList, pageToRefill, listChanges } from './paged.list';

/** A paged list that a single screen keeps for itself. The latest request wins. */
export class RowsPage<T> {
  private readonly list = signal(emptyList<T, PageQuery>());
  private latestRequest = 0;

  /** `null` until rows have loaded. */
  readonly rows = computed(() => (this.list().loadedQuery ? this.list().items : null));
  readonly total = computed(() => this.list().total);
  /** The number of entries, or `undefined` until it's known. 0 is a known number too. */
  readonly count = computed(() => (this.rows() ? this.total() : undefined));
  readonly page = computed(() => this.list().pageNumber);
  readonly pageSize = computed(() => this.list().pageSize);
  readonly loading = computed(() => this.list().loading);
  readonly failure = computed(() => this.list().error);

  constructor(private readonly request: (query: PageQuery) => Promise<PagedResponse<T>>) {}

  /** Empties the list and returns to page 1. Pending responses are dropped. */
  empty(pageSize = this.pageSize()): void {
    this.latestRequest++;
    this.list.set(emptyList(pageSize));
  }

  showLoaded(response: PagedResponse<T>, page: number, customPageSize: number): void {
    const list = listChanges.setPage(emptyList<T, PageQuery>(customPageSize), page);
    this.list.set(listChanges.set(list, response, { page, customPageSize }));
  }

  restart(pageSize = this.pageSize()): Promise<void> {
    this.empty(pageSize);
    return this.load();
  }

  /** Changes loaded rows. They're only requested again if a response from before the change is on its way. */
  updateRows(changeRow: (row: T) => T): void {
    this.list.update((list) => ({ ...list, items: list.items.map(changeRow) }));
    if (this.loading()) void this.reload();
  }

  /** Reloads the current page. Its rows stay until then, and also if that fails. */
  reload(): Promise<void> {
    return this.load(true);
  }

  async load(keepsRows = false): Promise<void> {
    const query = { page: this.page(), customPageSize: this.pageSize() };
    const requestNumber = ++this.latestRequest;
    this.list.update((list) => listChanges.startLoading(list, query, true));
    const applyResult = await this.request(query).then(
      (response) => (list: ReturnType<typeof this.list>) => listChanges.set(list, response, query),
      (failure) => (list: ReturnType<typeof this.list>) =>
        listChanges.fail(keepsRows ? list : { ...list, items: [], loadedQuery: null }, messageOf(failure)),
    );
    if (requestNumber !== this.latestRequest) return;
    this.list.update(applyResult);
    // The last page may have lost its rows in the meantime.
    const lastPage = pageToRefill(this.list());
    if (lastPage && lastPage < this.page()) await this.show(lastPage);
  }

  show(page: number, pageSize = this.pageSize()): Promise<void> {
    this.list.update((list) => listChanges.setPage({ ...list, pageSize }, page));
    return this.load();
  }
}

/**
 * The rows of one record, for a widget whose host switches between records. Another record empties the list, returns to page 1
 * and loads immediately. Nothing is requested while there is no record.
 */
export function rowsOf<K, T>(
  record: () => K | null | undefined,
  request: (record: K, query: PageQuery) => Promise<PagedResponse<T>>,
  pageSize = 5,
): RowsPage<T> {
  const rows = new RowsPage<T>((query) => request(record()!, query));
  effect(() => {
    const hasRecord = !!record();
    untracked(() => (hasRecord ? void rows.restart(pageSize) : rows.empty(pageSize)));
  });
  return rows;
}
