import { computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { endOfDay, startOfDay } from 'date-fns';

import type { BrioDateRange } from '@brio/date-range.component';
import {
  type BillingsQuery,
  getLumraPreviousBillings,
  loadLumraPreviousBillings,
  refreshLumraPreviousBillings,
  setPageNumber,
  setPageSize,
} from './previous.billings.feature';

const ALL_DAYS: BrioDateRange = { from: null, to: null };

/** Selects which of a company's invoices are listed. The page and page size are in the store, the dates in here. */
export class LumraBillingsFilters {
  private readonly store = inject(Store);
  readonly state = this.store.selectSignal(getLumraPreviousBillings);
  readonly days = signal(ALL_DAYS);
  readonly isFiltered = computed(() => !!this.days().from || !!this.days().to);
  /** `null` until the invoices of the current company and dates have loaded. */
  readonly rows = computed(() => (this.state().loadedQuery ? this.state().items : null));
  private companyId = '';

  setCompanyId(companyId: string): void {
    this.companyId = companyId;
  }

  /** Loads the store's current page, or page 1 if the stored rows were filtered by dates that are no longer selected. */
  load(): void {
    const { loadedQuery } = this.state();
    if (!loadedQuery || loadedQuery.startDate || loadedQuery.endDate)
      this.store.dispatch(setPageNumber({ pageNumber: 1 }));
    this.store.dispatch(loadLumraPreviousBillings(this.transformParameters()));
  }

  refresh(): void {
    this.store.dispatch(refreshLumraPreviousBillings(this.transformParameters()));
  }

  setPage(pageNumber: number): void {
    this.store.dispatch(setPageNumber({ pageNumber }));
    this.refresh();
  }

  setPageSize(size: number): void {
    this.store.dispatch(setPageSize({ size }));
    this.refresh();
  }

  setDays(days: BrioDateRange = ALL_DAYS): void {
    this.days.set(days);
    this.setPage(1);
  }

  transformParameters(): BillingsQuery {
    const { pageNumber: page, pageSize: customPageSize } = this.state();
    const { from, to } = this.days();
    return {
      companyId: this.companyId,
      customPageSize,
      page,
      ...(from && { startDate: startOfDay(from).toISOString() }),
      ...(to && { endDate: endOfDay(to).toISOString() }),
    };
  }
}
