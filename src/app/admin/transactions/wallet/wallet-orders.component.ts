/*
 * Joins the filters, the table and the pager around one `TransferRequestFilters` object, which
 * holds the parameters and loads the rows. Events from the table go back to that object, or to the
 * filters component when the search box must be cleared too.
 */
import { Component, OnInit, input } from '@angular/core';

import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { TransferRequestFiltersComponent } from './transfer-request-filters.component';
import { type RequestListType, TransferRequestFilters, defaultParams } from './transfer.request.filters';
import { WalletTransactionListComponent } from './wallet-transaction-list.component';

/** The wallet requests of one kind. */
@Component({
  selector: 'app-wallet-orders',
  imports: [ListPagesComponent, TransferRequestFiltersComponent, WalletTransactionListComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <app-transfer-request-filters
      [transferRequest]="list"
      [initialParams]="initial()"
      [searchQuery]="searchQuery()"
      #filters
    />
    <app-wallet-transaction-list
      [requests]="list.shown()"
      [type]="type()"
      [loading]="list.loading()"
      [failed]="list.failure()"
      [filtered]="filters.isFiltered()"
      [statuses]="filters.pills()"
      [status]="list.requestParams().state"
      (statusChange)="list.applyFilters({ state: $event })"
      (retry)="list.load()"
      (clearFilters)="filters.clear()"
    />
    <app-list-pages class="border-t border-line px-gutter py-3" label="requests" [list]="list" />
  `,
})
export class WalletOrdersComponent implements OnInit {
  readonly type = input.required<RequestListType>();
  /** Text for the search box, which the operator has to submit. */
  readonly searchQuery = input('');

  /**
   * Has to be created in an injection context, such as this initializer, because its constructor
   * calls `inject` and `effect`.
   */
  protected readonly list = new TransferRequestFilters();

  ngOnInit(): void {
    // Starts the first load. A required input can't be read in the constructor, so this waits
    // until `type` is set.
    this.list.applyFilters(this.initial());
  }

  /** Transfers between wallets need nothing from operators, so that list starts with all states. */
  protected initial() {
    // `wallet-freeze` starts with `requested`, `wallet-to-wallet` with ''.
    const type = this.type();
    return { ...defaultParams, type, state: type === 'wallet-to-wallet' ? '' : defaultParams.state };
  }
}
