/*
 * Shows one wallet's movements in a table that loads a page at a time. Searching, choosing days,
 * turning pages and switching wallets all set their signals first and then call `load`, which
 * sends the current values through one subject, so that a newer request replaces an older one.
 * `showResult` compares each outcome with the query behind the rows on screen, to decide what a
 * failure may leave in place. The statement report is requested separately and doesn't depend on
 * the filters.
 */
import { Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { Observable, Subject, catchError, defer, finalize, map, of, switchMap } from 'rxjs';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { type StatementEntry, hasDetails, textOf } from '@app/domain/wallets/statement.entry';
import type { Wallet } from '@app/domain/wallets/wallet';
import { spanOf } from '@app/core/format/date.utils';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { LoaderService } from '@app/core/notices/loader.service';
import { ReportService } from '@app/domain/history/report.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { UserAccountsService } from '@app/domain/wallets/user.accounts.service';
import { isSame } from '@app/core/helpers/changes';
import { onSearch } from '@app/core/lists/on.search';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { moneyText } from '@app/core/format/amount';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import type { BrioDateRange } from '@brio/date-range.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioTableComponent } from '@brio/table.component';

/**
 * A failure comes without items and total, which `showResult` relies on.
 */
interface LoadResult {
  items?: StatementEntry[];
  total?: number;
  failure?: string;
}

/** The movements of one wallet, with paging, search and a date filter. */
@Component({
  selector: 'v-wallet-transaction-history',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioDateFilterComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioTableComponent,
    FormatDatePipe,
  ],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <div class="flex flex-wrap items-center gap-2">
      <form class="contents" (submit)="$event.preventDefault(); search()">
        <br-input
          class="w-60"
          hideLabel
          label="Search transactions"
          type="search"
          placeholder="Name or reference"
          [value]="searchQuery()"
          (valueChange)="searchQuery.set($event); $event || search()"
        />
      </form>
      <br-date-filter label="Date" [value]="days()" (valueChange)="changeDays($event)" />
      <br-button
        class="ml-auto"
        variant="secondary"
        icon="download"
        label="Statement"
        (onClick)="exportTransaction()"
      />
    </div>
    <br-table
      label="Transactions"
      [rows]="transactions()"
      [loading]="loading()"
      [placeholderRows]="pageSize()"
      [failed]="failure()"
      [filtered]="!!appliedSearch() || !!days().from"
      (retry)="load()"
      (clearFilters)="clearFilters()"
      [canOpen]="hasDetails"
      (opened)="selectActiveTransaction($event)"
    >
      <ng-template brColumn="Date" phone="note" [of]="transactions()" let-row>{{
        row.createdAt | formatDate
      }}</ng-template>
      <ng-template brColumn="Details" phone="title" [of]="transactions()" let-row>
        @let otherSide = textOf(row.misc);
        @let reference = textOf(row.groupTransaction);
        <span class="font-bold">{{ otherSide || reference || '-' }}</span>
        @if (otherSide) {
          <span class="block text-sm text-ink-soft max-md:hidden">{{ reference }}</span>
        }
      </ng-template>
      <ng-template brColumn="Amount" align="amount" [of]="transactions()" let-row>
        <br-amount
          [text]="moneyText('', row.amount).replace('-', '')"
          [code]="row.currency"
          [direction]="row.type === 1 ? 'in' : 'out'"
        />
      </ng-template>
    </br-table>
    @if (total() > 5) {
      <br-pagination
        label="Pages of transactions"
        [page]="page()"
        [pageSize]="pageSize()"
        [pageSizes]="pageSizes"
        [total]="total()"
        (pageChange)="showPage($event)"
        (pageSizeChange)="pageSize.set($event); showPage(1)"
      />
    }
  `,
})
export class WalletTransactionHistoryComponent {
  readonly wallet = input.required<Wallet>();
  /**
   * A model, so that a parent can bind it and also receives the size that the user picks in the
   * pager.
   */
  readonly pageSize = model(5);
  /** Emits when the user requests the whole statement, which opens a panel of its own. */
  readonly statementRequested = output();

  private readonly history = inject(TransactionHistoryService);
  private readonly accounts = inject(UserAccountsService);
  private readonly reports = inject(ReportService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly requests = new Subject<void>();
  /** The filter and page that the rows on screen belong to. */
  private loadedQuery?: { filter: unknown; paging: unknown };

  /**
   * Undefined before the first response, and again when a query that isn't on screen yet has
   * failed.
   */
  protected readonly transactions = signal<StatementEntry[] | undefined>(undefined);
  protected readonly total = signal(0);
  protected readonly page = signal(1);
  /**
   * The smallest size equals the limit in the template: the pager is hidden as long as all
   * movements fit on one page of 5.
   */
  protected readonly pageSizes = [5, 10, 25].map((value) => ({ value }));
  /**
   * The text in the input, which may still be incomplete. Requests use `appliedSearch` instead, so
   * that turning a page while typing doesn't change the results.
   */
  protected readonly searchQuery = signal('');
  /** The text that was last searched for. */
  protected readonly appliedSearch = signal('');
  protected readonly days = signal<BrioDateRange>({ from: null, to: null });
  /**
   * True from the start, because the constructor's effect requests the first page.
   */
  protected readonly loading = signal(true);
  protected readonly failure = signal('');
  /**
   * The template can only reach members of the class, so the imported functions are repeated here.
   */
  protected readonly hasDetails = hasDetails;
  protected readonly textOf = textOf;
  protected readonly moneyText = moneyText;

  constructor() {
    this.requests
      .pipe(
        switchMap(() => this.request()),
        takeUntilDestroyed(),
      )
      .subscribe((result) => this.showResult(result));
    // Reduces the wallet to its id, so that the effect runs when another wallet is selected, but
    // not when the same one arrives as a new object, for example with another balance.
    const walletId = computed(() => this.wallet().id);
    effect(() => {
      // Clearing the filters also sends a request, which reads the page, the days and the search
      // text at once. Without `untracked` the effect would depend on them, and each change of a
      // filter would clear all filters again.
      if (walletId()) untracked(() => this.clearFilters());
    });
    // Reloads the page on screen with its filters, since a payment can add a movement to it.
    onMoneyMoved(() => this.load());
    onSearch(this.searchQuery, (text) => {
      // Short texts are ignored without a message while the user is typing. The comparison avoids
      // a second request for a text that has already been submitted with Enter.
      if (text.trim().length >= 3 && text !== this.appliedSearch()) this.search();
    });
  }

  /**
   * Keeps the page and the filters, so it serves for a retry as well.
   */
  load(): void {
    this.loading.set(true);
    this.requests.next();
  }

  /**
   * The page must be set before loading, because the request reads it immediately.
   */
  protected showPage(page: number): void {
    this.page.set(page);
    this.load();
  }

  protected search(): void {
    const text = this.searchQuery();
    // An empty text is allowed and leads back to the full statement. Text of spaces alone isn't
    // empty, but has a trimmed length of 0 and is refused.
    if (text && text.trim().length < 3) return this.toaster.error('Enter at least 3 characters');
    this.appliedSearch.set(text);
    // Starts at page 1, because the current page may not exist among the new results.
    this.showPage(1);
  }

  protected changeDays(days: BrioDateRange): void {
    this.days.set(days);
    this.showPage(1);
  }

  /**
   * Sets all three values before the one request, so that no request goes out with half of the
   * filters cleared.
   */
  protected clearFilters(): void {
    this.searchQuery.set('');
    this.appliedSearch.set('');
    this.days.set({ from: null, to: null });
    this.showPage(1);
  }

  protected selectActiveTransaction(entry: StatementEntry): void {
    this.accounts.showDetails(entry, this.wallet().userRecordId, nameOfWallet(this.wallet()));
  }

  protected exportTransaction(): void {
    this.analytics.trackEvent(GA_CATEGORY.DOWNLOAD_STATEMENTS, GA_EVENTS.CLICK, GA_LABEL.E_WALLETS);
    const { id, currencyId, userRecordId } = this.wallet();
    this.statementRequested.emit();
    // Selects by wallet and currency alone: the search text and the days on screen don't limit the
    // report.
    this.reports.request('Wallet Statement', userRecordId, { whereQueryFilters: { currencyId, walletId: id } }, true);
  }

  /**
   * Runs synchronously inside `load`, so the query holds the values of that moment.
   */
  private request(): Observable<LoadResult> {
    const { id, companyId } = this.wallet();
    const text = this.appliedSearch();
    const query = {
      customPageSize: this.pageSize(),
      currentPage: this.page(),
      ...spanOf(this.days()),
    };
    // Search and statement are separate calls with the same paging and dates. The applied text
    // decides between them, and an empty one means the statement.
    const statement = text
      ? this.history.search(id, { searchText: text, ...query })
      : this.history.getWalletStatement(id, { companyId, ...query });
    // The loader becomes busy on subscription and is released when the request completes, fails or
    // is replaced, so the two calls stay in balance.
    return defer(() => {
      this.loader.setBusy();
      // Shows at most one page, even if the response has more rows, and counts the received rows
      // if it has no total. Catching the failure here keeps the outer subscription alive for the
      // next request.
      return statement.pipe(
        map(({ items, metaData }) => ({
          items: [...items].slice(0, this.pageSize()),
          total: metaData?.totalItems ?? items.length,
        })),
        catchError((failure) => of({ failure: messageOf(failure, GENERIC_ERROR) })),
        finalize(() => this.loader.unsetBusy()),
      );
    });
  }

  private showResult({ items, total, failure = '' }: LoadResult): void {
    this.loading.set(false);
    this.failure.set(failure);
    // Filter and paging are kept apart because a failure on another page of the same filter is
    // treated differently from a failure of a new filter.
    const query = {
      filter: [this.wallet().id, this.appliedSearch(), spanOf(this.days())],
      paging: [this.page(), this.pageSize()],
    };
    // If a reload of what's already on screen fails, the rows stay and the failure is set beside
    // them.
    if (failure && isSame(query, this.loadedQuery)) return;
    // If only one page failed to load, the pager still leads to the others.
    if (!failure || !isSame(query.filter, this.loadedQuery?.filter)) this.total.set(total ?? 0);
    // After a failure this removes the rows, as they belong to another page or filter. If page 3
    // of a total of 40 fails, the rows go but the 40 stays; with a new filter the total becomes 0.
    this.transactions.set(items);
    // Recorded after a failure too, so that a failed retry of the same query changes nothing but
    // the message.
    this.loadedQuery = query;
  }
}
