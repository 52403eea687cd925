import { Component, effect, input, untracked } from '@angular/core';

import { EWalletTransactionsComponent } from '@app/domain/history/movements/e-wallet-transactions.component';
import type { WalletMovement } from '@app/domain/history/movements/wallet.movement';
import { TransactionsFilters } from '@app/domain/history/transactions.filters';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioPanelComponent } from '@brio/panel.component';

/** The transactions of one wallet, with purposes and statuses. */
@Component({
  selector: 'app-mini-statement',
  imports: [BrioPaginationComponent, BrioPanelComponent, EWalletTransactionsComponent],
  template: `
    <br-panel heading="All transactions">
      <app-e-wallet-transactions
        [transactions]="list.transactions()"
        [loading]="list.loading()"
        [placeholderRows]="list.pageSize()"
        [failed]="list.failure()"
        (retry)="list.process()"
      />
      @if (list.total() > 10) {
        <br-pagination
          label="Pages of transactions"
          [page]="list.page()"
          [pageSize]="list.pageSize()"
          [pageSizes]="pageSizes"
          [total]="list.total()"
          (pageChange)="onPageChange($event)"
          (pageSizeChange)="pageSizeChanged($event)"
        />
      }
    </br-panel>
  `,
})
export class MiniStatementComponent {
  readonly walletId = input.required<number>();
  /** ID of the wallet's owner. */
  readonly userId = input<string>();

  protected readonly list = new TransactionsFilters<WalletMovement>();
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));

  constructor() {
    this.list.setAction('e-wallet');
    effect(() => {
      const [walletId, userId] = [this.walletId(), this.userId()];
      untracked(() => {
        this.list.setStripFilter('walletId', walletId);
        this.list.setOwner(userId);
        this.list.process();
      });
    });
    onMoneyMoved(() => this.list.process());
  }

  protected onPageChange(page: number): void {
    this.list.setPage(page);
    this.list.process();
  }

  protected pageSizeChanged(size: number): void {
    this.list.setPageSize(size);
    this.onPageChange(1);
  }
}
