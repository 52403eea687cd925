/*
 * Shows one bank account in a side panel, with its balance, its details and the ways to pay from
 * it. On start it loads the balance and, for clients, the wallet in the same currency, which adds
 * one more payment action once it arrives. The actions are computed from permissions, account
 * status and that wallet, and are carried out by a BankAccountFilters object. Most of them record
 * the click and close this panel before the next one opens. A money movement reloads the balance
 * while the panel is open.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { moneyText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { messageOf } from '@app/core/requests/failure';
import { paymentOptions } from '@app/domain/payments/payment.options';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { isAccountOpen, unknownStatusOf } from '@app/domain/wallets/account.status';
import { DetailLinesComponent } from '@app/domain/wallets/detail-lines.component';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { BankAccount, Wallet } from '@app/domain/wallets/wallet';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { ActionListComponent, type ListedAction } from '../action-list.component';
import { BankAccountFilters } from './bank-account.filters';
import { bankAccountPermissions, setAccountName } from './bank-account.rules';

/** A bank account with its live balance, details and actions. */
@Component({
  selector: 'app-bank-accounts-options',
  imports: [
    ActionListComponent,
    BrioAmountComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioSkeletonComponent,
    DetailLinesComponent,
  ],
  template: `
    <br-panel [heading]="heading()">
      @let account = selectedBankAccount();
      <div>
        <p class="text-sm text-ink-soft">{{ isAdmin() ? setAccountName(account) : account.provider }}</p>
        @if (balance() !== undefined) {
          <br-amount size="headline" [text]="moneyText('', balance())" [code]="account.currency.currencyName" />
        } @else if (isLoading()) {
          <br-skeleton class="mt-2 h-8 w-48" />
        }
      </div>
      @if (paymentActions().length) {
        <section>
          <h3 class="mb-3 font-bold">Send money from this account</h3>
          <app-action-list [actions]="paymentActions()" />
        </section>
      }
      <section>
        <h3 class="mb-1 font-bold">Account details</h3>
        @if (isAdmin() || isOpen()) {
          <app-detail-lines [lines]="details()" />
        } @else if (unknownStatusOf(account); as status) {
          <p class="text-ink-soft">Status: {{ status }}. We can’t tell yet whether this account takes payments.</p>
        } @else {
          <p class="text-ink-soft">This account is closed, and no longer takes payments.</p>
        }
      </section>
      @if (isAdmin()) {
        <br-button
          panelFooter
          variant="secondary"
          icon="receipt_long"
          label="Transactions"
          (onClick)="showClearbankTransactions()"
        />
      } @else if (permissions.canSeeTransactions) {
        <br-button
          panelFooter
          variant="secondary"
          icon="receipt_long"
          label="Transactions"
          (onClick)="manageTransaction()"
        />
      }
      <br-button
        panelFooter
        variant="secondary"
        icon="download"
        label="Statement"
        (onClick)="downloadBankStatement()"
      />
    </br-panel>
  `,
})
export class BankAccountsOptionsComponent implements OnInit {
  readonly selectedBankAccount = input.required<BankAccount>();
  /** Whether an operator is viewing a client's account. */
  readonly isAdmin = input(false);
  /**
   * When false, no payment actions are offered, while details, transactions and statement remain.
   */
  readonly allowEdit = input(true);

  private readonly panel = inject(DialogRef);
  private readonly panels = inject(SharedPanels);
  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  /**
   * A separate instance from the one behind the list, so setting the client on it leaves the
   * list's requests alone. It injects services and therefore has to be created during
   * construction.
   */
  private readonly filters = new BankAccountFilters();

  protected readonly permissions = bankAccountPermissions();
  protected readonly client = inject(Store).selectSignal(getActiveUserObject);
  /**
   * An operator sees the client's company name, or the account name if there is no company name.
   * Clients see the account name.
   */
  protected readonly heading = computed(
    () => (this.isAdmin() && this.client()?.company?.companyName) || setAccountName(this.selectedBankAccount()),
  );
  /**
   * Stays undefined until a first balance arrives; 0 is shown as an amount. A reload doesn't clear
   * it, so the old amount stays visible until the new one is there, or if the reload fails.
   */
  protected readonly balance = signal<number | undefined>(undefined);
  protected readonly isLoading = signal(false);
  /** The wallet this account can pay into; `undefined` if the account is linked to that wallet, as its money is there already. */
  private readonly wallet = signal<Wallet | undefined>(undefined);
  protected readonly moneyText = moneyText;
  protected readonly unknownStatusOf = unknownStatusOf;
  protected readonly setAccountName = setAccountName;

