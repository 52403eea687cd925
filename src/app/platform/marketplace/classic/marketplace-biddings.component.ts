/*
 * Shows active bids with a filter bar, one of two lists and, above ten results, a pager. All of
 * them work on one `marketList()` object, which holds the filters, page, rows and loading state.
 * The filter bar triggers the first load, so this class only loads again for a page change or a
 * retry. The rows that come back decide which list is shown.
 */
import { Component } from '@angular/core';

import { BrioPaginationComponent } from '@brio/pagination.component';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import { BiddingListComponent } from '@app/platform/bidding/bidding-list.component';
import { marketList } from '@app/platform/marketplace/market.list';
import { MarketplaceFiltersComponent } from './marketplace-filters.component';
import { MarketplaceListComponent } from './marketplace-list.component';

/** Bids under negotiation: those the company has made, and those on its own orders. */
@Component({
  selector: 'app-marketplace-biddings',
  imports: [BiddingListComponent, BrioPaginationComponent, MarketplaceFiltersComponent, MarketplaceListComponent],
  host: { class: 'flex flex-col gap-4' },
  template: `
    @let list = marketplaceFilters;
    <app-marketplace-filters #filters [marketPlaceFilters]="list" actionType="active-bids" />
    @if (hasOrders()) {
      <app-marketplace-list [orders]="list.rows()" [callback]="list" (clearFilters)="filters.clear()" />
    } @else {
      <app-bidding-list
        [biddings]="bids()"
        [loading]="list.loading()"
        [failure]="list.failure()"
        [filtered]="list.isFiltered()"
        (retry)="list.process()"
        (clearFilters)="filters.clear()"
      />
    }
    @if ((list.total ?? 0) > 10 && !list.failure()) {
      <br-pagination
        label="Pages of bids"
        [page]="list.page"
        [pageSize]="list.pageSize"
        [pageSizes]="pageSizes"
        [total]="list.total!"
        (pageChange)="show($event)"
        (pageSizeChange)="show(1, $event)"
      />
    }
  `,
})
export class MarketplaceBiddingsComponent {
  protected readonly marketplaceFilters = marketList();
  /**
   * The pager takes its options as objects. The smallest size equals the limit of ten in the
   * template, below which there is nothing to page through.
   */
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));
  /** "My orders" lists the company's own trades, which aren't bids. */
  protected readonly hasOrders = () => !!this.marketplaceFilters.rows()?.some((row) => !row.destinationOrderId);
  /**
   * The cast changes the type only; the rows pass through as they are. The template uses this just
   * when no row lacks a `destinationOrderId`, which includes the time before rows exist.
   */
  protected readonly bids = () => this.marketplaceFilters.rows() as unknown as MarketplaceOffer[] | undefined;

  /**
   * Choosing a page keeps the current size through the default, while choosing a size passes page
   * 1: from page 4 of 10 rows, picking 25 calls `show(1, 25)`. `process()` comes last, so that the
   * list loads with both values set.
   */
  protected show(page: number, size = this.marketplaceFilters.pageSize): void {
    this.marketplaceFilters.setPageSize(size);
    this.marketplaceFilters.setPage(page);
    this.marketplaceFilters.process();
  }
}
