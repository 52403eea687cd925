/*
 * Shows currencies, recipients, accounts, withdrawal requests and bank details, with buttons that
 * open the related panels. The constructor asks for the currencies, and the list is read from the
 * store; saved recipients and platform accounts come from the wallet service as signals. Computed
 * values build on these, among them five sample requests that borrow a currency and recipients
 * from the loaded data. Until that data is there, the borrowed parts are undefined.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';

import { AccountsListComponent } from '@app/domain/recipients/accounts-list.component';
import { AdminBankInfoComponent } from '@app/domain/banks/admin-bank-info.component';
import {
  BankRequestCardComponent,
  WithdrawalRequest,
} from '@app/domain/banks/bank-request-card/bank-request-card.component';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';
import { RecipientsComponent } from '@app/domain/recipients/recipients.component';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { Currency } from '@app/domain/currencies/currency';
import { RecipientModalService } from '@app/domain/recipients/recipient.modal.service';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { PanelService } from '@brio/panel.service';

/** The widgets for recipients and money. They need a signed-in user. */
@Component({
  selector: 'sheet-money',
  imports: [
    AccountsListComponent,
    AdminBankInfoComponent,
    BankRequestCardComponent,
    BrioButtonComponent,
    CurrencySelectorComponent,
    RecipientsComponent,
  ],
  template: `
    <div class="flex min-h-dvh flex-col gap-8 bg-raised px-gutter py-8">
      <h1 class="text-xl font-black">Recipients and money</h1>
      <div class="flex flex-wrap gap-3">
        @for (panel of panels; track panel.label) {
          <br-button variant="secondary" [label]="panel.label" (onClick)="panel.open()" />
        }
      </div>
      <div class="flex flex-wrap items-center gap-6">
        <app-currency-selector
          [currencies]="currencies()"
          [activeCurrency]="activeCurrency()"
          (onClick)="selectedCurrency.set($event)"
        />
        <app-currency-selector
          isTransparent
          [currencies]="currencies()"
          [activeCurrency]="activeCurrency()"
          (onClick)="selectedCurrency.set($event)"
        />
        <app-currency-selector
          disableCurrencySelectors
          [showSymbol]="false"
          [currencies]="currencies()"
          [activeCurrency]="activeCurrency()"
        />
      </div>
      <div class="grid grid-cols-1 gap-x-12 gap-y-8 lg:grid-cols-2">
        <section>
          <h2 class="mb-4 text-lg font-bold">Recipients in {{ activeCurrency()?.currencyName }}</h2>
          @if (activeCurrency(); as currency) {
            <app-recipients [currency]="currency" />
          }
        </section>
        <section>
          <h2 class="mb-4 text-lg font-bold">Accounts of a list</h2>
          <app-accounts-list
            isAdmin
            showSearchBar
            showEditButton
            owner="own"
            [accounts]="accounts()"
            [activeAccount]="selectedAccount()"
            (onAccountSelectedCallback)="selectedAccount.set($event.id)"
          />
        </section>
        <section class="flex flex-col gap-3">
          <h2 class="text-lg font-bold">Withdrawal requests</h2>
          @for (request of requests(); track request.id) {
            <app-bank-request-card
              [request]="request"
              [activeRequestID]="openRequestId()"
              (onSelectRequest)="openRequestId.set(openRequestId() === $event ? null : $event)"
            />
          }
        </section>
        <section class="flex flex-col gap-5">
          <h2 class="text-lg font-bold">Where to pay</h2>
          <app-admin-bank-info reference="GB-48231" [account]="platformAccount()" />
          <app-admin-bank-info darkShade [account]="accounts()[0]" />
        </section>
      </div>
    </div>
  `,
})
export class MoneySectionComponent {
  private readonly walletService = inject(WalletService);
  private readonly recipientPanels = inject(RecipientModalService);
  private readonly walletPanels = inject(WalletModalService);
  private readonly panelService = inject(PanelService);

