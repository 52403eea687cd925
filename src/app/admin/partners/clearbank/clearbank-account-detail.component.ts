/*
 * Shows one partner account in a panel and starts the actions on it. The `account` input feeds
 * computed signals for the labels, the detail rows and the permissions, while the balance and the
 * owner's recipients are fetched on opening. A withdrawal goes from the typed amount and the
 * chosen recipient through `VirtualAccountRequests`, then clears the form and loads the balance
 * again. Changes are reported to the opener through the outputs, before the panel closes.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, output, signal } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { amountText, readTypedAmount } from '@app/core/format/amount';
import { ClipboardService } from '@app/core/helpers/clipboard.service';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId, replaceById } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { connectionErrorOr, messageOf } from '@app/core/requests/failure';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { accountDecisions } from '@app/admin/accounts/account.decisions';
import { AccountStatementComponent } from '@app/admin/accounts/account-statement.component';
import { ClearbankTransactionsComponent } from '@app/admin/accounts/clearbank-transactions.component';
import { VirtualAccountRequests } from '@app/admin/accounts/virtual-account.requests';
import { OnboardingModalService } from '@app/admin/clients/onboarding.modal.service';
import { type PartnerAccount, clientNameOf } from '@app/domain/banks/vendors.service';
import { AdminService } from '@app/domain/people/admin.service';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { AccountsListComponent } from '@app/domain/recipients/accounts-list.component';
import { RecipientModalService } from '@app/domain/recipients/recipient.modal.service';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { moneyActions } from '@app/domain/wallets/money.action';
import { type Recipient, ofClient } from '@app/domain/wallets/recipient';
import { decimalsOf } from '@app/domain/currencies/currency';

/** One account at ClearBank: its balance, transactions and statements, and what can be done with it. */
@Component({
  selector: 'app-clearbank-account-detail',
  imports: [
    AccountStatementComponent,
    AccountsListComponent,
    BrioAmountComponent,
    BrioAmountInputComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioPanelComponent,
    BrioTabDirective,
    BrioTabsComponent,
    ClearbankTransactionsComponent,
    DetailRowsComponent,
  ],
  // Provided per panel, as it remembers which withdrawals this panel has warned of.
  providers: [VirtualAccountRequests],
  templateUrl: './clearbank-account-detail.component.html',
})
export class ClearbankAccountDetailComponent implements OnInit {
  /**
   * A required input can't be read during construction, so the fields below use it only inside
   * computed signals or pass on the signal itself. Loading waits for `ngOnInit`.
   */
  readonly account = input.required<PartnerAccount>();
  /** If `false`, the account is only displayed. */
  readonly showAllOptions = input(true);
  readonly editAccountRequest = output<{ account: PartnerAccount; isAdminAccount: boolean }>();
  readonly onAccountModification = output<void>();
  protected readonly decimalsOf = decimalsOf;

  private readonly panel = inject(DialogRef);
  private readonly requests = inject(VirtualAccountRequests);
  private readonly admin = inject(AdminService);
  private readonly clients = inject(OnboardingModalService);
  private readonly recipientPanels = inject(RecipientModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly router = inject(Router);
  /**
   * Read once when the panel is created, like the permission below. A change of role or permission
   * takes effect the next time the panel opens.
   */
  private readonly isAdmin = inject(AuthenticatorService).isAdmin();
  private readonly clearbankWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.clearbankWrite);
  protected readonly clipboard = inject(ClipboardService);
  protected readonly money = moneyActions();
  protected readonly download = oneAtATime();

  /**
   * Needs all three: the full view, an administrator and the write permission. `canWithdraw`
   * builds on it, so restricting it here also restricts withdrawals.
   */
  protected readonly canAct = computed(() => this.showAllOptions() && this.isAdmin && this.clearbankWrite);
  /** Orders are booked for the signed-in user, so only clients can place them. */
  protected readonly canExchange = computed(() => this.showAllOptions() && !this.isAdmin && !this.decisions.isClosed());
  /** The platform's own money is sent by manual transfer instead. */
  protected readonly canWithdraw = computed(
    () => this.canAct() && !this.account().isAdmin && !this.decisions.isClosed(),
  );
  protected readonly getName = computed(
    () => this.account().name || clientNameOf(this.account()) || this.account().accountReference,
  );
  protected readonly clientName = computed(() => clientNameOf(this.account()));
  protected readonly owner = computed(() => ofClient({ userRecordId: this.account().userRecordId }));
  /** For example "Payroll, BA-4498". */
  protected readonly accountLabel = computed(() => {
    // The account's name is included only if there is a client's name. Without one, the label is
    // the reference alone, "BA-4498", and `filter(Boolean)` keeps a stray comma from appearing.
    const { name, accountReference } = this.account();
    return [this.clientName() && name, accountReference].filter(Boolean).join(', ');
  });
  protected readonly currencyCode = computed(() => this.account().currency.currencyName);

