/*
 * Takes a payout from the choice of account to its result, and reserves plan usage on the way if
 * the company has no team access. Choosing an account sets `recipient` and reserves usage, whose
 * fee enters the total. `sendOTP` checks the form, makes up for a missing reservation and asks for
 * a code. `withdraw` then checks the account again, pays within `claims.spend` and hands the
 * response to `report`. The recipient and its claim must change together, so selections go through
 * `onAccountSelectedCallback` and `clearRecipient`.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  Component,
  OnInit,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { accountNumberText } from '@app/core/format/bank.text';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { amountText, moneyText, readTypedAmount, readAmount } from '@app/core/format/amount';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { companyHasManageTeamAccess } from '@app/core/permissions/client.team.permissions';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { shortageText, totalDue } from '@app/domain/orders/order.amounts';
import { AwaitsApprovalComponent, APPROVAL_NOTICE } from '@app/domain/payments/awaits-approval.component';
import { lastReference, withReference } from '@app/domain/payments/last.reference';
import { moneyActions } from '@app/domain/wallets/money.action';
import { PurposeOfPaymentComponent } from '@app/domain/payments/purpose-of-payment.component';
import { IDLE_NOTICE, usageClaims } from '@app/domain/payments/usage.claims';
import { SetWallets, UpdateWallet } from '@app/domain/people/admin.action';
import { RegistrationService } from '@app/domain/people/registration.service';
import { AccountRowComponent } from '@app/domain/recipients/account-row.component';
import { RecipientCheck } from '@app/domain/recipients/recipient.check';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { Recipient } from '@app/domain/wallets/recipient';
import { RecipientsComponent } from '@app/domain/recipients/recipients.component';
import { PricingUtils } from '@app/domain/subscriptions/pricing.utils';
import { LumraSubscriptionsService } from '@app/domain/subscriptions/subscriptions.service';
import { availableBalance } from '@app/domain/wallets/available.balance';
import { updateEWallet } from '@app/domain/wallets/e-wallet.actions';
import { type Wallet, WalletType } from '@app/domain/wallets/wallet';
import type { PaymentResponse } from '@app/domain/wallets/wallet.payments';
import { WalletSelectComponent } from '@app/domain/wallets/wallet-select.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { PaymentSender } from '@app/platform/send-money/select-recipient/payment.sender';
import { PaymentSummaryComponent } from '@app/domain/order-steps/payment-summary.component';
import { referenceProblem } from '@app/domain/order-steps/recipient.rules';
import { decimalsOf } from '@app/domain/currencies/currency';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { OneCurrencyComponent } from './one-currency.component';
import { recipientObstacle } from './recipient.obstacle';
import { withdrawalProblem } from './withdrawal.rules';

/** Pays out from a wallet to a bank account: the client's own or a recipient's. */
@Component({
  selector: 'app-withdraw-from-wallet',
  imports: [
    AccountRowComponent,
    AwaitsApprovalComponent,
    BrioAmountInputComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioPillsComponent,
    OneCurrencyComponent,
    PaymentSummaryComponent,
    PurposeOfPaymentComponent,
    RecipientsComponent,
    WalletSelectComponent,
  ],
  templateUrl: './withdraw-from-wallet.component.html',
})
export class WithdrawFromWalletComponent implements OnInit {
  readonly activeWallet = input.required<Wallet>();
  /** Whether the panel starts with the client's own accounts instead of recipients. */
  readonly isSelfAccount = input(true);
  /** The account to pay, if the panel was opened from it. */
  readonly account = input<Recipient>();
  protected readonly decimalsOf = decimalsOf;

  private readonly hasLeftPage = watchPageLeave();
  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly wallets = inject(WalletService);
  private readonly sender = inject(PaymentSender);
  private readonly recipientCheck = inject(RecipientCheck);
  private readonly codes = inject(OtpV2ModalService);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly permissions = inject(AppDataService);
  private readonly subscriptions = inject(LumraSubscriptionsService);
  private readonly registration = inject(RegistrationService);
  /**
   * May be absent, in which case `problem` passes on `undefined` as the purpose. The `!` in
   * `withdraw` relies on `problem` having been called first.
   */
  private readonly purpose = viewChild(PurposeOfPaymentComponent);

