/*
 * Turns the controls above a history list into criteria on the `TransactionsFilters` that the
 * parent passes in, and starts its loads. `ngOnInit` sets what depends on the list type and then
 * loads; after that each control writes its criterion and calls `reload`, which returns to the
 * first page. The signals here hold what the controls show, while the passed object holds what is
 * requested, so a change has to reach both. For bank accounts the endpoint itself depends on the
 * selected account.
 */
import { Component, OnInit, computed, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { differenceInCalendarDays, endOfDay, isSameDay, startOfDay } from 'date-fns';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { onSearch } from '@app/core/lists/on.search';
import type { TransactionsFilters } from '@app/domain/history/transactions.filters';
import { loadEWallets } from '@app/domain/wallets/e-wallet.actions';
import { getEWalletItems } from '@app/domain/wallets/e-wallet.feature';
import type { BankAccount } from '@app/domain/wallets/wallet';
import { WalletDropdownLabelComponent, nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import type { BrioDateRange } from '@brio/date-range.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { today } from '@brio/now';
import { type ListType, filtersOfType, transactionTypes } from './transaction.types';
import { VirtualAccountsDropdownComponent } from './virtual-accounts-dropdown.component';

/** What the page that led here wants to show. */
export interface FilterExtras {
  walletId?: number;
  /** The account's reference. */
  virtualAccount?: string;
}

/**
 * Typed by `ListType`, so a new kind of list doesn't compile until it has a report name.
 */
const reportNames: Record<ListType, string> = {
  'lumra-rate': 'Order Report',
  marketplace: 'Order Report',
  'e-wallet': 'Wallet Statement',
  'bank-accounts': 'Virtual Bank Account Statement',
};
const anyDay: BrioDateRange = { from: null, to: null };
/** Analytics names of date ranges that end today, by how many days they go back. */
const namedRanges: Record<number, string> = {
  0: GA_CATEGORY.TRANSACTION_HISTORY_FILTER_BY_FOR_TODAY,
  7: GA_CATEGORY.TRANSACTION_HISTORY_FILTER_BY_WEEK,
  30: GA_CATEGORY.TRANSACTION_HISTORY_FILTER_BY_MONTH,
};

/** Filters one list of the history, and loads it. */
@Component({
  selector: 'app-transaction-filters',
  imports: [
    BrioButtonComponent,
    BrioDateFilterComponent,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    VirtualAccountsDropdownComponent,
    WalletDropdownLabelComponent,
  ],
  host: { class: 'br-filters px-gutter py-4' },
  template: `
    @if (actionType() === 'bank-accounts') {
      <app-virtual-accounts-dropdown
        class="w-72 shrink-0"
        [defaultAccount]="extras().virtualAccount"
        (emitSelectedBankAccount)="setBankAccount($event)"
      />
    }
    <br-input
      class="w-52 shrink-0"
      hideLabel
      label="Search transactions"
      type="search"
      placeholder="Reference"
      [(value)]="searchQuery"
    />
    <br-date-filter label="Date" [value]="dateRange()" (valueChange)="changeDates($event)" />
    @if (types().length) {
      <br-filter
        all=""
        [label]="actionType() === 'e-wallet' ? 'Type' : 'Status'"
        [options]="types()"
        [value]="selectedTypeFilter()"
        (valueChange)="selectedTypeFilterEvent($event)"
      />
    }
    @if (actionType() === 'e-wallet') {
      <br-filter
        label="Wallet"
        [all]="0"
        [options]="wallets()"
        [value]="transactionFilters().stripFilters().walletId"
        (valueChange)="selectedWalletFilterEvent($event)"
      >
        <ng-template #option let-option><app-wallet-dropdown-label [item]="option.wallet" /></ng-template>
      </br-filter>
    }
    <br-button
      class="ml-auto shrink-0"
      variant="secondary"
      icon="download"
      label="Export"
      [disabled]="!transactionFilters().total()"
      (onClick)="export()"
    />
    <br-icon-button label="Refresh" icon="refresh" (onClick)="refreshBtn()" />
  `,
})
export class TransactionFiltersComponent implements OnInit {
  readonly transactionFilters = input.required<TransactionsFilters>();
  readonly actionType = input.required<ListType>();
  readonly extras = input<FilterExtras>({});
  /** Emitted once an account is selected and its transactions are loading. */
  readonly emitVirtualAccounts = output<boolean>();

  private readonly store = inject(Store);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly eWallets = this.store.selectSignal(getEWalletItems);

  protected readonly types = computed(() => transactionTypes[this.actionType()]);
  protected readonly selectedTypeFilter = signal('');
  protected readonly searchQuery = signal('');
  protected readonly dateRange = signal(anyDay);
  /**
   * `value` is what the filter sends as `walletId`, and `wallet` is kept for the label template.
   * The ids must differ from 0, which the filter uses for all wallets.
   */
  protected readonly wallets = computed(() =>
    this.eWallets().map((wallet) => ({
      name: nameOfWallet(wallet),
      detail: wallet.currency.currencyName,
      value: wallet.id,
      wallet,
    })),
  );

  constructor() {
    onSearch(this.searchQuery, (text) => this.search(text));
  }

  /**
   * Not in the constructor, because required inputs can't be read there yet. The settings have to
   * precede `reload`, or the first request would go out without them.
   */
  ngOnInit(): void {
    const [filters, type, { walletId }] = [this.transactionFilters(), this.actionType(), this.extras()];
    filters.setFileName(reportNames[type]);
    if (type === 'marketplace') filters.setStripFilter('marketplace', true);
    // The other two lists keep the action that the filters start with.
    if (type === 'e-wallet' || type === 'bank-accounts') filters.setAction(type);
    if (type === 'e-wallet') {
      // A wallet handed over by another page is selected from the start; otherwise 0 asks for all
      // wallets.
      filters.setStripFilter('walletId', walletId ?? 0);
      this.store.dispatch(loadEWallets({ listAll: true }));
    }
    // For bank accounts this sends no history request yet. That follows in `setBankAccount`, once
    // the dropdown has reported an account.
    this.reload();
  }

  /** Shows everything again, for the selected bank account or kind of transaction. */
  clear(): void {
    this.searchQuery.set('');
    this.selectedTypeFilter.set('');
    this.dateRange.set(anyDay);
    const filters = this.transactionFilters();
    // Text criteria are cleared with an empty string, the dates below with null. Resetting the
    // signals above clears just the controls.
    for (const name of ['searchQuery', 'status', 'transactionState'] as const) filters.setStripFilter(name, '');
    for (const name of ['dateFrom', 'dateTo'] as const) filters.setStripFilter(name, null);
    // Also drops a wallet that was handed over. The action and the bank account are left as they
    // are, so a cleared list still belongs to the same account.
    filters.setStripFilter('walletId', 0);
    this.reload();
  }

  protected selectedTypeFilterEvent(type: string): void {
    this.selectedTypeFilter.set(type);
    // One choice maps to two criteria, and both are written each time so that nothing of the
    // previous choice remains. Going from `order_placed` to `refunded` empties `status` and sets
    // `transactionState` to `refunded`.
    const { status, transactionState } = filtersOfType(type);
    this.transactionFilters().setStripFilter('status', status);
    this.transactionFilters().setStripFilter('transactionState', transactionState);
    this.reload();
  }

  protected selectedWalletFilterEvent(walletId: number): void {
    this.transactionFilters().setStripFilter('walletId', walletId);
    this.reload();
  }

  protected changeDates(dateRange: BrioDateRange): void {
    const { from, to } = dateRange;
    if (from && to) {
      // A range gets a name if it ends today and goes back exactly 0, 7 or 30 days. From the 1st
      // to the 8th, with today being the 8th, the difference is 7 and the range is tracked as a
      // week; a difference of 5 counts as custom dates.
      const name = isSameDay(to, today()) ? namedRanges[differenceInCalendarDays(to, from)] : undefined;
      this.track(name ?? GA_CATEGORY.TRANSACTION_HISTORY_FILTER_BY_CUSTOM_DATES);
    }
    this.dateRange.set(dateRange);
    // Covers whole days in local time, as milliseconds: a range of one day runs from 00:00 to
    // 23:59:59.999. A missing end passes through as null and leaves that side open.
    this.transactionFilters().setStripFilter('dateFrom', from && startOfDay(from).getTime());
    this.transactionFilters().setStripFilter('dateTo', to && endOfDay(to).getTime());
    this.reload();
  }

  protected refreshBtn(): void {
    this.track(GA_CATEGORY.TRANSACTION_HISTORY_REFRESH);
    this.reload();
  }

  /**
   * Uses the criteria as they were last set, without a reload or a change of page.
   */
  protected export(): void {
    this.track(GA_CATEGORY.TRANSACTION_HISTORY_EXPORT);
    this.transactionFilters().export();
  }

  protected setBankAccount({ accountReference }: BankAccount): void {
    // Replaces the plain `bank-accounts` from `ngOnInit`: the account `BA-1` gives
    // `BA-1/bank-accounts`, the end of the request's path. Both values must be set before
    // `reload`.
    this.transactionFilters().setAction(`${accountReference}/bank-accounts`);
    this.transactionFilters().setBankAccountReference(accountReference);
    this.reload();
    this.emitVirtualAccounts.emit(true);
  }

  /** Searches need at least three characters; shorter text keeps the previous search. */
  private search(text: string): void {
    // The length is measured without outer spaces, but the text is stored as typed. `ab ` counts
    // as two characters and keeps the previous search, `abc` replaces it, and an empty text
    // removes it. The list is loaded in each case.
    if (!text || text.trim().length > 2) this.transactionFilters().setStripFilter('searchQuery', text);
    this.reload();
  }

  private reload(): void {
    // A changed filter can shorten the list, so the page that was open may no longer exist.
    this.transactionFilters().setPage(1);
    this.transactionFilters().process();
  }

  private track(category: string): void {
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, GA_LABEL.TRANSACTION_HISTORY);
  }
}
