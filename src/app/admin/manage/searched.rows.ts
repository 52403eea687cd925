/*
 * Joins a search box to a paged list. `typed` follows the box, while `searchQuery` holds the
 * search in force, which each page request includes.
 */
import { signal } from '@angular/core';

import type { PagedResponse } from '@app/core/lists/paged.list';
import { RowsPage } from '@app/core/lists/rows.page';

const MIN_SEARCH_LENGTH = 3;

interface SearchQuery {
  page: number;
  customPageSize: number;
  listAll: false;
  searchQuery: string;
}

/** A list with a search box. Searches need at least three letters and start at page 1. */
export class SearchedRows<T> {
  readonly typed = signal('');
  readonly searchQuery = signal('');
  readonly page = new RowsPage<T>((query) =>
    this.request({ ...query, listAll: false, searchQuery: this.searchQuery() }),
  );

  constructor(private readonly request: (query: SearchQuery) => Promise<PagedResponse<T>>) {}

  setSearchQuery(text: string): void {
    const query = text.trim();
    // "ra" and a text of spaces change nothing, " rate " searches for "rate", and an empty text
    // ends the search. Repeating the current search sends no request.
    if (query === this.searchQuery() || (query ? query.length < MIN_SEARCH_LENGTH : !!text)) return;
    this.searchQuery.set(query);
    void this.page.restart();
  }

  clear(): void {
    this.typed.set('');
    this.setSearchQuery('');
  }
}
