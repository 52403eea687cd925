import { Component, computed, input } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import type { Wallet } from './wallet';

/** The client's own name for it, else its currency. */
export function nameOfWallet({ customReferenceLabel, currency }: Wallet): string {
  return customReferenceLabel || currency.currencyName;
}

/** One wallet in a list to choose from. */
@Component({
  selector: 'app-wallet-dropdown-label',
  host: { class: 'flex min-w-0 items-baseline gap-2.5' },
  template: `
    <b class="truncate">{{ name() }}</b>
    <span class="shrink-0 font-normal text-ink-soft">{{ balance() }}</span>
  `,
})
export class WalletDropdownLabelComponent {
  readonly item = input.required<Wallet>();

  protected readonly name = computed(() => nameOfWallet(this.item()));
  protected readonly balance = computed(() => amountText(this.item().balance, this.item().currency.currencyName));
}
