import { Component, computed, input, linkedSignal } from '@angular/core';

import { IbanAccountDetailsComponent } from '@app/domain/wallets/iban-account-details.component';
import type { AccountMode, Wallet } from '@app/domain/wallets/wallet';
import { BrioPillsComponent } from '@brio/pills.component';
import { NoAccLinkedComponent } from './no-acc-linked.component';

const kinds: { name: string; value: AccountMode }[] = [
  { name: 'Local', value: 'LOCAL' },
  { name: 'Global', value: 'INTERNATIONAL' },
];

/** The bank accounts linked to a wallet, one of each kind. */
@Component({
  selector: 'app-account-overview',
  imports: [BrioPillsComponent, IbanAccountDetailsComponent, NoAccLinkedComponent],
  host: { class: 'flex flex-col gap-4' },
  template: `
    @if (tabs().length > 1) {
      <br-pills class="-ml-3" label="Kinds of accounts" [options]="tabs()" [(value)]="accountMode" />
    }
    @if (tabs().length) {
      <app-iban-account-details [wallet]="wallet()" [accountMode]="accountMode()" />
    } @else {
      <app-no-acc-linked [wallet]="wallet()" />
    }
  `,
})
export class AccountOverviewComponent {
  readonly wallet = input.required<Wallet>();

  private readonly modes = computed(
    () => this.wallet().walletAccounts?.map(({ virtualAccount }) => virtualAccount.accountMode) ?? [],
  );
  protected readonly tabs = computed(() => kinds.filter(({ value }) => this.modes().includes(value)));
  /** Initially the kind of the account that was linked last. */
  protected readonly accountMode = linkedSignal<AccountMode>(
    () => this.modes().findLast((mode) => kinds.some(({ value }) => value === mode)) ?? 'LOCAL',
  );
}
