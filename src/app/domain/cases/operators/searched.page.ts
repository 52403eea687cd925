import { signal } from '@angular/core';

import { onSearch } from '@app/core/lists/on.search';
import { RowsPage } from '@app/core/lists/rows.page';
import type { CountedPage } from '@app/core/requests/responses';
import { pageOf, rowRangeOf } from './row.range';

const MIN_SEARCH_LENGTH = 3;

/** The filters of a list, without the paging. */
interface Filters<L> {
  label: L;
  search?: string;
}

/** One page of a list with labels and a search. Changing either returns to page 1. */
export class SearchedPage<T, L extends string = 'all'> extends RowsPage<T> {
  readonly activeLabel = signal('all' as L);
  readonly searchText = signal('');
  /** The search text that was applied to the rows. */
  private readonly appliedSearch = signal('');

  constructor(request: (rowRange: { limit: number; skip: number }, filters: Filters<L>) => Promise<CountedPage<T>>) {
    super(async (query) => {
      const filters = { label: this.activeLabel(), search: this.appliedSearch() || undefined };
      return pageOf(await request(rowRangeOf(query), filters), query);
    });
    onSearch(this.searchText, (text) => this.searchIt(text));
    void this.load();
  }

  onActivate(label: L): void {
    this.activeLabel.set(label);
    void this.restart();
  }

  clearFilters(): void {
    this.activeLabel.set('all' as L);
    this.searchText.set('');
    this.appliedSearch.set('');
    void this.restart();
  }

  private searchIt(text: string): void {
    const isEnough = text.trim().length >= MIN_SEARCH_LENGTH;
    if ((!isEnough && text.trim()) || text === this.appliedSearch()) return;
    this.appliedSearch.set(isEnough ? text : '');
    void this.restart();
  }
}
