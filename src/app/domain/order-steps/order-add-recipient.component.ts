/*
 * Lets the user pick where the bought money of an order goes, reserves plan usage for that
 * payment, and sends the choice to the server. The signals form one chain: the order and inputs
 * give a starting recipient and delivery, the user's choices override them, and fee, name,
 * reference and obstacles are derived from the result. Choosing a recipient reserves usage through
 * `claims`; choosing the wallet, deselecting or leaving by a button releases it. Submitting runs
 * onSubmit(), submit() and addRecipient() in that order, with a confirmation code in between
 * unless the money goes to the wallet. Parents learn the outcome through `onProceedCallback` and
 * `changed`.
 */
import { Location } from '@angular/common';
import {
  Component,
  DestroyRef,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { IntercomAnalytics } from '@app/core/analytics/intercom.analytics';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { amountText } from '@app/core/format/amount';
import { withFullStop } from '@app/core/format/with.full.stop';
import { isSameId } from '@app/core/lists/by.id';
import { isAlike } from '@app/core/forms/auto.fill';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { HandOver } from '@app/core/pages/hand.over';
import { pageLeaveGuard } from '@app/core/pages/watch.page.leave';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { fetchAllRows } from '@app/core/requests/responses';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { messageOf } from '@app/core/requests/failure';
import { lazy } from '@brio/lazy';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import { SetAdditionalHelpContent, ToggleAdditionalHelpNav } from '@app/core/state/config.action';
import type { AdditionalHelp } from '@app/core/state/config.state';
import { rateFigure } from '@app/domain/currencies/rate.text';
import type { LiveQuote } from '@app/domain/orders/conversion.utils';
import { FixerService } from '@app/domain/orders/fixer.service';
import type { OrderWithApproval } from '@app/domain/orders/approval.lookup';
import { type Order, goesTo } from '@app/domain/orders/order';
import { fxAmount, totalDue } from '@app/domain/orders/order.amounts';
import { orderObstacle } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { paymentObstacle } from '@app/domain/payments/payment.stops';
import { lastReference, withReference } from '@app/domain/payments/last.reference';
import { PurposeOfPaymentComponent } from '@app/domain/payments/purpose-of-payment.component';
import { usageClaims } from '@app/domain/payments/usage.claims';
import { RegistrationService } from '@app/domain/people/registration.service';
import { RecipientCheck } from '@app/domain/recipients/recipient.check';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { RecipientModalService } from '@app/domain/recipients/recipient.modal.service';
import { RecipientsComponent } from '@app/domain/recipients/recipients.component';
import { LumraSubscriptionsService } from '@app/domain/subscriptions/subscriptions.service';
import { type AccountOwner, type Recipient, clientIdOf, ofClient } from '@app/domain/wallets/recipient';
import { type BankAccount, type UsageClaim, type Wallet, WalletType } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';
import { PanelService } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import type { MissingEmailComponent } from './missing-email.component';
import { orderPermissionCheck } from './order.permission.check';
import { PaymentSummaryComponent } from './payment-summary.component';
import { hasRateMoved, referenceProblem } from './recipient.rules';

/**
 * Both 'bank' and 'virtual_account' need a selected recipient and a usage reservation; 'wallet'
 * needs neither.
 */
export type Delivery = 'bank' | 'virtual_account' | 'wallet';

/** An order after one of its steps, with the plan usage that's reserved for it. */
export type ProceededOrder = OrderWithApproval & { claimResponse?: UsageClaim };

/** What was entered for an order, which an order that replaces it starts with. */
export interface EnteredRecipient {
  isToWallet: boolean;
  /**
   * Undefined while nobody is selected, which is possible even with `isToWallet` false.
   */
  account?: Recipient;
  reference: string;
  purpose: number | null;
  document?: File;
}

/** Operators are shown whose wallets and accounts these are. */
const wording = {
  own: {
    toAccount: 'To my virtual account',
    toWallet: 'Into my wallet',
    recipients: 'My recipients',
    accounts: 'My accounts',
    whose: 'Your',
  },
  client: {
    toAccount: 'To the client’s virtual account',
    toWallet: 'Into the client’s wallet',
    recipients: 'The client’s recipients',
    accounts: 'The client’s accounts',
    whose: 'The client’s',
  },
};

/** Chooses who receives the money of an order, and what the payment is for. */
@Component({
  selector: 'app-order-add-recipient',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    MissingWalletComponent,
    PaymentSummaryComponent,
    PurposeOfPaymentComponent,
    RecipientsComponent,
  ],
  host: { class: 'flex flex-col gap-5' },
  templateUrl: './order-add-recipient.component.html',
})
export class OrderAddRecipientComponent {
  readonly order = input.required<Order>();
  /** The recipient that's selected at first. */
  readonly account = input<Recipient>();
  /** "wallet" preselects the wallet. */
  readonly sendTo = input<string>();
  readonly sendToMyAccount = input(true);
  readonly sendToBeneficiaryAccount = input(true);
  /** Whether the order was booked earlier, so that its rate may have changed. */
  readonly fromTransactionHistory = input(false);
  readonly deliveryModeHide = input(false);
  /** Whether an operator is acting for the order's owner. */
  readonly isAdminTryingToAddUserAccount = input(false);
  /**
   * In a side panel, cancelling leaves the browser history alone; elsewhere it goes back one page.
   */
  readonly isSidePanel = input(false);
  /** Whether this is in the send panel of the new interface, which has its own way back. */
  readonly inSendPanel = input(false, { transform: booleanAttribute });
  /**
   * An empty list removes the virtual account from the delivery options.
   */
  readonly virtualAccounts = input<readonly BankAccount[]>([]);
  /**
   * Emits after the recipient was added, together with the claim that was used, and also after a
   * cancellation, with `isCancelled` set to true. Listeners have to tell the two apart.
   */
  readonly onProceedCallback = output<ProceededOrder>();
  /** Emits the current order after a change of rate, or if someone else was quicker. */
  readonly changed = output<Order | undefined>();
  readonly emitHideSidePanelEvent = output<boolean>();

