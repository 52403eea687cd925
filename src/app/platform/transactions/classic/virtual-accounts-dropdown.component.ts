/*
 * Loads the client's bank accounts and offers them in a select, or a reload button if the loading
 * fails. Once the rows are there, an effect picks the initial account. That choice and the user's
 * own go through onChange, which stores the account and emits it, so the parent hears of an
 * account before anyone has clicked.
 */
import { Component, computed, effect, inject, input, output, resource, signal } from '@angular/core';

import type { BankAccount } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSelectComponent } from '@brio/select.component';
import { fetchAllRows } from '@app/core/requests/responses';

/** Selects one of the client's bank accounts, initially `defaultAccount` or the first one. */
@Component({
  selector: 'app-virtual-accounts-dropdown',
  imports: [BrioButtonComponent, BrioSelectComponent],
  host: { class: 'block' },
  template: `
    @if (accounts.error()) {
      <br-button variant="secondary" icon="refresh" label="Load bank accounts again" (onClick)="accounts.reload()" />
    } @else {
      <br-select
        hideLabel
        label="Bank account"
        placeholder="Bank account"
        [options]="options()"
        [loading]="accounts.isLoading()"
        [compareWith]="compareAccounts"
        [value]="selectedAccount()"
        (valueChange)="onChange($event)"
      />
    }
  `,
})
export class VirtualAccountsDropdownComponent {
  /** The reference of the account that another page wants to show. */
  readonly defaultAccount = input<string>();
  readonly emitSelectedBankAccount = output<BankAccount>();

  private readonly wallets = inject(WalletService);
  protected readonly accounts = resource({
    loader: () => fetchAllRows((page) => this.wallets.getAllVirtualAccounts(page)),
  });
  protected readonly selectedAccount = signal<BankAccount | undefined>(undefined);
  protected readonly options = computed(() => {
    // Reading the value of a failed resource can throw, so hasValue() is asked first. Until the
    // rows arrive, the list of options is empty.
    const loadedAccounts = this.accounts.hasValue() ? this.accounts.value() : [];
    return loadedAccounts.map((value) => {
      // `Main`, `EUR` and account number `12345678` read `Main, EUR, 5678`. The IBAN steps in when
      // the account number is null or undefined, and a missing part leaves no stray comma.
      const lastDigits = (value.accountNumber ?? value.iban)?.slice(-4);
      return { name: [value.name, value.currency.currencyName, lastDigits].filter(Boolean).join(', '), value };
    });
  });
  /**
   * Compared by reference, because a reload brings new objects for the same accounts.
   */
  protected readonly compareAccounts = (a?: BankAccount, b?: BankAccount) =>
    a?.accountReference === b?.accountReference;

  constructor() {
    effect(() => {
      const loadedAccounts = this.accounts.hasValue() ? this.accounts.value() : [];
      const initialAccount =
        loadedAccounts.find(({ accountReference }) => accountReference === this.defaultAccount()) ?? loadedAccounts[0];
      // This check stops the effect from replacing the user's choice after a reload or a later
      // change of `defaultAccount`. With no accounts the initial one is undefined, which onChange
      // ignores.
      if (!this.selectedAccount()) this.onChange(initialAccount);
    });
  }

  protected onChange(account?: BankAccount | null): void {
    if (!account) return;
    this.selectedAccount.set(account);
    this.emitSelectedBankAccount.emit(account);
  }
}
