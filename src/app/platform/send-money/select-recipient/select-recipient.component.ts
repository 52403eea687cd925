/*
 * Lets the client choose an account, one of their wallets or another business as the recipient of
 * an order or of a payment in the wallet's own currency, and then pays. Inputs and selections are
 * signals, from which the options, the fee, any shortage and the disabled state are derived.
 * Choosing an account reserves plan usage, called a claim here, through `renewClaim`. `continue`
 * runs `submit`, which checks the entries, makes sure of the claim, compares the total with the
 * balance and then calls `pay`, by way of a code dialog unless the money goes to a wallet. Outputs
 * hand the result to the parent.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  AfterViewInit,
  Component,
  DestroyRef,
  OnInit,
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

import type { EnteredRecipient } from '@app/domain/order-steps/order-add-recipient.component';
import { ToLumraCustomerComponent } from '@app/domain/payments/to-lumra-customer.component';
import { lastReference, withReference } from '@app/domain/payments/last.reference';
import { usageClaims } from '@app/domain/payments/usage.claims';
import { PurposeOfPaymentComponent } from '@app/domain/payments/purpose-of-payment.component';
import { RecipientsComponent } from '@app/domain/recipients/recipients.component';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { Currency } from '@app/domain/currencies/currency';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { Order } from '@app/domain/orders/order';
import type { BusinessUser, PaymentResponse } from '@app/domain/wallets/wallet.payments';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { UsageClaim, Wallet, WalletType } from '@app/domain/wallets/wallet';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { BeneficiaryModalService } from '@app/domain/recipients/beneficiary.modal.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { fxAmount, shortageText, totalDue } from '@app/domain/orders/order.amounts';
import { OrderService } from '@app/domain/orders/order.service';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { RecipientModalService } from '@app/domain/recipients/recipient.modal.service';
import { RegistrationService } from '@app/domain/people/registration.service';
import { PricingUtils } from '@app/domain/subscriptions/pricing.utils';
import { LumraSubscriptionsService } from '@app/domain/subscriptions/subscriptions.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { pageLeaveGuard } from '@app/core/pages/watch.page.leave';
import { WalletSelectComponent, nameOfWallet } from '@app/domain/wallets/wallet-select.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { accountNumberText } from '@app/core/format/bank.text';
import { RecipientCheck } from '@app/domain/recipients/recipient.check';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { amountText, moneyText, readAmount, round } from '@app/core/format/amount';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { availableBalance } from '@app/domain/wallets/available.balance';
import { moneyActions } from '@app/domain/wallets/money.action';
import { Mparticle } from '@app/core/analytics/mparticle';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { companyHasManageTeamAccess } from '@app/core/permissions/client.team.permissions';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { getUserProfileData } from '@app/core/session/session.selector';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioArrivalDirective } from '@brio/arrival.directive';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioStateComponent } from '@brio/state.component';
import { SameCurrencyPayload, SendStep, UnifiedRequestPayload } from '@app/platform/send-money/send.types';
import { OwnWalletComponent } from './own-wallet.component';
import { payoutProblem, transferProblem } from './payment.rules';
import { PaymentSender } from './payment.sender';
import { PaymentSummaryComponent, nameOf } from '@app/domain/order-steps/payment-summary.component';
import { RecipientKind, recipientOptions } from './recipient.options';

type ListTab = 'recipients' | 'accounts';

/**
 * The order matters: `LABELS` drops the first entry for FX balances, so "My accounts" has to stay
 * last.
 */
