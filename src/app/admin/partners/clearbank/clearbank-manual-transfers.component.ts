/*
 * Pays from one of the platform's own accounts to typed bank details, a client's account or
 * another platform account. The choices live in signals, from which the offered accounts, the
 * payee and the button label are computed. A transfer refreshes the balance, validates the form,
 * asks for confirmation, reloads the accounts and only then sends, so a sender or receiver that
 * was closed or changed on the way stops it. Replies that arrive late are dropped by comparing
 * them with the current sender or the latest request number.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { debounceTime, finalize, firstValueFrom, map, tap } from 'rxjs';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioSelectComponent } from '@brio/select.component';
import { amountText } from '@app/core/format/amount';
import { accountNumberText } from '@app/core/format/bank.text';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { onSearch } from '@app/core/lists/on.search';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { fetchAllRows, newRows } from '@app/core/requests/responses';
import { connectionErrorOr, messageOf } from '@app/core/requests/failure';
import { type Seen, duplicateCheck, oneDayAgo } from '@app/core/requests/seen';
import { VirtualAccountRequests } from '@app/admin/accounts/virtual-account.requests';
import { ClearBankDetailPipe } from '@app/domain/banks/clear-bank-detail.pipe';
import { CLEARBANK_SUPPORTED_CURRENCY } from '@app/domain/banks/clearbank.utils';
import { AdminVendorService, type PartnerAccount, clientNameOf } from '@app/domain/banks/vendors.service';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { decimalsByCode } from '@app/domain/currencies/decimals.by.code';
import { AdminService } from '@app/domain/people/admin.service';
import type { PlatformTransfer } from '@app/domain/people/operator.records';
import { compactIban, ibanProblem } from '@app/domain/recipients/iban';
import { isAccountOpen } from '@app/domain/wallets/account.status';
import { moneyActions } from '@app/domain/wallets/money.action';
import type { BankTransaction } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { setClearbankAdminAccounts, setClearbankClientAccounts } from './clearbank.lists';

/**
 * 'IBAN' stands for all typed details, including a sort code with an account number. The other two
 * kinds pick from a list: clients' accounts found by a search, or the platform's accounts.
 */
type TransferTo = 'IBAN' | 'Beneficiary' | 'LumraAccount';

const nameOf = (account: PartnerAccount) => account.name || clientNameOf(account) || account.accountReference;
/** Tells accounts apart by client and number, as many clients call theirs "Main account". */
const detailOf = (account: PartnerAccount) =>
  [account.name && clientNameOf(account), accountNumberText(account.iban || account.accountNumber)]
    .filter(Boolean)
    .join(', ');
/**
 * Keeps only letters, accented ones included, and digits: "O'Brien & Sons Ltd." becomes
 * "obriensonsltd".
 */
const normalised = (name = '') => name.toLowerCase().replace(/[^\p{L}\d]/gu, '');
/**
 * Without the fallback, a missing name would turn into the text "null" or "undefined" and be
 * compared as a name.
 */
const payeeOf = (transaction: BankTransaction) =>
  `${new ClearBankDetailPipe().transform(transaction, 'descriptor') ?? ''}`;

/**
 * Finds outgoing transfers of this amount. The bank may name the receiver differently, so a transfer to another name
 * may still be this one.
 */
const transferMatcher =
  (amount: number, receiver: PlatformTransfer['receiver']) => (transactions: readonly BankTransaction[]) =>
    transactions
      .filter(
        (transaction) =>
          transaction.debitCreditCode === 'DBIT' && Number(transaction.amount.instructedAmount) === amount,
      )
      .map((transaction) => ({
        ...transaction,
        reference: transaction.transactionReference,
        isToReceiver: isSentTo(transaction, receiver),
      }));

