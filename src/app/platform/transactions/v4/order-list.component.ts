/*
 * Keeps the page, search text and filters of an order list in one TransactionsFilters object. Each
 * change is first written to `list`, and then refresh() calls process() to apply it. Changes of
 * search or dates go through showPage(1), since an old page number means nothing for a new result.
 * The first request waits for ngOnInit, when the inputs are set.
 */
import { Component, OnInit, input, output, signal } from '@angular/core';
import { endOfDay, startOfDay } from 'date-fns';

import { onSearch } from '@app/core/lists/on.search';
import { TransactionsFilters } from '@app/domain/history/transactions.filters';
import type { Order } from '@app/domain/orders/order';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import type { BrioDateRange } from '@brio/date-range.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import type { BrioOption } from '@brio/select.component';
import { OrderRowsComponent } from '@app/platform/transactions/order-rows.component';

/**
 * The range at the start and after clearing. Its nulls reach the filters as null.
 */
const anyDay: BrioDateRange = { from: null, to: null };

/** The client's orders, with paging, search, and filters by date and status. */
@Component({
  selector: 'app-order-list',
  imports: [
    BrioButtonComponent,
    BrioDateFilterComponent,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    OrderRowsComponent,
  ],
  host: { class: 'flex flex-col gap-4' },
  templateUrl: './order-list.component.html',
})
export class OrderListComponent implements OnInit {
  /** Whether these are orders at the client's own rate, not at a live quote. */
  readonly marketplace = input.required<boolean>();
  readonly options = input.required<readonly BrioOption<string>[]>();
  readonly canOpen = input<(order: Order) => boolean>(() => true);
  readonly selectOrder = output<Order>();

  protected readonly list = new TransactionsFilters<Order>();
  protected readonly pageSizes = [5, 10, 25, 50].map((value) => ({ value }));
  protected readonly searchQuery = signal('');
  protected readonly dateRange = signal(anyDay);

  constructor() {
    this.list.setPageSize(5);
    this.list.setFileName('Order Report');
    onMoneyMoved(() => this.refresh());
    onSearch(this.searchQuery, (text) => {
      this.list.setStripFilter('searchQuery', text);
      // Back to the first page, because a narrower search may have fewer pages than the one now
      // open.
      this.showPage(1);
    });
  }

  ngOnInit(): void {
    // A required input cannot be read in the constructor, so this filter is set here, ahead of the
    // first request. It is set once: a later change of the input does not reach it.
    this.list.setStripFilter('marketplace', this.marketplace());
    this.refresh();
  }

  /**
   * Public because SendMoneyHistoryComponent calls it when its panel closes. Page and filters stay
   * as they are.
   */
  refresh(): void {
    this.list.process();
  }

  protected showPage(page: number): void {
    this.list.setPage(page);
    this.refresh();
  }

  protected changeDates(dateRange: BrioDateRange): void {
    this.dateRange.set(dateRange);
    // Whole days in the browser's time zone: 3 May to 3 May runs from 00:00:00.000 to
    // 23:59:59.999. A missing end stays null instead of becoming a time.
    this.list.setStripFilter('dateFrom', dateRange.from && startOfDay(dateRange.from).getTime());
    this.list.setStripFilter('dateTo', dateRange.to && endOfDay(dateRange.to).getTime());
    this.showPage(1);
  }

  protected clear(): void {
    this.searchQuery.set('');
    // Emptied here as well as in the signal, so that the request below does not depend on when
    // onSearch reports the change.
    this.list.setStripFilter('searchQuery', '');
    this.list.setStripFilter('transactionState', '');
    // Comes last, because it goes to page 1 and makes the request for all the cleared filters
    // together.
    this.changeDates(anyDay);
  }

  protected export(): void {
    this.list.export();
  }
}
