import { Component, booleanAttribute, computed, input, model } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';

import { BrioSelectComponent } from '@brio/select.component';
import type { Wallet } from './wallet';
import { WalletDropdownLabelComponent, nameOfWallet } from './wallet-dropdown-label.component';

export { nameOfWallet };

/**
 * Selects a wallet, always shown with its balance and currency. A host that listens to `searched` has to provide new `wallets`
 * for each text; the selected wallet remains an option.
 */
@Component({
  selector: 'app-wallet-select',
  imports: [BrioSelectComponent, WalletDropdownLabelComponent],
  host: { class: 'block' },
  template: `
    <br-select
      [remote]="searches.observed"
      [label]="label()"
      [hideLabel]="hideLabel()"
      [placeholder]="placeholder()"
      [hint]="hint()"
      [error]="error()"
      [disabled]="disabled()"
      [loading]="loading()"
      [searchFailed]="searchFailed()"
      [options]="options()"
      [compareWith]="isSameWallet"
      [value]="wallet()"
      (searched)="searches.next($event)"
      (valueChange)="wallet.set($event)"
    >
      <ng-template #option let-option><app-wallet-dropdown-label [item]="option.value" /></ng-template>
      <ng-template #chosen let-option
        ><app-wallet-dropdown-label [item]="option.value" [available]="available()"
      /></ng-template>
    </br-select>
  `,
})
export class WalletSelectComponent {
  readonly wallets = input.required<readonly Wallet[]>();
  readonly wallet = model<Wallet | null>();
  readonly label = input('Wallet');
  readonly hideLabel = input(false, { transform: booleanAttribute });
  readonly placeholder = input('Choose a wallet');
  readonly hint = input('');
  /** How much of the selected wallet can be spent. */
  readonly available = input('');
  readonly error = input('');
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly loading = input(false, { transform: booleanAttribute });
  /** The wallets failed to load, so there may be others. */
  readonly searchFailed = input(false, { transform: booleanAttribute });

  protected readonly searches = new Subject<string>();
  readonly searched = outputFromObservable(this.searches);

  protected readonly options = computed(() => {
    const [wallets, selected] = [this.wallets(), this.wallet()];
    const isListed = !selected || wallets.some(({ id }) => id === selected.id);
    return (isListed ? wallets : [selected, ...wallets]).map((value) => ({
      name: nameOfWallet(value),
      // Searched, but not shown. The balance isn't searched, as a user who types a digit here means an amount.
      detail: value.currency.currencyName,
      value,
    }));
  });
  protected readonly isSameWallet = (a?: Wallet, b?: Wallet) => a?.id === b?.id;
}
