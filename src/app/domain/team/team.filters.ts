/*
 * Builds the member query from the search text, the company and the page held in the store, and
 * dispatches the actions that fetch it. Changes to page, page size or search text are stored first
 * and then requested with a refresh.
 */
import { DestroyRef, Signal, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import type { UserRecord } from '@app/core/session/user.record';
import * as actions from './team.actions';
import { getClientTeam } from './team.feature';

/** The query for the list of members. Create it in an injection context. Page and page size outlive the list. */
export class ClientTeamFilters {
  private readonly store = inject(Store);
  readonly list = this.store.selectSignal(getClientTeam);
  readonly searchQuery = signal('');
  /**
   * Has to be set before the first load or refresh, as the query asserts that it is there.
   */
  private readonly companyId = signal<number | undefined>(undefined);

  /**
   * Evaluated only when read, by which time the constructor has stored `overrideUser`. After
   * `setPage(3)` dispatches the page number, the store already holds 3 when `refresh` reads the
   * query.
   */
  private readonly transformParameters = computed((): actions.ClientTeamQuery => ({
    customPageSize: this.list().pageSize,
    page: this.list().pageNumber,
    companyId: this.companyId()!,
    searchQuery: this.searchQuery(),
    ...(this.overrideUser() && { userId: this.overrideUser()!.id }),
  }));

  constructor(private readonly overrideUser: Signal<UserRecord | undefined>) {
    inject(DestroyRef).onDestroy(() => this.searchQuery() && this.clearResults());
  }

  setCompanyId(companyId: number): void {
    this.companyId.set(companyId);
  }

  setPage(page: number): void {
    this.showPage(page);
    this.refresh();
  }

  setPageSize(size: number): void {
    this.store.dispatch(actions.setPageSize({ size }));
    this.refresh();
  }

  setSearchQuery(text: string): void {
    this.searchQuery.set(text);
    // Goes back to page 1, since the new results may have fewer pages, and sends the request too.
    this.setPage(1);
  }

  load(): void {
    this.store.dispatch(actions.loadClientTeam(this.transformParameters()));
  }

  refresh(): void {
    this.store.dispatch(actions.refreshClientTeam(this.transformParameters()));
  }

  /** Clears the search results, which the next visit would otherwise take for the whole team. */
  private clearResults(): void {
    this.showPage(1);
    this.store.dispatch(actions.setClientTeam({ payload: { items: [] } }));
  }

  private showPage(pageNumber: number): void {
    this.store.dispatch(actions.setPageNumber({ pageNumber }));
  }
}
