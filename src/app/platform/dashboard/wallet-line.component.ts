/*
 * Shows one wallet as a row and has no state of its own: everything on display derives from the
 * `wallet` input. The row needs a full currency object, not just a code, since it reads
 * `currencyName` from it and hands it to the currency mark.
 */
import { Component, input } from '@angular/core';

import { moneyText } from '@app/core/format/amount';
import { nameOfCurrency } from '@app/domain/currencies/currency.name';
import { CurrencyMarkComponent } from '@app/domain/currencies/currency-selector/currency-mark.component';
import type { Wallet } from '@app/domain/wallets/wallet';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { BrioAmountComponent } from '@brio/amount.component';

/** A wallet in a list: its name, currency and balance. */
@Component({
  selector: 'app-wallet-line',
  imports: [BrioAmountComponent, CurrencyMarkComponent],
  host: { class: 'flex min-h-14 items-center gap-3' },
  template: `
    <app-currency-mark class="size-9!" [currency]="wallet().currency" />
    <span class="min-w-0 flex-1">
      <b dir="auto" class="line-clamp-2 text-left wrap-break-word">{{ nameOfWallet(wallet()) }}</b>
      <span class="block text-sm text-ink-soft">{{ nameOfCurrency(wallet().currency) }}</span>
    </span>
    <br-amount class="font-normal!" [text]="moneyText('', wallet().balance)" [code]="wallet().currency.currencyName" />
  `,
})
export class WalletLineComponent {
  readonly wallet = input.required<Wallet>();

  /**
   * Held as fields because a template can only use members of its class. All three are plain
   * functions, called with the current wallet.
   */
  protected readonly nameOfWallet = nameOfWallet;
  protected readonly nameOfCurrency = nameOfCurrency;
  protected readonly moneyText = moneyText;
}
