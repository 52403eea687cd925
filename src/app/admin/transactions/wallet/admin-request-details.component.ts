/*
 * Shows one transfer request and lets operators complete, dispute, refund, delete or settle it.
 * The request's reference, state and archive flag form a version; when it changes, approval,
 * monitoring and order data load again and the payout choice is reset. Computed signals turn these
 * results into what can be done now, or why it can't. Most actions pass through a confirmation
 * tied to the request's ID and then through `RequestActions`, which calls back here to read
 * context, reload data and tell the host. Completing a request first checks the form and the
 * recipient.
 */
import { Component, DestroyRef, computed, inject, input, linkedSignal, output, resource } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { from } from 'rxjs';

import { AccountDetailComponent } from '@app/admin/accounts/account-detail.component';
import { EditAccountComponent } from '@app/admin/accounts/edit-account.component';
import { CaseManagementComponent } from '@app/admin/follow-ups/case-management.component';
import { fraudMarking } from '@app/admin/orders/fraud/fraud.marking';
import { OrderTrackerComponent } from '@app/admin/orders/panel/order-tracker.component';
import { earlierPayoutWarning } from '@app/admin/orders/earlier.payout.text';
import { EscrowBalanceComponent } from '@app/admin/orders/settlement/escrow-balance.component';
import { ApprovalNoticeComponent } from '@app/admin/payments/approval-notice.component';
import { CardDetailComponent } from '@app/admin/payments/card-detail.component';
import { CardTransactionComponent } from '@app/admin/payments/card-transaction.component';
import { DeskBarComponent } from '@app/admin/payments/desk-bar.component';
import { underlyingOrderReader } from '@app/admin/payments/underlying.order.reader';
import { PayoutChoiceComponent } from '@app/admin/payments/payout-choice.component';
import { PayoutQueues, type QueuedAction } from '@app/admin/payments/payout.routing';
import { queueStatusText } from '@app/admin/payments/queue.status.text';
import { type MonitoringReport, TMReportComponent } from '@app/admin/payments/tmreport.component';
import { RecipientCheckComponent } from '@app/admin/recipients/recipient-check.component';
import { RecipientChanged, checkedRecipient } from '@app/domain/recipients/checked.recipient';
import { GONE } from '@app/domain/recipients/recipient.changes';
import { amountText, moneyText } from '@app/core/format/amount';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { type FormSnapshot, snapshotRunner } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { ConfirmationModalService, type ConfirmationTexts } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { messageOf } from '@app/core/requests/failure';
import { isFinalFailure } from '@app/core/requests/seen';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import { completionOf, moneyOfRequest } from '@app/domain/orders/money.location';
import { type FraudMark, OrderService } from '@app/domain/orders/order.service';
import { totalDue } from '@app/domain/orders/order.amounts';
import { orderPhaseText } from '@app/domain/orders/order.rules';
import {
  type PayoutChoice,
  atBank,
  missingField,
  newPayoutChoice,
  sentChoice,
} from '@app/domain/payouts/payout.choice';
import { AdminService } from '@app/domain/people/admin.service';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { AccountControls } from '@app/domain/recipients/recipient.modal.service';
import { ofClient } from '@app/domain/wallets/recipient';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import {
  type RequestContext,
  acknowledgeActionLabel,
  completionObstacle,
  canDelete,
  canDispute,
  isPayout,
  requestObstacle,
} from '@app/domain/wallets/request.rules';
import { releaseWarning, paymentObstacle } from '@app/domain/payments/payment.stops';
import { refundOfRequest, refundableAmountsOfRequest } from '@app/domain/wallets/refunds';
import type { TransferRequest, TransferWallet } from '@app/domain/wallets/transfer.request';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import type { BrioMenuEntry } from '@brio/menu.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { type Completion, RequestActions } from './request.actions';
import { afterDeletion, typeOf } from './request.status';