  /** Whether the company approves its payments, in which case plan usage is reserved on approval. */
  private readonly hasManageTeamAccess = this.store.selectSignal(companyHasManageTeamAccess);
  private readonly payment = moneyActions();
  private readonly submission = oneAtATime();
  /**
   * The code step and the payment have separate busy states, and either one makes the panel busy.
   */
  protected readonly busy = computed(() => this.submission.busy() || this.payment.busy());
  /**
   * The callback gives a reservation back, identified by its subscription and its inserted usage.
   * It expects a claim that has both ids.
   */
  private readonly claims = usageClaims(({ activeSubscription, usage }) =>
    this.subscriptions.reverseUsageAsync(activeSubscription!.id, usage!.insertedUsage!.id),
  );
  /**
   * The response to the current reservation. `totalAmount` takes the fee from it, `sendOTP` uses
   * it to see whether a claim is missing, and `withdraw` takes the usage token from it.
   */
  protected readonly claimResponse = this.claims.reserved;

  // Who receives the money
  protected readonly obstacle = recipientObstacle('account', this.activeWallet);
  /** FX balances can only be paid to the client's own accounts. */
  private readonly canPayOthers = computed(
    () =>
      this.activeWallet().type !== WalletType.FX_BALANCE &&
      this.permissions.checkIfPermissionExist(CorePermission.showBeneficiaryMenu),
  );
  /**
   * Starts again from the inputs when they or `canPayOthers` change, so a kind that is no longer
   * allowed can't stay selected. For an FX balance it's 'account' even if `isSelfAccount` is
   * false.
   */
  protected readonly kind = linkedSignal<'account' | 'recipient'>(() =>
    this.isSelfAccount() || !this.canPayOthers() ? 'account' : 'recipient',
  );
  /**
   * The second choice appears under the same condition that lets `kind` start as 'recipient'.
   */
  protected readonly kinds = computed(() => [
    { name: 'My accounts', value: 'account' as const },
    ...(this.canPayOthers() ? [{ name: 'My recipients', value: 'recipient' as const }] : []),
  ]);
  /**
   * Change it only through `onAccountSelectedCallback` or `clearRecipient`, which keep the usage
   * claim in step with it.
   */
  protected readonly recipient = signal<Recipient | undefined>(undefined);
  /**
   * A writable copy of the input, so that `reselect` can replace the account with its current
   * details or clear it.
   */
  protected readonly presetAccount = linkedSignal(() => this.account());
  /**
   * Joins the title and the account number with a comma and leaves out whichever is empty. The
   * code dialog uses the same text to name the payee.
   */
  protected readonly recipientText = computed(() => {
    const account = this.recipient();
    return account
      ? [AccountUtils.getTitle(account), accountNumberText(account.accountNumber)].filter(Boolean).join(', ')
      : '';
  });

  // What is paid
  protected readonly approvalNotice = APPROVAL_NOTICE;
  protected readonly isAwaitingApproval = signal(false);
  protected readonly amount = signal('');
  protected readonly customReferenceLabel = lastReference(this.recipient, referenceProblem);
  protected readonly customReferenceLabelError = computed(() => referenceProblem(this.customReferenceLabel()));
  private readonly balance = availableBalance(this.activeWallet);
  /**
   * A wallet balance that can't be read as an amount gives an empty text instead of a misleading
   * figure. `shortage` then stays empty too, as there is nothing to compare with.
   */
  protected readonly availableBalance = computed(() => {
    const { balance, currency } = this.activeWallet();
    return readTypedAmount(balance ?? '') === undefined ? '' : moneyText(currency.currencySymbol, this.balance());
  });
  protected readonly isReserving = this.claims.busy;
  /**
   * Depends on the claim as well as the amount, so the total changes when a reservation arrives or
   * is dropped, even if the client types nothing.
   */
  protected readonly totalAmount = computed(() => {
    const claim = this.claimResponse();
    return totalDue(readTypedAmount(this.amount()), claim?.overageFee, PricingUtils.isFeeDueNow(claim));
  });
  protected readonly shortage = computed(() =>
    this.availableBalance() ? shortageText(this.balance(), readTypedAmount(this.amount()), this.totalAmount()) : '',
  );
  protected readonly sendLabel = computed(() =>
    this.amount() ? `Send ${amountText(this.amount(), this.activeWallet().currency.currencyName)}` : 'Send money',
  );

