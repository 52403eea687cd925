/*
 * Keeps the page, search text and filters of the payment link list and turns them into store
 * requests. Results come back through the store: `state` selects them and `rows` derives what to
 * show. Changes to search or filters go through `showPage`, which sets the signals before
 * `refresh` builds a query from them.
 */
import { computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { onSearch } from '@app/core/lists/on.search';
import { Utils } from '@app/core/helpers/utils';
import { type PaylinkQuery, loadPaylinks, refreshPaylinks } from '@app/domain/payment-links/paylinks.action';
import { getPaylinks } from '@app/domain/payment-links/paylinks.feature';

export type LinkFilters = Pick<PaylinkQuery, 'invoiceReferenceId' | 'maxAmount' | 'minAmount' | 'status' | 'walletId'>;

/** The page of payment links to show. Every new search or filter starts at page 1. */
export class LinkList {
  private readonly store = inject(Store);
  readonly state = this.store.selectSignal(getPaylinks);
  readonly page = signal(1);
  readonly pageSize = signal(10);
  readonly searchText = signal('');
  readonly filters = signal<LinkFilters>({});
  readonly isFiltered = computed(
    () => !!this.searchText() || !!Object.keys(Utils.removeEmptyProps(this.filters())).length,
  );
  /** `null` until the first response for the current search and filters. */
  readonly rows = computed(() => (this.state().loadedQuery ? this.state().items : null));

  constructor() {
    // The search text has no setter method here; writing to the signal is enough to return to page
    // 1.
    onSearch(this.searchText, () => this.showPage(1));
  }

  load(): void {
    this.store.dispatch(loadPaylinks(this.query()));
  }

  refresh(): void {
    this.store.dispatch(refreshPaylinks(this.query()));
  }

  showPage(page: number, pageSize = this.pageSize()): void {
    this.page.set(page);
    this.pageSize.set(pageSize);
    // Must come last, since `query` reads the page and size at the moment of dispatch.
    this.refresh();
  }

  filter(filters: LinkFilters): void {
    // Merged into the current filters: a status followed by a wallet id leaves both set. To drop
    // one filter, pass it explicitly as undefined.
    this.filters.update((current) => ({ ...current, ...filters }));
    this.showPage(1);
  }

  clear(): void {
    this.searchText.set('');
    this.filters.set({});
    this.showPage(1);
  }

  private query(): PaylinkQuery {
    // Empty values are removed, so a blank search adds no search parameter. The filters are spread
    // last and would win over an equal name above.
    return Utils.removeEmptyProps({
      customPageSize: this.pageSize(),
      page: this.page(),
      listAll: false,
      searchQuery: this.searchText().trim(),
      ...this.filters(),
    }) as PaylinkQuery;
  }
}
