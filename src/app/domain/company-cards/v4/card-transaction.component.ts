/*
 * Shows a card's transactions with a search box and a date range, which together make up one set
 * of filters. Every change goes through load, which replaces the whole set and restarts the paged
 * list. The list's fetch function reads the card and the filters when it runs, so the filters have
 * to be set before the list is asked for rows.
 */
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { spanOf } from '@app/core/format/date.utils';
import { onSearch } from '@app/core/lists/on.search';
import { RowsPage } from '@app/core/lists/rows.page';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CardTransaction, CorporateCard } from '@app/domain/company-cards/corporate.card';
import { CardTransactionsTableComponent } from '@app/domain/company-cards/card-transactions-table.component';
import { type BrioDateRange, BrioDateRangeComponent } from '@brio/date-range.component';
import { BrioInputComponent } from '@brio/input.component';

/**
 * A key that is absent means that filter is off. Leave the key out rather than setting it to
 * undefined or an empty string, because isFiltered counts keys.
 */
interface Filters {
  search?: string;
  dateFrom?: number;
  dateTo?: number;
}
const anyDay: BrioDateRange = { from: null, to: null };

/** The transactions of one card, which can be searched or filtered by date. */
@Component({
  selector: 'v-card-transaction',
  imports: [BrioDateRangeComponent, BrioInputComponent, CardTransactionsTableComponent],
  host: { class: 'block' },
  template: `
    <div class="mb-4 flex flex-wrap items-center gap-2">
      <h3 class="mr-auto font-bold">Transactions</h3>
      <br-input
        class="w-44 max-sm:w-full"
        hideLabel
        type="search"
        label="Search transactions"
        placeholder="Search"
        [(value)]="searchQuery"
      />
      <br-date-range
        class="w-52 max-sm:w-full"
        hideLabel
        label="Dates"
        placeholder="All dates"
        [value]="dates()"
        (valueChange)="selectDates($event)"
      />
    </div>
    <app-card-transactions-table [list]="list" [filtered]="isFiltered()" (filtersCleared)="refresh()" />
  `,
})
export class CardTransactionComponent implements OnInit {
  readonly selectedCard = input.required<CorporateCard>();

  private readonly service = inject(LumraCardsService);
  private readonly filters = signal<Filters>({});
  protected readonly searchQuery = signal('');
  protected readonly dates = signal(anyDay);
  /**
   * {} has no keys and gives false, while { search: 'taxi' } has one and gives true.
   */
  protected readonly isFiltered = computed(() => !!Object.keys(this.filters()).length);
  /**
   * The filters are spread last, so they win over a key of the same name in the query.
   */
  protected readonly list = new RowsPage<CardTransaction>((query) =>
    firstValueFrom(
      this.service.getTransaction({ reference: this.selectedCard().reference, ...query, ...this.filters() }),
    ),
  );

  constructor() {
    onSearch(this.searchQuery, (search) => {
      // After refresh, an emptied box equals the missing search here, so it doesn't cause a second
      // load.
      if (search === (this.filters().search ?? '')) return;
      // A new search covers all dates.
      this.dates.set(anyDay);
      this.load(search ? { search } : {});
    });
  }

  ngOnInit(): void {
    // The request reads selectedCard, a required input that can't be read yet in the constructor.
    void this.list.show(1, 5);
  }

  protected selectDates(dates: BrioDateRange): void {
    this.dates.set(dates);
    // Takes the search that was last applied, not text in the box that hasn't been reported yet.
    const { search } = this.filters();
    const searchFilter = search ? { search } : {};
    const { from, to } = dates;
    // A range with one end missing counts as no date filter: with 'taxi' applied and only a start
    // picked, the load gets { search: 'taxi' }.
    if (!from || !to) return this.load(searchFilter);
    this.load({ ...searchFilter, ...spanOf(dates) });
  }

  protected refresh(): void {
    this.searchQuery.set('');
    this.dates.set(anyDay);
    this.load({});
  }

  private load(filters: Filters): void {
    this.filters.set(filters);
    void this.list.restart();
  }
}
