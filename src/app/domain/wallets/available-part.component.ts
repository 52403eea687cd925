/*
 * Loads the available and the total balance of a wallet and shows a line only if they differ. It
 * loads them again after money has moved, and leaves the explanation to the parent, through `why`.
 */
import { Component, computed, inject, input, output, resource } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { onMoneyMoved } from './money.moved';
import type { Wallet } from './wallet';
import { WalletService } from './wallet.service';

/** Shown below a wallet's balance: how much can be spent, if part of it is locked. */
@Component({
  selector: 'app-available-part',
  template: `
    @if (available(); as amount) {
      <p class="mt-1 text-sm text-ink-soft">
        {{ amount }} is available, the rest is locked.
        <button type="button" class="br-link" (click)="why.emit()">See why</button>
      </p>
    }
  `,
})
export class AvailablePartComponent {
  readonly wallet = input.required<Wallet>();
  readonly why = output();

  private readonly wallets = inject(WalletService);
  private readonly balance = resource({
    // Without params a resource doesn't call its loader, so an empty wallet costs no request.
    params: () => (Number(this.wallet().balance) ? this.wallet() : undefined),
    loader: ({ params }) => this.wallets.getWalletBalance(params),
  });
  protected readonly available = computed(() => {
    // Before the first response and after a failure both are undefined, thus equal, and nothing is
    // shown. With 80 available of 100, the line shows 80.
    const { availableBalance, totalBalance } = this.balance.hasValue() ? this.balance.value() : {};
    return availableBalance === totalBalance ? '' : amountText(availableBalance, this.wallet().currency.currencyName);
  });

  constructor() {
    onMoneyMoved(() => this.balance.reload());
  }
}
