import { computed, signal } from '@angular/core';

import { messageOf } from '@app/core/requests/failure';
import { type PagedAnswer, emptyList, listChanges } from './paged.list';

interface PageQuery {
  page: number;
  customPageSize: number;
}

/** A paged list that one screen keeps for itself. The newest question wins, and a new page size starts at page 1. */
export class RowsPage<T> {
  private readonly list = signal(emptyList<T, PageQuery>());
  private newest = 0;

  /** Nothing until the first answer. */
  readonly rows = computed(() => (this.list().filledBy ? this.list().items : null));
  readonly total = computed(() => this.list().total);
  readonly page = computed(() => this.list().pageNumber);
  readonly pageSize = computed(() => this.list().pageSize);
  readonly loading = computed(() => this.list().loading);
  readonly failure = computed(() => this.list().error);

  constructor(private readonly request: (query: PageQuery) => Promise<PagedAnswer<T>>) {}

  async load(): Promise<void> {
    const query = { page: this.page(), customPageSize: this.pageSize() };
    const asked = ++this.newest;
    this.list.update((list) => listChanges.ask(list, query, true));
    const change = await this.request(query).then(
      (answer) => (list: ReturnType<typeof this.list>) => listChanges.set(list, answer, query),
      (failure) => (list: ReturnType<typeof this.list>) => listChanges.fail(list, messageOf(failure)),
    );
    if (asked === this.newest) this.list.update(change);
  }

  show(page: number, pageSize = this.pageSize()): Promise<void> {
    this.list.update((list) => listChanges.setPage({ ...list, pageSize }, page));
    return this.load();
  }
}
