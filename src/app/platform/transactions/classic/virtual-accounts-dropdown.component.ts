import { Component, OnInit, computed, effect, inject, input, output, resource, signal } from '@angular/core';

import type { BankAccount } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSelectComponent } from '@brio/select.component';
import { everyRow } from '@app/core/requests/answers';

/** Chooses one of the client's bank accounts; the first one until another is chosen. */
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
        [same]="same"
        [value]="selectedAccount()"
        (valueChange)="onChange($event)"
      />
    }
  `,
})
export class VirtualAccountsDropdownComponent implements OnInit {
  readonly defaultAccount = input<BankAccount>();
  readonly emitSelectedBankAccount = output<BankAccount>();

  private readonly wallets = inject(WalletService);
  protected readonly accounts = resource({
    loader: () => everyRow((page) => this.wallets.getAllVirtualAccounts(page)),
  });
  protected readonly selectedAccount = signal<BankAccount | undefined>(undefined);
  protected readonly options = computed(() => {
    const listed = this.accounts.hasValue() ? this.accounts.value() : [];
    const chosen = this.selectedAccount();
    const isListed = !chosen || listed.some((one) => this.same(one, chosen));
    return (isListed ? listed : [chosen, ...listed]).map((value) => {
      const number = (value.accountNumber ?? value.iban)?.slice(-4);
      return { name: [value.name, value.currency.currencyName, number].filter(Boolean).join(', '), value };
    });
  });
  protected readonly same = (one?: BankAccount, other?: BankAccount) =>
    one?.accountReference === other?.accountReference;

  constructor() {
    effect(() => {
      const first = this.accounts.hasValue() ? this.accounts.value()[0] : undefined;
      if (first && !this.selectedAccount()) this.onChange(first);
    });
  }

  ngOnInit(): void {
    this.onChange(this.defaultAccount());
  }

  protected onChange(account?: BankAccount | null): void {
    if (!account) return;
    this.selectedAccount.set(account);
    this.emitSelectedBankAccount.emit(account);
  }
}
