import { signal } from '@angular/core';

import { onSearch } from '@app/core/lists/on.search';
import { RowsPage } from '@app/core/lists/rows.page';
import type { Counted } from '@app/core/requests/answers';
import { pageOf, windowOf } from './counted.pages';

const SHORTEST = 3;

/** What narrows a list, beside the part of it. */
interface Narrowing<L> {
  label: L;
  search?: string;
}

/** One page of a list with labels. Paging keeps the label and the search; a new one of either starts at page 1. */
export class SearchedPage<T, L extends string = 'all'> extends RowsPage<T> {
  readonly activeLabel = signal('all' as L);
  readonly searchText = signal('');
  /** What the rows were searched for. */
  private readonly search = signal('');

  constructor(request: (window: { limit: number; skip: number }, narrowing: Narrowing<L>) => Promise<Counted<T>>) {
    super(async (query) => {
      const narrowing = { label: this.activeLabel(), search: this.search() || undefined };
      return pageOf(await request(windowOf(query), narrowing), query);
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
    this.search.set('');
    void this.restart();
  }

  private searchIt(text: string): void {
    const isEnough = text.trim().length >= SHORTEST;
    if ((!isEnough && text.trim()) || text === this.search()) return;
    this.search.set(isEnough ? text : '');
    void this.restart();
  }
}