  constructor() {
    // Not awaited, as the panel can work with the wallet it was given. `refresh` handles its own
    // failures.
    void this.refresh();
    effect(() => {
      const needsClaim = !this.hasManageTeamAccess();
      // Only a change of team access may run this effect. If `recipient` were tracked, each
      // selection would reserve usage here and a second time in `onAccountSelectedCallback`.
      untracked(() => {
        // With team access the panel needs no reservation of its own, so one made earlier is
        // released.
        if (!needsClaim) return void this.claims.release();
        this.claims.limit(() => this.closeWhenIdle());
        // An account that was chosen while the company had team access has no claim yet.
        if (this.recipient()) void this.reserveClaimForWalletOut(this.recipient()!);
      });
    });
  }

  ngOnInit(): void {
    // The inputs have no values in the constructor yet, so the given account is selected here.
    const account = this.account();
    if (account) this.onAccountSelectedCallback(account);
  }

  /** Switching between own accounts and recipients clears the selection. */
  protected setWalletAction(kind: 'account' | 'recipient'): void {
    this.kind.set(kind);
    this.clearRecipient();
  }

  /**
   * `reselect` calls this too, so an account with changed details gets a new reservation. That
   * matters because the request depends on the account's country and currency.
   */
  protected onAccountSelectedCallback(account: Recipient): void {
    this.recipient.set(account);
    if (!this.hasManageTeamAccess()) void this.reserveClaimForWalletOut(account);
  }

  protected async sendOTP(): Promise<void> {
    // Checked before a code is requested and again in `withdraw`, since the form can change while
    // the code dialog is open.
    const problem = this.problem();
    if (problem) return this.toaster.warning(problem);
    // Read once, so the reference that the client authorises is the one that `withdraw` sends. An
    // empty one becomes `undefined`.
    const reference = this.customReferenceLabel() || undefined;
    await this.submission.run(async () => {
      // The claim can be missing if an earlier reservation failed. If there is one already, no
      // second request is made.
      const needsClaim = !this.hasManageTeamAccess() && !this.claimResponse();
      // `reserveClaimForWalletOut` has already shown why it failed.
      if (needsClaim && !(await this.reserveClaimForWalletOut(this.recipient()!))) return;
      const amount = amountText(this.amount(), this.activeWallet().currency.currencyName);
      // A rejection of the code dialog is absorbed, so the submission ends and the client can try
      // again.
      await this.codes
        .open({
          authorises: `send ${amount} to ${this.recipientText()}${withReference(reference)}`,
          callbackFn: (code) => this.withdraw(reference, code),
        })
        .catch(() => undefined);
    });
  }

  protected updatePlan(): void {
    void this.router.navigateByUrl('/platform/subscriptions');
    this.cancel();
  }

  protected cancel(): void {
    this.panel.close();
  }

  private async withdraw(reference: string | undefined, otp: string): Promise<void> {
    this.track('TRANSFER_MONEY', GA_EVENTS.CLICK);
    const problem = this.problem();
    if (problem) return this.toaster.warning(problem);
    // While the payment runs, the reserved usage is kept even if the user leaves the page.
    const response = await this.claims.spend(async () => {
      // The payment uses the account that this check returns, not the `recipient` signal. The
      // callback can change the selection and its claim, so the payment is put together only
      // afterwards.
      const account = await this.recipientCheck.ensurePayableAsShown(this.recipient()!, 'own', (current) =>
        this.reselect(current),
      );
      // With team access no usage token is sent. Otherwise the token of the current claim goes
      // along with the payment.
      const payment = {
        source: this.activeWallet(),
        amount: readAmount(this.amount()),
        account,
        purposeId: this.purpose()!.paymentPurpose()!,
        reference,
        usageToken: this.hasManageTeamAccess() ? undefined : this.claimResponse()?.lfx_token,
        isClassic: true,
      };
      // If the document key can't be obtained, `payment.run` isn't reached and nothing is sent.
      const key = await this.purpose()!.documentKey();
      return this.payment.run(this.sender.walletPayment({ ...payment, key }, otp));
    });
    // Must come before the next line, because it sets `isAwaitingApproval`. If that is set, the
    // panel stays open to show the notice.
    this.report(response);
    if (!this.isAwaitingApproval()) this.cancel();
  }