  protected readonly activeTab = signal<string | number | undefined>('Details');
  /**
   * `null` means not loaded, which differs from a balance of 0: the first shows as "-", the second
   * as an amount.
   */
  protected readonly balance = signal<number | null>(null);
  /**
   * Receives the signals rather than their values, so it can see a balance that arrives later.
   * `canExchange` and `canWithdraw` above may refer to this field because a computed signal first
   * runs when it is read, after all fields are set.
   */
  protected readonly decisions = accountDecisions(this.account, this.balance, (isFinished) => {
    this.onAccountModification.emit();
    if (isFinished) this.panel.close();
  });
  protected readonly balanceText = computed(() => {
    const balance = this.balance();
    return balance === null ? '-' : amountText(balance);
  });
  protected readonly rows = computed(() => {
    const { name, accountReference, iban, accountNumber, sortCode } = this.account();
    const rows = [
      { key: 'Account name', value: name ?? '' },
      { key: 'Reference', value: accountReference, isCopyable: true },
      { key: 'IBAN', value: iban ?? '', isCopyable: true },
      { key: 'Account number', value: accountNumber ?? '', isCopyable: true },
      { key: iban && !accountNumber ? 'BIC' : 'Sort Code', value: sortCode ?? '', isCopyable: true },
    ];
    // Drops empty details, so the panel shows no blank rows to copy.
    return rows.filter(({ value }) => value);
  });

  /** `undefined` until loaded. */
  private readonly recipients = signal<readonly Recipient[] | undefined>(undefined);
  protected readonly recipientsFailure = signal('');
  /**
   * Offers only recipients in the account's own currency. It stays `undefined` while they load,
   * which keeps "loading" apart from "none in this currency".
   */
  protected readonly activeRecipients = computed(() =>
    this.recipients()?.filter(({ currency }) => isSameId(currency?.id, this.account().currencyId)),
  );
  protected readonly recipient = signal<Recipient['id'] | null>(null);
  protected readonly withdrawAmount = signal('');
  /** Whether a withdrawal was submitted with something missing. */
  protected readonly isSubmitted = signal(false);
  /**
   * Silent until the first submission. The negated comparison also catches a result that isn't a
   * number: an empty field counts as 0, and neither 0 nor NaN is greater than 0.
   */
  protected readonly amountError = computed(() =>
    this.isSubmitted() && !((readTypedAmount(this.withdrawAmount()) ?? 0) > 0) ? 'Amount should be greater than 0' : '',
  );
  /**
   * Looks the id up in the filtered list instead of keeping the object, so it returns the
   * recipient's latest data. An id that is no longer listed counts as no selection.
   */
  private readonly selectedRecipient = computed(() =>
    this.activeRecipients()?.find(({ id }) => id === this.recipient()),
  );
  protected readonly recipientName = computed(() => AccountUtils.getTitle(this.selectedRecipient()));
  private readonly isSent = signal(false);
  /** Whether nothing is lost by leaving: a withdrawal was sent, and no other one has been typed since. */
  protected readonly isDone = computed(() => this.isSent() && !this.withdrawAmount());
  /**
   * An amount of 1234.5 in GBP gives "Withdraw 1,234.50 GBP". An amount of 0 or an unreadable one
   * leaves the plain word.
   */
  protected readonly withdrawLabel = computed(() => {
    const amount = readTypedAmount(this.withdrawAmount());
    return amount ? `Withdraw ${amountText(amount, this.currencyCode())}` : 'Withdraw';
  });

  ngOnInit(): void {
    void this.loadBalance();
    // Someone who can't withdraw causes no request for the client's recipients.
    if (this.canWithdraw()) void this.loadRecipients();
  }

  protected downloadFincrimeTransactions(): Promise<void> {
    return this.download.run(async () => {
      this.loader.setBusy();
      try {
        await this.requests.emailCrimeReport(this.account());
        this.toaster.success('Fincrime Report Sent To Your Email');
      } catch (failure) {
        this.toaster.error(connectionErrorOr(failure, 'Error occurred'));
      } finally {
        // In `finally`, so that each `setBusy` has its `unsetBusy` even when the request fails.
        // The other loading methods here do the same.
        this.loader.unsetBusy();
      }
    });
  }

