/*
 * Turns the search box, the two switches and the tab's inputs into filters on a list object that
 * the parent owns, then reloads that list. The reloads go through `refresh()`, which copies the
 * switches, returns to page 1 and calls `process()`. An effect does this at the start and again
 * when an input it reads changes, so the parent needn't load anything first. Parents also reach
 * `clear()` and `createOrder()` through a template reference.
 */
import { Component, effect, inject, input, model, signal, untracked } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { onSearch } from '@app/core/lists/on.search';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { MarketPlaceFilters } from '@app/domain/marketplace/marketplace.filters';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';

/**
 * Counted after trimming, so ' eu ' is too short and 'eur' is enough.
 */
const MIN_SEARCH_LENGTH = 3;

/** Filters a tab's list, and triggers its first load. */
@Component({
  selector: 'app-marketplace-filters',
  imports: [BrioButtonComponent, BrioIconButtonComponent, BrioInputComponent, BrioSwitchComponent],
  host: { class: 'flex flex-wrap items-center gap-x-5 gap-y-3' },
  template: `
    <br-input
      class="w-56 max-md:w-full"
      hideLabel
      type="search"
      label="Search the marketplace"
      placeholder="Reference or currency"
      [(value)]="searchQuery"
    />
    <br-switch label="My orders" [checked]="myOrders()" (checkedChange)="showMyOrders($event)" />
    <br-switch label="My bids" [checked]="myBids()" (checkedChange)="showMyBids($event)" />
    <br-icon-button class="ml-auto" label="Refresh" icon="refresh" (onClick)="refreshBtn()" />
    @if (writeExchangeLater) {
      <br-button
        class="max-md:hidden"
        icon="add"
        label="Post a trade"
        [variant]="besideForm() ? 'secondary' : 'primary'"
        (onClick)="createOrder()"
      />
    }
  `,
})
export class MarketplaceFiltersComponent {
  /**
   * Changed in place, so the parent's list and pager work with the same filters.
   */
  readonly marketPlaceFilters = input.required<MarketPlaceFilters>();
  /**
   * Only 'active', 'expired' and 'active-bids' set a filter; with other values, the default
   * included, the tab adds none.
   */
  readonly actionType = input('');
  readonly onlyMyOrder = input(false);
  readonly onlyMyBids = input(false);
  readonly besideForm = input(false);
  readonly searchQuery = model('');

  private readonly analytics = inject(GoogleAnalytics);
  private readonly panels = inject(WalletModalService);
  /**
   * Public because the orders page reads it for its own button on small screens. The permission is
   * checked once, on creation.
   */
  readonly writeExchangeLater = inject(AppDataService).checkIfPermissionExist(CorePermission.writeExchangeLaterMenu);
  protected readonly myOrders = signal(false);
  protected readonly myBids = signal(false);

  constructor() {
    // The required input has no value yet while the constructor runs and would throw if read
    // there; the effect runs once it is set.
    effect(() => {
      const [filters, type] = [this.marketPlaceFilters(), this.actionType()];
      // 'active' writes false instead of leaving the filter alone, so a list that moves from
      // 'expired' to 'active' loses the old value.
      if (type === 'active' || type === 'expired') filters.setStripFilter('expired', type === 'expired');
      if (type === 'active-bids') filters.setStripFilter('getActiveBids', true);
      // These inputs turn the filters on, but not off again.
      if (this.onlyMyOrder()) this.myOrders.set(true);
      if (this.onlyMyBids()) this.myBids.set(true);
      // `refresh()` reads the switches. If the effect tracked them, each flip would run it again
      // beside the handler's own refresh, and `onlyMyOrder` or `onlyMyBids` would turn a switch
      // straight back on.
      untracked(() => this.refresh());
    });
    onSearch(this.searchQuery, () => this.search());
  }

  protected showMyBids(isShown: boolean): void {
    this.myBids.set(isShown);
    this.refresh();
  }

  protected showMyOrders(isShown: boolean): void {
    this.myOrders.set(isShown);
    this.refresh();
  }

  /**
   * Empties the query filter directly, so that the refresh at the end already loads without it.
   * Filters that belong to the tab, such as 'expired', stay set.
   */
  clear(): void {
    this.searchQuery.set('');
    this.marketPlaceFilters().setStripFilter('query', '');
    this.myOrders.set(false);
    this.myBids.set(false);
    this.refresh();
  }

  protected refreshBtn(): void {
    this.track(GA_CATEGORY.REFRESH_BUTTON);
    this.refresh();
  }

  /** The list reloads once the trade is placed. */
  createOrder(): void {
    this.track(GA_CATEGORY.NEW_ORDER);
    this.panels.convertMoney();
  }

  /** Text that is too short leaves the previous search in place. */
  private search(): void {
    const text = this.searchQuery();
    // Empty text passes and so ends a search, while three spaces trim to nothing and keep the
    // previous one. The text is handed on as typed, since trimming serves only the length check.
    if (!text || text.trim().length >= MIN_SEARCH_LENGTH) this.marketPlaceFilters().setStripFilter('query', text);
    this.refresh();
  }

  /**
   * A changed filter can leave fewer pages than the current page number, hence page 1. The filters
   * and page have to be set before `process()` for the reload to use them.
   */
  private refresh(): void {
    const filters = this.marketPlaceFilters();
    filters.setStripFilter('myOrders', this.myOrders());
    filters.setStripFilter('myBids', this.myBids());
    filters.setPage(1);
    filters.process();
  }

  private track(category: string): void {
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, GA_LABEL.EXCHANGE_LATER);
  }
}
