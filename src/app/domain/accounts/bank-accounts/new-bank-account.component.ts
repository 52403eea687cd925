/*
 * Shows a panel in which an operator names a bank account, picks a currency and opens the account
 * for one client. The form starts with the client's company name and, if available, GBP.
 * Submitting goes through `onceOnly`, which gets a key for the action, the request itself and a
 * way to look up existing accounts. The opened account is then added to the list in the store, so
 * the page behind the panel shows it without a reload.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import type { UserRecord } from '@app/core/session/user.record';
import { CLEARBANK_SUPPORTED_CURRENCY } from '@app/domain/banks/clearbank.utils';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { nameOfCurrency } from '@app/domain/currencies/currency.name';
import { AdminService } from '@app/domain/people/admin.service';
import { currencyLoader } from '@app/domain/wallets/currency.loader';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { addBankAccount } from './bank-accounts.action';

const PROVIDER = 'Clearbank';
/**
 * Accepts letters of any script, digits, spaces, commas, full stops and hyphens. 'Müller-Bau 2,
 * Ltd.' passes, while 'Smith & Co' fails because of the '&'. The `+` also rejects an empty name.
 */
const allowedName = /^[\p{L}\d ,.-]+$/u;

/** Lets an operator open a bank account for a client. */
@Component({
  selector: 'app-new-bank-account',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent, BrioSelectComponent],
  template: `
    <br-panel heading="New bank account" [busy]="busy()">
      <p class="text-ink-soft">{{ user().company?.companyName }} will get an account with {{ provider }}.</p>
      <br-input label="Account name" [error]="nameError()" [(value)]="companyName" />
      <br-select
        label="Currency"
        [error]="loader.failure()"
        [loading]="loader.busy()"
        [options]="currencies()"
        [(value)]="activeCurrency"
        (opened)="allCurrencies().length || loader.read()"
      />
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="panel.close()" />
      <br-button
        panelFooter
        label="Open account"
        [busy]="busy()"
        [disabled]="!!nameError() || !activeCurrency()"
        (onClick)="createVirtualAccount()"
      />
    </br-panel>
  `,
})
export class NewBankAccountComponent {
  /** The client who gets the account. */
  readonly user = input.required<UserRecord>();

  protected readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly admin = inject(AdminService);
  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly action = onceOnly();
  protected readonly allCurrencies = this.store.selectSignal(getCurrencyData);

  protected readonly provider = PROVIDER;
  protected readonly busy = this.action.busy;
  protected readonly loader = currencyLoader();
  /**
   * The operator can overwrite this, but it returns to the company's name if `user` changes.
   * Without a company it's empty, so `nameError` blocks the form until a name is typed.
   */
  protected readonly companyName = linkedSignal(() => this.user().company?.companyName ?? '');
  protected readonly nameError = computed(() =>
    allowedName.test(this.companyName()) ? '' : 'Use letters, digits, spaces, hyphens, commas and full stops.',
  );
  /**
   * Offers only currencies that the provider supports. It's empty until the currencies are in the
   * store; opening the select reads them if none are there.
   */
  protected readonly currencies = computed(() =>
    this.allCurrencies()
      .filter(({ currencyName }) => CLEARBANK_SUPPORTED_CURRENCY.includes(currencyName))
      .map((currency) => ({
        name: currency.currencyName,
        detail: nameOfCurrency(currency),
        value: currency.currencyName,
      })),
  );
  /**
   * Stays `undefined` while the currencies are missing or don't include GBP, which keeps the
   * submit button disabled. It's worked out again when the options change, so currencies that
   * arrive late still preselect GBP.
   */
  protected readonly activeCurrency = linkedSignal<string | undefined>(
    () => this.currencies().find(({ value }) => value === 'GBP')?.value,
  );

  protected async createVirtualAccount(): Promise<void> {
    const { id, companySettings } = this.user();
    // Read once before the first `await`, so the key, the request and the lookup all use the same
    // values.
    const [name, currency] = [this.companyName(), this.activeCurrency()];
    // The button already covers the name and the currency, but eligibility is checked only here
    // within this panel. Nothing is sent and the panel stays open.
    if (!companySettings?.eligibleForClearbankUK || !currency || this.nameError()) return;
    try {
      const account = await this.action.run({
        actionKey: ['open a bank account', id, name, currency],
        send: async () =>
          (await firstValueFrom(this.admin.createVirtualAccount(`${id}`, null, name, PROVIDER, currency))).account,
        // Collects the client's accounts from all pages, not just the first, and keeps those in
        // the chosen currency. Names aren't compared here; the sent name is passed separately as
        // `sent`.
        existing: async () => {
          const accounts = await fetchAllRows((page) =>
            this.wallets.getAllVirtualAccounts({ ...page, userId: `${id}` }),
          );
          return accounts.filter((existing) => existing.currency.currencyName === currency);
        },
        sent: { name },
        message: 'The bank account is open',
      });
      this.store.dispatch(addBankAccount({ account }));
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    }
    // Runs after a failure too, because the `catch` block only shows the warning and doesn't
    // return.
    this.panel.close();
  }
}
