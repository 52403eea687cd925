import { Component, DestroyRef, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { startOfToday } from 'date-fns';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { ReportService } from '@app/domain/history/report.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { boundsOf } from '../orders/order.filters';
import { type TransferRequestFilters, fundingKinds, statesOf } from './transfer.request.filters';

const SHORTEST = 3;
const QUIET = 500;
const reports = {
  'add-funds': 'Wallet - Add Fund Requests',
  'wallet-to-wallet': 'Wallet - Wallet To Wallet Transfer Requests',
  'wallet-payments': 'Wallet - Wallet Payment Requests',
  'wallet-freeze': 'Wallet - Wallet Freeze Requests',
};

/** Searches and narrows a list of requests, and asks for a report of it. */
@Component({
  selector: 'app-transfer-request-filters',
  imports: [
    BrioButtonComponent,
    BrioDateFilterComponent,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
  ],
  host: { class: 'block' },
  template: `
    @let list = transferRequest();
    @let params = list.requestParams();
    <div class="flex items-center gap-2 px-gutter pt-3">
      <br-pills
        class="-ml-3 flex-1"
        label="Status"
        [options]="states()"
        [value]="params.state"
        (valueChange)="list.narrow({ state: $event ?? '' })"
      />
      <br-button variant="secondary" icon="download" label="Export" (onClick)="exportAsCSV()" />
    </div>
    <div class="flex items-center gap-2 overflow-x-auto px-gutter py-3 [scrollbar-width:none]">
      <br-input
        hideLabel
        class="w-64 shrink-0"
        type="search"
        label="Search requests"
        placeholder="Reference, client or amount"
        [value]="text()"
        (valueChange)="type($event)"
        (keydown.enter)="search()"
      />
      @if (list.type === 'add-funds') {
        <br-filter
          label="Funded by"
          [options]="fundingKinds"
          [value]="params.transactionType"
          (valueChange)="list.narrow({ transactionType: $event })"
        />
      }
      <br-filter
        multiple
        label="Currency"
        [options]="currencies()"
        [value]="params.currencyId"
        (valueChange)="list.narrow({ currencyId: $event ?? [] })"
      />
      <br-date-filter
        label="Date"
        [max]="today()"
        [value]="params.days"
        (valueChange)="list.narrow({ days: $event })"
      />
      <br-icon-button class="ml-auto" label="Refresh" icon="refresh" (onClick)="list.show(1)" />
    </div>
  `,
})
export class TransferRequestFiltersComponent {
  readonly transferRequest = input.required<TransferRequestFilters>();
  /** Stands in the search box at first, and is searched for once the operator does so. */
  readonly searchQuery = input('');

  private readonly reportService = inject(ReportService);
  protected readonly today = signal(startOfToday());
  protected readonly fundingKinds = fundingKinds;
  protected readonly states = computed(() => statesOf(this.transferRequest().type));
  private readonly known = inject(Store).selectSignal(getCurrencyData);
  protected readonly currencies = computed(() =>
    this.known().map(({ id, currencyName, countryName }) => ({ name: currencyName, value: id, detail: countryName })),
  );
  protected readonly text = linkedSignal({
    source: () => ({ start: this.searchQuery(), searched: this.transferRequest().requestParams().searchQuery }),
    computation: ({ start, searched }, before?: { value: string }) => (before ? searched || before.value : start),
  });
  private waiting?: ReturnType<typeof setTimeout>;

  constructor() {
    void inject(WalletService).getCurrencies();
    inject(DestroyRef).onDestroy(() => clearTimeout(this.waiting));
  }

  protected type(text: string | null): void {
    this.text.set(text ?? '');
    clearTimeout(this.waiting);
    this.waiting = setTimeout(() => this.search(), QUIET);
  }

  /** One or two letters find nothing worth showing; none end the search. */
  search(): void {
    clearTimeout(this.waiting);
    const searchQuery = this.text().trim();
    if (!searchQuery || searchQuery.length >= SHORTEST) this.transferRequest().narrow({ searchQuery });
  }

  exportAsCSV(): void {
    const { type, requestParams } = this.transferRequest();
    const { searchQuery: search, state, days } = requestParams();
    const dateFilters = { listAll: true, ...boundsOf(days) };
    this.reportService.request(reports[type], { dateFilters, whereQueryFilters: { search, state }, ip: false }, true);
  }
}
