/*
 * Requests a transfer out of a bank account, either to a recipient or, with
 * `transferToSelfWallet`, into one of the client's wallets. Source and recipient are derived from
 * the inputs but stay writable, so the client can change them. `submitWithdrawRequest` checks the
 * form and runs the action built by `transferToAccount` or `transferToWallet`, which describes how
 * to send the request and how to find one that exists already. Success closes the panel unless
 * approval is needed, and a failure leaves it open with a message.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  Component,
  DestroyRef,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { Observable, isObservable } from 'rxjs';

import { accountNumberText } from '@app/core/format/bank.text';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { type Amount, amountText, readTypedAmount, readAmount } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import type { Seen } from '@app/core/requests/seen';
import { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import { AwaitsApprovalComponent, APPROVAL_NOTICE } from '@app/domain/payments/awaits-approval.component';
import { newTransfers } from '@app/domain/payments/new.transfers';
import { TransferRequestService } from '@app/domain/payments/transfer.request.service';
import { AccountRowComponent } from '@app/domain/recipients/account-row.component';
import type { Recipient } from '@app/domain/wallets/recipient';
import { RecipientCheck } from '@app/domain/recipients/recipient.check';
import { RecipientsComponent } from '@app/domain/recipients/recipients.component';
import { type MoneyAction, moneyActions } from '@app/domain/wallets/money.action';
import type { MayNeedApproval, BankAccount } from '@app/domain/wallets/wallet';
import type { FundRequest } from '@app/domain/wallets/wallet.payments';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { decimalsOf } from '@app/domain/currencies/currency';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSelectComponent } from '@brio/select.component';
import { OneCurrencyComponent } from './one-currency.component';

/**
 * Used for the toast in this panel and as the message of both actions, so the wording stays the
 * same.
 */
const SUBMITTED = "Transfer request submitted. It's under processing.";

/** The client's own account at a banking partner, with its balance or an observable that loads it. */
type OwnBankAccount = BankAccount & { balance?: Observable<Amount> | Amount };

/** Requests a transfer from the client's bank account to another account, a recipient or one of their own wallets. */
@Component({
  selector: 'app-withdraw-money',
  imports: [
    AccountRowComponent,
    AwaitsApprovalComponent,
    BrioAmountInputComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioPillsComponent,
    BrioSelectComponent,
    OneCurrencyComponent,
    RecipientsComponent,
  ],
  templateUrl: './withdraw-money.component.html',
})
export class WithdrawMoneyComponent {
  /** The source account, and its balance when the panel was opened. */
  readonly account = input<OwnBankAccount>();
  readonly bal = input<Amount>();
  /** Whether the money goes to the client's own account or to a recipient; `undefined` lets the client choose. */
  readonly isSelfAccount = input<boolean>();
  /**
   * Makes the panel use `transferToWallet` instead of `transferToAccount`, and turns off the
   * tracking of withdrawal requests.
   */
  readonly transferToSelfWallet = input<boolean>();
  /** Whether the recipient is given and the client chooses the paying account. */
  readonly fromBeneficiaries = input(false, { transform: booleanAttribute });
  readonly accountsFrom = input<readonly OwnBankAccount[]>([]);
  readonly accountTo = input<Recipient>();
  protected readonly decimalsOf = decimalsOf;

  private readonly panel = inject(DialogRef);
  private readonly wallets = inject(WalletService);
  private readonly requests = inject(TransferRequestService);
  private readonly approvalQueue = inject(ApprovalQueue);
  private readonly recipientCheck = inject(RecipientCheck);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly action = moneyActions();

