/*
 * Lets a client choose a currency and shows the bank accounts that can receive a transfer in it.
 * State runs one way through signals: the store's currencies give the active currency, its id
 * drives the request, and the response gives the options, the selected id and finally the account
 * shown. A new currency therefore replaces everything after it. The payment reference is worked
 * out separately, from the active currency and the signed-in company.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { defer, finalize, map } from 'rxjs';

import { accountNumberText } from '@app/core/format/bank.text';
import { LoaderService } from '@app/core/notices/loader.service';
import { messageOf } from '@app/core/requests/failure';
import { getCompany } from '@app/core/session/session.selector';
import { AdminBankInfoComponent } from '@app/domain/banks/admin-bank-info.component';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

/** Where a client pays money in by bank transfer: the platform's accounts in a currency, and the payment reference. */
@Component({
  selector: 'app-escrow-accounts',
  imports: [
    AdminBankInfoComponent,
    BrioSelectComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    CurrencySelectorComponent,
  ],
  host: { class: 'flex max-w-140 flex-col gap-5' },
  template: `
    <app-currency-selector
      [currencies]="currencies()"
      [activeCurrency]="activeCurrency()"
      (onClick)="activeCurrency.set($event)"
    />
    @if (accounts.error(); as failure) {
      <br-state
        kind="failed"
        heading="Accounts did not load"
        [text]="messageOf(failure)"
        (action)="accounts.reload()"
      />
    } @else if (accounts.isLoading()) {
      <br-skeleton rows="4" />
    } @else if (account(); as account) {
      @if (accountOptions().length > 1) {
        <br-select label="Account" [options]="accountOptions()" [(value)]="selectedId" />
      }
      <app-admin-bank-info [account]="account" [reference]="reference()" />
    } @else if (activeCurrency(); as currency) {
      <br-state
        icon="account_balance"
        [heading]="'No account in ' + currency.currencyName"
        text="Choose another currency to pay in."
      />
    }
  `,
})
export class EscrowAccountsComponent {
  private readonly store = inject(Store);
  private readonly wallets = inject(WalletService);
  private readonly loader = inject(LoaderService);
  private readonly company = this.store.selectSignal(getCompany);
  protected readonly messageOf = messageOf;

  protected readonly currencies = this.store.selectSignal(getCurrencyData);
  /**
   * Writable, so the selector can set it, but it goes back to the first currency whenever the list
   * in the store changes. It is undefined while the list is empty.
   */
  protected readonly activeCurrency = linkedSignal(() => this.currencies()[0]);
  protected readonly accounts = rxResource({
    // An undefined id keeps the resource idle, so nothing is requested until a currency is there.
    params: () => this.activeCurrency()?.id,
    // With defer, the loader turns busy on subscription, not when the stream is built. This pairs
    // it with finalize, which also runs on an error or when a change of currency cancels the
    // request.
    stream: ({ params: id }) =>
      defer(() => {
        this.loader.setBusy();
        // A response without accounts counts as an empty list. Only an explicit false hides an
        // account; one without the flag stays.
        return this.wallets.getAdminAccount(id).pipe(
          map(({ accounts = [] }) => accounts.filter(({ isAccountActive }) => isAccountActive !== false)),
          finalize(() => this.loader.unsetBusy()),
        );
      }),
  });
  /**
   * The hasValue() check comes first because value() throws once the request has failed. Empty
   * parts of the name are dropped, so no stray comma is left.
   */
  protected readonly accountOptions = computed(() =>
    (this.accounts.hasValue() ? this.accounts.value() : []).map((account) => ({
      name: [account.bankName, accountNumberText(account.accountNumber)].filter(Boolean).join(', '),
      value: account.id,
      account,
    })),
  );
  /**
   * Falls back to the first account when the options change, so an id from the previous currency
   * can't stay selected.
   */
  protected readonly selectedId = linkedSignal(() => this.accountOptions()[0]?.value);
  protected readonly account = computed(
    () => this.accountOptions().find(({ value }) => value === this.selectedId())?.account,
  );

  /** What the client enters as the reference of the transfer, so that the money can be matched. */
  readonly reference = computed(() => {
    // The first three characters of the company's reference give way to the currency's prefix:
    // "GB" and "CO-48231" make "GB-48231". If either is missing, the reference is empty.
    const [prefix, companyReference] = [this.activeCurrency()?.referencePrefix, this.company()?.reference];
    return prefix && companyReference ? `${prefix}-${companyReference.slice(3)}` : '';
  });

  /**
   * The result isn't used here: the currencies are read from the store.
   */
  constructor() {
    void this.wallets.getCurrencies();
  }
}
