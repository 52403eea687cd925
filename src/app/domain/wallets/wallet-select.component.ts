import { NgTemplateOutlet } from '@angular/common';
import { Component, booleanAttribute, computed, input, model } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { BrioSelectComponent } from '@brio/select.component';
import type { Wallet } from './wallet';

/**
 * Chooses a wallet, always with its balance and currency. Who listens to `searched` answers each text with new `wallets`;
 * the chosen one stays among them.
 */
@Component({
  selector: 'app-wallet-select',
  imports: [BrioSelectComponent, NgTemplateOutlet],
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
      [options]="options()"
      [same]="same"
      [value]="wallet()"
      (searched)="searches.next($event)"
      (valueChange)="wallet.set($event)"
    >
      <ng-template #option let-option
        ><ng-container *ngTemplateOutlet="line; context: { $implicit: option }"
      /></ng-template>
      <ng-template #chosen let-option
        ><ng-container *ngTemplateOutlet="line; context: { $implicit: option }"
      /></ng-template>
    </br-select>
    <ng-template #line let-option>
      <b class="truncate">{{ option.name }}</b>
      <span class="shrink-0 font-normal text-ink-soft">{{ option.detail }}</span>
    </ng-template>
  `,
})
export class WalletSelectComponent {
  readonly wallets = input.required<readonly Wallet[]>();
  readonly wallet = model<Wallet | null>();
  readonly label = input('Wallet');
  readonly hideLabel = input(false, { transform: booleanAttribute });
  readonly placeholder = input('Choose a wallet');
  readonly hint = input('');
  readonly error = input('');
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly loading = input(false, { transform: booleanAttribute });

  protected readonly searches = new Subject<string>();
  readonly searched = outputFromObservable(this.searches);

  protected readonly options = computed(() => {
    const [wallets, chosen] = [this.wallets(), this.wallet()];
    const isListed = !chosen || wallets.some(({ id }) => id === chosen.id);
    return (isListed ? wallets : [chosen, ...wallets]).map((value) => ({
      name: nameOfWallet(value),
      detail: amountText(value.balance, value.currency.currencyName),
      value,
    }));
  });
  protected readonly same = (one?: Wallet, other?: Wallet) => one?.id === other?.id;
}

/** The client's own name for it, else its currency. */
export function nameOfWallet({ customReferenceLabel, currency }: Wallet): string {
  return customReferenceLabel || currency.currencyName;
}