  protected readonly busy = this.action.busy;
  protected readonly isAwaitingApproval = signal(false);
  /**
   * When the client chooses the paying account, a single one is selected at once. With none or
   * several it stays `undefined`, and submitting without a choice gives a warning.
   */
  protected readonly accountFrom = linkedSignal(() => {
    if (!this.fromBeneficiaries()) return this.account();
    return this.accountsFrom().length === 1 ? this.accountsFrom()[0] : undefined;
  });
  protected readonly sourceOptions = computed(() =>
    this.accountsFrom().map((value) => ({
      name: this.setAccountName(value),
      detail: amountText(value.balance as Amount, value.currency?.currencyName),
      value,
    })),
  );
  private readonly loadedBalance = signal<Amount>(undefined);
  /**
   * A plain balance is used as it is. For one that is still loading, `bal` fills in until a value
   * arrives. As `??` skips only null and undefined, a loaded balance of 0 isn't replaced by a
   * `bal` of 200.
   */
  protected readonly balance = computed(() => {
    const balance = this.accountFrom()?.balance;
    return isObservable(balance) ? (this.loadedBalance() ?? this.bal()) : balance;
  });
  /**
   * Falls back on the given recipient's currency while no source account is selected.
   */
  protected readonly currencyName = computed(
    () => (this.accountFrom() ?? this.accountTo())?.currency?.currencyName ?? '',
  );
  protected readonly balanceText = computed(() =>
    this.accountFrom() ? amountText(this.balance(), this.currencyName()) : '',
  );
  protected readonly kinds = [
    { name: 'My accounts', value: 'account' as const },
    { name: 'My recipients', value: 'recipient' as const },
  ];
  /**
   * Both `false` and `undefined` start with recipients, and the client's choice then overwrites
   * this.
   */
  protected readonly kind = linkedSignal(() => (this.isSelfAccount() ? 'account' : 'recipient'));
  protected readonly recipient = linkedSignal<unknown, Recipient | undefined>({
    source: computed(() => [this.accountTo(), this.kind()]),
    // Doesn't use `kind`, but has to run when it changes, which is why `kind` is part of the
    // source. A recipient chosen under one kind is thereby replaced by the given one, or by none.
    computation: () => this.accountTo(),
  });
  protected readonly withdrawAmount = signal('');
  /** The reference as typed, and the recipient selected at that time. */
  protected readonly typedReference = signal<{ text: string; recipientId?: Recipient['id'] }>({ text: '' });
  /** A reference typed for another recipient isn't used. */
  protected readonly customReferenceLabel = computed(() => {
    // The ids are compared only if both are known. Text typed for recipient 1 reads as empty for
    // recipient 2 and comes back with recipient 1, since `typedReference` itself isn't changed.
    // Text typed before a recipient was selected applies to whichever is selected.
    const { text, recipientId } = this.typedReference();
    const selectedId = this.recipient()?.id;
    return !recipientId || !selectedId || recipientId === selectedId ? text : '';
  });
  protected readonly shortage = computed(() => {
    const amount = readTypedAmount(this.withdrawAmount());
    // Stays empty without a source account or with an amount that is zero or unreadable.
    // `submitWithdrawRequest` checks for these cases separately, before it looks at the shortage.
    if (!this.accountFrom() || !amount || this.sufficientBalance(amount)) return '';
    return 'Insufficient Balance in selected bank account.';
  });
  /** Whether a transfer into the client's own wallet was submitted, in which case closing the panel isn't tracked. */
  private hasPaidIntoWallet = false;

  constructor() {
    // Runs however the panel is closed.
    inject(DestroyRef).onDestroy(() => {
      if (!this.hasPaidIntoWallet) this.track(GA_CATEGORY.CLOSE_WITHDRAW_REQUEST_FROM_BANK_ACCOUNT, GA_EVENTS.CLICK);
    });
    // Runs again when `account` changes. The cleanup ends the former subscription, so a late value
    // from the previous account can't overwrite the balance.
    effect((onCleanup) => {
      const balance = this.account()?.balance;
      if (!isObservable(balance)) return;
      const subscription = balance.subscribe({
        next: (amount) => this.loadedBalance.set(amount),
        // A balance that fails to load isn't reported. The panel goes on with the last loaded
        // value or with `bal`.
        error: () => undefined,
      });
      onCleanup(() => subscription.unsubscribe());
    });
  }

  protected async submitWithdrawRequest(): Promise<void> {
    // Tracked before the checks, so attempts with invalid input count as clicks too.
    this.trackRequest(GA_EVENTS.CLICK);
    const source = this.accountFrom();
    if (!source) return this.toaster.warning('Please select your bank account from list.');
    // Input that can't be read counts as 0 and is turned down by the next check.
    const amount = readTypedAmount(this.withdrawAmount()) ?? 0;
    // Written as a negation so that NaN is rejected too; `amount <= 0` would let it through.
    if (!(amount > 0)) return this.toaster.warning('Amount should be greater than 0');
    if (this.shortage()) return this.toaster.error(this.shortage());
    try {
      const { clientRequest } = this.transferToSelfWallet()
        ? await this.action.run<MayNeedApproval>(this.transferToWallet(source, amount))
        : await this.action.run(this.transferToAccount(source, amount));
      this.trackRequest(GA_EVENTS.SUCCESS);
      // Must be set before `cancel`, because the callback that runs when the panel is destroyed
      // reads it.
      this.hasPaidIntoWallet = !!this.transferToSelfWallet();
      // The panel stays open here to show the approval notice.
      if (clientRequest) return this.isAwaitingApproval.set(true);
      this.toaster.success(SUBMITTED);
      this.cancel();
    } catch (failure) {
      // The panel isn't closed, so the client's input is kept for another attempt.
      this.toaster.error(messageOf(failure));
      this.trackRequest(GA_EVENTS.FAILURE);
    }
  }

