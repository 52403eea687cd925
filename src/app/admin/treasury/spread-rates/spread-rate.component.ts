/*
 * Shows the shared list of currencies with a search and pages, all worked out in the browser.
 * Typed text becomes `searchQuery` only if it is empty or long enough. The query narrows the
 * currencies, and the page number cuts ten of the matches out for the table. Loading fills the
 * store and not this component, so currencies that another screen has already loaded are shown at
 * once.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { onOpenedAgain } from '@app/core/lists/opened.again';
import { onSearch } from '@app/core/lists/on.search';
import { TitleService } from '@app/core/pages/title.service';
import { messageOf } from '@app/core/requests/failure';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { SpreadRateListComponent } from './spread-rate-list.component';

const PAGE_SIZE = 10;
/**
 * With one or two characters the last query stays in force: shortening "EUR" to "EU" still shows
 * the matches for "EUR".
 */
const MIN_SEARCH_LENGTH = 3;

/** The spreads of all currencies, from the list that every screen shares. */
@Component({
  selector: 'app-spread-rate',
  imports: [BrioInputComponent, BrioPaginationComponent, SpreadRateListComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <div class="px-gutter py-4">
      <br-input
        hideLabel
        class="w-full md:max-w-80"
        type="search"
        label="Search currencies"
        placeholder="Currency or country"
        [(value)]="typed"
      />
    </div>
    <app-spread-rate-list
      class="min-h-0 flex-1"
      [currencies]="filteredCurrencies()"
      [failed]="failure()"
      [filtered]="!!searchQuery()"
      (retry)="load()"
      (clearFilters)="clearSearch()"
    />
    @if (matchingCurrencies().length > pageSize) {
      <br-pagination
        class="border-t border-line px-gutter py-3"
        label="Pages of currencies"
        [page]="page()"
        [pageSize]="pageSize"
        [total]="matchingCurrencies().length"
        (pageChange)="page.set($event)"
      />
    }
  `,
})
export class SpreadRateComponent {
  private readonly wallets = inject(WalletService);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  /**
   * Tells an empty list from one that hasn't arrived. It is set only after a successful load, so a
   * first load that fails leaves the table's rows at `null` beside the message.
   */
  private readonly hasLoaded = signal(false);
  protected readonly failure = signal('');
  protected readonly pageSize = PAGE_SIZE;
  protected readonly typed = signal('');
  protected readonly searchQuery = signal('');
  /**
   * Goes back to 1 with each new query, since page 3 of the full list may not exist among the
   * matches.
   */
  protected readonly page = linkedSignal({ source: this.searchQuery, computation: () => 1 });

  /**
   * Ignores case and looks for the text anywhere in the currency or country name. An empty query
   * matches everything, because each string includes the empty one. The defaults keep a currency
   * without a country name from failing.
   */
  protected readonly matchingCurrencies = computed(() => {
    const text = this.searchQuery().toLowerCase();
    return this.currencies().filter(({ currencyName = '', countryName = '' }) =>
      [currencyName, countryName].some((name) => name.toLowerCase().includes(text)),
    );
  });
  /** `null` until the list has loaded. */
  protected readonly filteredCurrencies = computed(() =>
    this.currencies().length || this.hasLoaded()
      ? this.matchingCurrencies().slice((this.page() - 1) * PAGE_SIZE, this.page() * PAGE_SIZE)
      : null,
  );

  constructor() {
    inject(TitleService).setDashboardHeader('Spread Rates');
    void this.load();
    onOpenedAgain(() => void this.load());
    onSearch(this.typed, (text) => {
      const query = text.trim();
      if (!query || query.length >= MIN_SEARCH_LENGTH) this.searchQuery.set(query);
    });
  }

  protected async load(): Promise<void> {
    // Cleared before the request, so that an old message doesn't stay up during a retry.
    this.failure.set('');
    try {
      await this.wallets.getCurrencies(true);
      this.hasLoaded.set(true);
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }

  /**
   * Sets the query directly as well as the text, so the filter goes without depending on the
   * search callback.
   */
  protected clearSearch(): void {
    this.typed.set('');
    this.searchQuery.set('');
  }
}
