/*
 * Loads a page of orders, of bids or of both and publishes it, sorted by last update. Callers
 * first set filters and paging, which loads nothing by itself, and then call `process`, which
 * picks the source by the tabs in `stripFilters`. The result goes to the signal `rows` and the
 * subject `ordersOutputStream`, while `loading` and `failure` follow the request. Only one request
 * is pending at a time, so an older response can't replace a newer one.
 */
import { signal } from '@angular/core';
import { BehaviorSubject, Observable, Subscription, finalize, forkJoin, map } from 'rxjs';

import type { LoaderService } from '@app/core/notices/loader.service';
import { PagedResponse } from '@app/core/lists/paged.list';
import { firstRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import type { MarketRow } from './market.row';

interface Dated {
  updatedAt: string;
}

type Query = Record<string, unknown>;
type Source<Row> = (query: Query) => Observable<PagedResponse<Row>>;

interface Listings<Row> {
  getAllMarketplaceData: Source<Row>;
  getActiveBiddings: Source<Row>;
}

/** Paging and filters of a classic marketplace list. Publishes one page at a time, newest first. */
export class MarketPlaceFilters<Row extends Dated = MarketRow> {
  stripFilters: Record<string, unknown> = {
    query: '',
    transactionState: '',
    dateFrom: '',
    dateTo: '',
    listAll: false,
    expired: false,
    myOrders: false,
    myBids: false,
    status: '',
    getActiveBids: false,
  };
  fileName?: string;
  readonly ordersOutputStream = new BehaviorSubject<Row[]>([]);
  /** The published page, for templates; `undefined` until the first response and after a failure. */
  readonly rows = signal<Row[] | undefined>(undefined);
  readonly loading = signal(false);
  readonly failure = signal('');
  /**
   * `total` is undefined until the first response, and 0 if a response has no metadata. It's kept
   * when the page or its size changes.
   */
  private readonly paging = signal<{ page: number; pageSize: number; total?: number }>({ page: 1, pageSize: 10 });
  private request?: Subscription;

  constructor(
    private readonly listings: Listings<Row>,
    private readonly loader: LoaderService,
    private readonly offers: { getBids: Source<Row> },
  ) {}

  get page(): number {
    return this.paging().page;
  }

  get pageSize(): number {
    return this.paging().pageSize;
  }

  get total(): number | undefined {
    return this.paging().total;
  }

  setPage(page: number): void {
    this.paging.update((paging) => ({ ...paging, page }));
  }

  setPageSize(pageSize: number): void {
    this.paging.update((paging) => ({ ...paging, pageSize }));
  }

  /**
   * Neither reloads the list nor goes back to page 1; both are up to the caller.
   */
  setStripFilter(key: string, value: unknown): void {
    this.stripFilters[key] = value;
  }

  setFileName(fileName: string): void {
    this.fileName = fileName;
  }

  /** Whether the user has set a filter. Tabs don't count. */
  isFiltered(): boolean {
    const { query, myOrders, myBids } = this.stripFilters;
    return !!(query || myOrders || myBids);
  }

  /**
   * Lets `false`, 0 and empty strings through. Null and undefined are refused, also when they have
   * been turned into text.
   */
  isValid(value: unknown): boolean {
    return value !== undefined && value !== null && value !== 'null' && value !== 'undefined';
  }

  /**
   * Sends `myOrders` under the name `myOrder`. The tabs `myBids` and `getActiveBids` are left out,
   * as they only choose the source in `fetch`.
   */
  transformParameters(): Query {
    const { query, transactionState, status, listAll, dateFrom, dateTo, expired, myOrders } = this.stripFilters;
    const strip = { query, transactionState, status, listAll, dateFrom, dateTo, expired, myOrder: myOrders };
    const valid = Object.entries(strip).filter(([, value]) => this.isValid(value));
    return { ...Object.fromEntries(valid), customPageSize: this.pageSize, page: this.page };
  }

  /** Cancels a pending request and loads the current page. After a failure, `ordersOutputStream` keeps the previous one. */
  process(): void {
    // Cancelling runs the `finalize` of a pending request, which calls `unsetBusy`. That way each
    // `setBusy` gets its counterpart, even if the response never arrives.
    this.request?.unsubscribe();
    this.loader.setBusy();
    this.loading.set(true);
    this.failure.set('');
    this.request = this.fetch()
      .pipe(finalize(() => this.loader.unsetBusy()))
      .subscribe({
        next: ({ items: page, metadata }) => {
          const items = [...page];
          this.loading.set(false);
          this.paging.update((paging) => ({ ...paging, total: metadata?.total ?? 0 }));
          this.rows.set(items);
          this.ordersOutputStream.next(items);
        },
        error: (failure) => {
          this.loading.set(false);
          this.rows.set(undefined);
          this.failure.set(messageOf(failure));
        },
      });
  }

  downloadCSV(): void {
    return;
  }

  destroy(): void {
    this.request?.unsubscribe();
  }

  private fetch(): Observable<PagedResponse<Row>> {
    const { myBids, myOrders, getActiveBids } = this.stripFilters;
    const orders: Source<Row> = (query) => this.listings.getAllMarketplaceData(query);
    const bids: Source<Row> = (query) => this.offers.getBids(query);
    if (myBids && myOrders) return this.fetchTogether(orders, bids);
    const activeBids: Source<Row> = (query) => this.listings.getActiveBiddings(query);
    // `getActiveBids` counts only if neither `myBids` nor `myOrders` is set. Without any of the
    // three, the orders are loaded.
    const source = myBids ? bids : getActiveBids && !myOrders ? activeBids : orders;
    // A response longer than a page is cut before it's sorted, so the source's own order decides
    // which rows stay.
    return source(this.transformParameters()).pipe(
      map((response) => ({ ...response, items: newestFirst([...response.items].slice(0, this.pageSize)) })),
    );
  }

  /** To merge both lists into one page, all rows of each are needed up to the end of that page. */
  private fetchTogether(...sources: Source<Row>[]): Observable<PagedResponse<Row>> {
    // For page 3 with 10 rows per page, `end` is 30: the first 30 rows of each list are merged and
    // sorted, and those at index 20 to 29 make up the page.
    const end = this.page * this.pageSize;
    const query = this.transformParameters();
    // `forkJoin` waits until all sources have completed, and fails as soon as one of them does, so
    // a page with only one of the lists is never published. The total is the sum of both.
    return forkJoin(sources.map((source) => firstRows(end, (page) => source({ ...query, ...page })))).pipe(
      map((responses) => ({
        items: newestFirst(responses.flatMap(({ items }) => [...items])).slice(end - this.pageSize, end),
        metadata: { total: responses.reduce((sum, { metadata }) => sum + (metadata?.total ?? 0), 0) },
      })),
    );
  }
}

function newestFirst<Row extends Dated>(items: Row[]): Row[] {
  return items.toSorted((a, b) => Date.parse(b.updatedAt) - Date.parse(a.updatedAt));
}
