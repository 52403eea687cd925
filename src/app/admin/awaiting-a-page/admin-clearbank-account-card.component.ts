/*
 * Shows one bank account and lets an operator load its balance, withdraw from it, start an
 * exchange or have a report emailed. The host owns which card is expanded: toggle emits the
 * account's id, and isOpen follows from the id that the host passes back. Balance, recipient,
 * amount and tab belong to the account in shownId and are reset when the card gets an account with
 * another id. Requests remember the account they started with and compare it with shownId
 * afterwards, so a late response does not alter the state of a different account.
 */
import { Component, DestroyRef, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { Store, createFeatureSelector } from '@ngrx/store';

import { amountText, readTypedAmount } from '@app/core/format/amount';
import { bankText } from '@app/core/format/bank.text';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { AccountsListComponent } from '@app/domain/recipients/accounts-list.component';
import { RecipientModalService } from '@app/domain/recipients/recipient.modal.service';
import { moneyActionsOf } from '@app/domain/wallets/money.action';
import { type Recipient, ofClient } from '@app/domain/wallets/recipient';
import type { RecipientsState } from '@app/domain/wallets/recipients.state';
import type { BankAccount } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { decimalsOf } from '@app/domain/currencies/currency';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { accountDecisions } from '../accounts/account.decisions';
import { AccountStatementComponent } from '../accounts/account-statement.component';
import { ClearbankTransactionsComponent } from '../accounts/clearbank-transactions.component';
import { VirtualAccountRequests } from '../accounts/virtual-account.requests';

/**
 * The selector gives undefined as long as no "config" state is registered, which is why
 * activeRecipients reads it with a fallback to an empty list.
 */
const getConfig = createFeatureSelector<RecipientsState>('config');

/** A bank account in a list. When expanded, it shows the transactions and lets an operator act on the account. */
@Component({
  selector: 'app-admin-clearbank-account-card',
  imports: [
    AccountStatementComponent,
    AccountsListComponent,
    BrioAmountInputComponent,
    BrioButtonComponent,
    BrioIconComponent,
    BrioTabDirective,
    BrioTabsComponent,
    ClearbankTransactionsComponent,
  ],
  host: { class: 'block rounded-lg border border-line' },
  templateUrl: './admin-clearbank-account-card.component.html',
})
export class AdminClearbankAccountCardComponent {
  readonly account = input.required<BankAccount>();
  /** Id of the account that is expanded in the host's list. */
  readonly activeAccountID = input<number | null>();
  readonly onSelectAccount = output<number>();
  readonly onAccountModification = output<void>();
  readonly editAccountRequest = output<BankAccount>();
  protected readonly decimalsOf = decimalsOf;

  private readonly requests = inject(VirtualAccountRequests);
  private readonly wallets = inject(WalletService);
  private readonly recipientPanels = inject(RecipientModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly router = inject(Router);
  private readonly config = inject(Store).selectSignal(getConfig);
  /** Operators get no "Exchange" button: the order would belong to the signed-in user, and only clients can place one. */
  protected readonly isOperator = inject(AuthenticatorService).isAdmin();
  /**
   * The id is passed as a function because a required input has no value yet during construction,
   * and reading it here would throw.
   */
  private readonly money = moneyActionsOf(() => this.account().id);
  private readonly download = oneAtATime();
  /**
   * True while a withdrawal or a report is running.
   */
  protected readonly busy = computed(() => this.money.busy() || this.download.busy());

  protected readonly owner = computed(() => ofClient({ userRecordId: this.account().userRecordId }));
  protected readonly isOpen = computed(() => isSameId(this.activeAccountID(), this.account().id));
  /**
   * An empty name also falls back to the company name, as || is used and not ??. The result is
   * undefined if both are missing.
   */
  protected readonly getName = computed(() => this.account().name || this.account().userRecord?.company?.companyName);
  /**
   * An IBAN takes precedence over the other numbers. Without one, the account number and sort code
   * are joined, and filter(Boolean) drops a missing part so that no stray comma remains.
   */
  protected readonly number = computed(() => {
    const { iban, accountNumber, sortCode } = this.account();
    if (iban) return bankText('IBAN', iban);
    return [accountNumber, sortCode && bankText('Sort Code', sortCode)].filter(Boolean).join(', ');
  });

  /**
   * Null means that no balance is known, and is shown as "-". A balance of 0 is a real value and
   * is formatted as an amount.
   */
  protected readonly balance = signal<number | null>(null);
  protected readonly decisions = accountDecisions(this.account, this.balance, () => this.onAccountModification.emit());
  protected readonly balanceText = computed(() => {
    const balance = this.balance();
    return balance === null ? '-' : amountText(balance, this.account().currency.currencyName);
  });

  protected readonly activeTab = signal('Transactions');
  protected readonly recipient = signal<Recipient['id'] | null>(null);
  protected readonly withdrawAmount = signal('');
  /**
   * Limited to recipients in the account's currency. The submit method looks up the recipient in
   * this list too, so one in another currency can't be paid from here.
   */
  protected readonly activeRecipients = computed(() =>
    (this.config()?.recipients ?? []).filter(({ currency }) => isSameId(currency?.id, this.account().currencyId)),
  );
  /**
   * Text that can't be read as an amount counts as 0, so an empty field does not allow a
   * withdrawal.
   */
  protected readonly canWithdraw = computed(
    () => !!this.recipient() && (readTypedAmount(this.withdrawAmount()) ?? 0) > 0,
  );

  /**
   * Id of the account that the state above belongs to, and undefined once the card is destroyed.
   * As a plain field it does not trigger the effect that compares it.
   */
  private shownId?: BankAccount['id'];

  constructor() {
    effect(() => {
      const { id } = this.account();
      // The host may pass a new object for the same account, for example after reloading its list.
      // Comparing ids keeps the balance and a half-typed withdrawal in that case.
      if (id !== this.shownId) untracked(() => this.reset(id));
    });
    // No account has an undefined id, so a response that arrives after the card is gone fails the
    // comparisons and is ignored.
    inject(DestroyRef).onDestroy(() => (this.shownId = undefined));
  }

  /**
   * Loads data only on the way to being expanded, but emits the id in both directions, since the
   * host decides what is open. A balance other than 0 is reused from the last time; null or 0 is
   * requested again.
   */
  toggle(): void {
    if (!this.isOpen()) {
      if (!this.balance()) void this.loadBalance();
      // Not awaited, as only the list of recipients needs the response.
      this.wallets.getAllUserAccounts().catch((failure) => this.toaster.warning(messageOf(failure)));
    }
    this.onSelectAccount.emit(this.account().id);
  }

  /**
   * Only opens the tab. The money moves in submitWithdrawRequest.
   */
  withdraw(): void {
    this.activeTab.set('Withdraw');
  }

  /**
   * Failures end up as a notice and never reject, so toggle can call this without waiting for it.
   */
  async loadBalance(): Promise<void> {
    const account = this.account();
    try {
      const balance = await this.requests.balance(account);
      if (account.id === this.shownId) this.balance.set(balance);
    } catch (failure) {
      // The 404 may appear in the text of the failure or in its status, so both are checked to
      // tell a missing account from other errors.
      const isUnknown = messageOf(failure).includes('404') || (failure as { status?: number }).status === 404;
      if (account.id === this.shownId)
        this.toaster.error(isUnknown ? 'Account does not exist' : 'Error loading balance for this account');
    }
  }

  /**
   * Runs through the download guard, whose busy state is part of busy. A failure becomes a
   * warning, and the loader is released either way.
   */
  downloadFincrimeTransactions(): Promise<void> {
    return this.download.run(async () => {
      this.loader.setBusy();
      try {
        await this.requests.emailCrimeReport(this.account());
        this.toaster.success('Fincrime Report Sent To Your Email');
      } catch (failure) {
        this.toaster.warning(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  exchange(): void {
    // Currency and amount are fixed starting values for the order page; only the account id
    // depends on the card.
    const queryParams = { currencyFrom: '4', amountFrom: '1000', accountId: this.account().id };
    void this.router.navigate(['/platform/order'], { queryParams });
  }

  onAddAccountCallback(): void {
    const { currency: defaultCurrency } = this.account();
    // The account's currency is preset because a recipient in another currency would not appear in
    // activeRecipients.
    this.recipientPanels.show({ inEditMode: false, defaultCurrency, entityName: 'recipient', owner: this.owner() });
  }

  onAccountSelectedCallback({ id }: { id: Recipient['id'] }): void {
    this.recipient.set(id);
  }

  /**
   * Submits the withdrawal from the chosen recipient and typed amount, then clears both. After a
   * failure the amount stays, so the operator can try again.
   */
  async submitWithdrawRequest(): Promise<void> {
    // Both values are read before the request, as the card may show another account or amount by
    // the time it ends.
    const [account, amount] = [this.account(), readTypedAmount(this.withdrawAmount())];
    const recipient = this.activeRecipients().find(({ id }) => id === this.recipient());
    // Stops on an unknown recipient, on an unreadable, zero or negative amount, and on a second
    // click while a withdrawal is still running.
    if (!recipient || !amount || !(amount > 0) || this.money.busy()) return;
    this.loader.setBusy();
    try {
      await this.money.run(
        // The recipients are the operator's own, even if the account belongs to a client, so no client is passed.
        this.requests.withdrawal({ id: account.id }, amount, recipient, (current) => {
          // Without a current recipient the choice is cleared, and the operator has to choose
          // again before canWithdraw allows another attempt.
          if (!current && account.id === this.shownId) this.recipient.set(null);
        }),
      );
      // If the card has moved on to another account, its fields must not be cleared. The finally
      // block still runs after this return and releases the loader.
      if (account.id !== this.shownId) return;
      this.toaster.success('Withdraw request submitted');
      this.recipient.set(null);
      this.withdrawAmount.set('');
      // The old balance no longer holds after a withdrawal. Null makes the next expansion load it
      // again, and has to be set before toggle, which reads it.
      this.balance.set(null);
      this.toggle();
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /**
   * Sets shownId along with the state, so that responses for the previous account are refused from
   * here on.
   */
  private reset(id: BankAccount['id']): void {
    this.shownId = id;
    this.balance.set(null);
    this.recipient.set(null);
    this.withdrawAmount.set('');
    this.activeTab.set('Transactions');
  }
}
