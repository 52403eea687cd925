/*
 * Pages through one company's invoices within a date range, keeping its state in signals of its
 * own instead of the store. The request function comes from the creator, which decides whose
 * invoices are fetched. RowsPage runs the loader below for a page, and the loader reads the dates
 * at that moment, so the dates must be set before a page is asked for.
 */
import { type Signal, computed, signal } from '@angular/core';
import { endOfDay, startOfDay } from 'date-fns';

import { RowsPage } from '@app/core/lists/rows.page';
import type { CountedPage, PageRows } from '@app/core/requests/responses';
import type { BrioDateRange } from '@brio/date-range.component';
import { now } from '@brio/now';
import type { Invoice, LumraInvoicesService } from './invoices.service';

export interface InvoiceRows {
  readonly rows: Signal<PageRows<Invoice> | null>;
  readonly days: Signal<BrioDateRange>;
  readonly isFiltered: Signal<boolean>;
  readonly state: Signal<{
    loading: boolean;
    error: string | null;
    total: number;
    pageNumber: number;
    pageSize: number;
  }>;
  refresh(): void;
  setPage(page: number): void;
  setPageSize(size: number): void;
  setDays(days?: BrioDateRange): void;
}

const ALL_DAYS: BrioDateRange = { from: null, to: null };
/** Nobody was billed before this day. */
const FIRST_DAY = new Date(2018, 0, 1);

/** The invoices of a company other than the signed-in client's. */
export class CompanyInvoices implements InvoiceRows {
  readonly days = signal(ALL_DAYS);
  readonly isFiltered = computed(() => !!this.days().from || !!this.days().to);
  /**
   * Page 3 with 25 rows a page skips 50. An open start falls back to FIRST_DAY and an open end to
   * the current time, so both dates are sent even without a filter.
   */
  private readonly list = new RowsPage<Invoice>(async ({ page, customPageSize: limit }) => {
    const { from, to } = this.days();
    const { items, totalCount: total } = await this.request({
      limit,
      skip: (page - 1) * limit,
      startDate: startOfDay(from ?? FIRST_DAY).toISOString(),
      endDate: (to ? endOfDay(to) : new Date(now())).toISOString(),
    });
    // This orders the rows within the page. InvoiceListComponent relies on it, as it takes the
    // first row for the newest.
    const newestFirst = [...items].toSorted((a, b) => Date.parse(b.createdAt) - Date.parse(a.createdAt));
    return { items: newestFirst, metadata: { total } };
  });
  readonly rows = this.list.rows;
  readonly state = computed(() => ({
    loading: this.list.loading(),
    error: this.list.failure(),
    total: this.list.total(),
    pageNumber: this.list.page(),
    pageSize: this.list.pageSize(),
  }));

  constructor(
    private readonly request: (
      params: Parameters<LumraInvoicesService['getAllCompanyInvoices']>[0]['params'],
    ) => Promise<CountedPage<Invoice>>,
  ) {}

  /** Clears the list and loads it for another company. */
  restart(): void {
    // Set directly, because setDays would start a load of its own before the restart.
    this.days.set(ALL_DAYS);
    void this.list.restart(10);
  }

  refresh(): void {
    void this.list.load();
  }

  setPage(page: number): void {
    void this.list.show(page);
  }

  setPageSize(size: number): void {
    // A page number means other rows at another size: page 3 starts at row 21 with 10 a page, but
    // at row 51 with 25.
    void this.list.show(1, size);
  }

  setDays(days = ALL_DAYS): void {
    this.days.set(days);
    this.setPage(1);
  }
}