const tabs: { name: string; value: ListTab }[] = [
  { name: 'My recipients', value: 'recipients' },
  { name: 'My accounts', value: 'accounts' },
];
/** Asks who receives the money and what it's for, then makes the payment. */
@Component({
  selector: 'v-select-recipient',
  imports: [
    BrioArrivalDirective,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioStateComponent,
    OwnWalletComponent,
    PaymentSummaryComponent,
    PurposeOfPaymentComponent,
    RecipientsComponent,
    ToLumraCustomerComponent,
    WalletSelectComponent,
  ],
  // Adding a recipient here opens the panels of the new interface.
  providers: [{ provide: RecipientModalService, useExisting: BeneficiaryModalService }],
  host: { class: 'block' },
  templateUrl: './select-recipient.component.html',
})
export class SelectRecipientComponent extends SendStep implements OnInit, AfterViewInit {
  readonly order = input<Order>();
  readonly sourceWallet = input<Wallet>();
  /** The wallets that can pay an order that was booked earlier. */
  readonly offeredWallets = input<readonly Wallet[]>([]);
  /** The recipient to start with. */
  readonly account = input<Recipient>();
  /** What to start with instead, if the client has already entered it for an order that this one replaces. */
  readonly entered = input<EnteredRecipient>();
  /**
   * Supplies the currency when there is no order. With an order, `currency` takes the order's
   * target currency instead.
   */
  readonly sameCurrencyPayload = input<SameCurrencyPayload>({});
  /**
   * Has to be set before an order is paid, because `pay` passes it on without checking for
   * `undefined`.
   */
  readonly unifiedRequestPayload = input<UnifiedRequestPayload>();
  /**
   * The wallet that pays when there is no order. It also takes precedence over `sourceWallet` in
   * `source`.
   */
  readonly wallet = input<Wallet | null>();
  readonly amount = input<number | string>();
  readonly sourceSelected = output<Wallet>();
  readonly onUpdateOrder = output<Order>();
  /** The current order, if someone else has changed it. */
  readonly changed = output<Order | undefined>();
  readonly onUpdateRequest = output<Partial<TransferRequest>>();
  /** Emits the recipient's name once the money is on its way. */
  readonly onSent = output<string>();

