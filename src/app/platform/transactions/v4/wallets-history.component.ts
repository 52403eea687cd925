/*
 * Loads one wallet by its id and shows its name and balance above its transactions. The template
 * asks for the id first, then for an error, and only then for the value, because reading the value
 * of a failed resource can throw. Until the wallet arrives, a skeleton stands in its place.
 */
import { Component, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { map } from 'rxjs';

import { WalletService } from '@app/domain/wallets/wallet.service';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { amountText } from '@app/core/format/amount';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { WalletTransactionHistoryComponent } from '@app/domain/history/wallet-transaction-history.component';

/** The transactions of the wallet that another page has handed over. Without one, a link to the wallets. */
@Component({
  selector: 'app-wallets-history',
  imports: [
    BrioButtonDirective,
    BrioSkeletonComponent,
    BrioStateComponent,
    RouterLink,
    WalletTransactionHistoryComponent,
  ],
  template: `
    @if (!walletId()) {
      <br-state heading="No data available" text="Each wallet shows its own transactions.">
        <a brButton variant="secondary" routerLink="/platform/e-wallets">Open wallets</a>
      </br-state>
    } @else if (wallet.error()) {
      <br-state kind="failed" heading="The wallet did not load" (action)="wallet.reload()" />
    } @else if (wallet.value(); as wallet) {
      <div class="mb-4 flex flex-wrap items-baseline gap-x-3">
        <h2 class="text-lg font-bold">{{ nameOfWallet(wallet) }}</h2>
        <span class="text-ink-soft">{{ amountText(wallet.balance, wallet.currency.currencyName) }}</span>
        <a class="ml-auto font-bold underline-offset-4 hover:underline" routerLink="/platform/e-wallets">All wallets</a>
      </div>
      <v-wallet-transaction-history [wallet]="wallet" />
    } @else {
      <br-skeleton [rows]="5" />
    }
  `,
})
export class WalletsHistoryComponent {
  readonly walletId = input<number>();

  private readonly wallets = inject(WalletService);
  /**
   * While `walletId` is undefined the resource stays idle and sends no request. A new id loads the
   * other wallet.
   */
  protected readonly wallet = rxResource({
    params: this.walletId,
    // The id is a number here but is passed as text. The wallet is taken out of the `result` field
    // of the response.
    stream: ({ params }) => this.wallets.getWalletById(`${params}`).pipe(map(({ result }) => result)),
  });
  protected readonly nameOfWallet = nameOfWallet;
  protected readonly amountText = amountText;

  constructor() {
    // A payment can change the balance. During a reload the resource keeps its value, so the
    // wallet stays on screen instead of giving way to the skeleton. Without a wallet id, reload()
    // does nothing.
    onMoneyMoved(() => void this.wallet.reload());
  }
}
