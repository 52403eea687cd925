/*
 * Loads OTC deals page by page, puts the rows into the store and adds the clients' company names
 * afterwards. A filter emitted by the list is saved in `filter` before paging restarts, and `page`
 * reads it for the next request. When rows arrive, the effect passes them to `storeRows`, which
 * stores them at once with the names already known. `loadNames` then requests the names and stores
 * the deals a second time.
 */
import { Component, effect, inject, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { RowsPage } from '@app/core/lists/rows.page';
import { TitleService } from '@app/core/pages/title.service';
import type { PageRows } from '@app/core/requests/responses';
import type { Company } from '@app/core/session/company';
import { OtcService } from '@app/domain/marketplace/otc.service';
import { OTC_FEATURE, type OtcDeal, type OtcState } from '@app/domain/marketplace/otc.state';
import { OTCStoreUtility } from '@app/domain/marketplace/otc.store.utility';
import { AdminService } from '@app/domain/people/admin.service';
import { type DealFilter, noFilter, queryOf } from './deal.rules';
import { OtcDealsListComponent } from './otc-deals-list.component';

/** OTC deals: conversions that are negotiated with clients. */
@Component({
  selector: 'v-otc-deals',
  imports: [OtcDealsListComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <v-otc-deals-list
      class="min-h-0 flex-1"
      [page]="page"
      [areNamesLoading]="areNamesLoading()"
      (refreshEvent)="refresh($event)"
    />
  `,
})
export class OtcDealsComponent {
  private readonly deals = inject(OtcService);
  private readonly admin = inject(AdminService);
  private readonly slice = inject(OTCStoreUtility);
  private readonly storedDeals = inject(Store).selectSignal(
    (state) => (state as Record<string, OtcState>)[OTC_FEATURE],
  );
  /**
   * Read when a request is built, not when the list emits, so it has to be up to date before
   * `page` loads.
   */
  private readonly filter = signal<DealFilter>(noFilter);
  /** Companies whose names have been loaded, by id. */
  private readonly companies = new Map<string, Company>();
  protected readonly areNamesLoading = signal(false);

  protected readonly page = new RowsPage<OtcDeal>(async ({ page, customPageSize: limit }) => {
    // Pages count from 1 while the request counts rows to skip: page 3 with 20 rows per page skips
    // 40.
    const query = { skip: (page - 1) * limit, limit, ...queryOf(this.filter()) };
    const { items, totalCount } = await this.deals.getClientOtcDeals(query);
    return { items, metadata: { total: totalCount } };
  });

  constructor() {
    inject(TitleService).setDashboardHeader('OTC Deals');
    void this.page.load();
    // Only the page of the latest request reaches the store.
    effect(() => {
      const rows = this.page.rows();
      // `storeRows` reads the page number, page size and total, which would become dependencies of
      // the effect without `untracked`. A change of page would then store the old rows under the
      // new page's numbers. There is nothing to store until the first rows arrive.
      if (rows) untracked(() => this.storeRows(rows));
    });
  }

  protected refresh(filter: DealFilter): void {
    // Has to come before the restart, or the request would still use the previous filter.
    this.filter.set(filter);
    void this.page.restart();
  }

  private storeRows(rows: PageRows<OtcDeal>): void {
    const limit = this.page.pageSize();
    const skip = (this.page.page() - 1) * limit;
    // Names loaded for earlier pages are filled in straight away, so a known client doesn't have
    // to wait for the next answer.
    this.slice.loadOTCResponse({ items: this.withNames([...rows]), totalCount: this.page.total(), limit, skip });
    if (rows.length) void this.loadNames(rows);
  }

  /** The deals are shown even if the names don't load. */
  private async loadNames(rows: PageRows<OtcDeal>): Promise<void> {
    // Each company is requested once: deals of companies 4, 4 and 9 give '4,9'.
    const companyIds = [...new Set(rows.map(({ companyId }) => `${companyId}`))].join(',');
    this.areNamesLoading.set(true);
    const response = await firstValueFrom(this.admin.getCompanyNameArray({ companyIds })).catch(() => null);
    // Done before the check below, because names that arrive too late for their own page are still
    // useful for later ones.
    for (const company of response?.companies ?? []) this.companies.set(`${company.id}`, company);
    // Compares the arrays by identity. If other rows have loaded since, this answer must neither
    // write to the store nor end the loading state.
    if (this.page.rows() !== rows) return;
    this.areNamesLoading.set(false);
    // Takes the deals from the store rather than `rows`, so that changes stored while the names
    // were loading aren't lost.
    if (response) this.slice.loadOTCResponse({ items: this.withNames(this.storedDeals().items) });
  }

  /**
   * Copies a deal only if its company is known and returns the others as they are. The reference
   * added here is what the list uses to open the client's review.
   */
  private withNames(deals: OtcDeal[]): OtcDeal[] {
    return deals.map((deal) => {
      const company = this.companies.get(`${deal.companyId}`);
      return company ? { ...deal, companyName: company.companyName, companyReference: company.reference } : deal;
    });
  }
}
