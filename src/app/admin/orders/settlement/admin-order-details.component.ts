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
  resource,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';
import { Store } from '@ngrx/store';
import { Observable, catchError, firstValueFrom, from, map, of, throwError } from 'rxjs';

import { amountText, readAmount } from '@app/core/format/amount';
import { type Pressed, pressOf } from '@app/core/helpers/one.at.a.time';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { everyRow } from '@app/core/requests/answers';
import type { HeldCode } from '@app/core/requests/coded.requests';
import { ChangedMeanwhile, messageOf } from '@app/core/requests/failure';
import { isLookRefused } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import { NotificationService } from '@app/domain/messages/notification.service';
import { senders } from '@app/domain/messages/senders';
import { OrderAddMoneyComponent } from '@app/domain/order-steps/order-add-money.component';
import { OrderAddRecipientComponent } from '@app/domain/order-steps/order-add-recipient.component';
import { type Order, type OrderTransaction, type TransactionState, recipientIdOf } from '@app/domain/orders/order';
import { type FraudMark, OrderService } from '@app/domain/orders/order.service';
import { OrderStatusDirective } from '@app/domain/orders/order.status.directive';
import {
  type OrderAction,
  isBankPayout,
  isInwardOpen,
  isOutwardOpen,
  isOutwardShown,
  isSettled,
  orderObstacle,
} from '@app/domain/orders/order.rules';
import { refundPairs } from '@app/domain/orders/refund';
import { missingIn } from '@app/domain/payouts/payout.choice';
import { isQueuedMode } from '@app/domain/payouts/payout.modes';
import { SetBidderOrder, SetMessages, SetOwnerOrder } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { AccountControls } from '@app/domain/recipients/recipient.modal.service';
import { type Recipient, ofClient } from '@app/domain/wallets/recipient';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { headingLevel } from '@brio/heading-level';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';
import { PanelService } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import { AccountDetailComponent } from '../../accounts/account-detail.component';
import { AdminMessagesComponent } from '../../messages/admin-messages.component';
import { ApprovalNoticeComponent } from '../../payments/approval-notice.component';
import { DeskBarComponent } from '../../payments/desk-bar.component';
import { PayoutQueues, payoutRouting } from '../../payments/payout.routing';
import { type MonitoringReport, TMReportComponent } from '../../payments/tmreport.component';
import { fraudMarking } from '../fraud/fraud.marking';
import { OrderTrackerComponent } from '../panel/order-tracker.component';
import { PaymentMessages } from '@app/domain/payouts/payment.messages';
import { EscrowBalanceComponent } from './escrow-balance.component';
import { InternalTransferComponent } from './internal-transfer.component';
import { RecipientChanged, checkedRecipient } from '@app/domain/recipients/checked.recipient';
import { RecipientCheckComponent } from '../../recipients/recipient-check.component';
import { OrderFiguresComponent } from './order-figures.component';
import { MoneyInComponent } from './money-in.component';
import { type EnteredPayout, OrderPayoutComponent, newPayout } from './order-payout.component';
import { OrderActions } from './order.actions';
import { TransactionDetailComponent } from './transaction-detail.component';

/** How one order settles: the client's money comes in, is converted, and goes out to the recipient or into a wallet. */
@Component({
  selector: 'app-admin-order-details',
  imports: [
    AccountDetailComponent,
    AdminMessagesComponent,
    ApprovalNoticeComponent,
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconComponent,
    BrioInputComponent,
    BrioMenuComponent,
    BrioSkeletonComponent,
    BrioTooltipDirective,
    DeskBarComponent,
    EscrowBalanceComponent,
    FormatTimePipe,
    InternalTransferComponent,
    MoneyInComponent,
    NgTemplateOutlet,
    OrderAddMoneyComponent,
    OrderAddRecipientComponent,
    OrderFiguresComponent,
    OrderPayoutComponent,
    OrderStatusDirective,
    OrderTrackerComponent,
    RecipientCheckComponent,
    TMReportComponent,
    TransactionDetailComponent,
  ],
  host: { class: 'flex flex-col' },
  templateUrl: './admin-order-details.component.html',
})
export class AdminOrderDetailsComponent {
  readonly order = input.required<Order>();
  readonly showCommunication = input(true);
  /** Results are also written into the store, as the order of one side of a bid. */
  readonly managedByStore = input(false);
  readonly title = input('Order Details');
  /** Whether the operator may change this order, where its host knows better than the marketplace. */
  readonly mayWrite = input<boolean>();
  /** The desk asks for the bank's own ID of a pay-in, and looks first whether a colleague was quicker or a payout waits. */
  readonly atDesk = input(false, { transform: booleanAttribute });
  /** How its host shows it as fraud; the desk can change that. */
  readonly fraudMark = input<FraudMark | null>();
  /** What the host puts beside the order stands in its place. */
  readonly isCovered = input(false);
  readonly fraudChanged = output();
  readonly queueChanged = output();
  readonly onOrderModifiedCallback = output<{ order: Order }>();

