import { Component, computed, input } from '@angular/core';

import { moneyText } from '@app/core/format/amount';
import { CurrencyMarkComponent } from '@app/domain/currencies/currency-selector/currency-mark.component';
import { BrioAmountComponent } from '@brio/amount.component';
import type { Wallet } from './wallet';

/** The client's own name for a wallet, or else its currency. */
export function nameOfWallet({ customReferenceLabel, currency }: Wallet): string {
  return customReferenceLabel || currency.currencyName;
}

/** Tells wallets with the same name apart: the end of the account number, or else the reference. */
export function accountOfWallet({ walletAccounts, reference }: Wallet): string {
  const account = walletAccounts?.[0]?.virtualAccount;
  const number = account?.accountNumber ?? account?.iban;
  return number ? `Ends ${number.slice(-4)}` : (reference ?? '');
}

/** A wallet as an option of a select. */
@Component({
  selector: 'app-wallet-dropdown-label',
  imports: [BrioAmountComponent, CurrencyMarkComponent],
  host: { class: 'flex min-w-0 flex-1 items-center gap-3 py-2 max-md:gap-2' },
  template: `
    <app-currency-mark class="size-9! in-[.ng-select-disabled]:bg-raised" [currency]="item().currency" />
    <span class="min-w-0 flex-1">
      <b dir="auto" class="block truncate text-left">{{ name() }}</b>
      <span class="block truncate text-sm font-normal text-ink-soft">{{ account() }}</span>
    </span>
    <span class="text-right">
      <br-amount class="font-normal!" [text]="balance()" [code]="item().currency.currencyName" />
      @if (available(); as text) {
        <span class="block text-sm font-normal text-ink-soft">{{ text }} available</span>
      }
    </span>
  `,
})
export class WalletDropdownLabelComponent {
  readonly item = input.required<Wallet>();
  /** How much of the balance can be spent, if known. */
  readonly available = input('');

  protected readonly name = computed(() => nameOfWallet(this.item()));
  protected readonly account = computed(() => accountOfWallet(this.item()));
  protected readonly balance = computed(() => moneyText('', this.item().balance));
}