  protected readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly selectedCurrency = signal<Currency | undefined>(undefined);
  protected readonly activeCurrency = computed(() => this.selectedCurrency() ?? this.currencies()[0]);
  /**
   * Holds an id rather than an account, so it can be set before the list has loaded. Without an
   * account 902 in the list, nothing matches it.
   */
  protected readonly selectedAccount = signal<Recipient['id'] | null>(902);
  /**
   * 71 is the id of the first sample request, so that one starts as the active card. The template
   * sets null when the active id is reported again and otherwise moves to the new id, so at most
   * one is active.
   */
  protected readonly openRequestId = signal<Recipient['id'] | null>(71);

  /**
   * The call is made while the fields initialise, so `walletService` has to be assigned above.
   */
  private readonly savedRecipients = toSignal(this.walletService.getBeneficiaries({ listAll: true }));
  /**
   * Gives an empty list before the answer arrives. The copy keeps in-place changes such as sorting
   * away from the service's own array.
   */
  protected readonly accounts = computed((): Recipient[] => [...(this.savedRecipients()?.items ?? [])]);
  private readonly platformAccounts = toSignal(this.walletService.getAdminAccount(1));
  /**
   * The `?.` covers only the wait for the answer. Once it is there it must carry an `accounts`
   * array; an empty one gives undefined.
   */
  protected readonly platformAccount = computed(() => this.platformAccounts()?.accounts[0]);

  /**
   * One request per state, numbered by index: ids 71 to 75, references `WR-40718`, `WR-40727` and
   * on to `WR-40754`, amounts from 12,480.50 to 62,402.50. A change of currencies or accounts
   * builds new objects, but the ids stay, so the template's tracking keeps its cards. With fewer
   * than five accounts the later requests have no recipient. `as never` lets partial user records
   * pass the compiler, so a card that reads a further field finds it undefined only at run time.
   */
  protected readonly requests = computed((): WithdrawalRequest[] =>
    (['requested', 'disputed', 'hold', 'processing', 'completed'] as const).map((state, index) => ({
      id: 71 + index,
      state,
      reference: `WR-${40_718 + index * 9}`,
      amount: 12_480.5 * (index + 1),
      currency: this.currencies()[0],
      recipient: this.accounts()[index],
      account: {
        iban: 'GB29CLRB04060520794471',
        accountNumber: '20794471',
        sortCode: '04-06-05',
        userRecord: { company: { reference: 'C-48231', companyName: 'Northgate Trading' } as never },
      },
      audits: [
        {
          subType: 'Acknowledge Withdrawal Request',
          userRecord: { profile: { firstName: 'Idris', lastName: 'Bello' } as never },
        },
      ],
    })),
  );

  /**
   * The labels are track keys and must differ. Each `open` is an arrow function, so signals are
   * read at the click and not while this array is built.
   */
  protected readonly panels = [
    { label: 'Add recipient', open: () => this.recipientPanels.show({ owner: 'own', entityName: 'recipient' }) },
    {
      label: 'Add recipient in pounds',
      // Takes whichever currency is first in the store, so the label holds only while pounds lead
      // the list.
      open: () =>
        this.recipientPanels.show({ owner: 'own', entityName: 'recipient', defaultCurrency: this.currencies()[0] }),
    },
    {
      label: 'Edit recipient',
      // Edits the first saved recipient as it stands at the click; before the list has loaded,
      // `account` is undefined.
      open: () =>
        this.recipientPanels.show({
          owner: 'own',
          entityName: 'recipient',
          inEditMode: true,
          account: this.accounts()[0],
          hideMyAccountSetting: true,
        }),
    },
    {
      label: 'Add platform account',
      open: () => this.recipientPanels.show({ entityName: 'account', owner: 'platform' }),
    },
    { label: 'Add wallet', open: () => this.walletPanels.addWallet([]) },
    {
      label: 'Open request',
      // Both inputs come from the same request, so the card opens as the active one. The first
      // request exists even before any data has loaded, because the states are a fixed list. The
      // values are read once, at the click.
      open: () =>
        this.panelService.open(async () => BankRequestCardComponent, {
          inputs: { request: this.requests()[0], activeRequestID: this.requests()[0].id },
        }),
    },
  ];

  constructor() {
    // `void` drops the result: nothing here waits for the call, and the currencies are read
    // through the store signal.
    void this.walletService.getCurrencies();
  }
}
