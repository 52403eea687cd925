import { NgTemplateOutlet } from '@angular/common';
import { Component, OnInit, TemplateRef, computed, contentChild, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { endOfDay, startOfDay } from 'date-fns';
import { Subject, catchError, of, switchMap } from 'rxjs';

import type { Order } from '@app/domain/orders/order';
import type { Page } from '@app/core/requests/answers';
import { MomentComponent } from '@app/core/format/moment.component';
import { ReportService } from '@app/domain/history/report.service';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { moneyText } from '@app/core/format/amount';
import { messageOf } from '@app/core/requests/failure';
import { OrderUtils } from '@app/domain/orders/order.utils';
import { onSearch } from '@app/core/lists/on.search';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import type { BrioDateRange } from '@brio/date-range.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import type { BrioOption } from '@brio/select.component';
import { BrioTableComponent } from '@brio/table.component';

interface Found extends Partial<Page<Order>> {
  failure?: string;
}

const anyDay: BrioDateRange = { from: null, to: null };

/** The client's orders, by page, text, days and status. `<ng-template let-order>` draws the status of one. */
@Component({
  selector: 'app-order-list',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioDateFilterComponent,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioTableComponent,
    MomentComponent,
    NgTemplateOutlet,
  ],
  host: { class: 'flex flex-col gap-4' },
  templateUrl: './order-list.component.html',
})
export class OrderListComponent implements OnInit {
  /** Orders at the client's own rate, in place of those at a live quote. */
  readonly marketplace = input.required<boolean>();
  readonly options = input.required<readonly BrioOption<string>[]>();
  readonly selectOrder = output<Order>();

  private readonly history = inject(TransactionHistoryService);
  private readonly reports = inject(ReportService);
  private readonly requests = new Subject<void>();

  protected readonly status = contentChild.required(TemplateRef);
  protected readonly orders = signal<Order[] | undefined>(undefined);
  protected readonly total = signal(0);
  protected readonly page = signal(1);
  protected readonly pageSize = signal(5);
  protected readonly pageSizes = [5, 10, 25, 50].map((value) => ({ value }));
  protected readonly searchQuery = signal('');
  protected readonly transactionState = signal('');
  protected readonly days = signal(anyDay);
  protected readonly loading = signal(true);
  protected readonly failure = signal('');
  protected readonly isFiltered = computed(() => !!(this.searchQuery() || this.transactionState() || this.days().from));
  private readonly dates = computed(() => {
    const { from, to } = this.days();
    return { dateFrom: from && startOfDay(from).getTime(), dateTo: to && endOfDay(to).getTime() };
  });
  protected readonly rateOf = (order: object) => OrderUtils.getRate(order).toFixed(4);
  protected readonly moneyText = moneyText;

  constructor() {
    this.requests
      .pipe(
        switchMap(() =>
          this.history
            .getTransactionHistory(this.query(), 'order')
            .pipe(catchError((failure) => of<Found>({ failure: messageOf(failure) }))),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((found: Found) => this.take(found));
    onSearch(this.searchQuery, () => this.show(1));
  }

  ngOnInit(): void {
    this.refresh();
  }

  refresh(): void {
    this.loading.set(true);
    this.requests.next();
  }

  protected show(page: number): void {
    this.page.set(page);
    this.refresh();
  }

  protected clear(): void {
    this.searchQuery.set('');
    this.transactionState.set('');
    this.days.set(anyDay);
    this.show(1);
  }

  protected export(): void {
    const { dateFrom, dateTo } = this.dates();
    const whereQueryFilters = {
      searchQuery: this.searchQuery(),
      status: '',
      transactionState: this.transactionState(),
      marketplace: this.marketplace(),
    };
    this.reports.request(
      'Order Report',
      { dateFilters: { listAll: false, dateFrom, dateTo }, whereQueryFilters },
      true,
    );
  }

  private query(): object {
    const { dateFrom, dateTo } = this.dates();
    return {
      searchQuery: this.searchQuery(),
      transactionState: this.transactionState(),
      status: '',
      listAll: false,
      dateFrom: dateFrom ?? '',
      dateTo: dateTo ?? '',
      marketplace: this.marketplace(),
      currencyId: 0,
      walletId: 0,
      customPageSize: this.pageSize(),
      page: this.page(),
    };
  }

  private take({ items = [], metadata, failure = '' }: Found): void {
    this.loading.set(false);
    this.failure.set(failure);
    this.orders.set(items);
    if (!failure) this.total.set(metadata?.total ?? 0);
  }
}
