import { Component, computed, inject, input, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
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
        [transactions]="logs()?.items"
        [isAdmin]="isAdmin()"
        [loading]="response.isLoading()"
        [failed]="failure()"
        (retry)="response.reload()"
      />
      @if (logs()?.metadata; as metadata) {
        @if (metadata.total > 10) {
          <br-pagination
            label="Pages of locked amounts"
            [page]="page()"
            [total]="metadata.total"
            (pageChange)="page.set($event)"
          />
        }
      }
    </br-panel>
  `,
})
export class LockedStatementComponent {
  readonly walletId = input.required<number>();
  readonly isAdmin = input(false);

  private readonly admin = inject(AdminService);
  private readonly wallets = inject(WalletService);

  protected readonly page = signal(1);
  protected readonly response = rxResource({
    params: () => ({ walletId: this.walletId(), page: this.page(), isAdmin: this.isAdmin() }),
    stream: ({ params: { walletId, page, isAdmin } }) =>
      (isAdmin
        ? this.admin.generateLockedBalanceLogs(walletId, { page })
        : this.wallets.userLockedBalanceLogs(walletId, page)
      ).pipe(map(({ lockedAmountLogs }) => lockedAmountLogs)),
  });
  protected readonly logs = computed(() => (this.response.hasValue() ? this.response.value() : undefined));
  protected readonly failure = computed(() =>
    this.response.error() ? messageOf(this.response.error(), GENERIC_ERROR) : '',
  );

  constructor() {
    onMoneyMoved(() => void this.response.reload());
  }
}