  private readonly orders = inject(OrderService);
  private readonly recipientCheck = inject(RecipientCheck);
  private readonly registration = inject(RegistrationService);
  private readonly wallets = inject(WalletService);
  private readonly fixer = inject(FixerService);
  private readonly subscriptions = inject(LumraSubscriptionsService);
  private readonly codes = inject(OtpV2ModalService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly recipientPanels = inject(RecipientModalService);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly messenger = inject(IntercomAnalytics);
  private readonly session = inject(AuthenticatorService);
  private readonly router = inject(Router);
  private readonly handOver = inject(HandOver);
  private readonly location = inject(Location);
  private readonly store = inject(Store);
  private readonly user = this.store.selectSignal(getUserProfileData);
  private readonly purpose = viewChild.required(PurposeOfPaymentComponent);
  private readonly missingWallet = viewChild(MissingWalletComponent);
  /**
   * Gives a reason when the user may not continue, which `obstacle` passes on and `isReadOnly`
   * turns into a boolean.
   */
  private readonly permissionProblem = orderPermissionCheck();
  private readonly destroyRef = inject(DestroyRef);
  private readonly checkPage = pageLeaveGuard();
  /** "Continue" and a change of rate wait for each other, as the question for the code names the amount. */
  private readonly submission = oneAtATime();
  private readonly adding = onceOnly();
  /**
   * The callback gives reserved usage back. A claim without an active subscription or without an
   * inserted usage has nothing to reverse, so no request is made for it.
   */
  private readonly claims = usageClaims(async ({ activeSubscription, usage }) => {
    if (activeSubscription && usage?.insertedUsage)
      await this.subscriptions.reverseUsageAsync(activeSubscription.id, usage.insertedUsage.id);
  });

  /**
   * Covers changes of rate and submissions through `submission`, and the request that adds the
   * recipient through `adding`.
   */
  readonly busy = computed(() => this.submission.busy() || this.adding.busy());
  protected readonly canCancel = computed(() => !orderObstacle(this.order(), 'cancel'));

  /**
   * Decides whose recipients and wallets are read, edited and rechecked: those of the order's
   * client for an operator, otherwise the user's own.
   */
  private readonly owner = computed((): AccountOwner =>
    this.isAdminTryingToAddUserAccount() ? ofClient(this.order()) : 'own',
  );

  private readonly labels = computed(() => wording[this.isAdminTryingToAddUserAccount() ? 'client' : 'own']);

  // Where the money goes
  private readonly settings = computed(
    () => (this.isAdminTryingToAddUserAccount() ? this.order().userRecord : this.user())?.companySettings,
  );
  /**
   * The order of the options matters, because deliveryOption() falls back to the first one without
   * an obstacle. Just the bank option can carry an obstacle here.
   */
  protected readonly deliveryOptions = computed(() => {
    const obstacle = paymentObstacle('toAccount', {
      settings: this.settings(),
      isForOperator: this.isAdminTryingToAddUserAccount(),
    });
    const options: { kind: Delivery; label: string; obstacle: string }[] = [
      { kind: 'bank', label: 'To a bank account', obstacle: obstacle ?? '' },
      { kind: 'virtual_account', label: this.labels().toAccount, obstacle: '' },
      { kind: 'wallet', label: this.labels().toWallet, obstacle: '' },
    ];
    return options.filter(({ kind }) => kind !== 'virtual_account' || this.virtualAccounts().length);
  });
  /** The user's choice, which is reset for another order. */
  private readonly selectedDelivery = linkedSignal<Order['id'], Delivery | undefined>({
    source: computed(() => this.order().id),
    // Resetting to undefined, rather than to a kind, lets deliveryOption() work out the default
    // again from the new order.
    computation: () => undefined,
  });
  /**
   * The user's choice comes first, then the wallet if the order or `sendTo` asks for it, then the
   * first option without an obstacle. For example, with no choice, a blocked bank option and no
   * virtual accounts, the result is the wallet. A preferred option is kept even if it has an
   * obstacle, so that the obstacle can be shown.
   */
  protected readonly deliveryOption = computed(() => {
    const preferred =
      this.selectedDelivery() ?? (this.order().deliverToWallet || this.sendTo() === 'wallet' ? 'wallet' : undefined);
    const options = this.deliveryOptions();
    return options.find(({ kind }) => kind === preferred) ?? options.find(({ obstacle }) => !obstacle) ?? options[0];
  });
  /**
   * Holds the kind of delivery and not a boolean, so compare it with 'wallet': 'bank' is truthy
   * too.
   */
  protected readonly deliverToWallet = computed(() => this.deliveryOption().kind);
  protected readonly lists = computed(() => [
    ...(this.sendToBeneficiaryAccount() ? [{ name: this.labels().recipients, value: 'recipient' }] : []),
    ...(this.sendToMyAccount() ? [{ name: this.labels().accounts, value: 'account' }] : []),
  ]);
  private readonly selectedList = signal('');
  /**
   * A selected list that is no longer offered gives way to the first one that is, so
   * `selectedList` needs no reset when the inputs change.
   */
  protected readonly list = computed(
    () =>
      (this.lists().find(({ value }) => value === this.selectedList()) ?? this.lists()[0])?.value as
        'account' | 'recipient',
  );
  /** The recipient each order starts with. Compared by value, so that a list loading late doesn't undo the user's choice. */
  private readonly initialSelection = computed(
    () => {
      const [{ id, currencyTo }, account] = [this.order(), this.isReadOnly() ? undefined : this.account()];
      // A colleague may change the currency of the order, which the account doesn't take then.
      const isInCurrency = !account?.currency || isSameId(account.currency.id, currencyTo.id);
      // Order and currency are part of the value so that a change of either resets the user's
      // choice, even when the starting account is undefined before and after.
      return { order: id, currency: currencyTo.id, account: isInCurrency ? account : undefined };
    },
    { equal: isAlike },
  );
  /**
   * Starts from `initialSelection` and is overwritten by the user's choice until that starting
   * value changes.
   */
  protected readonly recipientFullAccount = linkedSignal<Recipient | undefined>(() => this.initialSelection().account);
  /**
   * Undefined while the wallets load and when none fits; recipientName() then uses a general name.
   */
  protected readonly destinationWallet = signal<Wallet | undefined>(undefined);
  /**
   * Names the receiver in the text the user confirms with a code and in the message after adding.
   * A wallet without a label of its own is called, for example, "Your EUR wallet" if the
   * currency's name is EUR.
   */
  protected readonly recipientName = computed(() => {
    if (this.deliverToWallet() !== 'wallet') return AccountUtils.getTitle(this.recipientFullAccount());
    const { currencyName } = this.order().currencyTo;
    return this.destinationWallet()?.customReferenceLabel ?? `${this.labels().whose} ${currencyName} wallet`;
  });

  // Reference and email
  protected readonly customReferenceLabel = lastReference(
    () => (this.deliverToWallet() === 'wallet' ? undefined : this.recipientFullAccount()),
    referenceProblem,
  );
  /**
   * Any problem with the reference disables "Continue" through isDisabled().
   */
  protected readonly referenceError = computed(() => referenceProblem(this.customReferenceLabel()));
  protected readonly sendEmailToReceipient = signal(true);
  /**
   * addRecipient() combines this with the checkbox value, so a tick left over from another
   * recipient has no effect once the checkbox is hidden.
   */
  protected readonly showSendEmailCheckbox = computed(
    () => this.deliverToWallet() === 'bank' && !!this.recipientFullAccount()?.beneficiaryEmail,
  );

  // Costs
  protected readonly claimResponse = computed(() =>
    this.deliverToWallet() === 'wallet' ? undefined : this.claims.reserved(),
  );
  /**
   * No fee is passed on for a wallet, since `claimResponse` is undefined there even if a
   * reservation is still being released.
   */
  protected readonly totalAmount = computed(() => totalDue(fxAmount(this.order()), this.claimResponse()?.overageFee));
  /**
   * Follows the order, but updateOrderRate() may set it earlier, before the parent passes in the
   * updated order.
   */
  protected readonly rate = linkedSignal(() => this.order().rate);
  private readonly newExchangeRate = signal<LiveQuote | undefined>(undefined);
  /** The new rate, if the client can switch to it. */
  protected readonly newRate = computed(() => {
    // Without a quote, or when the rate hasn't moved, the result is undefined, and
    // updateOrderRate() then does nothing.
    const latestRate = this.newExchangeRate()?.rateAfterSpread;
    return latestRate && hasRateMoved(this.rate(), latestRate) ? Number(latestRate) : undefined;
  });

  /** Whether the user lacks the permission to continue with the order. */
  protected readonly isReadOnly = computed(
    () => !!this.permissionProblem(this.order(), this.isAdminTryingToAddUserAccount()),
  );
  /**
   * A missing permission takes precedence over an obstacle of the chosen delivery, so one reason
   * is given at a time.
   */
  protected readonly obstacle = computed(
    () => this.permissionProblem(this.order(), this.isAdminTryingToAddUserAccount()) || this.deliveryOption().obstacle,
  );
  /** Whether "Continue" is disabled. The page shows why, except while usage is being reserved. */
  protected readonly isDisabled = computed(() => {
    // The wallet depends on the child component that reports a missing one. While that child isn't
    // rendered, the result is undefined, which doesn't disable "Continue".
    const isUnavailable =
      this.deliverToWallet() === 'wallet' ? this.missingWallet()?.isMissing() : this.deliveryOption().obstacle;
    return !!this.obstacle() || !!isUnavailable || !!this.referenceError() || this.claims.busy();
  });

  /**
   * Each effect names its triggers outside `untracked`. The methods it calls read further signals,
   * which would otherwise become triggers too and repeat requests.
   */
  constructor() {
    // Handles the starting recipient only. Later choices don't change `initialSelection`, so the
    // selection methods reserve and release by themselves.
    effect(() => {
      const { account } = this.initialSelection();
      // The delivery is read untracked because selectDelivery() already adjusts the claim when the
      // user switches; tracking it would do so twice.
      const needsClaim = account && untracked(this.deliverToWallet) !== 'wallet';
      untracked(() => void (needsClaim ? this.reserve(account) : this.claims.release()));
    });
    // Reading the order here makes any new order object reload the wallets, which also covers a
    // changed currency.
    effect(() => {
      const { id } = this.order().currencyTo;
      untracked(() => void this.setDestinationWalletDetails(id));
    });
    effect(() => {
      // The order stays out of the triggers, so a rate fetched for an earlier booking isn't
      // fetched again when the parent passes in a changed order.
      if (this.fromTransactionHistory()) untracked(() => void this.getExchangeRate());
    });
  }

  /**
   * Returns undefined for a read-only user, whose starting values aren't an entry. It reads the
   * required child `purpose`, so it must not be called before the view has been rendered.
   */
  entered(): EnteredRecipient | undefined {
    if (this.isReadOnly()) return undefined;
    return {
      isToWallet: this.deliverToWallet() === 'wallet',
      account: this.recipientFullAccount(),
      reference: this.customReferenceLabel(),
      purpose: this.purpose().paymentPurpose(),
      document: this.purpose().purposeDocument(),
    };
  }

  /**
   * Switching to a bank or virtual account reserves again for the recipient that's still selected.
   * With none selected, reserving waits until one is chosen.
   */
  protected selectDelivery(option: Delivery): void {
    this.selectedDelivery.set(option);
    if (option === 'wallet') void this.claims.release();
    else if (this.recipientFullAccount()) void this.reserve(this.recipientFullAccount()!);
  }

  protected selectList(list: unknown): void {
    // The value arrives as unknown and is stored as text; one that matches no list is harmless, as
    // `list` falls back to the first.
    this.selectedList.set(`${list}`);
  }

  /**
   * Also called by recheckRecipient() with a newer version of the same recipient, which then
   * replaces the one on screen and gets a new reservation.
   */
  protected onAccountSelectedCallback(account: Recipient): void {
    this.recipientFullAccount.set(account);
    void this.reserve(account);
  }

  /** An edited recipient has to be selected again, so that no money goes to details that are no longer on screen. */
  protected deselect({ id }: Recipient): void {
    // Editing a recipient other than the selected one keeps both selection and reservation.
    if (id !== this.recipientFullAccount()?.id) return;
    this.recipientFullAccount.set(undefined);
    void this.claims.release();
  }

  protected showAdditionalHelp(topic: AdditionalHelp): void {
    this.store.dispatch(ToggleAdditionalHelpNav(true));
    this.store.dispatch(SetAdditionalHelpContent(topic));
  }

  protected async updateOrderRate(): Promise<void> {
    // The rate is taken before waiting for `submission`, so the one the user accepted is sent even
    // if a newer quote arrives meanwhile.
    const rate = this.newRate();
    if (!rate) return;
    await this.submission.run(async () => {
      try {
        // The check is awaited before the request is built, so if it rejects, no rate is changed
        // and the failure is shown below.
        await firstValueFrom(this.orders.updateOrderRate(await this.ensureOrderUnchanged(), rate));
        // Clearing the quote withdraws the offer. Together with the new local rate, this keeps the
        // page right even if reading the order back fails.
        this.newExchangeRate.set(undefined);
        this.rate.set(rate);
        const current = await this.readOrder();
        // An output of a destroyed component throws when it emits, and the user may have left
        // during the requests.
        if (!this.destroyRef.destroyed) this.changed.emit(current);
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }

  protected async updatePlan(): Promise<void> {
    void this.claims.release();
    await this.router.navigateByUrl('/platform/subscriptions');
  }

  protected async onPrevious(): Promise<void> {
    // Waiting here finishes the release before the order page opens. The user may also leave in
    // the meantime, in which case the next line stops a second navigation.
    await this.claims.release();
    if (this.destroyRef.destroyed) return;
    this.track(GA_CATEGORY.EXCHANGE_NOW_PREVIOUS_BUTTON, GA_EVENTS.CLICK);
    void this.handOver.open('/platform/order', { order: this.order().id });
    this.emitHideSidePanelEvent.emit(true);
  }

  /** Doesn't close the panel, which then shows that the order was cancelled. */
  protected onCancel(): void {
    const { amountTo, currencyFrom, currencyTo, rate, reference } = this.order();
    const [sold, bought] = [
      amountText(fxAmount(this.order()), currencyFrom.currencyName),
      amountText(amountTo, currencyTo.currencyName),
    ];
    this.confirmation.showWithCode({
      text: 'cancel this order',
      summary: `${reference} gives ${bought} for ${sold}, at ${rateFigure(rate)}. Once it is cancelled, this rate is gone.`,
      confirmLabel: 'Cancel order',
      cancelLabel: 'Keep order',
      // cancel() doesn't catch its failures, so they reach the confirmation service through the
      // returned promise.
      callback: (code) => this.cancel(code),
    });
  }

  /**
   * Runs the checks in the order the user can act on them: purpose, missing email, then whatever
   * disables the button. `isWithoutEmail` is true when the user has chosen to continue in the
   * email dialog, which starts this method again from the top.
   */
  protected async onSubmit(isWithoutEmail = false): Promise<void> {
    this.track(GA_CATEGORY.EXCHANGE_NOW_NEXT_BUTTON, GA_EVENTS.CLICK);
    if (!this.purpose().paymentPurpose()) return this.toaster.warning('Please select purpose of payment');
    const account = this.recipientFullAccount();
    const isToBank = this.deliverToWallet() === 'bank';
    // Applies to bank recipients; a virtual account or wallet goes ahead without an email. This
    // comes before the submission starts, so an open dialog doesn't keep the step busy.
    if (isToBank && account && !account.beneficiaryEmail && !isWithoutEmail) return this.askForEmail(account);
    // isDisabled() doesn't cover a missing recipient, which is why it is tested separately.
    // submit() and addRecipient() rely on this for their non-null assertions.
    if (this.isDisabled() || (this.deliverToWallet() !== 'wallet' && !this.recipientFullAccount())) return;
    await this.submission.run(async () => {
      try {
        // The await keeps a rejection inside this try block; returning the promise would skip the
        // message and the failure event.
        await this.submit();
      } catch (failure) {
        this.toaster.error(messageOf(failure));
        this.track(GA_CATEGORY.ADD_RECIPIENT, GA_EVENTS.FAILURE);
      }
    });
  }

  private async submit(): Promise<void> {
    this.track(GA_CATEGORY.ADDED_RECIPIENT, GA_EVENTS.SUCCESS);
    // An empty reference becomes undefined, so it is left out of the confirmed text and the
    // request alike.
    const [account, reference] = [this.recipientFullAccount(), this.customReferenceLabel() || undefined];
    const isToWallet = this.deliverToWallet() === 'wallet';
    // The fee isn't known without a reservation. If reserving fails again, the user has already been shown why.
    if (!isToWallet && !this.claims.reserved() && !(await this.reserve(account!))) return;
    // Obtained before the code is asked for, so that a failing document doesn't use up a code.
    const documentKey = await this.purpose().documentKey();
    this.checkPage(`order ${this.order().reference}`);
    // Read after the waits above and then kept. The same object supplies the text the user
    // confirms and the comparison in addRecipient(), so a change in between is noticed.
    const order = this.order();
    // Money for the wallet needs no code, so `otp` stays undefined.
    if (isToWallet) return this.addRecipient(order, documentKey, reference);
    const { amountTo, currencyTo } = order;
    const authorises = `send ${amountText(amountTo, currencyTo.currencyName)} to ${this.recipientName()}${withReference(reference)}`;
    await this.codes.open({ authorises, callbackFn: (code) => this.addRecipient(order, documentKey, reference, code) });
  }

  /** `shown` is the order as the user has confirmed it: another rate may have arrived since. */
  private async addRecipient(
    shown: Order,
    documentKey: string | null,
    reference?: string,
    otp?: string,
  ): Promise<void> {
    // Kept in a constant so that the request and the emitted order carry the same claim, even if
    // the signal changes while the request runs.
    const claim = this.claimResponse();
    const deliverToWallet = this.deliverToWallet() === 'wallet';
    // Left undefined for wallets and virtual accounts, which skips the recheck below.
    const account = this.deliverToWallet() === 'bank' ? this.recipientFullAccount() : undefined;
    // Collected before the recheck, which may select or deselect a recipient and so change the
    // signals read here. `accountID` is null for a wallet, and the claim's fields are undefined
    // there.
    const recipient = {
      accountID: deliverToWallet ? null : this.recipientFullAccount()!.id,
      deliverToWallet,
      sendEmailToReceipient: this.showSendEmailCheckbox() && this.sendEmailToReceipient(),
      purposeId: this.purpose().paymentPurpose()!,
      customReferenceLabel: reference,
      key: documentKey,
      lfx_token: claim?.lfx_token,
      overageFee: claim?.overageFee,
      subscriptionId: claim?.activeSubscription?.id,
      usageId: claim?.usage?.insertedUsage?.id,
      otp,
    };
    // While this runs, leaving the page doesn't release the reserved usage.
    const add = async () => {
      // Comes before anything is sent: if the recheck rejects, `adding` never starts.
      if (account) await this.recheckRecipient(account);
      return this.adding.run({
        record: ['order', shown.id],
        // Compares with the order the user confirmed, not with the current input, which may
        // already hold another rate.
        check: () => this.ensureOrderUnchanged(shown),
        send: async (orderID) => (await firstValueFrom(this.orders.addRecipient({ orderID, ...recipient }))).order,
        // Recognises an earlier attempt that did get through. The status alone isn't enough: if
        // account 12 was requested but the order already goes to account 15, the result is
        // undefined and doesn't count as this request's success.
        resultIfDone: async () => {
          const order = await this.readOrder();
          return order.status === 'recipient_added' && goesTo(order, recipient.accountID) ? order : undefined;
        },
        message: withFullStop(`Order ${this.order().reference} goes to ${this.recipientName()}`),
      });
    };
    // A claim is spent around the request; wallets have none, so the request runs directly.
    const order = await (claim ? this.claims.spend(add) : add());
    const userLabel = this.session.firstTimeLogin ? GA_LABEL.NEW_USER : GA_LABEL.EXISTING_USER;
    this.analytics.trackEvent(GA_CATEGORY.ADDED_RECIPIENT, GA_EVENTS.CLICK, userLabel);
    this.messenger.trackEvent(GA_CATEGORY.ADDED_RECIPIENT, GA_EVENTS.SUCCESS);
    if (!this.destroyRef.destroyed) this.onProceedCallback.emit({ ...order, claimResponse: claim });
  }

  /**
   * If the stored recipient differs, the approved current version replaces the selection, while
   * one that's gone or not approved is deselected. Either way the page shows the state the user
   * has to decide on next.
   */
  private recheckRecipient(account: Recipient): Promise<Seen<Recipient>> {
    const show = (current: Recipient | undefined) =>
      current?.adminVerified === 'approved' ? this.onAccountSelectedCallback(current) : this.deselect(account);
    return this.recipientCheck.ensurePayableAsShown(account, this.owner(), show);
  }

  /**
   * Without an argument it compares the order now on screen; addRecipient() passes the confirmed
   * one instead. A differing order is emitted through `changed`, unless the component is gone.
   */
  private ensureOrderUnchanged(shown = this.order()): Promise<Seen<Order['id']>> {
    return ensureUnchanged(
      shown.id,
      this.orders.changeCheck(shown, (current) => this.destroyRef.destroyed || this.changed.emit(current)),
    );
  }

  /**
   * Asks the server, because the input changes only when the parent passes in another order.
   */
  private async readOrder(): Promise<Order> {
    return (await firstValueFrom(this.orders.getOrderByID(this.order().id))).order;
  }

  private async cancel(code: ConfirmationCode): Promise<void> {
    await firstValueFrom(this.orders.cancelOrder(await this.ensureOrderUnchanged(), code));
    void this.claims.release();
    // Once the user has left, nobody listens to the output and emitting would throw, so a notice
    // reports the success.
    if (this.destroyRef.destroyed) return this.toaster.success(`Order ${this.order().reference} was cancelled.`);
    // The input still holds the order from before the cancellation, hence the explicit flag.
    this.onProceedCallback.emit({ ...this.order(), isCancelled: true });
    if (!this.isSidePanel()) this.location.back();
  }

  private askForEmail(account: Recipient): void {
    this.panels
      .openDialog<MissingEmailComponent, 'edit' | 'continue'>(
        () => lazy(import('./missing-email.component')).then((m) => m.MissingEmailComponent),
        { inputs: { recipient: AccountUtils.getTitle(account) } },
      )
      .closed.subscribe((choice) => {
        // Closing the dialog without a choice does neither, and the order stays as it is.
        if (choice === 'continue') void this.onSubmit(true);
        if (choice === 'edit') this.showEditModal(account);
      });
  }

  private showEditModal(account: Recipient): void {
    this.recipientPanels.show({
      inEditMode: true,
      owner: this.owner(),
      account,
      entityName: 'recipient',
      hideMyAccountSetting: true,
    });
    // Happens as soon as the panel is opened, so even an edit that's abandoned requires selecting
    // the recipient again.
    this.deselect(account);
  }

  /**
   * Resolves to undefined when no reservation came about, which submit() takes as a reason to
   * stop. The currencies are read right away, before the countries load.
   */
  private reserve(account: Recipient): Promise<UsageClaim | undefined> {
    const { currencyFrom, currencyTo } = this.order();
    return this.claims.reserve(async (existingUsage) => {
      // The fee depends on the country.
      const countries = await this.registration.loadCountries();
      // Countries are pairs, searched by their second element and sent by their first: a bank code
      // of 'DE' finds the pair ending in 'DE'. An unknown code sends an empty country rather than
      // failing.
      return this.wallets.reserveClaimForExchange({
        currencyFrom: currencyFrom.currencyName,
        currencyTo: currencyTo.currencyName,
        destinationCountry: countries.find(([, code]) => code === account.bankCountryCode)?.[0] ?? '',
        existingUsage,
        companyId: account.companyId!,
      });
    });
  }

  private async setDestinationWalletDetails(currencyId: number): Promise<void> {
    // Cleared first, so that the previous currency's wallet isn't named while the new ones load.
    this.destinationWallet.set(undefined);
    const query = { currencyId, fetchpreference: 'fxanddefault', userRecordId: clientIdOf(this.owner()) };
    // A failed request counts as no wallets, which leaves the general wallet name in place.
    const clientWallets = await fetchAllRows((page) => this.wallets.getAllWallets({ ...page, ...query })).catch(
      () => [],
    );
    // Drops late answers: if the order moved from currency 1 to 2 during the request, the wallets
    // for 1 must not overwrite those for 2.
    if (currencyId !== this.order().currencyTo.id) return;
    // A wallet of type FX_BALANCE wins over the default one, whatever their order in the list.
    this.destinationWallet.set(
      clientWallets.find(({ type }) => type === WalletType.FX_BALANCE) ??
        clientWallets.find(({ isDefault }) => isDefault),
    );
  }

  /** The new rate is only an offer, so the step works without it. */
  private async getExchangeRate(): Promise<void> {
    const { currencyFrom, currencyTo } = this.order();
    // A failure clears an earlier quote as well, so no outdated rate stays on offer.
    this.newExchangeRate.set(await this.fixer.getLiveRate(currencyFrom, currencyTo).catch(() => undefined));
  }

  private track(category: string, action: string): void {
    this.analytics.trackEvent(category, action, GA_LABEL.EXCHANGE_NOW);
  }
}
