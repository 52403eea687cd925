/*
 * Shows one page of bank accounts and loads a balance only when the user asks for it. The parent
 * supplies the rows and a BankAccountFilters object, which carries out the requests and opens the
 * panels, so this component decides only what is offered for which account. Requested balances are
 * kept in a signal by account ID, which drives the amount or button in the balance column. When
 * money has moved, the balances already asked for on the current page are loaded again.
 */
import { Component, booleanAttribute, inject, input, output, signal } from '@angular/core';
import { take } from 'rxjs';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { moneyText } from '@app/core/format/amount';
import { bankText } from '@app/core/format/bank.text';
import type { PageRows } from '@app/core/requests/responses';
import { paymentOptions } from '@app/domain/payments/payment.options';
import { isAccountOpen, unknownStatusOf } from '@app/domain/wallets/account.status';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { BankAccount } from '@app/domain/wallets/wallet';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, BrioMenuEntry } from '@brio/menu.component';
import { BrioTableComponent } from '@brio/table.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import type { BankAccountFilters } from './bank-account.filters';
import { bankAccountPermissions, numberOfAccount, setAccountName } from './bank-account.rules';

/** `undefined` while loading, `null` if loading failed. */
type Balance = number | null | undefined;

/** Bank accounts with their balances on demand and a menu of actions. */
@Component({
  selector: 'app-bank-account-list',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioColumnDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioRowMenuDirective,
    BrioTableComponent,
    BrioTooltipDirective,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <br-table
      flush
      class="flex-1"
      label="Bank accounts"
      [rows]="bankAccounts()"
      [loading]="loading()"
      [failed]="failed()"
      [filtered]="filtered()"
      (retry)="retry.emit()"
      (clearFilters)="clearFilters.emit()"
      (opened)="selectedBankAccount($event)"
    >
      <ng-template brColumn="Account" phone="title" [of]="bankAccounts()" let-row>
        <span class="block truncate font-bold">{{ setAccountName(row) }}</span>
        <span class="block truncate text-sm text-ink-soft max-md:hidden">{{ row.provider }}</span>
      </ng-template>
      <ng-template brColumn="Number" phone="note" [of]="bankAccounts()" let-row>
        @if (takesPayments(row)) {
          {{ bankText(row.iban ? 'IBAN' : 'Account Number', numberOf(row)) || '-' }}
        } @else {
          {{ unknownStatusOf(row) || 'Closed' }}
        }
      </ng-template>
      <ng-template brColumn="Currency" phone="note" [of]="bankAccounts()" let-row>
        <span class="font-bold">{{ row.currency.currencyName }}</span>
      </ng-template>
      <ng-template brColumn="Balance" align="amount" phone="end" [of]="bankAccounts()" let-row>
        @let balance = balances()[row.id];
        @if (balance !== undefined && balance !== null) {
          <br-amount [text]="moneyText('', balance)" [code]="row.currency.currencyName" />
        } @else if (row.provider) {
          <br-button
            size="sm"
            variant="secondary"
            [label]="balance === null ? 'Try again' : 'Show balance'"
            [busy]="isLoadingBalance(row)"
            (onClick)="clickGetBalance(row)"
          />
        } @else {
          -
        }
      </ng-template>
      <ng-template brRowMenu [of]="bankAccounts()" let-row>
        <button
          type="button"
          brButton
          variant="icon"
          size="sm"
          [brTooltip]="'More for ' + setAccountName(row)"
          [brMenu]="menuOf(row)"
        >
          <br-icon name="more_vert" />
        </button>
      </ng-template>
      <ng-content select="[whenEmpty]" ngProjectAs="[whenEmpty]" />
    </br-table>
  `,
})
export class BankAccountListComponent {
  readonly bankAccounts = input.required<PageRows<BankAccount>>();
  /**
   * Supplied by the parent, so the search text and the client being viewed are those the parent
   * has set on it.
   */
  readonly filters = input.required<BankAccountFilters>();
  /**
   * The transform lets the bare attribute count as true, so a template can write isAdmin without a
   * value.
   */
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /**
   * When false, the paying and converting entries disappear from the menu, and the options panel
   * is told the same.
   */
  readonly allowEdit = input(true, { transform: booleanAttribute });
  readonly loading = input(false);
  readonly failed = input<string | null>(null);
  readonly filtered = input(false);
  readonly retry = output();
  readonly clearFilters = output();
  /**
   * Emitted when a row is opened, just before the options panel is requested.
   */
  readonly selectedBankAccountEvent = output<BankAccount>();

  private readonly analytics = inject(GoogleAnalytics);
  /**
   * Must be created in a field initializer or the constructor, because it injects services.
   */
  private readonly permissions = bankAccountPermissions();

  /** Balances requested so far, by account ID. */
  protected readonly balances = signal<Record<string, Balance>>({});
  /**
   * The template can reach only members of the class, so the imported functions are exposed as
   * fields.
   */
  protected readonly moneyText = moneyText;
  protected readonly bankText = bankText;
  protected readonly setAccountName = setAccountName;
  protected readonly unknownStatusOf = unknownStatusOf;
  protected readonly numberOf = numberOfAccount;

  constructor() {
    onMoneyMoved(() => {
      // An ID is present once its balance was requested, even if that failed, so failed balances
      // get another attempt here. Accounts whose balance was never requested stay untouched and
      // cause no request.
      const accounts = [...this.bankAccounts()].filter(({ id }) => id in this.balances());
      for (const account of accounts) this.getBalance(account);
    });
  }

  /** Clients don't see the number of a closed account, so that nobody pays into it. Operators do. */
  protected takesPayments(account: BankAccount): boolean {
    return this.isAdmin() || isAccountOpen(account);
  }

  protected isLoadingBalance({ id }: BankAccount): boolean {
    // Both a missing key and a running request read as undefined. The check with "in" tells them
    // apart, so the button isn't busy before the first click.
    return id in this.balances() && this.balances()[id] === undefined;
  }

  protected clickGetBalance(account: BankAccount): void {
    // Only clicks are counted. The reload after a money movement calls getBalance directly and
    // leaves no event.
    this.analytics.trackEvent(GA_CATEGORY.GET_BALANCE, GA_EVENTS.CLICK, GA_LABEL.BANK_ACCOUNTS);
    this.getBalance(account);
  }

  protected selectedBankAccount(account: BankAccount): void {
    this.selectedBankAccountEvent.emit(account);
    // The panel learns whether an operator is viewing from the client ID set on the filters, not
    // from isAdmin here.
    this.filters().selectedBankAccountOptions(account, this.allowEdit());
  }

  /**
   * Builds all entries first and then drops the unavailable ones. For an operator only "Bank
   * details" and "Statement" remain. For a client with a closed account, "Bank details" goes too,
   * and "Transactions" stays if permitted.
   */
  protected menuOf(account: BankAccount): BrioMenuEntry[] {
    const filters = this.filters();
    // Paying, converting and trading all depend on this: a client, with editing allowed, on an
    // open account.
    const isOwner = !this.isAdmin() && this.allowEdit() && isAccountOpen(account);
    const [canPay, canConvert] = [isOwner && this.permissions.canPay(), isOwner && this.permissions.canConvert()];
    // Spread last into the two payment entries, so its fields win over those from paymentOptions.
    const entryState = this.permissions.entryState();
    const entries: (BrioMenuEntry & { isAvailable?: boolean })[] = [
      {
        title: 'Bank details',
        icon: 'visibility',
        isAvailable: this.takesPayments(account),
        action: () => filters.viewDetails(account),
      },
      {
        title: 'Transactions',
        icon: 'receipt_long',
        isAvailable: !this.isAdmin() && this.permissions.canSeeTransactions,
        action: () => filters.manageTransaction(account),
      },
      { title: 'Statement', icon: 'download', action: () => filters.downloadBankStatement(account) },
      {
        ...paymentOptions.fromBankAccount,
        isAvailable: canPay && !!account.provider,
        // Offered only with a provider, because withdrawMoney in the filters refuses an account
        // without one.
        action: () => filters.withdrawMoney(account),
        ...entryState,
      },
      {
        ...paymentOptions.atLumraRate,
        isAvailable: canPay && canConvert,
        // Needs both permissions, as the money is converted and then paid to a recipient.
        action: () => filters.sendFromBankAccount(account, 'bank'),
        ...entryState,
      },
      {
        title: 'Convert into a wallet',
        icon: 'account_balance_wallet',
        isAvailable: canConvert,
        action: () => filters.sendFromBankAccount(account, 'wallet'),
      },
      {
        title: 'Convert at your own rate',
        icon: 'schedule',
        isAvailable: isOwner && this.permissions.canTrade(),
        action: () => filters.convertMoney(account),
      },
    ];
    // An entry that doesn't set isAvailable counts as available, which is how "Statement" always
    // stays.
    return entries.filter(({ isAvailable = true }) => isAvailable);
  }

  private getBalance(account: BankAccount): void {
    // Writes into a new object, since the signal notifies its readers only when the reference
    // changes. Using update starts from the latest map, so answers for different accounts don't
    // overwrite each other.
    const setBalance = (balance: Balance) =>
      this.balances.update((balances) => ({ ...balances, [account.id]: balance }));
    // Marks the balance as loading before the request starts. On a reload this also removes the
    // old amount, and the busy button takes its place until the answer arrives.
    setBalance(undefined);
    // A balance of 0 is kept and shown as an amount. A missing balance or an error becomes null,
    // which changes the button to "Try again".
    this.filters()
      .balanceOf(account)
      .pipe(take(1))
      .subscribe({ next: (balance) => setBalance(balance ?? null), error: () => setBalance(null) });
  }
}
