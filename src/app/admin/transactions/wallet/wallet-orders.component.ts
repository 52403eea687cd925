import { Component, computed, effect, inject, input, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { AdminService } from '@app/domain/people/admin.service';
import { getItems, setRequests } from '@app/domain/wallets/admin.wallets';
import { TransferRequestFiltersComponent } from './transfer-request-filters.component';
import { type RequestListType, TransferRequestFilters } from './transfer.request.filters';
import { WalletTransactionListComponent } from './wallet-transaction-list.component';

/** One kind of requests to move the money of wallets, to narrow, to leaf through and to open. */
@Component({
  selector: 'app-wallet-orders',
  imports: [ListPagesComponent, TransferRequestFiltersComponent, WalletTransactionListComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let list = transferRequestFilter();
    <app-transfer-request-filters class="shrink-0" [transferRequest]="list" [searchQuery]="searchQuery() ?? ''" />
    <app-wallet-transaction-list class="flex-1" [requests]="requests()" [page]="list" />
    <app-list-pages class="border-t border-line px-gutter py-3" label="requests" [list]="list" />
  `,
})
export class WalletOrdersComponent {
  readonly type = input.required<RequestListType>();
  readonly searchQuery = input<string>();

  private readonly admin = inject(AdminService);
  private readonly store = inject(Store);
  private readonly listed = this.store.selectSignal(getItems);
  /** Another list begins anew, and what comes late for the last one is dropped with it. */
  protected readonly transferRequestFilter = computed(() => {
    const type = this.type();
    return untracked(() => new TransferRequestFilters(this.admin, type));
  });
  /** From the store, where whoever changes a request writes it. */
  protected readonly requests = computed(() => (this.transferRequestFilter().rows() && this.listed()) || null);

  constructor() {
    effect(() => {
      const list = this.transferRequestFilter();
      untracked(() => void list.load());
    });
    effect(() => {
      const requests = this.transferRequestFilter().rows() ?? [];
      untracked(() => this.store.dispatch(setRequests({ requests })));
    });
  }
}
