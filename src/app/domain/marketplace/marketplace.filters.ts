import { BehaviorSubject, Observable, Subscription, finalize, forkJoin, map } from 'rxjs';

import type { LoaderService } from '@app/core/notices/loader.service';
import type { PagedAnswer } from '@app/core/lists/on.search';

interface Dated {
  updatedAt: string;
}

type Query = Record<string, unknown>;
type Source = (query: Query) => Observable<PagedAnswer<Dated>>;

interface Listings {
  getAllMarketplaceData: Source;
  getActiveBiddings: Source;
}

/** Paging and filter strip of a classic marketplace list; publishes one page, newest first. */
export class MarketPlaceFilters {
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
  page = 1;
  pageSize = 10;
  total?: number;
  fileName?: string;
  readonly ordersOutputStream = new BehaviorSubject<Dated[]>([]);
  private request?: Subscription;

  constructor(
    private readonly wallets: Listings,
    private readonly loader: LoaderService,
    private readonly offers: { getBids: Source },
  ) {}

  setPage(page: number): void {
    this.page = page;
  }

  setPageSize(pageSize: number): void {
    this.pageSize = pageSize;
  }

  setStripFilter(key: string, value: unknown): void {
    this.stripFilters[key] = value;
  }

  setFileName(fileName: string): void {
    this.fileName = fileName;
  }

  isValid(value: unknown): boolean {
    return value !== undefined && value !== null && value !== 'null' && value !== 'undefined';
  }

  transformParameters(): Query {
    const { query, transactionState, status, listAll, dateFrom, dateTo, expired, myOrders } = this.stripFilters;
    const strip = { query, transactionState, status, listAll, dateFrom, dateTo, expired, myOrder: myOrders };
    const valid = Object.entries(strip).filter(([, value]) => this.isValid(value));
    return { ...Object.fromEntries(valid), customPageSize: this.pageSize, page: this.page };
  }

  /** Fetches and publishes the chosen page, in place of one on its way. A failed request leaves the last one standing. */
  process(): void {
    this.request?.unsubscribe();
    this.loader.setBusy();
    this.request = this.fetch()
      .pipe(finalize(() => this.loader.unsetBusy()))
      .subscribe({
        next: ({ items, metadata }) => {
          this.total = metadata?.total ?? 0;
          this.ordersOutputStream.next(items);
        },
        error: () => undefined,
      });
  }

  downloadCSV(): void {
    return;
  }

  destroy(): void {
    return;
  }

  private fetch(): Observable<PagedAnswer<Dated>> {
    const { myBids, myOrders, getActiveBids } = this.stripFilters;
    const orders: Source = (query) => this.wallets.getAllMarketplaceData(query);
    const bids: Source = (query) => this.offers.getBids(query);
    if (myBids && myOrders) return this.fetchTogether(orders, bids);
    const active: Source = (query) => this.wallets.getActiveBiddings(query);
    const source = myBids ? bids : getActiveBids && !myOrders ? active : orders;
    return source(this.transformParameters()).pipe(
      map((answer) => ({ ...answer, items: newestFirst(answer.items.slice(0, this.pageSize)) })),
    );
  }

  /** A page of both lists sorted together needs all rows of either up to its end. */
  private fetchTogether(...sources: Source[]): Observable<PagedAnswer<Dated>> {
    const end = this.page * this.pageSize;
    const query = { ...this.transformParameters(), customPageSize: end, page: 1 };
    return forkJoin(sources.map((source) => source(query))).pipe(
      map((answers) => ({
        items: newestFirst(answers.flatMap(({ items }) => items)).slice(end - this.pageSize, end),
        metadata: { total: answers.reduce((sum, { metadata }) => sum + (metadata?.total ?? 0), 0) },
      })),
    );
  }
}

function newestFirst(items: Dated[]): Dated[] {
  return items.toSorted((one, other) => Date.parse(other.updatedAt) - Date.parse(one.updatedAt));
}
