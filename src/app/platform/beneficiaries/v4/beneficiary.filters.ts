import { Signal, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { isSameQuery } from '@app/core/lists/paged.list';
import { beneficiaryActions, getMyAccounts, getMyRecipients } from '@app/domain/recipients/beneficiaries.v4.feature';

/** The query of one of the two lists: page, page size and search text. Must be created in an injection context. */
export class BeneficiaryFilters {
  private readonly store = inject(Store);
  private readonly myAccounts = this.store.selectSignal(getMyAccounts);
  private readonly myRecipients = this.store.selectSignal(getMyRecipients);
  private readonly actions = computed(() => beneficiaryActions[this.isSelfAccount() ? 'myAccounts' : 'myRecipients']);

  readonly searchQuery = signal('');
  readonly list = computed(() => (this.isSelfAccount() ? this.myAccounts() : this.myRecipients()));
  /** Whether the rows belong to a different query. */
  readonly isOutdated = computed(() => !isSameQuery(this.transformParameters(), this.list().loadedQuery));

  private readonly transformParameters = computed(() => ({
    customPageSize: this.list().pageSize,
    page: this.list().pageNumber,
    listAll: false,
    searchQuery: this.searchQuery(),
    isSelfAccount: this.isSelfAccount(),
    userId: this.overriddenUser(),
  }));

  constructor(
    private readonly isSelfAccount: Signal<boolean>,
    /** The client whose accounts an operator is viewing. */
    private readonly overriddenUser: Signal<string | null>,
  ) {}

  load(): void {
    // A page number from an earlier search means nothing in the full list.
    if (this.list().loadedQuery?.searchQuery) this.showPage(1);
    this.store.dispatch(this.actions().load(this.transformParameters()));
  }

  refresh(): void {
    this.store.dispatch(this.actions().refresh(this.transformParameters()));
  }

  setPage(page: number): void {
    this.showPage(page);
    this.refresh();
  }

  setPageSize(size: number): void {
    this.store.dispatch(this.actions().pageSize({ payload: size }));
    this.refresh();
  }

  setSearchQuery(query: string): void {
    this.searchQuery.set(query);
    this.setPage(1);
  }

  private showPage(page: number): void {
    this.store.dispatch(this.actions().pageNumber({ payload: page }));
  }
}