  private readonly orders = inject(OrderService);
  private readonly wallets = inject(WalletService);
  private readonly sender = inject(PaymentSender);
  private readonly recipientCheck = inject(RecipientCheck);
  private readonly codes = inject(OtpV2ModalService);
  private readonly subscriptions = inject(LumraSubscriptionsService);
  private readonly registration = inject(RegistrationService);
  private readonly panels = inject(WalletModalService);
  /**
   * Is `null` when the component isn't shown inside a CDK dialog, hence the optional call in
   * `updatePlan`.
   */
  private readonly panel = inject(DialogRef, { optional: true });
  private readonly router = inject(Router);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly permissions = inject(AppDataService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly ensureOnPage = pageLeaveGuard();
  private readonly store = inject(Store);
  private readonly currencies = this.store.selectSignal(getCurrencyData);
  private readonly loggedInUser = this.store.selectSignal(getUserProfileData);
  private readonly hasManageTeamAccess = this.store.selectSignal(companyHasManageTeamAccess);
  private readonly purpose = viewChild(PurposeOfPaymentComponent);

  /**
   * Tells the claims how to give reserved usage back. There is only something to reverse if the
   * claim has both a subscription and an inserted usage. A failed reversal is logged and goes no
   * further, so it can't stop what the client does next.
   */
  private readonly claims = usageClaims(async ({ activeSubscription, usage }) => {
    if (activeSubscription && usage?.insertedUsage)
      await this.subscriptions.reverseUsageAsync(activeSubscription.id, usage.insertedUsage.id).catch(console.error);
  });
  private readonly payment = moneyActions();
  private readonly submission = oneAtATime();
  protected readonly reloading = oneAtATime();
  /** Whether the back end has accepted the payment of an order, which from then on is only read. */
  protected readonly isPaid = signal(false);
  /**
   * The submission and the payment it leads to keep separate busy states, and either one makes the
   * whole step busy.
   */
  override readonly busy = computed(() => this.submission.busy() || this.payment.busy());
  /**
   * Once this is true, the parent no longer asks whether the client wants to finish the order
   * later.
   */
  override readonly isFinal = this.isPaid;

  // Where the money comes from
  protected readonly source = computed(() => this.wallet() ?? this.sourceWallet());
  /**
   * Stays `undefined` without an order until the store has a currency with the payload's name.
   */
  protected readonly currency = computed<Currency | undefined>(
    () =>
      this.order()?.currencyTo ??
      this.currencies().find(({ currencyName }) => currencyName === this.sameCurrencyPayload().currency),
  );

  // Where it goes
  private readonly selectedKind = signal<RecipientKind | undefined>(undefined);
  /**
   * Reads `isFromFxBalance`, a field that is initialised further down. That works because a
   * computed signal runs its function when it's first read, not when it's created.
   */
  protected readonly recipientOptions = computed(() =>
    recipientOptions(!!this.order(), {
      settings: this.loggedInUser()?.companySettings,
      isFromFxBalance: this.isFromFxBalance(),
      hasPermission: (permissions) => this.permissions.checkIfPermissionExist(permissions),
    }),
  );
  /**
   * Keeps the client's choice even if it has an obstacle, then prefers the first option without
   * one, and finally falls back to the first option of all. If nothing is selected and only the
   * first of three options has an obstacle, the second is used. If all three have one, the first
   * is used and `isDisabled` blocks the payment.
   */
  protected readonly selectedOption = computed(() => {
    const [options, selectedKind] = [this.recipientOptions(), this.selectedKind()];
    return options.find(({ kind }) => kind === selectedKind) ?? options.find(({ obstacle }) => !obstacle) ?? options[0];
  });
  protected readonly selectedRecipient = computed(() => this.selectedOption().kind);
  /** FX balances can only go to the client's own accounts. */
  private readonly isFromFxBalance = computed(() => this.source()?.type === WalletType.FX_BALANCE);
  protected readonly LABELS = computed(() => (this.isFromFxBalance() ? tabs.slice(1) : tabs));
  private readonly selectedTab = signal<ListTab>('recipients');
  /**
   * Overrides the tab without changing `selectedTab`, so the client's tab is back as soon as they
   * pay from another kind of wallet.
   */
  protected readonly beneficiaryType = computed(() => (this.isFromFxBalance() ? 'accounts' : this.selectedTab()));
  protected readonly selectedBeneficiary = signal<Recipient | undefined>(undefined);
  /**
   * Forgets the chosen wallet when the currency's ID changes, since a wallet picked for one
   * currency doesn't fit the next. An order that is reloaded with the same currency ID keeps the
   * choice.
   */
  protected readonly recipientWallet = linkedSignal<number | undefined, Wallet | undefined>({
    source: computed(() => this.currency()?.id),
    computation: () => undefined,
  });
  protected readonly selectedLumraUser = signal<BusinessUser | undefined>(undefined);
  private readonly recipientName = computed(() => {
    const [account, wallet] = [this.selectedBeneficiary(), this.recipientWallet()];
    // The keys have to match the recipient kinds, because the selected kind is used to look up the
    // name. A kind with nothing selected yet gives an empty name.
    const names = {
      account: account && AccountUtils.getTitle(account),
      wallet: wallet && nameOf(wallet),
      business: this.selectedLumraUser()?.companyName,
    };
    return names[this.selectedRecipient()] ?? '';
  });
  protected readonly recipient = computed(() => {
    // Is `false` for wallets and businesses, and the filter below drops it, so that only accounts
    // get a number after their name.
    const number =
      this.selectedRecipient() === 'account' && accountNumberText(this.selectedBeneficiary()?.accountNumber);
    return [this.recipientName(), number].filter(Boolean).join(', ');
  });
  protected readonly customReferenceLabel = lastReference(() =>
    this.selectedRecipient() === 'account' ? this.selectedBeneficiary() : undefined,
  );

  /** Payments without conversion need no reserved usage if colleagues approve them. */
  private readonly needsClaim = computed(() => !!this.order() || !this.hasManageTeamAccess());
  /**
   * Hides the claim for other kinds of recipients without releasing it. A client who switches to a
   * wallet and back to the account finds the same reservation.
   */
  protected readonly claimResponse = computed(() =>
    this.selectedRecipient() === 'account' ? this.claims.reserved() : undefined,
  );
  /**
   * What leaves the paying wallet, in the wallet's currency. For an order that differs from
   * `amountTo`, which is what the recipient gets and what `paymentText` mentions.
   */
  private readonly amountToPay = computed(() => {
    const order = this.order();
    return order ? fxAmount(order) : this.amount();
  });
  /** Orders include the plan's fee on every plan. */
  protected readonly totalAmount = computed(() => {
    // Going through `claimResponse` keeps the fee out of payments to wallets and businesses, even
    // while a claim for an account is still reserved.
    const claim = this.claimResponse();
    return totalDue(this.amountToPay(), claim?.overageFee, !!this.order() || PricingUtils.isFeeDueNow(claim));
  });
  private readonly balance = availableBalance(this.source);
  protected readonly available = computed(() => moneyText('', this.balance()));
  private readonly shortage = computed(() => shortageText(this.balance(), this.amountToPay(), this.totalAmount()));

  /**
   * Waits for a running reservation, because the fee isn't known until it ends. A shortage or a
   * missing claim doesn't disable anything: `submit` deals with both and can tell the client why.
   */
  protected readonly isDisabled = computed(() => {
    const hasNoWallet = this.selectedRecipient() === 'wallet' && !this.recipientWallet();
    return hasNoWallet || !this.source() || !!this.selectedOption().obstacle || this.claims.busy();
  });

  constructor() {
    super();
    // Joins everything that decides whether a recipient is payable and which claim it needs into
    // one string, such as "812/3/false/true". Equal strings don't notify the effect, so a reloaded
    // order object with the same values doesn't cause another reservation.
    const payment = computed(() =>
      [this.order()?.id, this.currency()?.id, this.isFromFxBalance(), this.needsClaim()].join('/'),
    );
    // The client may select an FX balance, which can't go to others, or edit the amount and come back with another order.
    effect(() => {
      payment();
      // Without `untracked`, the effect would also depend on the selected account and whatever
      // else `reselect` reads, and each selection would run it again. The effect also runs once at
      // the start, which reserves the usage for an account that `ngOnInit` has filled in.
      untracked(() => this.reselect(this.selectedBeneficiary()));
    });
  }

  /**
   * Inputs aren't set yet in the constructor, so prefilling happens here. `entered` replaces
   * `account` completely: if it has no account, none is preselected.
   */
  ngOnInit(): void {
    const entered = this.entered();
    const account = entered ? entered.account : this.account();
    const isPayable = !!account && this.isPayable(account);
    if (isPayable) this.selectedBeneficiary.set(account);
    if (!entered) return;
    if (entered.isToWallet) this.selectedKind.set('wallet');
    if (account?.isSelfAccount) this.selectedTab.set('accounts');
    // A reference belongs to its recipient, so it's dropped if the entered account can't be paid
    // any more. If no account was entered at all, it's kept. It's set last, after the kind and
    // account that `customReferenceLabel` is built on.
    if (isPayable || (!account && entered.reference)) this.customReferenceLabel.set(entered.reference);
  }

  /**
   * The purpose fields belong to a child component, which a view query can't find before the view
   * exists.
   */
  ngAfterViewInit(): void {
    const [entered, purpose] = [this.entered(), this.purpose()];
    if (!entered || !purpose) return;
    purpose.paymentPurpose.set(entered.purpose);
    purpose.purposeDocument.set(entered.document);
  }

  protected selectRecipient(kind: RecipientKind): void {
    this.selectedKind.set(kind);
    // Choosing a kind always starts without a business, even when "business" is chosen again. The
    // selected account and wallet are kept.
    this.selectedLumraUser.set(undefined);
    if (kind !== 'account') return;
    void Mparticle.track(
      UserJourney.FX_CONVERSIONS,
      UserSubJourney.EN_FROM_ACCOUNT,
      Page.CONVERT_AND_PAY,
      'SELECT_RECEPIENT_BANK_ACCOUNT',
    );
  }

  protected onChangeEntityType(tab: ListTab): void {
    this.selectedTab.set(tab);
  }

  protected selectBeneficiary(account: Recipient): void {
    this.selectedBeneficiary.set(account);
    // Has to come after the selection, because `renewClaim` reads the account from the signal.
    void this.renewClaim();
  }

  /** An edited recipient has to be selected again, so that no money goes to details that are no longer on screen. */
  protected deselectEdited({ id }: Recipient): void {
    if (id === this.selectedBeneficiary()?.id) this.reselect(undefined);
  }

  /** Opens the plans, and gives back the usage that was reserved for this payment. */
  protected updatePlan(): void {
    void this.claims.release();
    void this.router.navigateByUrl('/platform/subscriptions');
    this.panels.closeParentModal.next(true);
    this.panel?.close();
  }

  protected async continue(): Promise<void> {
    await this.submission.run(async () => {
      try {
        await this.submit();
      } catch (failure) {
        this.toaster.error(messageOf(failure, GENERIC_ERROR));
      }
    });
  }

  /** Shows the order as it is after the payment. */
  protected async reload(): Promise<void> {
    await this.reloading.run(async () => {
      const response = await firstValueFrom(this.orders.getOrderByID(this.order()!.id)).catch(() => undefined);
      // A failed read leaves the order on screen as it was and shows no error, since the payment
      // itself isn't affected. An output throws if it emits after its component is destroyed,
      // hence the check.
      if (response && !this.destroyRef.destroyed) this.onUpdateOrder.emit(response.order);
    });
  }

  private async submit(): Promise<void> {
    // Payments to another business have no reference.
    const reference = this.selectedRecipient() === 'business' ? '' : this.customReferenceLabel();
    void Mparticle.track(UserJourney.PAYMENTS, UserSubJourney.PAY_NOW_ACTIONS, Page.PAY_NOW, 'COMPLETED_PAY_NOW');
    // Orders skip this check of purpose and amount.
    const problem = this.order() ? undefined : this.problem();
    if (problem) return this.toaster.warning(problem);
    // `renewClaim` has already shown why it failed.
    if (this.isClaimMissing() && !(await this.renewClaim())) return;
    // Has to follow the claim: the total may include the plan's fee, which is only known once the
    // usage is reserved.
    if (this.shortage()) return this.toaster.warning(this.shortage());
    // Fetched before the code dialog opens, so that each call of `pay` below uses the same key.
    const key = await this.purpose()!.documentKey();
    // The client may have left during the requests above, so this comes after them and before
    // anything is paid.
    this.ensureOnPage(this.order() ? `order ${this.order()!.reference}` : 'this payment');
    const pay = (code: string) => this.pay(key, reference, code);
    if (this.selectedRecipient() === 'wallet') return pay('');
    await this.codes.open({
      authorises: this.paymentText() + withReference(reference),
      // Reads the claim when the code arrives, not when the dialog opens. A payment with a claim
      // runs inside `spend`, which ties the reservation to it. Payments to a business, and payouts
      // that need no claim, are made directly.
      callbackFn: (code) => (this.claimResponse() ? this.claims.spend(() => pay(code)) : pay(code)),
    });
  }

  private paymentText(): string {
    const order = this.order();
    const amount = order
      ? amountText(order.amountTo, order.currencyTo.currencyName)
      : amountText(this.amount(), this.currency()?.currencyName);
    // Needs a source wallet. `isDisabled` is true as long as there is none.
    return `send ${amount} from ${nameOfWallet(this.source()!)} to ${this.recipient()}`;
  }

  private isClaimMissing(): boolean {
    return this.selectedRecipient() === 'account' && this.needsClaim() && !this.claims.reserved();
  }

  private problem(): string | undefined {
    // Tracking is a side effect of this check, so call it once per attempt.
    this.track('TRANSFER_MONEY');
    const [purpose, amount] = [this.purpose()!.paymentPurpose(), this.amount()];
    // Payouts are checked without a balance here, because `submit` compares it with the total once
    // the fee is known.
    if (this.selectedRecipient() === 'account') return payoutProblem({ purpose, amount });
    return transferProblem({ purpose, amount, balance: this.wallet()?.ledgerBalance });
  }

  private async pay(key: string | null, reference: string, code: string): Promise<void> {
    const order = this.order();
    // Accounts are checked again right before the payment. If the check passes on current details,
    // `reselect` either selects the account with them or clears the selection, and renews the
    // claim in both cases.
    const account =
      this.selectedRecipient() === 'account'
        ? await this.recipientCheck.ensurePayableAsShown(this.selectedBeneficiary()!, 'own', (current) =>
            this.reselect(current),
          )
        : undefined;
    const payment = {
      purposeId: Number(this.purpose()!.paymentPurpose()),
      reference,
      key,
      account,
      usageToken: this.needsClaim() ? this.claims.reserved()?.lfx_token : undefined,
    };
    if (order) {
      const target = this.selectedRecipient() === 'wallet' ? this.recipientWallet() : undefined;
      const [payload, source] = [this.unifiedRequestPayload()!, this.source()!];
      // Emits the current order to the parent, unless the client has left and the output can't be
      // used any more.
      const show = (current?: Order) => this.destroyRef.destroyed || this.changed.emit(current);
      const response = await this.payment.run(
        this.sender.orderPayment({ ...payment, order, payload, source, target, show }, code),
      );
      // A client request means that the order still waits for approval. It must not count as paid,
      // so this returns before `isPaid` is set.
      if (response.clientRequest) return this.report(response, reference);
      // Comes before the check for a destroyed component and before the reload, so the step is
      // final even if reading the order fails.
      this.isPaid.set(true);
      if (this.destroyRef.destroyed) return;
      this.onSent.emit(this.recipientName());
      // Isn't awaited: the payment is done, and `reloading` has its own busy state.
      return void this.reload();
    }
    // Without an order, the money comes from `wallet` and never from `sourceWallet`. The amount
    // may have been typed as text, so it's rounded to a number first.
    const [source, amount] = [this.wallet()!, round(this.amount())];
    const user = this.selectedRecipient() === 'business' ? this.selectedLumraUser() : undefined;
    this.report(
      await this.payment.run(this.sender.walletPayment({ ...payment, source, amount, user }, code)),
      reference,
    );
  }

  /** Reports the outcome of a payment without conversion, or of an order that's waiting for approval. */
  private report(response: PaymentResponse, customPaymentReference: string): void {
    const isPayout = this.selectedRecipient() === 'account';
    if (response.wallet) this.track('TRANSFER_MONEY', GA_EVENTS.SUCCESS);
    if (response.clientRequest) this.track('TRANSFER_MONEY_REQUEST', GA_EVENTS.SUCCESS);
    // Analytics above still count a payment whose client has left, but outputs may only emit while
    // the component exists.
    if (this.destroyRef.destroyed) return;
    // Nothing has been sent yet if colleagues still have to approve it.
    if (!response.clientRequest) this.onSent.emit(this.recipientName());
    const { type, state, reference, clientRequest } = response;
    // Payouts pass on the whole response together with the account and reference. Other payments
    // pass on just these four fields.
    const result = isPayout
      ? { ...response, account: this.selectedBeneficiary(), customPaymentReference }
      : { type, state, reference, clientRequest };
    const order = this.order();
    const amount = readAmount(this.amountToPay());
    // Has to be the currency that `amountToPay` is in, which for an order is the one being sold,
    // not the recipient's.
    const currency = order ? order.currencyFrom : this.wallet()?.currency;
    this.onUpdateRequest.emit({ amount, currency, ...result });
  }

  /** The client may have changed the currency since this recipient was selected. */
  private isPayable({ adminVerified, currency, isSelfAccount }: Recipient): boolean {
    const isInCurrency = currency?.currencyName === this.currency()?.currencyName;
    // An approved account of someone else in the right currency can be paid from an ordinary
    // wallet but not from an FX balance. The client's own account passes in both cases.
    return adminVerified === 'approved' && isInCurrency && (!this.isFromFxBalance() || !!isSelfAccount);
  }

  /** Selects the account again with its current details, or clears the selection if it can't be paid any more. */
  private reselect(current: Recipient | undefined): void {
    if (current && this.isPayable(current)) return this.selectBeneficiary(current);
    this.selectedBeneficiary.set(undefined);
    // Without a selected account this clears the claim, so that no fee remains for a recipient who
    // is gone.
    void this.renewClaim();
  }

  private async renewClaim(): Promise<UsageClaim | undefined> {
    // Both are read once, before any waiting, so the request describes one recipient and one order
    // even if the client selects something else meanwhile.
    const [account, order] = [this.selectedBeneficiary(), this.order()];
    if (!account || !this.needsClaim()) {
      this.claims.clear();
      return undefined;
    }
    const { companyId, bankCountryCode, country } = account;
    return this.claims.reserve(async (existingUsage) => {
      // The fee depends on the country.
      const countries = await this.registration.loadCountries();
      // Entries are pairs of name and code, so with "DE" as the bank's country the pair "Germany"
      // and "DE" gives "Germany". If no code matches, the account's own country is used, and then
      // an empty text.
      const destinationCountry = countries.find(([, code]) => code === bankCountryCode)?.[0] ?? country ?? '';
      const shared = { companyId: companyId!, destinationCountry, existingUsage };
      // Without an order, the claim is for a payout in the account's currency. With one, it's for
      // an exchange between the order's two currencies.
      if (!order)
        return this.wallets.reserveClaimForWalletOut({ ...shared, currency: account.currency!.currencyName! });
      const [currencyFrom, currencyTo] = [order.currencyFrom.currencyName, order.currencyTo.currencyName];
      return this.wallets.reserveClaimForExchange({ ...shared, currencyFrom, currencyTo });
    });
  }

  protected track(category: keyof typeof GA_CATEGORY, event: string = GA_EVENTS.CLICK): void {
    this.analytics.trackEvent(GA_CATEGORY[category], event, GA_LABEL.BENEFICIARY);
  }
}