  /**
   * The two checks are independent, so a response with both a wallet and a client request is
   * handled in full.
   */
  private report({ wallet, clientRequest }: PaymentResponse): void {
    if (wallet) {
      // Fields that the response leaves out keep their values, so both actions below get a
      // complete wallet.
      const changedWallet = { ...this.activeWallet(), ...wallet };
      if (!this.hasLeftPage()) this.toaster.success('Fund withdraw request raised successfully');
      this.store.dispatch(UpdateWallet(changedWallet));
      this.store.dispatch(updateEWallet({ ewallet: changedWallet }));
      this.track('TRANSFER_MONEY', GA_EVENTS.SUCCESS);
    }
    // The panel can't show the notice once the client has left the page, so a toast takes its
    // place. `isAwaitingApproval` then stays false and `withdraw` closes the panel.
    if (clientRequest) {
      if (this.hasLeftPage()) this.toaster.success(APPROVAL_NOTICE);
      else this.isAwaitingApproval.set(true);
      this.track('TRANSFER_MONEY_REQUEST', GA_EVENTS.SUCCESS);
    }
  }

  private problem(): string | undefined {
    return withdrawalProblem(this.purpose()?.paymentPurpose(), this.amount());
  }

  /** Shows the chosen account's current details, or lets the client choose another if it can't be paid any more. */
  private reselect(current: Recipient | undefined): void {
    // A missing account fails this test as well, so it's treated like one that isn't approved.
    const isPayable = current?.adminVerified === 'approved';
    // A preset is renewed only if there was one. An account picked from the list doesn't become a
    // preset.
    this.presetAccount.set(isPayable && this.presetAccount() ? current : undefined);
    if (isPayable) this.onAccountSelectedCallback(current);
    else this.clearRecipient();
  }

  protected clearRecipient(): void {
    this.recipient.set(undefined);
    // The claim was made for the account that is being removed. If it stayed, the total could
    // still contain that account's fee.
    this.claims.clear();
  }

  private reserveClaimForWalletOut({ companyId, bankCountryCode, currency }: Recipient) {
    return this.claims.reserve(async (existingUsage) => {
      // The request needs the country's name, while the account has only its code, so the list
      // must be loaded first: 'GB' becomes 'United Kingdom'. A code that isn't in the list gives
      // an empty name.
      const countries = await this.registration.loadCountries();
      return this.wallets.reserveClaimForWalletOut({
        companyId: companyId!,
        destinationCountry: countries.find(([, code]) => code === bankCountryCode)?.[0] ?? '',
        existingUsage,
        currency: currency!.currencyName!,
      });
    });
  }

  /**
   * The callback for `claims.limit`. It closes the code dialog first, so that no code can be
   * entered for a panel that is gone.
   */
  private closeWhenIdle(): void {
    this.codes.close();
    this.toaster.warning(IDLE_NOTICE);
    this.cancel();
  }

  private async refresh(): Promise<void> {
    try {
      // This updates the wallets in the store. The panel itself goes on with the `activeWallet`
      // that its opener passes in.
      this.store.dispatch(SetWallets((await firstValueFrom(this.wallets.getWallets())).items));
    } catch (failure) {
      // A failure with status 418 stays silent here. Others show their own message or the general
      // one.
      if ((failure as { status?: number }).status !== 418)
        this.toaster.error(messageOf(failure, 'Something went wrong. Please try again.'));
    }
  }

  private track(category: 'TRANSFER_MONEY' | 'TRANSFER_MONEY_REQUEST', action: string): void {
    this.analytics.trackEvent(GA_CATEGORY[category], action, GA_LABEL.WITHDRAW_FROM_WALLET_SIDE_PANEL);
  }
}
