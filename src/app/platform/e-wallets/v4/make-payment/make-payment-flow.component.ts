/*
 * Takes a payment through four steps, from the amount to the confirmation, and sends it. Wallet,
 * amount, payment type and recipient are signals, from which the obstacle, the amount due, the
 * summary rows and the validity of the code are derived. Where a code is needed, `sendOTP()` has
 * to come before `makePayment()`; the latter gathers the document, recipient and reserved usage
 * before the payment runs. Afterwards the code and the reservation are dropped, whether it
 * succeeded or not.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, effect, inject, linkedSignal, signal, untracked, viewChild } from '@angular/core';
import { Store } from '@ngrx/store';

import { AwaitsApprovalComponent } from '@app/domain/payments/awaits-approval.component';
import { ToLumraCustomerComponent } from '@app/domain/payments/to-lumra-customer.component';
import { PurposeOfPaymentComponent } from '@app/domain/payments/purpose-of-payment.component';
import { currencyOption } from '@app/domain/currencies/currency.option';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import type { BusinessUser, PaymentResponse } from '@app/domain/wallets/wallet.payments';
import { type Wallet, WalletType } from '@app/domain/wallets/wallet';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { OtpModalService } from '@app/core/codes/otp.modal.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletSelectComponent } from '@app/domain/wallets/wallet-select.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { RecipientCheck } from '@app/domain/recipients/recipient.check';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { amountText, moneyText, readAmount, subtract } from '@app/core/format/amount';
import { accountNumberText } from '@app/core/format/bank.text';
import { messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { shortageText, totalDue } from '@app/domain/orders/order.amounts';
import { PLAN_FEE, PricingUtils } from '@app/domain/subscriptions/pricing.utils';
import { availableBalance } from '@app/domain/wallets/available.balance';
import { moneyActions } from '@app/domain/wallets/money.action';
import { companyHasManageTeamAccess } from '@app/core/permissions/client.team.permissions';
import { fetchAllRows } from '@app/core/requests/responses';
import { getUserProfileData } from '@app/core/session/session.selector';
import { selectedCurrencyId } from '@app/domain/wallets/e-wallet.feature';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { defaultOf } from '@app/platform/send-money/choose-amount/wallet.choice';
import { FX_BALANCE_OBSTACLE, recipientOptions } from '@app/platform/send-money/select-recipient/recipient.options';
import { PaymentSender, type WalletPayment } from '@app/platform/send-money/select-recipient/payment.sender';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioArrivalDirective } from '@brio/arrival.directive';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioStepperComponent } from '@brio/stepper.component';
import { ClaimedAccount, ToExternalAccountComponent } from './to-external-account.component';

type PaymentType = 'anotherLumraCustomer' | 'externalRecipient' | 'yourExternalAccount';

/**
 * The order is tied to the numeric checks on `position`: 0 validates the amount, 1 waits for a
 * reservation and 2 requires a purpose. Moving a title means moving its check.
 */
const titles = ['Choose amount', 'Select a recipient', 'Payment Purpose', 'Confirmation'];

