/*
 * Puts a filter bar, a table and a pager around one `marketList()` object that all three share.
 * The inputs that narrow the list go on to the filter bar, whose effect does the first load, so
 * this class itself loads only on paging and on `refresh`. The button for small screens is drawn
 * here, but calls the filter bar's `createOrder()`, so both buttons take the same way.
 */
import { Component, effect, inject, input, untracked } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { marketList } from '@app/platform/marketplace/market.list';
import { MarketplaceFiltersComponent } from './marketplace-filters.component';
import { MarketplaceListComponent } from './marketplace-list.component';

/** The marketplace's orders, or only the company's own orders and bids. */
@Component({
  selector: 'app-marketplace-orders',
  imports: [BrioButtonComponent, BrioPaginationComponent, MarketplaceFiltersComponent, MarketplaceListComponent],
  host: { class: 'flex flex-col gap-4' },
  template: `
    @let list = marketplaceFilters;
    <app-marketplace-filters
      #filters
      [marketPlaceFilters]="list"
      [actionType]="actionType()"
      [onlyMyOrder]="onlyMyOrder()"
      [onlyMyBids]="onlyMyBids()"
      [besideForm]="besideForm()"
    />
    <app-marketplace-list [orders]="list.rows()" [callback]="list" (clearFilters)="filters.clear()" />
    @if ((list.total ?? 0) > 10 && !list.failure()) {
      <br-pagination
        label="Pages of orders"
        [page]="list.page"
        [pageSize]="list.pageSize"
        [pageSizes]="pageSizes"
        [total]="list.total!"
        (pageChange)="onPageChange($event)"
        (pageSizeChange)="pageSizeChanged($event)"
      />
    }
    @if (filters.writeExchangeLater && !besideForm()) {
      <div class="br-next md:hidden">
        <br-button icon="add" label="Post a trade" (onClick)="filters.createOrder()" />
      </div>
    }
  `,
})
export class MarketplaceOrdersComponent {
  readonly actionType = input('');
  readonly onlyMyOrder = input(false);
  readonly onlyMyBids = input(false);
  /**
   * Loads the list when it turns true, and also if it is true from the start. Setting true twice
   * changes nothing for a signal, so a parent has to go back to false before it can ask again.
   */
  readonly refresh = input(false);
  /**
   * Hides the button for small screens here, and gives the filter bar's own button its secondary
   * look.
   */
  readonly besideForm = input(false);

  private readonly analytics = inject(GoogleAnalytics);
  protected readonly marketplaceFilters = marketList();
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));

  constructor() {
    effect(() => {
      // Only `refresh` should trigger this effect. Signals read inside `process()` would otherwise
      // become dependencies too, and a change in them could start another load.
      if (this.refresh()) untracked(() => this.marketplaceFilters.process());
    });
  }

  /**
   * Sets only the page, so the filters and page size held by the list still apply to the load.
   */
  protected onPageChange(page: number): void {
    this.track(GA_CATEGORY.PAGE_CHANGE);
    this.marketplaceFilters.setPage(page);
    this.marketplaceFilters.process();
  }

  /**
   * The same page number means other rows under a new size: page 4 starts at row 31 with 10 per
   * page, but at row 151 with 50, which may not exist. Page 1 exists at any size.
   */
  protected pageSizeChanged(size: number): void {
    this.track(GA_CATEGORY.PAGE_SIZE_CHANGE);
    this.marketplaceFilters.setPageSize(size);
    this.marketplaceFilters.setPage(1);
    this.marketplaceFilters.process();
  }

  private track(category: string): void {
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, GA_LABEL.EXCHANGE_LATER);
  }
}
