import { computed, effect, signal, untracked } from '@angular/core';

import type { PageQuery } from '@app/core/requests/answers';
import { messageOf } from '@app/core/requests/failure';
import { type PagedAnswer, emptyList, pageToRefill, listChanges } from './paged.list';

/** A paged list that one screen keeps for itself. The newest question wins, and a new page size starts at page 1. */
export class RowsPage<T> {
  private readonly list = signal(emptyList<T, PageQuery>());
  private newest = 0;

  /** Nothing until the first answer. */
  readonly rows = computed(() => (this.list().filledBy ? this.list().items : null));
  readonly total = computed(() => this.list().total);
  /** How many there are, once that is known: none is a count too. */
  readonly count = computed(() => (this.rows() ? this.total() : undefined));
  readonly page = computed(() => this.list().pageNumber);
  readonly pageSize = computed(() => this.list().pageSize);
  readonly loading = computed(() => this.list().loading);
  readonly failure = computed(() => this.list().error);

  constructor(private readonly request: (query: PageQuery) => Promise<PagedAnswer<T>>) {}

  /** Empties the list, to begin at page 1. What is still on its way is dropped. */
  empty(pageSize = this.pageSize()): void {
    this.newest++;
    this.list.set(emptyList(pageSize));
  }

  /** Shows a page that was loaded before. */
  take(answer: PagedAnswer<T>, page: number, customPageSize: number): void {
    const list = listChanges.setPage(emptyList<T, PageQuery>(customPageSize), page);
    this.list.set(listChanges.set(list, answer, { page, customPageSize }));
  }

  restart(pageSize = this.pageSize()): Promise<void> {
    this.empty(pageSize);
    return this.load();
  }

  /** Changes rows that stand here, without asking for them again. */
  change(change: (row: T) => T): void {
    this.list.update((list) => ({ ...list, items: list.items.map(change) }));
  }

  /** Loads the same rows anew. Those on show stay until then, and also if that fails. */
  reread(): Promise<void> {
    return this.load(true);
  }

  async load(keepsRows = false): Promise<void> {
    const query = { page: this.page(), customPageSize: this.pageSize() };
    const asked = ++this.newest;
    this.list.update((list) => listChanges.ask(list, query, true));
    const change = await this.request(query).then(
      (answer) => (list: ReturnType<typeof this.list>) => listChanges.set(list, answer, query),
      (failure) => (list: ReturnType<typeof this.list>) =>
        listChanges.fail(keepsRows ? list : { ...list, items: [], filledBy: null }, messageOf(failure)),
    );
    if (asked !== this.newest) return;
    this.list.update(change);
    // The rows of the last page may be gone meanwhile.
    const last = pageToRefill(this.list());
    if (last && last < this.page()) await this.show(last);
  }

  show(page: number, pageSize = this.pageSize()): Promise<void> {
    this.list.update((list) => listChanges.setPage({ ...list, pageSize }, page));
    return this.load();
  }
}

/**
 * The rows of one record, for a widget whose host moves from record to record: another one empties them, starts at page 1
 * and loads at once. Nothing is asked while there is no record.
 */
export function rowsOf<K, T>(
  record: () => K | null | undefined,
  request: (record: K, query: PageQuery) => Promise<PagedAnswer<T>>,
  pageSize = 5,
): RowsPage<T> {
  const rows = new RowsPage<T>((query) => request(record()!, query));
  effect(() => {
    const isKnown = !!record();
    untracked(() => (isKnown ? void rows.restart(pageSize) : rows.empty(pageSize)));
  });
  return rows;
}
