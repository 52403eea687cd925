/*
 * Holds the filters, paging and rows of a transaction list, and requests its report. The setters
 * only store values; `process` then sends them, so a caller sets everything first and calls it
 * once. Each call passes through one subject, whose `switchMap` drops the request before it, and
 * the outcome lands in the signals through `showResult`. If a page turns out to have lost its
 * rows, that method moves to another page and starts the cycle again.
 */
import { computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, Subject, catchError, defer, finalize, map, of, switchMap } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { isSameQuery, pageToRefill } from '@app/core/lists/paged.list';
import type { Page } from '@app/core/requests/responses';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { listApprovalLookup } from '@app/domain/orders/approval.lookup';
import type { Order } from '@app/domain/orders/order';
import { ReportService } from './report.service';
import { TransactionHistoryService } from './transaction-history.service';

/**
 * The values at the start, which also define the filter's type. Except for the two flags, each is
 * falsy when it doesn't filter, and `isFiltered` relies on that.
 */
const noFilters = {
  searchQuery: '',
  /** The state of an order's money, or the kind of a wallet movement. */
  transactionState: '',
  status: '',
  listAll: false,
  /** In milliseconds; no limit if empty. */
  dateFrom: '' as number | '' | null,
  dateTo: '' as number | '' | null,
  marketplace: false,
  /** 0 for all. */
  currencyId: 0,
  walletId: 0,
};
export type StripFilters = typeof noFilters;

/**
 * Either a page or a failure: a failed request arrives as a normal value with neither items nor
 * metadata.
 */
interface LoadResult<T> extends Partial<Page<T>> {
  failure?: string;
}

/** The action while no account is selected. There's nothing to request then. */
const NO_ACCOUNT = 'bank-accounts';

/** A list of past transactions: its filters, its rows and its report. Create it in an injection context. */
export class TransactionsFilters<T extends object = object> {
  private readonly history = inject(TransactionHistoryService);
  private readonly reports = inject(ReportService);
  private readonly loader = inject(LoaderService);
  private readonly withApprovals = listApprovalLookup();
  /**
   * Carries no data: the filters and the page are read from the fields at the moment of the
   * request.
   */
  private readonly requests = new Subject<void>();

  readonly stripFilters = signal(noFilters);
  readonly page = signal(1);
  readonly pageSize = signal(10);
  readonly total = signal(0);
  /** `undefined` until the first response for the current filters. */
  readonly transactions = signal<T[] | undefined>(undefined);
  readonly loading = signal(false);
  readonly failure = signal('');
  /**
   * The two flags are left out, so switching them doesn't count as filtering. For the others, 0,
   * null and an empty text mean no filter, while a `currencyId` of 7 makes this true.
   */
  readonly isFiltered = computed(() => {
    const { listAll: _, marketplace: __, ...filters } = this.stripFilters();
    return Object.values(filters).some(Boolean);
  });
  /** Appended to the history's URL. */
  private action = 'order';
  /** The type of the report. */
  private fileName = '';
  private accountReference = '';
  /** The client whose wallets an operator is viewing. */
  private userId?: string;
  /** What `transactions` are selected by. */
  private requestedSelection?: object;

  constructor() {
    this.requests
      .pipe(
        switchMap(() => this.request()),
        takeUntilDestroyed(),
      )
      .subscribe((result) => this.showResult(result));
  }

  /**
   * Also decides how rows are loaded: with "order" they go through the approval lookup, with other
   * actions they are shown as received.
   */
  setAction(action: string): void {
    this.action = action;
  }

  setFileName(name: string): void {
    this.fileName = name;
  }

  /**
   * Used by the report of a virtual bank account, not by the list.
   */
  setBankAccountReference(reference: string): void {
    this.accountReference = reference;
  }

  /**
   * Applies to the list and to the report. Another owner counts as another selection, so the next
   * `process` clears the rows.
   */
  setOwner(userId?: string): void {
    this.userId = userId;
  }

  setPage(page: number): void {
    this.page.set(page);
  }

  setPageSize(size: number): void {
    this.pageSize.set(size);
  }

  /**
   * Puts a new object into the signal, so that its readers are notified. The page stays as it is.
   */
  setStripFilter<Name extends keyof StripFilters>(name: Name, value: StripFilters[Name]): void {
    this.stripFilters.update((filters) => ({ ...filters, [name]: value }));
  }

  /** Loads the current page. The latest request wins. */
  process(): void {
    if (this.action === NO_ACCOUNT) return;
    // Leaves out the page and its size: turning a page keeps the old rows until the new ones
    // arrive, whereas another filter, action or owner clears them.
    const selection = { ...this.stripFilters(), action: this.action, userId: this.userId };
    if (!isSameQuery(selection, this.requestedSelection)) {
      this.transactions.set(undefined);
      this.total.set(0);
    }
    this.requestedSelection = selection;
    // Must be set before the request is sent, since `showResult` is what resets it.
    this.loading.set(true);
    this.requests.next();
  }

  export(): void {
    const { searchQuery, status, transactionState, marketplace, dateFrom, dateTo } = this.stripFilters();
    // The statement of an account is selected by the account's reference alone, other reports by
    // the filters of the list. The dates apply to both, with an empty one sent as null.
    const isAccountStatement = this.fileName === 'Virtual Bank Account Statement';
    this.reports.request(
      this.fileName,
      this.userId,
      {
        dateFilters: { listAll: false, dateFrom: dateFrom || null, dateTo: dateTo || null },
        whereQueryFilters: isAccountStatement
          ? { accountReference: this.accountReference }
          : { searchQuery, status, transactionState, marketplace },
      },
      true,
    );
  }

  private request(): Observable<LoadResult<T>> {
    const query = {
      ...this.stripFilters(),
      customPageSize: this.pageSize(),
      page: this.page(),
      userId: this.userId,
    };
    // Deferred so that the loader is set busy on subscription. `finalize` then undoes it once in
    // each case: on success, on failure, and when a newer request replaces this one.
    return defer(() => {
      this.loader.setBusy();
      const page$ =
        this.action === 'order' ? this.loadOrders(query) : this.history.getTransactionHistory(query, this.action);
      // The failure is caught inside the inner stream. If it reached the outer one, the
      // subscription would end and later calls of `process` would load nothing.
      return page$.pipe(
        map((page) => page as Page<T>),
        catchError((failure) => of<LoadResult<T>>({ failure: messageOf(failure, GENERIC_ERROR) })),
        finalize(() => this.loader.unsetBusy()),
      );
    });
  }

  /**
   * The rows are delivered after their approvals have been looked up. If the lookup fails, the
   * whole page counts as failed.
   */
  private loadOrders(query: object): Observable<Page<Order>> {
    return this.history
      .getTransactionHistory(query)
      .pipe(switchMap(async (page) => ({ ...page, items: await this.withApprovals([...page.items]) })));
  }

  private showResult({ items = [], metadata, failure = '' }: LoadResult<T>): void {
    const list = { items, total: metadata?.total ?? 0, pageNumber: this.page(), pageSize: this.pageSize() };
    const lastPage = pageToRefill(list);
    // For example, an empty page 2 with a total of 10 and a size of 10 leads to page 1. It returns
    // early so that the empty page isn't shown and `loading` stays true for the second request.
    if (lastPage) {
      this.page.set(lastPage);
      return this.process();
    }
    this.loading.set(false);
    // Set on success as well, where the empty text clears an earlier failure. After a failure the
    // list is empty and its total is 0.
    this.failure.set(failure);
    this.transactions.set([...items]);
    this.total.set(metadata?.total ?? 0);
  }
}
