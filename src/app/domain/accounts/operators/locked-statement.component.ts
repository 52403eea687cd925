/*
 * Shows a wallet's locked amounts page by page in a panel. `rowsOf` holds the rows, page, total,
 * loading state and failure; the template reads them and calls back to retry or change the page.
 * The list is reloaded when money has moved.
 */
import { Component, inject, input } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { rowsOf } from '@app/core/lists/rows.page';
import { EWalletLockedTransactionsComponent } from '@app/domain/history/movements/e-wallet-locked-transactions.component';
import { AdminService } from '@app/domain/people/admin.service';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioPanelComponent } from '@brio/panel.component';

/** The locked amounts of a wallet, as clients or operators see them. */
@Component({
  selector: 'app-locked-statement',
  imports: [BrioPaginationComponent, BrioPanelComponent, EWalletLockedTransactionsComponent],
  template: `
    <br-panel heading="Locked amounts">
      <app-e-wallet-locked-transactions
        [transactions]="list.rows() ?? undefined"
        [isAdmin]="isAdmin()"
        [loading]="list.loading()"
        [failed]="list.failure() ?? ''"
        (retry)="list.load()"
      />
      @if (list.total() > 10) {
        <br-pagination
          label="Pages of locked amounts"
          [page]="list.page()"
          [total]="list.total()"
          (pageChange)="list.show($event)"
        />
      }
    </br-panel>
  `,
})
export class LockedStatementComponent {
  readonly walletId = input.required<number>();
  readonly isAdmin = input(false);

  private readonly admin = inject(AdminService);
  private readonly wallets = inject(WalletService);

  /**
   * Both the wallet ID and the role are read inside functions, because inputs aren't set yet when
   * this field is initialised. The last argument matches the template, which shows the pagination
   * from 11 entries.
   */
  protected readonly list = rowsOf(
    () => this.walletId(),
    async (walletId, { page }) => {
      // Operators and clients use different services, and one takes the page inside an object
      // while the other takes a plain number. Both responses carry the page in `lockedAmountLogs`.
      const response = this.isAdmin()
        ? this.admin.generateLockedBalanceLogs(walletId, { page })
        : this.wallets.userLockedBalanceLogs(walletId, page);
      return (await firstValueFrom(response)).lockedAmountLogs;
    },
    10,
  );

  constructor() {
    // Registered in the constructor, so it applies for as long as the panel is open. `void` marks
    // the promise as deliberately not awaited.
    onMoneyMoved(() => void this.list.reload());
  }
}