  protected cancel(): void {
    this.panel.close();
  }

  protected setAccountName({ name, accountNumber }: OwnBankAccount): string {
    // With `||`, an empty name falls back on the account number too, not just a missing one.
    return name || accountNumberText(accountNumber);
  }

  private reselect(current: Recipient | undefined): void {
    // Only an approved recipient stays selected, now with its current details. Otherwise the
    // selection is cleared and the client has to choose again.
    this.recipient.set(current?.adminVerified === 'approved' ? current : undefined);
  }

  private sufficientBalance(amount: number): boolean {
    // The whole balance may be sent: with 500 available, 500 passes and 500.01 doesn't.
    return readAmount(this.balance()) >= amount;
  }

  private transferToAccount({ id }: OwnBankAccount, amount: number): MoneyAction<MayNeedApproval, Seen<Recipient>> {
    const account = this.recipient()!;
    const recipient = account.id;
    // Set up before anything is sent, but called only in `existing`. It matches queued approvals
    // by amount and recipient.
    const findQueued = this.approvalQueue.since(
      ({ requestPayload }) =>
        readAmount(requestPayload.amount) === amount && isSameId(requestPayload.account?.id, recipient),
    );
    const customReferenceLabel = this.customReferenceLabel() || undefined;
    // The key consists of the source, the recipient and the amount. The reference isn't part of
    // it, so a transfer that differs only in its reference has the same key.
    return {
      actionKey: ['move money out of a bank account', id, recipient, amount],
      // The account that this check returns reaches `send` as `seen`, so the request carries the
      // checked details.
      check: () => this.recipientCheck.ensurePayableAsShown(account, 'own', (current) => this.reselect(current)),
      send: (seen, sendMoneyRequest) =>
        sendMoneyRequest(
          this.wallets.createVirtualAccountRequests({ amount, accountId: id, recipient: seen, customReferenceLabel }),
        ),
      existing: async () => {
        // Goes through all pages, since a matching request needn't be on the first one.
        const requests = await fetchAllRows((page) => this.wallets.getVirtualAccountRequests(id, page));
        // Amounts are compared as numbers, so a text such as '10.00' matches 10. Together with the
        // queued approvals, this finds the transfer whether or not it waits for approval.
        const sent = requests.filter(
          (request) => readAmount(request.amount) === amount && isSameId(request.recipient, recipient),
        );
        return [...(await findQueued()), ...sent];
      },
      sent: { amount, accountId: id, recipient, customReferenceLabel },
      message: ({ clientRequest }) => (clientRequest ? APPROVAL_NOTICE : SUBMITTED),
    };
  }

  private transferToWallet({ id: accountId, currency }: OwnBankAccount, amount: number): MoneyAction<object> {
    // The request names no target wallet, only the currency of the source account, so that account
    // must have a currency.
    const request: FundRequest = {
      currencyId: currency!.id,
      amount,
      otp: null,
      purposeId: null,
      key: null,
      modeOfPayment: 'bank_account',
      accountId,
    };
    // The key has no recipient, as the money stays with the client: source and amount identify the
    // transfer.
    return {
      actionKey: ['move money from a bank account into a wallet', accountId, amount],
      // This action has no `check` step because there is no recipient to verify, so the first
      // argument isn't used.
      send: (_, sendMoneyRequest) => sendMoneyRequest(this.requests.createFundRequest(request)),
      existing: newTransfers(this.requests, { type: 'bank_account_to_wallet', amount }),
      sent: request,
      message: SUBMITTED,
    };
  }

  private trackRequest(action: string): void {
    // Transfers into the client's own wallet don't count as withdrawal requests, so neither clicks
    // nor results are tracked for them here.
    if (!this.transferToSelfWallet()) this.track(GA_CATEGORY.WITHDRAW_REQUEST_FROM_BANK_ACCOUNT, action);
  }

  private track(category: string, action: string): void {
    this.analytics.trackEvent(category, action, GA_LABEL.WITHDRAW_MONEY_SIDE_PANEL);
  }
}
