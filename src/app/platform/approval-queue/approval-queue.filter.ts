/*
 * Combines the search text and status, held here as signals, with the page number and size from
 * the store into one query. Each setter changes its value first and then dispatches a refresh,
 * because the query is read at the moment of dispatch.
 */
import { DestroyRef, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import type { EClientRequestStatus } from '@app/domain/approvals/client.request';
import type { ClientRequestQuery } from '@app/domain/approvals/team.requests.service';
import * as actions from './store/team-requests.actions';
import { getClientTeamRequests } from './store/team-requests.feature';

/** The query of the approval queue. Needs an injection context. Page number and size are kept when the user leaves. */
export class ApprovalQueueFilters {
  private readonly store = inject(Store);
  readonly list = this.store.selectSignal(getClientTeamRequests);
  readonly searchQuery = signal('');
  readonly status = signal<EClientRequestStatus | ''>('');
  readonly isSet = computed(() => !!this.searchQuery() || !!this.status());

  /**
   * An empty status means no filter and is sent as undefined.
   */
  private readonly transformParameters = computed((): ClientRequestQuery => ({
    customPageSize: this.list().pageSize,
    page: this.list().pageNumber,
    searchQuery: this.searchQuery(),
    status: this.status() || undefined,
  }));

  constructor() {
    // Without a filter the list stays in the store for the next visit.
    inject(DestroyRef).onDestroy(() => this.isSet() && this.clearList());
  }

  /**
   * The page must be in the store before the refresh, which reads it from there.
   */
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
    // A narrower result may not have the page that was open.
    this.setPage(1);
  }

  setStatusFilter(status: EClientRequestStatus | ''): void {
    this.status.set(status);
    this.setPage(1);
  }

  load(): void {
    this.store.dispatch(actions.loadClientTeamRequests(this.transformParameters()));
  }

  refresh(): void {
    this.store.dispatch(actions.refreshClientTeamRequests(this.transformParameters()));
  }

  /** Search results mustn't appear as the whole queue on the next visit. */
  private clearList(): void {
    // The page number belonged to the filtered result, so it goes too.
    this.showPage(1);
    this.store.dispatch(actions.setClientTeamRequests({ payload: { items: [] } }));
  }

  private showPage(pageNumber: number): void {
    this.store.dispatch(actions.setPageNumber({ pageNumber }));
  }
}