/** Pays from a wallet: to another business on the platform, a recipient's bank account or the company's own. */
@Component({
  selector: 'v-make-payment-flow',
  imports: [
    BrioArrivalDirective,
    AwaitsApprovalComponent,
    BrioAmountComponent,
    BrioAmountInputComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
    BrioStepperComponent,
    PurposeOfPaymentComponent,
    ToExternalAccountComponent,
    ToLumraCustomerComponent,
    WalletSelectComponent,
  ],
  templateUrl: './make-payment-flow.component.html',
})
export class MakePaymentFlowComponent {
  private readonly panel = inject(DialogRef);
  private readonly wallets = inject(WalletService);
  private readonly sender = inject(PaymentSender);
  private readonly recipientCheck = inject(RecipientCheck);
  private readonly codes = inject(OtpModalService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly toaster = inject(ToasterService);
  private readonly payment = moneyActions();
  private readonly action = oneAtATime();
  private readonly permissions = inject(AppDataService);
  private readonly user = inject(Store).selectSignal(getUserProfileData);
  private readonly shownCurrency = inject(Store).selectSignal(selectedCurrencyId);
  protected readonly hasManageTeamAccess = inject(Store).selectSignal(companyHasManageTeamAccess);
  /**
   * Reading a required child throws while it isn't rendered, so the template has to keep this one
   * in place when step 2 is left and while a payment is prepared.
   */
  private readonly purpose = viewChild.required(PurposeOfPaymentComponent);
  private readonly externalAccount = viewChild(ToExternalAccountComponent);

  protected readonly busy = this.action.busy;
  protected readonly moneyText = moneyText;
  protected readonly nameOfWallet = nameOfWallet;
  protected readonly decimalsOf = decimalsOf;
  protected readonly position = signal(0);
  /**
   * Ids count from 1, positions from 0. At position 2 the first two steps are completed and the
   * third is active; once there is a success message, all four count as completed.
   */
  protected readonly steps = computed(() =>
    titles.map((title, index) => ({
      id: index + 1,
      title,
      active: index === this.position(),
      completed: index < this.position() || !!this.successMessage(),
    })),
  );

  // Where the money comes from
  protected readonly walletList = signal<Wallet[]>([]);
  /**
   * Tells a failed request from an empty result, since both leave `walletList` empty.
   */
  protected readonly hasSearchFailed = signal(false);
  protected readonly isWalletLoading = signal(false);
  protected readonly sourceWallet = signal<Wallet | null>(null);
  /**
   * The text of the newest request, by which `getWalletList()` recognises outdated answers.
   */
  private latestSearch = '';

  // What is paid, and to whom
  protected readonly amountFrom = signal('');
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly destinations = computed(() => this.currencies().map(currencyOption));
  /**
   * Stays as it is when another wallet is selected, so an explicit choice outlasts the wallet it
   * was made with.
   */
  private readonly selectedCurrency = signal<Currency | undefined>(undefined);
  /** The currency in which the payment arrives: the wallet's own, until another is selected. */
  protected readonly destinationCurrency = computed(() => this.selectedCurrency() ?? this.sourceWallet()?.currency);
  protected readonly paymentType = signal<PaymentType | undefined>(undefined);
  protected readonly recipient = signal<ClaimedAccount | BusinessUser | undefined>(undefined);
  /**
   * Joined into a string such as "1,10,externalRecipient,902" so that it compares by value. When
   * the same recipient is read again as a new object, the string is equal and the code is kept; an
   * array would differ each time and wipe it.
   */
  private readonly confirmedDetails = computed(() =>
    [this.sourceWallet()?.id, this.amountFrom(), this.paymentType(), this.recipient()?.id].join(),
  );
  /** Only valid for the wallet, amount, payment type and recipient that were shown when it was entered. */
  protected readonly otp = linkedSignal({ source: this.confirmedDetails, computation: () => '' });
  /** Empty until the back end has accepted the payment. */
  protected readonly successMessage = signal('');
  protected readonly isAwaitingApproval = signal(false);
  protected readonly isTransfer = computed(() => this.paymentType() === 'anotherLumraCustomer');
  /** Why money can't be sent the selected way. */
  protected readonly obstacle = computed(() => {
    const isFromFxBalance = this.sourceWallet()?.type === WalletType.FX_BALANCE;
    const hasPermission = (names: readonly string[]) => this.permissions.checkIfPermissionExist(names);
    const [account, business] = recipientOptions(false, {
      settings: this.user()?.companySettings,
      isFromFxBalance,
      hasPermission,
    });
    // An empty string means that nothing stands in the way, which is also the answer until a
    // payment type is selected.
    if (!this.paymentType()) return '';
    if (this.isTransfer()) return business.obstacle;
    // An obstacle from the options takes precedence. Failing that, a wallet of type `FX_BALANCE`
    // can't pay an external recipient, whereas "yourExternalAccount" yields an empty string.
    return (
      account.obstacle ?? (isFromFxBalance && this.paymentType() === 'externalRecipient' ? FX_BALANCE_OBSTACLE : '')
    );
  });
  /**
   * The reservation counts only at position 1, where the account component holds back the selected
   * account until its usage is reserved.
   */
  protected readonly isDisabled = computed(
    () =>
      !this.sourceWallet() || !!this.obstacle() || (this.position() === 1 && !!this.externalAccount()?.isReserving()),
  );
  /**
   * Turns true again as soon as the code is emptied, be it by a change of the confirmed details or
   * by a finished payment attempt.
   */
  protected readonly isSendOTP = computed(() => !this.hasManageTeamAccess() && !this.otp());
  /**
   * A `companyName` marks a business on the platform; a recipient without one is a bank account
   * and gets its title from `AccountUtils`.
   */
  protected readonly recipientName = computed(() => {
    const recipient = this.recipient();
    if (!recipient) return undefined;
    return 'companyName' in recipient ? recipient.companyName : AccountUtils.getTitle(recipient);
  });
  /**
   * Empty parts are dropped before joining, so an account without a bank name shows no stray
   * comma.
   */
  protected readonly accountText = computed(() => {
    const { bankName, accountNumber } = (this.recipient() ?? {}) as Partial<ClaimedAccount>;
    return [bankName, accountNumberText(accountNumber)].filter(Boolean).join(', ');
  });
  protected readonly formattedAmount = computed(() =>
    amountText(this.amountFrom(), this.sourceWallet()?.currency.currencyName),
  );

  /** The plan usage reserved for a payment to a bank account. */
  private readonly claim = computed(() => {
    const recipient = this.recipient();
    return recipient && 'claimResponse' in recipient ? recipient.claimResponse : undefined;
  });
  private readonly amountDue = computed(() =>
    totalDue(this.amountFrom(), this.claim()?.overageFee, PricingUtils.isFeeDueNow(this.claim())),
  );
  private readonly balance = availableBalance(this.sourceWallet);
  protected readonly rows = computed(() => {
    // The fee is whatever is due beyond the amount itself. With 100 entered and 102.50 due, the
    // rows show a fee of 2.50 and a total of 102.50; with 100 due, both rows are left out.
    const [fee, code] = [subtract(this.amountDue(), this.amountFrom()), this.sourceWallet()?.currency.currencyName];
    return [
      ['Their account', this.accountText()],
      ['Arrives in', this.isTransfer() ? '' : this.destinationCurrency()?.currencyName],
      ...(fee > 0
        ? [
            [PLAN_FEE, amountText(fee, code)],
            ['Total', amountText(this.amountDue(), code)],
          ]
        : []),
    ];
  });

  constructor() {
    void this.wallets.getCurrencies();
    // Narrows the store value to its id, so that a new object with the same id doesn't load the
    // wallets again.
    const currencyId = computed(() => this.shownCurrency().currencyId);
    effect(() => {
      currencyId();
      // `getWalletList()` reads `shownCurrency` before its first await. Untracked, that read
      // doesn't become a dependency of the effect, which would undo the narrowing to the id. The
      // first run of the effect loads the initial list.
      untracked(() => void this.getWalletList());
    });
  }

  /** A search covers all currencies. Without one, the wallets in the currency on show are offered. */
  protected async getWalletList(searchQuery = ''): Promise<void> {
    this.latestSearch = searchQuery;
    this.isWalletLoading.set(true);
    const query = {
      listAll: false,
      searchQuery,
      walletAccountMode: 'ALL',
      currencyId: searchQuery ? '' : (this.shownCurrency().currencyId ?? ''),
      includeBalances: true,
    };
    // A failure becomes undefined rather than an empty list, so that the lines below can tell the
    // two apart.
    const wallets = await fetchAllRows((page) => this.wallets.getAllWallets({ ...page, ...query })).catch(
      () => undefined,
    );
    // Drops an answer that a newer search has overtaken. If "a" is answered after "ab" was typed,
    // "a" differs from `latestSearch` and changes nothing, and the loading state is left to the
    // newer request.
    if (searchQuery !== this.latestSearch) return;
    this.isWalletLoading.set(false);
    this.hasSearchFailed.set(!wallets);
    this.walletList.set(wallets ?? []);
    // A default is chosen only from the unsearched list and only while no wallet is set, so
    // neither typing a search nor a reload replaces the user's choice.
    if (!this.sourceWallet() && !searchQuery) this.sourceWallet.set(defaultOf(this.walletList()) ?? null);
  }

  /** Changing the payment type or currency clears the recipient. */
  protected selectPaymentType(type: PaymentType): void {
    this.paymentType.set(type);
    this.recipient.set(undefined);
  }

  protected selectWallet(wallet: Wallet): void {
    // Has to run before the new wallet is set, as it compares with the previous one. Going from
    // one GBP wallet to another keeps the recipient; going to a USD wallet clears it.
    if (wallet.currencyId !== this.sourceWallet()?.currencyId) this.recipient.set(undefined);
    this.sourceWallet.set(wallet);
  }

  protected onCurrencyChange(id: number): void {
    this.recipient.set(undefined);
    // An id that isn't in the store gives undefined, and the payment then arrives in the wallet's
    // own currency again.
    this.selectedCurrency.set(this.currencies().find((currency) => currency.id === id));
  }

  /** Moves to the next step, unless the amount is invalid or the purpose is missing. */
  protected changeStepper(): void {
    // No notice is needed here, because `isAmountValid()` shows its own.
    if (this.position() === 0 && !this.isAmountValid()) return;
    if (this.position() === 2 && !this.purpose().paymentPurpose())
      return this.toaster.warning('Please select a purpose of payment');
    // The upper bound isn't checked here, so callers must not go beyond position 3.
    this.position.update((position) => position + 1);
  }

  protected goBack(): void {
    // Likewise, callers must not go back from position 0.
    this.position.update((position) => position - 1);
  }

  protected sendOTP(): void {
    // Compares the balance with the amount due as well as the amount, so a shortage is reported
    // before a code is requested.
    const shortage = shortageText(this.balance(), this.amountFrom(), this.amountDue());
    if (shortage) return this.toaster.warning(shortage);
    const [btnLabel, authorises] = ['Verify code', `pay ${this.formattedAmount()} to ${this.recipientName()}`];
    // The callback only stores the code. Paying remains a separate step through `makePayment()`.
    this.codes.openOtpModal({ btnLabel, authorises, callbackFn: (code) => this.verifyOTP(code) });
  }

  protected async makePayment(): Promise<void> {
    // The success message bars a second payment after an accepted one. The amount is checked again
    // because this may run long after the first step.
    if (!this.successMessage() && this.isAmountValid()) await this.action.run(() => this.pay());
  }

  private async pay(): Promise<void> {
    try {
      // Arguments are evaluated from left to right, so the code is read after the preparation. If
      // the confirmed details changed meanwhile, the code is already empty and isn't passed on for
      // details it wasn't entered for.
      const payment = this.sender.walletPayment(await this.preparePayment(), this.otp());
      const response = await this.payment.run({ ...payment, message: successMessageOf });
      this.successMessage.set(successMessageOf(response));
      this.isAwaitingApproval.set(!!response.clientRequest);
    } catch (failure) {
      // Outside transfers, status 418 marks a failure that the user has already been shown, such
      // as a failed reservation, so no second notice appears.
      const isReported = !this.isTransfer() && (failure as { status?: number }).status === 418;
      if (!isReported) this.toaster.warning(messageOf(failure, this.isTransfer() ? 'Some error occurred' : undefined));
    } finally {
      // A code and reserved usage are valid for one payment only.
      this.otp.set('');
      // The recipient stays selected with the same id and loses only the reservation, so another
      // attempt has to obtain a new one.
      this.recipient.update((recipient) => recipient && { ...recipient, claimResponse: undefined });
    }
  }

  protected closeModal(): void {
    this.analytics.trackEvent(
      GA_CATEGORY.TRANSFER_MONEY,
      GA_EVENTS.CLOSE,
      GA_LABEL.WALLET_TO_WALLET_TRANSFER_SIDE_PANEL,
    );
    this.panel.close();
  }

  private verifyOTP(code: string): void {
    // Returns before the dialog is closed, so the user can still enter the code there.
    if (!code) return this.toaster.warning('Please enter OTP');
    this.codes.otpModalRef?.close();
    this.otp.set(code);
  }

  private isAmountValid(): boolean {
    const amount = readAmount(this.amountFrom());
    // Only transfers are held against the balance here; for these, an amount equal to the balance
    // passes. For bank accounts, `sendOTP()` looks at the amount due, which may include a fee.
    const isBalanceTooLow = this.isTransfer() && amount > readAmount(this.sourceWallet()?.balance);
    // Written as a negation so that NaN is refused too: `amount <= 0` would be false for NaN and
    // let it through.
    if (!(amount > 0)) this.toaster.warning('Please enter valid amount');
    else if (isBalanceTooLow) this.toaster.warning('Wallet has insufficient balance');
    return amount > 0 && !isBalanceTooLow;
  }

  /** Uploads the document, reads the recipient again and reserves the usage, so that only the payment itself is left. */
  private async preparePayment(): Promise<WalletPayment> {
    // Wallet, amount and purpose are read before the document key is awaited, so later changes to
    // those signals don't alter this payment.
    const shared = {
      source: this.sourceWallet()!,
      amount: readAmount(this.amountFrom()),
      purposeId: Number(this.purpose().paymentPurpose()),
      reference: '',
      key: await this.purpose().documentKey(),
    };
    // A transfer ends here: it needs neither the account check nor reserved usage.
    if (this.isTransfer()) return { ...shared, user: this.recipient() as BusinessUser };
    const shown = this.recipient() as ClaimedAccount;
    // The callback puts the currently stored details into the selection, or clears it if the
    // account is no longer approved. What follows uses the account returned here, not the one
    // shown.
    const account = await this.recipientCheck.ensurePayableAsShown(shown, 'own', (current) =>
      this.externalAccount()!.reselect(current),
    );
    // Payments that colleagues approve go without a usage token.
    if (this.hasManageTeamAccess()) return { ...shared, account };
    // A reservation made when the account was selected is used first. A new one is requested only
    // if there is none, for instance after an earlier attempt cleared it.
    const claim =
      account.claimResponse ?? (await this.externalAccount()!.reserveClaimForWalletOut(account))?.claimResponse;
    // The reservation has already shown its error; status 418 marks it as reported.
    if (!claim?.lfx_token) throw Object.assign(new Error('No plan usage was reserved.'), { status: 418 });
    return { ...shared, account, usageToken: claim.lfx_token };
  }
}

/**
 * A pending request takes precedence, and its message leaves out any reference. Otherwise a
 * reference of "P-17" adds the sentence "Its reference is P-17.", and a missing one adds nothing.
 */
function successMessageOf({ reference, clientRequest }: PaymentResponse): string {
  if (clientRequest) return 'Your payment goes out once your colleagues approve it.';
  return `Your payment is on its way.${reference ? ` Its reference is ${reference}.` : ''}`;
}