  protected readonly isOpen = computed(() => isAccountOpen(this.selectedBankAccount()));
  /**
   * Turns the account into labelled lines and drops those without a value. With an IBAN the
   * sortCode field is labelled "BIC", otherwise "Sort Code", and the IBAN line is left out.
   */
  protected readonly details = computed(() => {
    const { name, accountNumber, sortCode, iban, provider, currency } = this.selectedBankAccount();
    const values = {
      'Account Name': name,
      'Account Number': accountNumber,
      IBAN: iban,
      [iban ? 'BIC' : 'Sort Code']: sortCode,
      Bank: provider,
      Currency: currency.currencyName,
    };
    return Object.entries(values).flatMap(([label, value]) => (value ? [{ label, value }] : []));
  });
  /**
   * An empty result hides the whole section. With a provider, a loaded wallet and the right to
   * convert there are four actions; without a provider, only the one with conversion is left.
   */
  protected readonly paymentActions = computed((): ListedAction[] => {
    const account = this.selectedBankAccount();
    // These conditions apply to all actions, including the one with conversion. Operators never
    // get payment actions.
    if (this.isAdmin() || !this.allowEdit() || !this.permissions.canPay() || !this.isOpen()) return [];
    const code = account.currency.currencyName;
    const withdrawals: ListedAction[] = [
      {
        title: 'To a recipient',
        text: `In ${code}, without conversion`,
        icon: 'north_east',
        action: () => this.withdrawMoney(false),
      },
      {
        title: 'To my own bank account',
        text: `In ${code}, without conversion`,
        icon: 'account_balance',
        action: () => this.withdrawMoney(true),
      },
    ];
    // Reading the signal here makes the list update when loadWallet finishes, so this action can
    // appear a moment after the others.
    const wallet = this.wallet();
    if (wallet)
      withdrawals.push({
        title: 'Into my wallet',
        text: nameOfWallet(wallet),
        icon: 'account_balance_wallet',
        action: () => this.withdrawToWallet(),
      });
    // The text and action come after the spread, so they replace any that paymentOptions supplies.
    const atLumraRate = { ...paymentOptions.atLumraRate, text: 'In another currency', action: () => this.sendMoney() };
    // Withdrawals need a provider, because the filters refuse them otherwise. The entry state is
    // spread last, so it applies to each action and wins over its own fields.
    return [...(account.provider ? withdrawals : []), ...(this.permissions.canConvert() ? [atLumraRate] : [])].map(
      (action) => ({ ...action, ...this.permissions.entryState() }),
    );
  });

  constructor() {
    onMoneyMoved(() => void this.loadBalance());
  }

  /**
   * Loading starts here and not in the constructor, because a required input can't be read before
   * Angular has set it. Both requests run side by side and handle their own failures.
   */
  ngOnInit(): void {
    void this.loadBalance();
    // Skipped for operators, as the wallet is used only for a payment action they don't get.
    if (!this.isAdmin()) void this.loadWallet();
  }

  protected manageTransaction(): void {
    this.trackAndClose(GA_CATEGORY.MANAGE_TRANSACTIONS_FROM_BANK_ACCOUNT);
    this.filters.manageTransaction(this.selectedBankAccount());
  }

  protected downloadBankStatement(): void {
    this.trackAndClose(GA_CATEGORY.DOWNLOAD_BANK_STATEMENTS);
    // The client's ID has to be on the filters before the download, which reads it from there. For
    // a client it is undefined.
    const clientId = this.isAdmin() ? this.client()?.id : undefined;
    this.filters.overriddenUser = clientId ? `${clientId}` : undefined;
    this.filters.downloadBankStatement(this.selectedBankAccount());
  }

  /**
   * Opens on top of this panel, without closing it or recording a click.
   */
  protected showClearbankTransactions(): void {
    const inputs = { account: this.selectedBankAccount(), showAllOptions: false };
    this.panels.open('ClearbankAccountDetailComponent', { inputs, size: 'md' });
  }

  private sendMoney(): void {
    this.trackAndClose(GA_CATEGORY.SEND_MONEY_FROM_BANK_ACCOUNTS);
    this.filters.exchangeAndSendMoney(this.selectedBankAccount());
  }

  private withdrawMoney(isSelfAccount: boolean): void {
    // The category tells transfers to the client's own account apart from those to a recipient.
    this.trackAndClose(
      isSelfAccount
        ? GA_CATEGORY.TRANSFER_FROM_BANK_ACCOUNT_TO_MY_ACCOUNT
        : GA_CATEGORY.TRANSFER_FROM_BANK_ACCOUNT_TO_BENEFICIARY,
    );
    this.filters.withdrawMoney(this.selectedBankAccount(), isSelfAccount);
  }

  /** Keeps this panel open below, to show the new balance afterwards. */
  private withdrawToWallet(): void {
    // Skips trackAndClose, so no click is recorded either. The last argument marks the transfer as
    // going to the client's own wallet, and the reload in the constructor then updates the balance
    // shown here.
    this.filters.withdrawMoney(this.selectedBankAccount(), false, true);
  }

  private trackAndClose(category: string): void {
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, GA_LABEL.BANK_ACCOUNTS);
    this.panel.close();
  }

  /**
   * Finds the wallet by the account's currency. A failed request counts as no wallet: the action
   * is simply missing and no message appears.
   */
  private async loadWallet(): Promise<void> {
    const { id, currency } = this.selectedBankAccount();
    const { wallet } = await firstValueFrom(this.wallets.getWalletDetails(currency.id)).catch(() => ({
      wallet: undefined,
    }));
    // If account 12 is among the wallet's linked accounts, the wallet is discarded, and "Into my
    // wallet" isn't offered. A wallet without linked accounts is kept.
    const isLinked = wallet?.walletAccounts?.some(({ virtualAccount }) => isSameId(virtualAccount.id, id));
    this.wallet.set(isLinked ? undefined : wallet);
  }

  private async loadBalance(): Promise<void> {
    const { provider, accountReference, currency } = this.selectedBankAccount();
    // Without a provider or reference there is nothing to ask for, so neither an amount nor a
    // placeholder appears.
    if (!provider || !accountReference) return;
    this.isLoading.set(true);
    try {
      this.balance.set((await this.wallets.getBalance(accountReference, 'clearbank', currency.currencyName)).balance);
    } catch (failure) {
      // The failure is recognised by the text "404" in its message, so this depends on how
      // messageOf words it.
      const isMissing = messageOf(failure).includes('404');
      this.toaster.error(isMissing ? 'Account does not exist' : 'Error loading balance for this account');
    } finally {
      // Runs after success and failure alike; otherwise the placeholder would remain after a
      // failed first load.
      this.isLoading.set(false);
    }
  }
}