/** Compares names loosely, as they may have been typed differently. */
function isSentTo(transaction: BankTransaction, { name, accountNumber }: PlatformTransfer['receiver']): boolean {
  // The request carries either an IBAN or an account number in one field, so that field is
  // compared with both of the bank's values.
  const { iban, accountNumber: number } = transaction.counterpartAccount?.identification ?? {};
  const [bankName, typedName] = [normalised(payeeOf(transaction)), normalised(name)];
  // One name may be the beginning of the other: "ACME" matches "Acme Trading Ltd". The bank's name
  // must not be empty, as every text starts with an empty one and any receiver would match.
  return (
    [iban, number].includes(accountNumber) ||
    (!!bankName && (bankName.startsWith(typedName) || typedName.startsWith(bankName)))
  );
}

/**
 * Only the first page of this size is requested. Further accounts are reached by a narrower
 * search, and hasMore tells that there are some.
 */
const MAX_CLIENT_ACCOUNTS = 50;
interface ClientQuery {
  text: string;
  currency: string;
}

/**
 * Shared by every reset, so it must never be changed in place; changeReceiver() makes a copy. Its
 * keys are also the field names that changeReceiver() accepts.
 */
const noReceiver = { name: '', accountNumber: '', sortCode: '', iban: '' };

/** Transfers money from one of the platform's own accounts. */
@Component({
  selector: 'app-clearbank-manual-transfers',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
  ],
  host: { class: 'block' },
  templateUrl: './clearbank-manual-transfers.component.html',
})
export class ClearbankManualTransfersComponent {
  private readonly admin = inject(AdminService);
  private readonly vendors = inject(AdminVendorService);
  private readonly wallets = inject(WalletService);
  private readonly requests = inject(VirtualAccountRequests);
  private readonly loader = inject(LoaderService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  private readonly allCurrencies = inject(Store).selectSignal(getCurrencyData);
  private readonly money = moneyActions();
  private readonly hasLeftPage = watchPageLeave();
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  /**
   * The option's value is the currency code, not its ID; findClients() looks up the ID when it
   * needs one.
   */
  protected readonly currencies = computed(() =>
    this.allCurrencies()
      .filter(({ currencyName }) => CLEARBANK_SUPPORTED_CURRENCY.includes(currencyName))
      .map(({ currencyName }) => ({ name: currencyName, value: currencyName })),
  );
  protected readonly currencyName = signal('GBP');
  private readonly adminAccounts = signal<readonly PartnerAccount[]>([]);
  /** Why the accounts are missing. */
  protected readonly failure = signal('');
  protected readonly isLoadingAccounts = signal(false);
  /**
   * Stays the same object when the accounts are reloaded. getBalance() and send() compare it by
   * reference to notice another choice, so replacing it with a fresh copy of the same account
   * would silently stop a transfer.
   */
  protected readonly sender = signal<PartnerAccount | null>(null);
  /** The sender's balance; `null` while unknown. */
  protected readonly availableBalance = signal<number | null>(null);
  protected readonly transferTo = signal<TransferTo>('IBAN');
  /**
   * An ID from the list that transferTo selects; `null` while details are typed or nothing is
   * chosen.
   */
  protected readonly selectedBeneficiary = signal<number | null>(null);
  /** Search text for clients' accounts. There are thousands, so they're only loaded when one is needed. */
  protected readonly typed = signal('');
  private readonly searchQuery = signal('');
  protected readonly isTyping = onSearch(this.typed, (text) => this.searchQuery.set(text.trim()));
  protected readonly clients = rxResource({
    // The resource stays idle while this is undefined, so no client accounts are requested for the
    // other destinations. A new search text or currency starts a new request.
    params: (): ClientQuery | undefined =>
      this.transferTo() === 'Beneficiary' ? { text: this.searchQuery(), currency: this.currencyName() } : undefined,
    stream: ({ params }) => this.findClients(params),
  });
  /**
   * The selected client account, still offered after another search, and the query that found it. The query is repeated
   * before money is sent.
   */
  private readonly lastSelectedClient = signal<{ account: PartnerAccount; query: ClientQuery } | null>(null);
  protected readonly receiver = signal(noReceiver);
  protected readonly amount = signal<number | null>(null);

  protected readonly senders = computed(() => this.optionsOf(this.adminAccounts()));
  protected readonly beneficiaries = computed(() => this.optionsOf(this.receiverAccounts()));
  /**
   * Offers the accounts that can receive. Among the platform's accounts the sender is left out, so
   * that an account can't pay itself.
   */
  private readonly receiverAccounts = computed(() => {
    if (this.transferTo() !== 'Beneficiary')
      return this.adminAccounts().filter(({ id }) => !isSameId(id, this.sender()?.id));
    // While a search is loading or after it failed there are no matches, and only the selected
    // account is offered.
    const matches = this.clients.hasValue() ? this.clients.value().accounts : [];
    const selected = this.selectedClient()?.account;
    // Puts the selected account first when the current search doesn't find it, and avoids listing
    // it twice when it does.
    return !selected || matches.some(({ id }) => isSameId(id, selected.id)) ? matches : [selected, ...matches];
  });
  /** Includes the client's name, as many clients have accounts of the same name. */
  protected readonly payee = computed(() => {
    const name = this.receiver().name.trim();
    const account = this.selectedClient()?.account;
    const client = account && clientNameOf(account);
    // "Main account" of the client Acme becomes "Main account of Acme", while "Acme savings" stays
    // as it is. An account without a name already shows the client's name, so that isn't repeated
    // either.
    return client && !name.includes(client) ? `${name} of ${client}` : name;
  });
  /** Whether there are more accounts than are offered. */
  protected readonly hasMore = computed(() => this.clients.hasValue() && this.clients.value().hasMore);
  /**
   * Also used as the label of the confirmation button, so both show the same amount. An empty
   * amount and 0 give the plain label.
   */
  protected readonly transferLabel = computed(() => {
    const amount = this.amount();
    return amount ? `Transfer ${amountText(amount, this.currencyName())}` : 'Transfer';
  });
  protected readonly amountText = amountText;
  protected readonly nameOf = nameOf;
  protected readonly decimalsOf = decimalsByCode();
  /**
   * Falls back to no error as soon as the IBAN changes. The inner computed narrows the source to
   * the IBAN, so editing the name or sort code leaves the message in place.
   */
  protected readonly ibanError = linkedSignal({ source: computed(() => this.receiver().iban), computation: () => '' });
  private readonly checkDuplicates = duplicateCheck();
  /**
   * Number of the newest request for the platform's accounts; replies to older ones are ignored.
   */
  private latestRequest = 0;

  /**
   * Either list action reloads the accounts here. When both arrive together, debounceTime(0)
   * merges them into one reload.
   */
  constructor() {
    void this.wallets.getCurrencies();
    void this.getAccounts();
    // The lists beside the form have been reloaded.
    inject(Actions)
      .pipe(ofType(setClearbankAdminAccounts, setClearbankClientAccounts), debounceTime(0), takeUntilDestroyed())
      .subscribe(() => void this.getAccounts());
  }

  protected currencySelected(code: string): void {
    this.currencyName.set(code);
    // The selections are cleared before the reload. Otherwise getAccounts() would miss the old
    // sender among the accounts in the new currency and report it as closed.
    this.sender.set(null);
    this.availableBalance.set(null);
    this.selectedBeneficiary.set(null);
    // A selected account has the previous currency.
    if (this.transferTo() !== 'IBAN') this.receiver.set(noReceiver);
    // Keeps accounts in the previous currency from being chosen during the load. An empty list is
    // also what makes getAdminAccounts() set the failure text if the load fails.
    this.adminAccounts.set([]);
    void this.getAccounts();
  }

  protected chooseSender(id: number | null): void {
    this.sender.set(this.adminAccounts().find((account) => account.id === id) ?? null);
    // Dropped at once, so that the previous sender's balance isn't shown for the new one while it
    // loads.
    this.availableBalance.set(null);
    // An account that was chosen as receiver and now becomes the sender is removed as receiver.
    if (id === this.selectedBeneficiary()) this.chooseReceiver(null);
    void this.getBalance();
  }

  protected chooseDestination(kind: TransferTo): void {
    // clearLastSelection() empties the amount too, so it is saved and put back: only the receiver
    // depends on the destination.
    const amount = this.amount();
    this.clearLastSelection();
    this.amount.set(amount);
    this.transferTo.set(kind);
  }

  protected chooseReceiver(id: number | null): void {
    const account = this.receiverAccounts().find((receiver) => receiver.id === id);
    const { accountNumber = '', sortCode = '', iban = '' } = account ?? {};
    // Choosing the selected account again keeps its original query. If it was found with "acme"
    // and the search now says "brown", the new text wouldn't find it, and the check before sending
    // would take it for closed.
    if (account && this.transferTo() === 'Beneficiary' && account !== this.selectedClient()?.account)
      this.lastSelectedClient.set({ account, query: { text: this.searchQuery(), currency: this.currencyName() } });
    this.selectedBeneficiary.set(id);
    // Without an account all receiver fields become empty, which is how callers clear the choice
    // with `null`.
    this.receiver.set({ name: account ? nameOf(account) : '', accountNumber, sortCode, iban });
  }

  protected changeReceiver(field: keyof typeof noReceiver, text: string): void {
    this.receiver.update((receiver) => ({ ...receiver, [field]: text }));
  }

  /**
   * Doesn't reject: after a failure the balance is `null` and a toast is shown, which send()
   * relies on to stop.
   */
  protected async getBalance(): Promise<void> {
    const sender = this.sender();
    if (!sender) return;
    this.loader.setBusy();
    try {
      const { balance } = await this.wallets.getBalance(sender.accountReference, 'clearbank', this.currencyName());
      // A reply for a sender that has been replaced meanwhile is dropped, and so is its error
      // below.
      if (sender === this.sender()) this.availableBalance.set(balance);
    } catch (failure) {
      if (sender !== this.sender()) return;
      this.availableBalance.set(null);
      this.toaster.error(connectionErrorOr(failure, 'Error loading balance for this account'));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Reloads the accounts and the balance first. The form is inert until the action ends. */
  protected transfer(): Promise<void> {
    return this.action.run(() => this.send());
  }

  /**
   * Each step may end the transfer, and nothing is sent before the confirmation and the second
   * check of the accounts.
   */
  private async send(): Promise<void> {
    const [sender, amount] = [this.sender(), this.amount() ?? 0];
    // Colleagues pay from this account too. An unknown balance must not be reported as insufficient.
    if (sender && amount > 0) {
      await this.getBalance();
      // The balance didn't load, and getBalance() has already told the user.
      if (this.availableBalance() === null) return;
    }
    const problem = this.problemWith(amount);
    if (problem) return void this.toaster.error(problem);
    // Don't ask for confirmation on another page.
    if (!sender || this.hasLeftPage()) return;
    const { name, accountNumber, sortCode, iban } = this.receiver();
    const isReceiverTyped = this.transferTo() === 'IBAN';
    // Only typed IBANs are checked. The message goes to ibanError rather than a toast, and
    // disappears with the next edit of the IBAN.
    const ibanMessage = isReceiverTyped && ibanProblem(iban, true);
    if (ibanMessage) return this.ibanError.set(ibanMessage);
    // The account number field carries the IBAN if there is one, else the number without spaces:
    // "1234 5678" becomes "12345678". The sort code is sent only for typed details. The sender's
    // ID is added in the send callback.
    const request: Omit<PlatformTransfer, 'senderVirtualAccountId'> = {
      withinLumra: this.transferTo() === 'LumraAccount',
      currency: this.currencyName(),
      amount,
      receiver: {
        name: name.trim(),
        accountNumber: compactIban(iban) || accountNumber.replace(/\s/g, ''),
        sortCode: isReceiverTyped ? sortCode.trim() : null,
      },
    };
    const code = await this.confirmation.codeFor({
      text: 'make this transfer',
      summary: `${amountText(amount, request.currency)} from ${nameOf(sender)} to ${this.payee()}, ${accountNumberText(request.receiver.accountNumber)}`,
      confirmLabel: this.transferLabel(),
    });
    // No code means that the user didn't confirm.
    if (code === undefined) return;
    // Remembered because getAccounts() clears a receiver that has been closed; the comparison
    // after it then ends the transfer. The confirmation may have been open for a while, so the
    // accounts are loaded again here.
    const beneficiaryId = this.selectedBeneficiary();
    await this.getAccounts();
    if (sender !== this.sender() || beneficiaryId !== this.selectedBeneficiary()) return;
    const transfersSince = (from?: Date) => this.requests.allTransactions(sender, from);
    // The matcher is bound to the amount and receiver that were confirmed, and serves both the
    // duplicate check and the search for a transfer that went through.
    const [findSimilar, readNewTransfers] = [
      transferMatcher(amount, request.receiver),
      newRows(transfersSince, (transaction) => transaction.transactionTime),
    ];
    this.loader.setBusy();
    try {
      // The key holds the sender and the whole request, so another amount or receiver makes it
      // another action. The confirmation code isn't part of it: the same transfer with a new code
      // keeps its key.
      await this.money.run<object, Seen<number>>({
        actionKey: ['transfer from a platform account', sender.id, request],
        check: () =>
          this.checkDuplicates(sender.id, {
            recordLabel: 'account',
            // Warns only about transfers of the past day with this amount that seem to have gone
            // to this receiver. Another 250 paid to someone else doesn't count.
            findSimilar: async () =>
              findSimilar(await fetchAllRows(transfersSince(oneDayAgo()))).filter(({ isToReceiver }) => isToReceiver),
            keyOf: ({ reference }) => reference,
            dateOf: ({ transactionTime }) => transactionTime,
            describe: (transaction) => `${amountText(amount, request.currency)} went to ${payeeOf(transaction)}`,
          }),
        send: (senderVirtualAccountId, sendMoneyRequest) =>
          sendMoneyRequest(this.admin.transferFromAdminVirtualAccount({ ...request, senderVirtualAccountId }, code)),
        // Unlike the duplicate check, this keeps transfers to other names, marked by isToReceiver,
        // as the bank's name for the receiver may differ.
        existing: async () => findSimilar(await readNewTransfers()),
        sent: { isToReceiver: true },
        message: 'Transfer Initiated',
      });
      // The form is emptied only after success; after a failure the entries stay for another
      // attempt.
      this.clearLastSelection();
      this.transferTo.set('IBAN');
      this.sender.set(null);
      this.availableBalance.set(null);
      this.toaster.success('Transfer Initiated');
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  private problemWith(amount: number): string {
    const { name, accountNumber, sortCode, iban } = this.receiver();
    // Written as a negation so that NaN is refused too.
    if (!(amount > 0)) return 'Amount should be greater than 0';
    // The whole balance may be spent: with 100 available, 100 passes and 100.01 doesn't. An
    // unknown balance counts as 0.
    if (amount > (this.availableBalance() ?? 0)) return 'Insufficient Funds';
    // A chosen account fills in a number or an IBAN, so having neither means that none was chosen.
    if (this.transferTo() !== 'IBAN') return accountNumber || iban ? '' : 'Please select a beneficiary';
    // The name is always required for typed details. An IBAN is enough beside it; an account
    // number also needs a sort code.
    const isComplete = name.trim() && (iban.trim() || (accountNumber.trim() && sortCode.trim()));
    return isComplete ? '' : 'Enter a name, and an IBAN or a sort code with an account number';
  }

  private clearLastSelection(): void {
    this.receiver.set(noReceiver);
    this.selectedBeneficiary.set(null);
    this.amount.set(null);
  }

  /**
   * The last client stays stored after the choice is cleared, and counts only while its ID is
   * still the selected one.
   */
  private selectedClient() {
    const client = this.lastSelectedClient();
    return isSameId(client?.account.id, this.selectedBeneficiary()) ? client : null;
  }

  /** Reloads the platform's accounts, and clears selected accounts that have been closed since. */
  protected async getAccounts(): Promise<void> {
    // Both requests handle their own failures, so this doesn't reject. If the platform's accounts
    // fail to load, the previous list stays and the selections are checked against that.
    const [isClientAccountOpen] = await Promise.all([this.isClientAccountOpen(), this.getAdminAccounts()]);
    // Having no selection counts as offered, so that an empty choice isn't reported as closed.
    const isOffered = (id?: number | null) => !id || this.adminAccounts().some((account) => isSameId(account.id, id));
    const isSenderOpen = isOffered(this.sender()?.id);
    // A client's account isn't among the platform's accounts, so its own query decides.
    const isReceiverOpen = this.selectedClient() ? isClientAccountOpen : isOffered(this.selectedBeneficiary());
    if (isSenderOpen && isReceiverOpen) return;
    if (!isSenderOpen) {
      this.sender.set(null);
      this.availableBalance.set(null);
    }
    if (!isReceiverOpen) this.chooseReceiver(null);
    this.toaster.warning('The account that you had chosen has been closed. Choose another one.');
  }

  private async getAdminAccounts(): Promise<void> {
    const requestNumber = ++this.latestRequest;
    this.loader.setBusy();
    this.isLoadingAccounts.set(true);
    this.failure.set('');
    try {
      const { accounts } = await firstValueFrom(this.admin.listAdminVirtualAccounts(this.currencyName()));
      // After a quick change from GBP to EUR, the GBP reply carries number 1 while the latest is
      // 2, so it can't replace the EUR accounts.
      if (requestNumber === this.latestRequest) this.adminAccounts.set(accounts.filter(isAccountOpen));
    } catch (failure) {
      if (requestNumber !== this.latestRequest) return;
      // Accounts that are already listed stay usable after a failed reload; then the toast is the
      // only sign of it.
      if (!this.adminAccounts().length) this.failure.set('The accounts did not load. Open this list to try again.');
      this.toaster.error(messageOf(failure));
    } finally {
      // An older request must not end the loading state of a newer one. The loader below is
      // released by every request, as each one has set it.
      if (requestNumber === this.latestRequest) this.isLoadingAccounts.set(false);
      this.loader.unsetBusy();
    }
  }

  /** Repeats the query that found the client's account. If it fails, the account doesn't count as closed. */
  private async isClientAccountOpen(): Promise<boolean> {
    const selected = this.selectedClient();
    if (!selected) return true;
    // A failed query gives undefined, which the next line treats as still open.
    const result = await firstValueFrom(this.findClients(selected.query)).catch(() => undefined);
    return !result || result.accounts.some(({ id }) => isSameId(id, selected.account.id));
  }

  private findClients({ text, currency }: ClientQuery) {
    // The service filters by currency ID. If the code isn't among the loaded currencies, accounts
    // in all currencies are requested, and optionsOf() leaves out the others.
    const currencyId = this.allCurrencies().find(({ currencyName }) => currencyName === currency)?.id ?? 'all';
    // Set when the method is called, but released by finalize, which needs a subscription; so
    // every result must be subscribed to. finalize also runs when a newer search cancels this one.
    this.loader.setBusy();
    // hasMore compares the count before closed accounts are removed: 50 received of 120 means
    // more, while 20 of 20 doesn't, even if some of them are closed.
    return this.vendors.listClearbankAccounts(1, 'Active', text, 'asc', 'Client', MAX_CLIENT_ACCOUNTS, currencyId).pipe(
      map(({ accounts, metadata }) => ({
        accounts: [...accounts].filter(isAccountOpen),
        hasMore: accounts.length < metadata.total,
      })),
      tap({
        error: (failure) => this.toaster.error(messageOf(failure, 'Some error occurred while getting client accounts')),
      }),
      finalize(() => this.loader.unsetBusy()),
    );
  }

  /**
   * Leaves out accounts in another currency, so a sender or receiver always matches the chosen
   * one.
   */
  private optionsOf(accounts: readonly PartnerAccount[]) {
    return accounts
      .filter(({ currency }) => currency.currencyName === this.currencyName())
      .map((account) => ({ name: nameOf(account), value: account.id, detail: detailOf(account) }));
  }
}