/** The default partner bank for incoming and outgoing money. */
const DEFAULT_SOURCE_BANK = 'FW';
/**
 * Used both as the initial payer of a choice and as the blank passed to `sentChoice`. All requests
 * share this one object, so replace it with a copy instead of changing it in place.
 */
const emptyPayer = {
  enabled: true,
  payerAddress: '',
  payerCity: '',
  payerPostcode: '',
  payerCountry: '',
  payerCompanyName: '',
  payerIdentificationType: '',
  payerIdentificationValue: '',
  payer_state_or_province: '',
};

/** What a confirmation says besides the amount, the sender and the recipient. */
interface ConfirmationDetails {
  /** The bank that a payout goes to, such as " at Zenith Bank". */
  bank?: string;
  /** What the action leads to, or what speaks against it. */
  consequence?: string;
}

/**
 * Names a wallet by its owner and its label, or its currency if the label is empty. Owner "A" with
 * no label and currency "USD" gives "A, USD"; without a wallet the result is empty.
 */
function ownerAndName(wallet?: TransferWallet): string {
  const name = wallet?.customReferenceLabel || wallet?.currency?.currencyName;
  return [wallet?.userRecord?.company?.companyName, name].filter(Boolean).join(', ');
}

/** A request to move money into or out of a client's wallet, and what operators can do with it. */
@Component({
  selector: 'app-admin-request-details',
  imports: [
    AccountDetailComponent,
    ApprovalNoticeComponent,
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioAmountComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioSkeletonComponent,
    CardDetailComponent,
    CardTransactionComponent,
    CaseManagementComponent,
    DeskBarComponent,
    DetailRowsComponent,
    EditAccountComponent,
    EscrowBalanceComponent,
    FormatTimePipe,
    OrderTrackerComponent,
    PayoutChoiceComponent,
    RecipientCheckComponent,
    TMReportComponent,
  ],
  host: { class: 'flex min-h-full flex-col' },
  templateUrl: './admin-request-details.component.html',
})
export class AdminRequestDetailsComponent {
  readonly request = input.required<TransferRequest>();
  /** Whether the operator may change the requests of this list. */
  readonly allowWalletActions = input(false);
  /** Whether the payout is, or may be, in the routing queue. */
  readonly paymentQueued = input(false);
  /** Whether the payout is known to be in the routing queue. */
  readonly isInRoutingQueue = input(false);
  /** The best vendors for this payout, in words. */
  readonly bestVendors = input('');
  /** `undefined` until it's known. */
  readonly fraudMark = input<FraudMark | null>();
  /** Whether the content that the host puts beside the request is shown instead of it. */
  readonly isCovered = input(false);
  /**
   * Only asks the host to take the payout out of the routing queue; nothing is removed here.
   */
  readonly queueRemovalRequested = output();
  /** Emits when the payout may have entered or left a queue. */
  readonly queueChanged = output();
  /**
   * The mark itself is an input, so the host has to supply the new one after this event.
   */
  readonly fraudChanged = output();
  readonly onRequestModifiedCallback = output<boolean>();