  private readonly orders = inject(OrderService);
  private readonly admin = inject(AdminService);
  private readonly notifications = inject(NotificationService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly operations = inject(OperationsModalService);
  private readonly panels = inject(PanelService);
  private readonly store = inject(Store);
  private readonly toaster = inject(ToasterService);
  private readonly page = inject(DestroyRef);
  private readonly actions = new OrderActions(
    this.order,
    this.atDesk,
    (stage) => this.routing.queued(stage),
    (now) => {
      this.take(now);
      this.loadMovements();
    },
  );
  private readonly look = pressOf(() => this.payout());
  protected readonly busy = computed(() => this.actions.busy() || this.look.busy());
  protected readonly level = headingLevel();
  private readonly rights = inject(AppDataService);
  private readonly mayTrade = this.rights.checkIfPermissionExist(CorePermission.writeExchangeLater);
  protected readonly manageMarketPlaceWrite = computed(() => this.mayWrite() ?? this.mayTrade);
  protected readonly maySendLetters = computed(
    () => this.manageMarketPlaceWrite() || this.rights.checkIfPermissionExist(CorePermission.writeOnboardingMessages),
  );

  /** With what an embedded step has changed of it. */
  protected readonly shown = linkedSignal(() => this.order());
  /** Nothing until they have been loaded. */
  protected readonly transactions = signal<readonly OrderTransaction[] | null>(null);
  protected readonly movements = signal<'loading' | 'failed' | 'ready'>('loading');
  /** Its payout waits for approval already. */
  protected readonly paymentApproval = signal<Partial<PaymentApproval> | null>(null);
  /** At the desk, no money is confirmed or sent before it is known what has moved, and what is about to. */
  protected readonly canSettle = computed(
    () => !this.atDesk() || (this.movements() === 'ready' && !this.paymentApproval()),
  );
  protected readonly routing = payoutRouting(() =>
    this.atDesk() && !isSettled(this.shown()) ? this.order() : undefined,
  );
  protected readonly lookAtIt: OrderActions['look'] = (id, stage) => this.actions.look(id, stage);
  /** Its queue would pay it whatever is changed here: first it has to leave the queue. */
  protected readonly isOnItsWay = computed(
    () => isOutwardOpen(this.shown()) && (!this.canSettle() || !!this.routing.waiting()),
  );
  private readonly queues = inject(PayoutQueues);
  protected readonly recipientControls = computed((): AccountControls | null =>
    this.manageMarketPlaceWrite() && isOutwardOpen(this.shown()) && !this.isOnItsWay()
      ? { owner: ofClient(this.shown()), look: () => this.lookAtRecipient(this.shown()) }
      : null,
  );
  private readonly conversion = viewChild(InternalTransferComponent);
  private readonly markingOf = fraudMarking();
  /** As it is now: the order keeps the copy from the day it was booked. */
  protected readonly recipient = checkedRecipient(() => recipientIdOf(this.order()));

  /** How it is to be paid out. */
  protected readonly payout = signal(newPayout());
  protected readonly missing = signal<ReturnType<typeof missingIn>>(null);
  protected readonly gatewayTransactionID = signal('');
  protected readonly help = PaymentMessages;
  protected readonly isIdMissing = signal(false);

  protected readonly showInwardRemittanceOptions = computed(() => isInwardOpen(this.shown()));
  protected readonly showOutwardRemittanceOptions = computed(() => isOutwardOpen(this.shown()));
  protected readonly showOutwardAccordion = computed(() => isOutwardShown(this.shown()));
  protected readonly inwardTransactions = computed(() =>
    (this.transactions() ?? []).filter(({ mode }) => mode === 'user_to_escrow'),
  );
  protected readonly isPaidFromWallet = computed(
    () => !!this.shown().isInitiatedFromWallet && this.shown().status === 'deposit_recorded',
  );
  /** Money from a bank stands on a statement. */
  protected readonly showTransactionIDInput = computed(
    () => this.atDesk() && this.inwardTransactions().some(({ isInitiatedFromWallet }) => !isInitiatedFromWallet),
  );
  protected readonly monitoring = resource({
    params: () => (this.atDesk() && this.showOutwardAccordion() ? this.shown().reference : undefined),
    loader: async ({ params }) =>
      ((await this.orders.getTransactionMonitoringResponse(params))?.response ?? null) as MonitoringReport | null,
  });
  protected readonly report = computed(() => (this.monitoring.hasValue() ? this.monitoring.value() : null));
  /** Without a report there is nothing to warn of, unless it did not load. */
  private readonly isDoubtful = computed(
    () => !!this.monitoring.error() || (!!this.report() && this.report()!.state !== 'accepted'),
  );
  protected readonly outwardTransaction = computed(() =>
    this.transactions()?.find(({ mode }) => mode === 'escrow_to_user'),
  );
  protected readonly outwardTransactionSource = computed(() => {
    const { paymentGateway, accountFrom } = this.outwardTransaction() ?? {};
    const source = paymentGateway || accountFrom?.bankName;
    return source ? `through ${source}` : '';
  });
  protected readonly accountTo = this.recipient.account;
  /** A payout that has left, or is about to, goes to the account as it was then. */
  protected readonly isPaidOut = computed(() => isSettled(this.shown()));
  protected readonly paidAccount = computed((): Recipient | null => {
    const account = this.isPaidOut() ? this.outwardTransaction()?.accountTo : this.paymentApproval()?.account;
    return account ? { id: recipientIdOf(this.shown()) ?? '', ...account } : null;
  });
  protected readonly accountTitle = computed(() => AccountUtils.getTitle(this.accountTo()));
  protected readonly isENOutwardTxn = computed(() => isBankPayout(this.shown()));
  protected readonly canPayOut = computed(
    () =>
      this.manageMarketPlaceWrite() &&
      this.showOutwardRemittanceOptions() &&
      this.canSettle() &&
      (!recipientIdOf(this.order()) || !!this.accountTo() || this.recipient.failed()),
  );
  protected readonly canAcknowledge = computed(
    () => this.manageMarketPlaceWrite() && this.showInwardRemittanceOptions() && this.canSettle(),
  );
  /** Until then, the conversion is the next step, not the payout. */
  protected readonly isConverted = computed(() => !this.shown().isLiveRate || !!this.shown().executedRate);
  protected readonly isRefunded = computed(() => this.shown().transactionState === 'refunded');
  protected readonly step = computed(() => {
    if (!orderObstacle(this.shown(), 'pay')) return 'money';
    return orderObstacle(this.shown(), 'address') ? null : 'recipient';
  });

  protected readonly texts = computed(() => {
    const order = this.shown();
    return {
      moneyIn: amountText(order.amountFrom, order.currencyFrom.currencyName),
      moneyOut: amountText(order.amountTo, order.currencyTo.currencyName),
    };
  });
  private readonly client = computed(() => this.shown().userRecord?.company?.companyName ?? 'the client');
  private readonly payoutText = computed(() =>
    this.accountTo()
      ? `${this.texts().moneyOut} from ${this.client()} to ${this.accountTitle()}`
      : `${this.texts().moneyOut} to ${this.client()}`,
  );
  protected readonly way = computed(() =>
    this.canPayOut() && this.accountTo() ? { from: this.client(), to: this.accountTitle() } : null,
  );
  /** What keeps the payout back. */
  protected readonly why = computed(() => {
    if (!this.canPayOut() || this.isPayable()) return '';
    if (this.routing.waiting()) return 'Waits in the routing queue';
    if (this.recipient.awaitsReview()) return 'The recipient’s account has to be reviewed first.';
    return this.routing.failed() ? 'It may wait in the routing queue.' : '';
  });
  protected readonly stops = computed((): BrioMenuEntry[] => {
    const [order, atDesk] = [this.shown(), this.atDesk()];
    const stop = (title: string, action: () => void, icon: BrioMenuEntry['icon'] = 'error'): BrioMenuEntry => ({
      ...{ title, action, icon, danger: true, disabled: this.busy() },
    });
    const fraud = atDesk && this.markingOf(order.reference, this.fraudMark(), () => this.fraudChanged.emit());
    if (!this.manageMarketPlaceWrite()) return fraud ? [fraud] : [];
    const waiting = this.routing.waiting();
    const may = (action: OrderAction) => !this.isOnItsWay() && !orderObstacle(order, action);
    // The routing queue would still pay what has gone back.
    const mayRefund = atDesk && may('refund') && this.canSettle() && !this.routing.isTaken();
    return [
      ...(waiting
        ? [{ ...stop('Take out of the queue', () => void this.takeOutOfQueue(), 'undo'), text: `The ${waiting}` }]
        : []),
      ...(may('dispute pay-in') ? [stop('Dispute pay-in', () => this.showInwardDisputeModal())] : []),
      ...(may('dispute payout') ? [stop('Dispute payout', () => this.showOutwardDisputeModal())] : []),
      ...(mayRefund ? [stop('Refund client', () => this.toggleModal(), 'undo')] : []),
      ...(atDesk && may('reset rates') && this.conversion()?.mayReset()
        ? [stop('Reset rates', () => this.conversion()!.showResetDialog(), 'refresh')]
        : []),
      ...(fraud ? [fraud] : []),
      ...(may('archive')
        ? [{ ...stop('Archive order', () => this.showArchiveDialog(false), 'archive'), apart: true }]
        : []),
    ];
  });

  private shownId?: Order['id'];
  /** What the typed payout was for. */
  private shownVersion = '';
  /** Answers of an older refresh are dropped. */
  private refreshed = 0;

  constructor() {
    effect(() => {
      const [order, showsMessages] = [this.order(), this.showCommunication()];
      untracked(() => this.refresh(order, showsMessages));
    });
  }

  private async takeOutOfQueue(): Promise<void> {
    await this.routing.takeOut();
    if (!this.page.destroyed) this.queueChanged.emit();
  }

  showAcknowledgeInwardTransactionDialog(): void {
    const gatewayTransactionID = this.gatewayTransactionID();
    this.isIdMissing.set(this.showTransactionIDInput() && !gatewayTransactionID.trim());
    if (this.isIdMissing() || !this.canSettle()) return;
    const extra = gatewayTransactionID ? { gatewayTransactionID } : {};
    this.ask(
      'acknowledge inward funds request',
      `${this.texts().moneyIn} from ${this.client()}`,
      (code) => this.setTransactionState('inward_remittance_confirmed', extra, code),
      `Acknowledge ${this.texts().moneyIn}`,
    );
  }

  showInwardDisputeModal(): void {
    this.dispute('dispute inward funds request', 'inward_remittance_disputed');
  }

  showOutwardDisputeModal(): void {
    this.dispute('dispute outward funds request', 'outward_remittance_disputed');
  }

  private dispute(text: string, state: TransactionState): void {
    this.ask(text, `Order ${this.order().reference} of ${this.client()}`, (code) =>
      this.setTransactionState(state, {}, code),
    );
  }

  /** Whether a colleague has changed the order meanwhile, or nobody can tell. What has become of it is shown. */
  private async checkIfOrderIsUpdated(isDispute: boolean): Promise<boolean> {
    const { id } = this.order();
    try {
      await this.actions.look(id, undefined, isDispute);
      return false;
    } catch (failure) {
      if (isSameId(id, this.shownId) && !this.isTold(failure)) this.toaster.error(messageOf(failure));
      return true;
    }
  }

  private async lookAtRecipient(order: Order): Promise<void> {
    let now: Order | undefined;
    try {
      await this.queues.lookAtRecipientOf(order, async () => {
        now = await this.actions.read(order.id);
        return !!now && isOutwardOpen(now);
      });
    } catch (failure) {
      if (failure instanceof ChangedMeanwhile && isSameId(order.id, this.shownId) && !this.page.destroyed) {
        if (now) this.take(now);
        this.loadMovements();
        this.routing.reload();
      }
      throw failure;
    }
  }

  /** A change meanwhile is not told like a failure: that of the recipient stands beside the account. */
  private isTold(failure: unknown): boolean {
    if (!(failure instanceof ChangedMeanwhile)) return false;
    if (!(failure instanceof RecipientChanged) && !this.page.destroyed)
      this.confirmation.showBlockerMessage(failure.message);
    return true;
  }

  showTransferToWalletDialog(): void {
    const about = `${this.texts().moneyOut} to ${this.client()}`;
    if (this.isReadyToPay())
      this.ask(
        "transfer the funds to user's wallet",
        about,
        (code) => this.transferToWallet(code),
        `Transfer ${this.texts().moneyOut}`,
        true,
      );
  }

  /** Looks at the recipient's account once more, and asks for the operator's own code. */
  async showOutwardDialog(): Promise<void> {
    const missing = this.atDesk() ? missingIn(this.payout().choice, this.order().currencyTo.currencyName) : null;
    this.missing.set(missing);
    if (missing === 'bank') this.toaster.error('Please select a bank');
    if (missing || !this.isPayable()) return;
    const { id } = this.order();
    let checked: Pressed<EnteredPayout> | undefined;
    await this.look.run(async (payout) => {
      try {
        if ((await this.recipient.isStillTheSame()) && isSameId(id, this.shownId)) checked = payout;
      } catch (failure) {
        this.toaster.warning(messageOf(failure));
      }
    });
    if (!checked) return;
    const [payout, verb] = [checked, this.payOutLabel(checked)];
    this.ask('submit outward transfer details', this.payoutText(), (code) => this.onSubmit(payout, code), verb, true);
  }

  protected payOutLabel({ choice }: EnteredPayout): string {
    const isQueued = this.atDesk() && isQueuedMode(choice.paymentMode);
    return `${isQueued ? 'Queue payout of' : 'Pay out'} ${this.texts().moneyOut}`;
  }

  protected isPayable(): boolean {
    return this.isReadyToPay() && !!this.accountTo() && !this.recipient.awaitsReview();
  }

  protected isReadyToPay(): boolean {
    return this.canSettle() && !this.monitoring.isLoading() && !this.routing.isTaken();
  }

  /** Pays out to the recipient, or has the payout wait for its approval. */
  async onSubmit(payout: Pressed<EnteredPayout>, code: HeldCode): Promise<void> {
    const { id } = this.order();
    this.takePayout(id, await this.actions.transferToRecipient(payout, this.recipient, code));
  }

  /** Tells the client that the payout is on its way. */
  outwardAcknowledge(): void {
    this.ask('acknowledge outward transfer details', this.payoutText(), (code, payout) =>
      this.acknowledge(payout, code),
    );
  }

  async acknowledge(payout: Pressed<EnteredPayout>, code: HeldCode): Promise<void> {
    const { id, outwardAcknowledge } = this.order();
    if (outwardAcknowledge) return;
    await this.actions.tellClient(payout, this.recipient, code);
    if (isSameId(id, this.shownId)) await this.takeAnew({ outwardAcknowledge: true });
  }

  /** Opens the refund of what is here of the client's money. */
  toggleModal(): void {
    const { id, reference, userRecord } = this.order();
    const changed = () => void (isSameId(id, this.shownId) && this.takeAnew());
    this.operations.showRefundSidePanel({
      id,
      reference,
      client: userRecord?.company?.companyName,
      currencyAmountPairsRefund: refundPairs(this.order()),
      changed,
    });
  }

  async transferToWallet(code: HeldCode): Promise<void> {
    const { id } = this.order();
    this.takePayout(id, await this.actions.transferToWallet(code));
  }

  /** It has been paid, or waits for its approval. */
  private takePayout(id: Order['id'], { order, record }: { order?: Order; record?: PaymentApproval }): void {
    if (order) this.take(order);
    if (record && isSameId(id, this.shownId)) this.paymentApproval.set(record);
  }

  loadMessagePopup(): void {
    const { id, userRecord } = this.order();
    this.notifications.showNewMessagePopup('order', id, userRecord as UserRecord, senders.accounts);
  }

  /** An embedded step went ahead with the order. */
  onProceedCallback(order: Order): void {
    const { amountFrom, overageFee } = order;
    if (!Number.isNaN(readAmount(overageFee))) this.shown.update((shown) => ({ ...shown, amountFrom, overageFee }));
    this.onOrderModifiedCallback.emit({ order });
  }

  /** The answer did not hold the order: it is read, so that the next check knows its last change. */
  private async takeAnew(fields: Partial<Order> = {}): Promise<void> {
    const order = this.order();
    const now = await this.actions.read(order.id).catch(() => undefined);
    this.take({ ...order, ...now, ...fields });
  }

  /** What a part of this panel has made of the order. */
  protected take(order: Order): void {
    if (this.page.destroyed || !isSameId(order.id, this.shownId)) return;
    const isOwners = this.order().isUserOwnerOfParentOrder;
    this.onOrderModifiedCallback.emit({ order });
    if (this.managedByStore()) this.store.dispatch(isOwners ? SetOwnerOrder(order) : SetBidderOrder(order));
  }

  async loadCommunication(): Promise<void> {
    this.store.dispatch(SetMessages([]));
    const { id } = this.order();
    await this.load(from(everyRow((page) => this.notifications.getMessages('orders', id, page))), (messages) => {
      this.store.dispatch(SetMessages(messages));
    });
  }

  protected loadMovements(): void {
    const { id, reference, isLiveRate, isInternal } = this.order();
    const take = (transactions: readonly OrderTransaction[], paymentApproval?: Partial<PaymentApproval> | null) => {
      this.transactions.set(transactions);
      this.paymentApproval.set(paymentApproval ?? null);
      this.movements.set('ready');
    };
    const hasMovements = isLiveRate || isInternal;
    if (!hasMovements && !this.atDesk()) return take([]);
    if (!this.transactions()) this.movements.set('loading');
    // An order without movements of its own may still wait in the queue. Who may not look there is told at the press.
    const held = this.admin.paymentApprovalStatus(reference).pipe(
      catchError((failure) => (isLookRefused(failure) ? of({ paymentApproval: null }) : throwError(() => failure))),
      map(({ paymentApproval }) => ({ transactions: [], paymentApproval })),
    );
    void this.load(
      hasMovements ? this.orders.getTransactions(id) : held,
      ({ transactions, paymentApproval }) => take(transactions, paymentApproval),
      () => this.movements.set('failed'),
    );
  }

  private refresh(order: Order, showsMessages: boolean): void {
    this.refreshed++;
    const version = [order.id, order.updatedAt, order.status, order.transactionState].join();
    if (!isSameId(order.id, this.shownId)) this.store.dispatch(SetMessages([]));
    // A fresh copy of the same order takes nothing of what was typed.
    if (version !== this.shownVersion) {
      this.transactions.set(null);
      this.paymentApproval.set(null);
      this.payout.set(newPayout());
      this.missing.set(null);
      this.gatewayTransactionID.set('');
      this.isIdMissing.set(false);
    }
    this.shownId = order.id;
    this.shownVersion = version;
    this.loadMovements();
    if (showsMessages && order.isLiveRate) void this.loadCommunication();
    else this.store.dispatch(SetMessages([]));
  }

  /** Each part loads for itself, and counts only for the order that asked. */
  private async load<T>(request: Observable<T>, keep: (answer: T) => void, failed?: () => void): Promise<void> {
    const asked = this.refreshed;
    const isLate = () => asked !== this.refreshed || this.page.destroyed;
    try {
      const answer = await firstValueFrom(request);
      if (!isLate()) keep(answer);
    } catch (failure) {
      if (isLate()) return;
      failed?.();
      this.toaster.warning(messageOf(failure));
    }
  }

  /** A colleague may have been quicker, before the question or while it stands: then that is shown, and nothing is done. */
  private ask(
    text: string,
    about: string,
    callback: (code: HeldCode, payout: Pressed<EnteredPayout>) => Promise<void>,
    verb?: string,
    isPayout = false,
  ): void {
    const { id } = this.order();
    // An answer about one order is never applied to the next.
    const isHere = () => isSameId(id, this.shownId) && !this.page.destroyed;
    // It may have turned out meanwhile that the payout is on its way already.
    const isOpen = () => isHere() && !this.busy() && (!isPayout || this.isReadyToPay());
    const isDispute = text.startsWith('dispute');
    void this.look.run(async (payout) => {
      if ((await this.checkIfOrderIsUpdated(isDispute)) || !isHere()) return;
      this.confirmation.showWithCode({
        ...{ text, about, verb },
        isSidePanel: true,
        transactionMonitoringWarning: isPayout && this.atDesk() && this.isDoubtful(),
        callback: async (code) => {
          if (!isOpen()) return;
          await callback(code, payout).catch((failure) => {
            if (!this.isTold(failure)) throw failure;
          });
        },
      });
    });
  }

  private async setTransactionState(state: TransactionState, extra: object, code: HeldCode): Promise<void> {
    this.take(await this.actions.setState(state, extra, code));
  }

  protected showArchiveDialog(recover: boolean): void {
    const order = this.order();
    this.panels
      .openDialog(() => lazy(import('../archive-order-dialog.component')).then((m) => m.ArchiveOrderDialogComponent), {
        inputs: { order, recover, look: () => this.actions.look(order.id, recover ? undefined : 'payout') },
      })
      .closed.subscribe((isDone) => {
        if (isDone && isSameId(order.id, this.shownId)) void this.takeAnew({ archive: !recover });
      });
  }
}