  protected exchange(): void {
    // Query parameters are text, hence the conversion of the currency's id. The order page is
    // opened with a starting amount of 1.
    const { id: accountId, currencyId } = this.account();
    const queryParams = { currencyFrom: `${currencyId}`, amountFrom: '1', accountId };
    this.panel.close();
    void this.router.navigate(['/platform/order'], { queryParams });
  }

  protected withdraw(): void {
    this.activeTab.set('Withdraw');
  }

  protected routeUser(): void {
    void this.clients.showSingleClient(`${this.account().userRecordId}`);
  }

  protected editAccount(): void {
    // Emitted before the panel closes, because Angular refuses to emit from a destroyed component.
    this.editAccountRequest.emit({ account: this.account(), isAdminAccount: !!this.account().isAdmin });
    this.panel.close();
  }

  protected onAddAccountCallback(): void {
    const { currency: defaultCurrency } = this.account();
    this.recipientPanels.show({ inEditMode: false, defaultCurrency, entityName: 'recipient', owner: this.owner() });
    // Subscribed after `show`, so that the reference is the one of the panel just opened. The
    // result is ignored: the recipients load again even if the user cancelled.
    this.recipientPanels.bsModalRef?.closed.subscribe(() => void this.loadRecipients());
  }

  /**
   * Checks the form, sends the withdrawal and resets the form on success. A failure keeps the
   * amount, so the user can try again without typing it anew.
   */
  protected async submitWithdrawRequest(): Promise<void> {
    // Both are read once, before the first wait, so typing during the request can't change what is
    // sent.
    const [amount, recipient] = [readTypedAmount(this.withdrawAmount()) ?? 0, this.selectedRecipient()];
    this.isSubmitted.set(!(amount > 0) || !recipient);
    // `isSubmitted` already covers a missing recipient, but the first test tells TypeScript that
    // there is one. A second click while money is moving ends here without a message.
    if (!recipient || this.isSubmitted() || this.money.busy()) return;
    this.loader.setBusy();
    try {
      await this.money.run(
        this.requests.withdrawal(this.account(), amount, recipient, (current) => {
          // The request reports the recipient as it is now. An updated one replaces its entry in
          // the list, and if there is none, the selection is cleared so that the user must choose
          // again.
          if (current) this.recipients.update((recipients) => recipients && replaceById(recipients, current));
          else this.recipient.set(null);
        }),
      );
      // Clearing the amount together with setting `isSent` makes `isDone` true. Typing another
      // amount makes it false again, so the new entry counts as unsaved work.
      this.recipient.set(null);
      this.withdrawAmount.set('');
      this.isSent.set(true);
      this.toaster.success('Withdraw request submitted');
      // Not awaited: the withdrawal has succeeded by now, and a balance that fails to load reports
      // its own error.
      void this.loadBalance();
    } catch (failure) {
      this.toaster.error(messageOf(failure, 'Error occurred'));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /**
   * A failure leaves the previous balance in place, which is `null` and so "-" on the first load.
   */
  private async loadBalance(): Promise<void> {
    this.loader.setBusy();
    try {
      this.balance.set(await this.requests.balance(this.account()));
    } catch (failure) {
      // A missing account is recognised by "404" in the text of the message, so this depends on
      // how `messageOf` words a failure.
      const isUnknown = messageOf(failure).includes('404');
      const text = isUnknown ? 'Account does not exist' : 'Error loading balance for this account';
      this.toaster.error(connectionErrorOr(failure, text));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Loads the recipients of the account's owner, whichever client was open before. */
  protected async loadRecipients(): Promise<void> {
    const { userRecordId } = this.account();
    this.recipientsFailure.set('');
    // An account without an owner has no recipients to fetch. The empty list marks them as loaded,
    // where `undefined` would look like loading.
    if (!userRecordId) return this.recipients.set([]);
    try {
      // The default covers a response without `accounts`. If the request fails, the recipients
      // loaded earlier stay, and the failure is kept beside them.
      const { accounts = [] } = await firstValueFrom(this.admin.getUserDetails(userRecordId, { accounts: true }));
      this.recipients.set(accounts);
    } catch (failure) {
      this.recipientsFailure.set(messageOf(failure));
    }
  }
}