  private readonly admin = inject(AdminService);
  private readonly cards = inject(LumraCardsService);
  private readonly orders = inject(OrderService);
  private readonly operations = inject(OperationsModalService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  private readonly queues = inject(PayoutQueues);
  private readonly readUnderlyingOrder = underlyingOrderReader();
  private readonly destroyRef = inject(DestroyRef);
  private readonly hasLeftPage = watchPageLeave();
  /**
   * These callbacks name fields that are declared further down, such as `approval` and `order`.
   * That works only as long as none of them is called while the component is being constructed.
   */
  private readonly actions = new RequestActions(this.request, () => this.onRequestModifiedCallback.emit(true), {
    shown: () => ({ queuedAction: this.queuedAction(), ...this.orderContext() }),
    read: async () => {
      // Both are read before the first wait, so the queue and the order are looked up for the same
      // request even if the input changes meanwhile.
      const [request, isConversionHalf] = [this.request(), !!this.conversionAction()];
      const [queuedAction, order] = await Promise.all([
        this.isPendingPayout() ? this.queues.findQueuedAction(request, 'payout') : null,
        isConversionHalf ? this.readOrderStatus(request.reference) : null,
      ]);
      // The empty `orderState` is a default that a conversion's order overwrites. For other
      // requests `order` is `null`, and spreading that adds nothing.
      return { queuedAction, orderState: '', ...order };
    },
    // Also runs when an action finishes after the component is gone, and Angular throws if a
    // destroyed output emits, hence the check.
    reload: () => {
      this.approval.reload();
      this.order.reload();
      if (!this.destroyRef.destroyed) this.queueChanged.emit();
    },
  });
  /**
   * What the operator may not choose is not sent as chosen: without `canChoose()`, the payment
   * mode is "manual" whatever the form holds. The transaction ID is trimmed just as in the check
   * for a missing one.
   */
  private readonly submission = snapshotRunner((): Completion => ({
    choice: sentChoice(this.canChoose() ? this.choice() : { ...this.choice(), paymentMode: 'manual' }, emptyPayer),
    transactionID: this.gatewayTransactionID().trim(),
  }));
  private readonly fraudMenuEntryOf = fraudMarking();
  /**
   * Covers the recipient check before the confirmation as well as the action after it, so neither
   * starts while the other is running.
   */
  protected readonly busy = computed(() => this.actions.busy() || this.submission.busy());

  /** Identifies one state of the request: when it changes, data is reloaded and the choice is reset. */
  private readonly version = computed(() => {
    const { reference, state, archive } = this.request();
    // A string compares by value, so a new request object with the same three values reloads
    // nothing and keeps what was entered. Changes to other fields, such as the amount, don't count
    // as a new version.
    return JSON.stringify([reference, state, !!archive]);
  });
  /**
   * With `undefined` as its parameter the resource stays idle, so a request without a next step
   * never has an approval value. `mayBeQueued` then remains true, which `isQueued` corrects.
   */
  protected readonly approval = rxResource({
    params: () => (acknowledgeActionLabel(this.request()) ? this.version() : undefined),
    stream: () => this.admin.paymentApprovalStatus(this.request().reference),
  });
  /**
   * Whether the approval queue can't be read at all, as opposed to a lost connection. Operators are told once when
   * they act, and can continue with the next click.
   */
  private readonly isApprovalUnreadable = computed(() => isFinalFailure(this.approval.error()));
  /**
   * A failure that may pass. The payout then counts as possibly queued and can't be acknowledged
   * until a reload succeeds, whereas a final failure lets the operator go on.
   */
  protected readonly isApprovalUnknown = computed(() => !!this.approval.error() && !this.isApprovalUnreadable());
  /**
   * `hasValue()` comes first because reading the value of a failed resource can throw. `null`
   * means either no approval or none loaded yet.
   */
  protected readonly paymentApproval = computed(() =>
    this.approval.hasValue() ? (this.approval.value().paymentApproval ?? null) : null,
  );
  /**
   * The routing queue wins over an approval. `null` can also mean that the approval hasn't loaded,
   * so use `mayBeQueued` where a wrong "no" would do harm.
   */
  private readonly queuedAction = computed((): QueuedAction => {
    if (this.isInRoutingQueue()) return 'payment';
    return this.paymentApproval() ? 'approval' : null;
  });
  /** Whether the payout is in a queue, which is assumed until it's known. */
  private readonly mayBeQueued = computed(
    () =>
      (!this.approval.hasValue() && !this.isApprovalUnreadable()) || !!this.paymentApproval() || this.paymentQueued(),
  );
  protected readonly monitoring = rxResource({
    params: () => this.version(),
    stream: () => from(this.orders.getTransactionMonitoringResponse(this.request().reference)),
  });
  /**
   * Three cases: a report, `null` when the answer holds none, and `undefined` while loading or
   * after a failure.
   */
  protected readonly tmData = computed(() =>
    this.monitoring.hasValue() ? ((this.monitoring.value()?.response ?? null) as MonitoringReport | null) : undefined,
  );
  /** The card that was used for a deposit. */
  protected readonly card = computed(() => {
    // Taking out the two fields and putting them back after the check gives the result a type in
    // which both are present. If either is missing, there is no card to show.
    const { bin, hashedCardNumber, ...checks } = this.request().cardTopUpRequest ?? {};
    return bin && hashedCardNumber ? { ...checks, bin, hashedCardNumber } : null;
  });
  /** The withdrawal, as recorded by the card's processor. */
  protected readonly cardTransaction = rxResource({
    // Depends on the reference rather than the version, so a change of state doesn't fetch the
    // transaction again.
    params: () => (this.request().type === 'card_withdrawal' ? this.request().reference : undefined),
    stream: ({ params }) => this.cards.getTransactionDetail(params),
  });

  /** Kept when the state changes: by this ID, the back end recognises a payment that it has already credited. */
  protected readonly gatewayTransactionID = linkedSignal({
    source: computed(() => this.request().id),
    computation: () => '',
  });
  protected readonly isIdMissing = linkedSignal({
    source: computed(() => [this.gatewayTransactionID(), this.version()].join()),
    // Set by `showAcknowledgeDialog` and cleared as soon as the ID is edited or the request
    // changes state.
    computation: () => false,
  });
  protected readonly needsTransactionID = computed(
    () => this.request().type === 'account_to_wallet' && this.request().state === 'requested',
  );
  protected readonly completionLabel = computed(() => {
    // An empty label passes through unchanged, so other members test this value to learn whether
    // the request has a next step at all. Labels other than "TRANSFER" all read "Acknowledge".
    const label = acknowledgeActionLabel(this.request());
    return label && (label === 'TRANSFER' ? 'Transfer' : 'Acknowledge');
  });

  /** Reset to the defaults when the state of the request changes. */
  protected readonly choice = linkedSignal<string, PayoutChoice>({
    source: this.version,
    computation: () => ({ ...newPayoutChoice(), sourceBank: DEFAULT_SOURCE_BANK, currencyCloudWTR: emptyPayer }),
  });
  protected readonly missing = linkedSignal<PayoutChoice, ReturnType<typeof missingField>>({
    source: this.choice,
    // Any new choice clears the marked field. This relies on the choice being replaced, since
    // changing the object in place wouldn't be noticed.
    computation: () => null,
  });
  /**
   * A payout that still has a step to take. Deposits and finished payouts are left out, and with
   * them the recipient checks below.
   */
  protected readonly isPendingPayout = computed(() => isPayout(this.request()) && !!this.completionLabel());
  protected readonly recipient = checkedRecipient(() =>
    this.isPendingPayout() ? this.request().account?.id : undefined,
  );
  /**
   * Prefers the account from the recipient check; the copy in the request fills in until that
   * arrives, or when no check takes place.
   */
  protected readonly account = computed(() => this.recipient.account() ?? this.request().account);
  /**
   * Needs the checked account, not just the request's copy. Once there is an approval record the
   * choice is closed.
   */
  protected readonly canChoose = computed(
    () => this.allowWalletActions() && this.isPendingPayout() && !!this.recipient.account() && !this.paymentApproval(),
  );
  protected readonly recipientControls = computed((): AccountControls => {
    // Held in a constant so that the owner, the recheck and the payment text all concern the same
    // request, even if the input changes while the account is being edited.
    const request = this.request();
    return {
      owner: ofClient(request),
      recheck: () => this.queues.ensureRecipientEditable(request, () => this.actions.obstacle(request)),
      payment: `The payout of ${this.amount()} for ${request.reference}`,
    };
  });
  /** The client's own account, as reported with incoming money. */
  protected readonly paidFrom = computed(() => {
    const account = this.request().accountFrom;
    if (!account) return null;
    const { accountNumber, bankName } = account;
    // The rows appear in the order in which these keys are written. Missing values become empty
    // strings, so a row is kept even if the bank didn't report its value.
    const rows = { 'Account name': AccountUtils.getTitle(account), 'Account number': accountNumber, Bank: bankName };
    return Object.entries(rows).map(([key, value]) => ({ key, value: value ?? '' }));
  });
  /** A transfer between wallets may involve two businesses. */
  protected readonly wallets = computed(() => {
    const { type, wallet, toWallet } = this.request();
    if (type !== 'wallet_to_wallet') return null;
    return [
      { key: 'From', value: ownerAndName(wallet) },
      { key: 'To', value: ownerAndName(toWallet) },
    ];
  });
  /** Who pays whom, shown beside the button that moves the money. */
  protected readonly parties = computed(() => {
    // `null` unless a pending payout has an account with a title; `confirmationFor` then names the
    // client alone.
    const { userRecord } = this.request();
    const to = AccountUtils.getTitle(this.account());
    return this.isPendingPayout() && to ? { from: userRecord?.company?.companyName ?? 'the client', to } : null;
  });
  /**
   * Unlike `queueObstacle`, this doesn't pass on a dispute: an operator can still submit a
   * disputed payout, and `completeRequest` handles the dispute afterwards.
   */
  private readonly bankPayoutObstacle = computed(() =>
    this.isPendingPayout() ? paymentObstacle('byOperator', { company: this.request().userRecord?.company }) : undefined,
  );
  /** What keeps a queued payout in its queue. */
  protected readonly queueObstacle = computed(() => {
    const { state, userRecord } = this.request();
    // A deleted recipient is reported before anything about the company, as the payout has nowhere
    // to go.
    if (this.recipient.isDeleted()) return GONE;
    return paymentObstacle('fromQueue', { company: userRecord?.company, isDisputed: state === 'disputed' });
  });
  /**
   * Also false for requests without a next step, because their approval is never loaded and
   * `mayBeQueued` stays true.
   */
  protected readonly canAcknowledge = computed(() => {
    if (this.bankPayoutObstacle()) return false;
    // A payout without an account has no recipient to check and isn't held back for that.
    const isPayable = !this.isPendingPayout() || !this.request().account || this.isRecipientReady();
    // `undefined` means that the fraud mark isn't known yet, while `null` is a known answer.
    // Waiting for it ensures that the confirmation can include the warning.
    const isWarningKnown = !this.isPendingPayout() || this.fraudMark() !== undefined;
    // Monitoring holds the step back only while it loads. If it fails, the operator can go on but
    // gets a warning in the confirmation.
    return isPayable && isWarningKnown && !this.mayBeQueued() && !this.monitoring.isLoading();
  });
  /** What is keeping the next step back. */
  protected readonly unavailableReason = computed(() => {
    // The order of these checks decides which reason is shown when several apply: a queue comes
    // before the recipient, and the recipient before the company. An empty result may also mean
    // that data is still loading.
    if (!this.completionLabel()) return completionObstacle(this.request());
    if (this.canAcknowledge() || this.isApprovalUnknown()) return '';
    if (this.isInRoutingQueue()) return 'Waiting in the routing queue';
    const approval = this.paymentApproval();
    // An obstacle says more than the queue's status, so it goes first. The status starts a
    // sentence here, so "waiting" becomes "Waiting".
    if (approval)
      return this.queueObstacle() ?? queueStatusText(approval).replace(/^./, (first) => first.toUpperCase());
    if (this.recipient.isDeleted()) return GONE;
    if (this.recipient.awaitsReview()) return 'The recipient’s account has to be reviewed first.';
    return this.bankPayoutObstacle() ?? '';
  });
  private readonly isRecipientReady = computed(() => !!this.recipient.account() && !this.recipient.awaitsReview());

  /**
   * `requestObstacle` names what speaks against an action, so an empty answer means that the
   * action is possible.
   */
  protected readonly isFreeze = computed(() => !requestObstacle(this.request(), 'settle freeze'));
  /** The action for one half of a conversion. Whether its order allows it is up to `conversionObstacle`. */
  protected readonly conversionAction = computed(() =>
    (['take for order', 'pay from order'] as const).find((action) => !requestObstacle(this.request(), action)),
  );
  /**
   * Loaded only for a conversion half, since only there does the order decide what can be done.
   */
  protected readonly order = resource({
    params: () => (this.conversionAction() ? this.version() : undefined),
    loader: () => this.readOrderStatus(this.request().reference),
  });
  /**
   * Empty until the order has loaded, so a check that must know the order has to ask
   * `order.hasValue()` as well, as `stopActions` does.
   */
  private readonly orderContext = computed(() => (this.order.hasValue() ? this.order.value() : {}));
  protected readonly conversionObstacle = computed(() =>
    this.conversionAction()
      ? requestObstacle(this.request(), this.conversionAction()!, this.orderContext())
      : undefined,
  );

  protected readonly adminEmailWhoCompleted = computed(() => {
    const audit = completionOf(this.request());
    return audit?.userRecord?.profile?.email;
  });
  protected readonly money = computed(() => moneyOfRequest(this.request()));
  protected readonly refund = computed(() => refundOfRequest(this.request()));
  /**
   * Takes the overage fee into account. Confirmations quote `amount`, which leaves it out.
   */
  protected readonly total = computed(() => totalDue(this.request().amount, this.request().overageFee));
  protected readonly totalText = computed(() => amountText(this.total(), this.request().currency.currencyName));
  protected readonly amount = computed(() => amountText(this.request().amount, this.request().currency.currencyName));
  /**
   * `mayBeQueued` alone would be true for finished requests, whose approval is never loaded, and
   * would wrongly hide refunding and deleting there.
   */
  private readonly isQueued = computed(() => !!this.completionLabel() && this.mayBeQueued());
  protected readonly canRefund = computed(
    () => this.allowWalletActions() && !requestObstacle(this.request(), 'refund', { isQueued: this.isQueued() }),
  );
  protected readonly stopActions = computed((): BrioMenuEntry[] => {
    const [request, isQueued] = [this.request(), this.isQueued()];
    // Asks for a loaded order first, so the dispute isn't offered on the strength of an empty
    // context.
    const canDisputeConversion =
      this.order.hasValue() && !requestObstacle(request, 'dispute for order', this.orderContext());
    const stopAction = (title: string, action: () => void, icon: BrioMenuEntry['icon'] = 'error'): BrioMenuEntry => ({
      title,
      action,
      icon,
      danger: true,
    });
    const fraudEntry = this.fraudMenuEntryOf(request.reference, this.fraudMark(), () => this.fraudChanged.emit());
    // Marking fraud doesn't depend on the right to change requests, so that entry is all that
    // remains without it.
    if (!this.allowWalletActions()) return fraudEntry ? [fraudEntry] : [];
    return [
      ...(this.isInRoutingQueue()
        ? [stopAction('Take out of the queue', () => this.queueRemovalRequested.emit(), 'undo')]
        : []),
      ...(canDispute(request) && !isQueued ? [stopAction('Dispute request', () => this.showDisputeDialog())] : []),
      ...(canDisputeConversion ? [stopAction('Dispute request', () => this.showWalletDeductionDisputeDialog())] : []),
      ...(this.canRefund() ? [stopAction('Refund client', () => this.toggleModal(), 'undo')] : []),
      ...(fraudEntry ? [fraudEntry] : []),
      ...(canDelete(request) && !isQueued
        ? [{ ...stopAction('Delete request', () => this.showDeleteDialog(), 'delete'), separatorAbove: true }]
        : []),
    ];
  });
  protected readonly moneyText = moneyText;
  protected readonly isPayout = isPayout;
  protected readonly typeOf = typeOf;

  /**
   * Goes from cheap to slow: first the form, then the recipient, then the confirmation. Nothing is
   * sent from here; `completeRequest` does that once the operator has confirmed with a code.
   */
  async showAcknowledgeDialog(): Promise<void> {
    if (this.busy() || !this.canAcknowledge()) return;
    // Set on every attempt, so an earlier warning disappears once the ID is there. Spaces alone
    // count as missing.
    this.isIdMissing.set(this.needsTransactionID() && !this.gatewayTransactionID().trim());
    if (this.isIdMissing()) return;
    // `false` when there is nothing to choose, which `|| null` below turns into "no field
    // missing".
    const missing = this.canChoose() && missingField(this.choice(), this.request().currency.currencyName);
    this.missing.set(missing || null);
    if (missing === 'bank') this.toaster.error('Please select a bank');
    if (missing) return;
    // A missing report is no reason to warn, unless it failed to load.
    const report = this.tmData();
    // For example, no report gives false, a report in any state but "accepted" gives true, and so
    // does a failed load.
    const isDoubtful = !!this.monitoring.error() || (!!report && report.state !== 'accepted');
    const { id } = this.request();
    await this.submission.run(async (entered) => {
      try {
        // The operator may have moved to another request or left the page during the check, and
        // then no dialog should appear. The dialog isn't awaited, so this run can end while it is
        // open; the confirmed callback does nothing while `busy()` is true.
        if ((await this.isRecipientUnchanged()) && isSameId(id, this.request().id) && !this.hasLeftPage())
          this.confirmWithCode('acknowledge request', (code) => this.completeRequest(entered, code), {
            isDoubtful,
            bank: atBank(entered.choice, this.request().currency.currencyName),
            consequence: this.payoutWarning(),
          });
      } catch (failure) {
        // A recipient check that fails ends in a message, without a confirmation.
        this.toaster.warning(messageOf(failure));
      }
    });
  }

  showDisputeDialog(): void {
    this.confirm('dispute request', () => this.actions.dispute());
  }

  showDeleteDialog(): void {
    this.confirm('delete request', () => this.actions.archive(), afterDeletion(this.request()));
  }

  /**
   * Both directions ask for a code, unlike a dispute or a deletion.
   */
  showWalletFreezeConfirmation(operation: 'ack' | 'return'): void {
    const text = operation === 'ack' ? 'acknowledge freeze amount' : 'return freeze amount';
    this.confirmWithCode(text, (code) => this.actions.settleFreeze(operation, code));
  }

  /**
   * Moves the state of the underlying order, not that of the request.
   * `showWalletDeductionDisputeDialog` is its counterpart for refusing the funds.
   */
  confirmTransferFromWallet(): void {
    const acknowledge = () => this.actions.setOrderState('inward_remittance_confirmed');
    this.confirm("acknowledge the funds from user's wallet", acknowledge);
  }

  showWalletDeductionDisputeDialog(): void {
    this.confirm('dispute request', () => this.actions.setOrderState('inward_remittance_disputed'));
  }

  confirmTransferToWallet(): void {
    this.confirmWithCode("transfer the funds to user's wallet", (code) => this.actions.transferToWallet(code));
  }

  /**
   * Opens the refund panel; calling it again doesn't close it. The panel gets the money as it
   * stands at the click, and reports through `changed` when the request has to be refreshed.
   */
  toggleModal(): void {
    const { id, reference, userRecord } = this.request();
    const client = userRecord?.company?.companyName;
    const changed = () => void this.actions.refresh();
    this.operations.showRefundSidePanel({
      id,
      reference,
      client,
      money: this.money(),
      currencyAmountPairsRefund: refundableAmountsOfRequest(this.request()),
      changed,
    });
  }

  private async completeRequest(entered: FormSnapshot<Completion>, code: ConfirmationCode): Promise<void> {
    // The payout may have been queued in the meantime.
    if (!this.canAcknowledge()) return;
    const { id } = this.request();
    const hasRecipient = this.isPendingPayout() && !!this.request().account;
    // Passed as a function so that `complete` decides when the check runs. `null` tells it that
    // there is no recipient to check.
    const recheckRecipient = async () => (hasRecipient ? this.recipient.recheck() : null);
    const record = await this.actions.complete(entered, recheckRecipient, code);
    // Without a record there is no approval to show. If the operator has moved on to another
    // request, setting the approval would mark the wrong one as queued.
    if (!record || this.destroyRef.destroyed || !isSameId(id, this.request().id)) return;
    // Set directly instead of reloading, so `canAcknowledge` turns false at once and the payout
    // can't be submitted twice.
    this.approval.set({ paymentApproval: record });
    // Queueing the payout settles its dispute.
    if (this.request().state === 'disputed') await this.actions.refresh();
    this.onRequestModifiedCallback.emit(true);
  }

  /**
   * Serves both the `order` resource and the fresh read for `RequestActions`, so the two have the
   * same shape. If no order is found, its state is empty and it counts as not archived.
   */
  private async readOrderStatus(reference: string): Promise<RequestContext> {
    const order = await this.readUnderlyingOrder(reference);
    return {
      orderState: order?.transactionState ?? '',
      orderPhaseText: order && orderPhaseText(order),
      isOrderArchived: !!order?.archive,
    };
  }

  /**
   * True if there is no recipient to compare: for a deposit, or a payout without an account.
   */
  private async isRecipientUnchanged(): Promise<boolean> {
    return !this.isPendingPayout() || !this.request().account || this.recipient.isUnchanged();
  }

  private confirm(text: string, callback: () => Promise<void>, consequence = ''): void {
    this.confirmation.confirm(this.confirmationFor(text, callback, { consequence }));
  }

  /**
   * Separates `isDoubtful` from the details because it becomes a flag of the dialog, while the
   * rest goes into the summary.
   */
  private confirmWithCode(
    text: string,
    callback: (code: ConfirmationCode) => Promise<void>,
    { isDoubtful = false, ...details }: ConfirmationDetails & { isDoubtful?: boolean } = {},
  ): void {
    this.confirmation.showWithCode({
      ...this.confirmationFor(text, callback, details),
      transactionMonitoringWarning: isDoubtful,
    });
  }

  /** What the operator should know before this client's money is paid out. */
  private payoutWarning(): string {
    if (!this.isPendingPayout()) return '';
    const warnings = [
      releaseWarning(this.request().userRecord?.company, !!this.fraudMark()),
      earlierPayoutWarning(this.money()),
    ];
    // Empty if neither warning applies, so the summary gets no extra sentence.
    return warnings.filter(Boolean).join(' ');
  }

  /**
   * The type parameter lets one wrapper serve callbacks with and without a code.
   */
  private confirmationFor<Arguments extends unknown[]>(
    text: string,
    callback: (...args: Arguments) => Promise<void>,
    { bank = '', consequence = '' }: ConfirmationDetails = {},
  ): ConfirmationTexts & { text: string; callback: (...args: Arguments) => Promise<void> } {
    // The ID is kept from the moment the dialog opens, for comparison when the operator confirms.
    const { id, userRecord } = this.request();
    const { from, to } = this.parties() ?? { from: userRecord?.company?.companyName ?? 'the client', to: '' };
    // Amount X from A to B with bank " at C" and consequence D reads "X, A to B at C. D". Without
    // a recipient it is "X, A. D": the bank is dropped too.
    const summary = `${this.amount()}, ${from}${to ? ` to ${to}${bank}` : ''}${consequence && `. ${consequence}`}`;
    // The confirmation for one request must never apply to the next.
    const run = async (...args: Arguments) => {
      // Does nothing, without a message, if another request is shown by now or an action is
      // already running.
      if (!isSameId(id, this.request().id) || this.busy()) return;
      // Other failures are thrown on to the confirmation that called this.
      await callback(...args).catch((failure) => {
        // Changes to the recipient are shown beside the account.
        if (!(failure instanceof RecipientChanged)) throw failure;
      });
    };
    return { text, summary, callback: run };
  }
}
