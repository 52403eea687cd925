/*
 * Stacks a chart of a wallet's past week above its list of transactions, ten to a page. Both parts
 * get the same wallet input, so they switch together when it changes. The only state kept here is
 * the size of the chart. A request for the full statement is passed on to the parent, which has to
 * act on it.
 */
import { Component, input, output, signal } from '@angular/core';

import { WalletTransactionHistoryComponent } from '@app/domain/history/wallet-transaction-history.component';
import { WeekBalanceComponent } from '@app/domain/history/week-balance.component';
import type { Wallet } from '@app/domain/wallets/wallet';
import { BrioButtonComponent } from '@brio/button.component';

/** The statement of one wallet: its balance over the past week, and its transactions. */
@Component({
  selector: 'app-transactions',
  imports: [BrioButtonComponent, WalletTransactionHistoryComponent, WeekBalanceComponent],
  host: { class: 'flex flex-col gap-8' },
  template: `
    <section aria-label="Balance of the past week">
      <div class="mb-3 flex items-center justify-between gap-3">
        <h3 class="font-bold">Past week</h3>
        <br-button
          size="sm"
          variant="quiet"
          [label]="isExpanded() ? 'Smaller chart' : 'Larger chart'"
          (onClick)="isExpanded.set(!isExpanded())"
        />
      </div>
      <app-week-balance [wallet]="wallet()" [small]="!isExpanded()" />
    </section>
    <section aria-label="Transactions">
      <h3 class="mb-3 font-bold">Transactions</h3>
      <v-wallet-transaction-history
        [pageSize]="10"
        [wallet]="wallet()"
        (statementRequested)="statementRequested.emit()"
      />
    </section>
  `,
})
export class TransactionsComponent {
  readonly wallet = input.required<Wallet>();
  /** Emits when the full statement is requested, which opens a panel of its own. */
  readonly statementRequested = output();

  /**
   * Starts with the small chart. The button flips this, and both its label and the chart's size
   * follow. It isn't tied to the wallet, so the size stays when another one is shown.
   */
  protected readonly isExpanded = signal(false);
}
