import { NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, computed, inject, input, linkedSignal, resource, viewChild } from '@angular/core';

import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import type { FormSnapshot } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { underlyingBid } from '@app/domain/orders/offer';
import { type Order, recipientIdOf } from '@app/domain/orders/order';
import { isBankPayout, isReadyForPayout, isSettled, orderObstacle, phaseOf } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { paymentObstacle } from '@app/domain/payments/payment.stops';
import { PaymentMessages } from '@app/domain/payouts/payment.messages';
import { atBank, missingField } from '@app/domain/payouts/payout.choice';
import { isQueuedMode } from '@app/domain/payouts/payout.modes';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { checkedRecipient } from '@app/domain/recipients/checked.recipient';
import { GONE } from '@app/domain/recipients/recipient.changes';
import type { AccountControls } from '@app/domain/recipients/recipient.modal.service';
import { type Recipient, ofClient } from '@app/domain/wallets/recipient';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { headingLevel } from '@brio/heading-level';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import { AccountDetailComponent } from '../../accounts/account-detail.component';
import { ApprovalNoticeComponent } from '../../payments/approval-notice.component';
import { PayoutQueues } from '../../payments/payout.routing';
import { type MonitoringReport, TMReportComponent } from '../../payments/tmreport.component';
import { RecipientCheckComponent } from '../../recipients/recipient-check.component';
import { EscrowBalanceComponent } from './escrow-balance.component';
import { type EnteredPayout, OrderPayoutComponent } from './order-payout.component';
import type { OrderSettlement } from './order.settlement';
import { TransactionDetailComponent } from './transaction-detail.component';

/** The payout of an order, once the client's money was received: to the recipient, or into the client's wallet. */
@Component({
  selector: 'app-pay-out',
  imports: [
    AccountDetailComponent,
    ApprovalNoticeComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioSkeletonComponent,
    BrioTooltipDirective,
    EscrowBalanceComponent,
    FormatDatePipe,
    NgTemplateOutlet,
    OrderPayoutComponent,
    RecipientCheckComponent,
    TMReportComponent,
    TransactionDetailComponent,
  ],
  host: { class: 'contents' },
  templateUrl: './pay-out.component.html',
})
export class PayOutComponent {
  readonly settlement = input.required<OrderSettlement>();

  private readonly orders = inject(OrderService);
  private readonly queues = inject(PayoutQueues);
  private readonly toaster = inject(ToasterService);
  /** The payout buttons. The desk shows them in the bar below. */
  readonly buttons = viewChild.required<TemplateRef<unknown>>('next');
  protected readonly level = headingLevel();
  protected readonly help = PaymentMessages;

  protected readonly shown = computed(() => this.settlement().shown());
  protected readonly atDesk = computed(() => this.settlement().atDesk());
  /**
   * The recipient's current record, as the order only has a copy from the day it was booked. An order keeps its recipient even
   * if its money went into the client's wallet instead.
   */
  protected readonly recipient = checkedRecipient(() => {
    const order = this.settlement().order();
    return phaseOf(order) === 'credited' ? undefined : recipientIdOf(order);
  });
  protected readonly accountTo = this.recipient.account;
  protected readonly accountTitle = computed(() => AccountUtils.getTitle(this.accountTo()));
  /** Whether the order can be paid out now, so that warnings about its payout matter. */
  protected readonly isOpen = computed(() => isReadyForPayout(this.shown()));
  protected readonly recipientControls = computed((): AccountControls | null =>
    this.settlement().canWrite() && this.isOpen() && !this.settlement().mayBeInQueue()
      ? {
          owner: ofClient(this.shown()),
          recheck: () => this.recheckRecipient(this.shown()),
          payment: `The payout of ${this.settlement().texts().moneyOut} for order ${this.shown().reference}`,
        }
      : null,
  );
  protected readonly missing = linkedSignal<string, ReturnType<typeof missingField>>({
    source: computed(() => this.settlement().version()),
    computation: () => null,
  });

  protected readonly monitoring = resource({
    params: () => (this.atDesk() && this.settlement().isFunded() ? this.shown().reference : undefined),
    loader: async ({ params }) =>
      ((await this.orders.getTransactionMonitoringResponse(params))?.response ?? null) as MonitoringReport | null,
  });
  protected readonly report = computed(() => (this.monitoring.hasValue() ? this.monitoring.value() : null));
  /** What the confirmation checks about the payout. */
  private readonly payoutChecks = {
    isReady: () => this.isReadyToPay(),
    /** A missing report is no reason to warn, unless it failed to load. */
    isDoubtful: () => !!this.monitoring.error() || (!!this.report() && this.report()!.state !== 'accepted'),
  };

  /** Newest first. */
  protected readonly payouts = computed(() => (this.settlement().money().payouts ?? []).toReversed());
  /** Whether nothing is left to pay out, which includes refunded orders. */
  protected readonly isSettled = computed(() => isSettled(this.shown()));
  /** The account of a payout that has left or is queued, as it was at the time. */
  protected readonly paidAccount = computed((): Recipient | null => {
    const account = this.isSettled() ? this.payouts().at(0)?.account : this.settlement().paymentApproval()?.account;
    return account ? { id: recipientIdOf(this.shown()) ?? '', ...account } : null;
  });
  protected readonly isENOutwardTxn = computed(() => isBankPayout(this.shown()));
  /** Whether the order was refunded before anything was paid out, so that the intended account gets nothing. */
  protected readonly wasNeverPaidOut = computed(
    () => this.shown().transactionState === 'refunded' && this.settlement().money().payouts?.length === 0,
  );
  /** The text shown in place of an account. */
  protected readonly noAccountText = computed(() => {
    const isBidRejected = !this.isSettled() && underlyingBid(this.shown())?.state === 'rejected';
    if (this.shown().transactionState === 'refunded' || isBidRejected) return 'Nothing will be paid out.';
    if (this.recipient.isDeleted()) return GONE;
    if (this.recipient.failed()) return 'The recipient’s account did not load.';
    return this.isENOutwardTxn()
      ? 'This order goes to a bank account, but has none.'
      : `This order ${this.isSettled() ? 'has gone' : 'goes'} into the client's wallet.`;
  });

  readonly canPayOut = computed(
    () =>
      this.settlement().canWrite() &&
      this.isOpen() &&
      this.settlement().canSettle() &&
      (!recipientIdOf(this.settlement().order()) ||
        !!this.accountTo() ||
        this.recipient.failed() ||
        this.recipient.isDeleted()),
  );
  /** Where the money can go if its recipient was deleted. */
  protected readonly alternative = computed(() => {
    if (!this.canPayOut()) return '';
    const refund = this.atDesk() ? ', or refund the client' : '';
    return `Transfer the money to the client’s wallet, from where it can go to another recipient${refund}.`;
  });
  readonly parties = computed(() =>
    this.canPayOut() && this.accountTo() ? { from: this.settlement().client(), to: this.accountTitle() } : null,
  );
  /** Why this client's money can't go to a bank account. Problems with the recipient are shown separately. */
  protected readonly bankPayoutObstacle = computed(() =>
    paymentObstacle('byOperator', { company: this.shown().userRecord?.company }),
  );
  /** Why one side of a trade can't be paid out. For a queued payout, the reason is shown with its queue entry. */
  protected readonly payoutObstacle = computed(() => {
    const { archive } = this.shown();
    const isIrrelevant = this.isSettled() || archive || this.settlement().paymentApproval();
    return isIrrelevant ? undefined : orderObstacle(this.shown(), 'pay out');
  });
  /** What keeps a queued payout in its queue. */
  protected readonly queueObstacle = computed(() => {
    const { transactionState, userRecord } = this.shown();
    const isDisputed = transactionState === 'outward_remittance_disputed';
    const obstacle = orderObstacle(this.shown(), 'pay out') ?? (this.recipient.isDeleted() ? GONE : undefined);
    return obstacle ?? paymentObstacle('fromQueue', { company: userRecord?.company, isDisputed });
  });
  /** What is keeping the payout back. */
  readonly unavailableReason = computed(() => {
    const { routing } = this.settlement();
    if (!this.canPayOut() || this.isPayable()) return '';
    if (routing.queuedAction()) return 'Waiting in the routing queue';
    if (this.recipient.awaitsReview()) return 'The recipient’s account has to be reviewed first.';
    if (this.bankPayoutObstacle()) return this.bankPayoutObstacle()!;
    return routing.failed() ? 'It may be in the routing queue.' : '';
  });
  private readonly payoutText = computed(() => {
    const { client, texts } = this.settlement();
    return this.accountTo()
      ? `${texts().moneyOut} from ${client()} to ${this.accountTitle()}`
      : `${texts().moneyOut} to ${client()}`;
  });

  protected payOutLabel({ choice }: EnteredPayout): string {
    const isQueued = this.atDesk() && isQueuedMode(choice.paymentMode);
    return `${isQueued ? 'Queue payout of' : 'Pay out'} ${this.settlement().texts().moneyOut}`;
  }

  protected isPayable(): boolean {
    return this.isReadyToPay() && !!this.accountTo() && !this.recipient.awaitsReview() && !this.bankPayoutObstacle();
  }

  protected isReadyToPay(): boolean {
    const { canSettle, isFraudMarkLoaded, routing } = this.settlement();
    return canSettle() && isFraudMarkLoaded() && !this.monitoring.isLoading() && !routing.mayBeRouted();
  }

  protected showTransferToWalletDialog(): void {
    const { client, texts } = this.settlement();
    if (this.isReadyToPay())
      this.settlement().confirm({
        text: "transfer the funds to user's wallet",
        summary: `${texts().moneyOut} to ${client()}`,
        confirmLabel: `Transfer ${texts().moneyOut}`,
        action: (code) => this.transferToWallet(code),
        payout: this.payoutChecks,
      });
  }

  /** Checks the recipient's account again, then asks for the operator's code. */
  protected async showOutwardDialog(): Promise<void> {
    const settlement = this.settlement();
    const { id, currencyTo } = settlement.order();
    const missing = this.atDesk() ? missingField(settlement.payout().choice, currencyTo.currencyName) : null;
    this.missing.set(missing);
    if (missing === 'bank') this.toaster.error('Please select a bank');
    if (missing || !this.isPayable()) return;
    let checked: FormSnapshot<EnteredPayout> | undefined;
    await settlement.submission.run(async (payout) => {
      try {
        if ((await this.recipient.isUnchanged()) && settlement.isShown(id)) checked = payout;
      } catch (failure) {
        this.toaster.warning(messageOf(failure));
      }
    });
    if (!checked) return;
    const payout = checked;
    settlement.confirm({
      text: 'submit outward transfer details',
      summary: `${this.payoutText()}${this.atDesk() ? atBank(payout.choice, currencyTo.currencyName) : ''}`,
      confirmLabel: this.payOutLabel(payout),
      action: (code) => this.onSubmit(payout, code),
      payout: this.payoutChecks,
    });
  }

  /** Tells the client that the payout is on its way. */
  protected outwardAcknowledge(): void {
    this.settlement().confirm({
      text: 'acknowledge outward transfer details',
      summary: this.payoutText(),
      action: (code, payout) => this.acknowledge(payout, code),
    });
  }

  private async acknowledge(payout: FormSnapshot<EnteredPayout>, code: ConfirmationCode): Promise<void> {
    const settlement = this.settlement();
    const { id, outwardAcknowledge } = settlement.order();
    if (outwardAcknowledge) return;
    await settlement.actions.notifyClient(payout, this.recipient, code);
    if (settlement.isShown(id)) await settlement.reloadOrder({ outwardAcknowledge: true });
  }

  /** Pays the recipient, or queues the payout for approval. */
  private async onSubmit(payout: FormSnapshot<EnteredPayout>, code: ConfirmationCode): Promise<void> {
    const { actions, order } = this.settlement();
    const { id } = order();
    this.applyResult(id, await actions.transferToRecipient(payout, this.recipient, code));
  }

  private async transferToWallet(code: ConfirmationCode): Promise<void> {
    const { actions, order } = this.settlement();
    const { id } = order();
    this.applyResult(id, await actions.transferToWallet(code));
  }

  /** Applies the result: an order that was paid out, or a payout that is awaiting approval. */
  private applyResult(id: Order['id'], { order, record }: { order?: Order; record?: PaymentApproval }): void {
    if (order) this.settlement().reportOrder(order);
    if (!record || !this.settlement().isShown(id)) return;
    this.settlement().paymentApproval.set(record);
    // Queueing the payout settles its dispute.
    if (this.shown().transactionState === 'outward_remittance_disputed') void this.settlement().reloadOrder();
  }

  private async recheckRecipient(order: Order): Promise<void> {
    const settlement = this.settlement();
    let current: Order | undefined;
    try {
      await this.queues.ensureRecipientEditable(order, async () => {
        current = await settlement.actions.read(order.id);
        return current ? orderObstacle(current, 'pay out') : 'This order could not be found again.';
      });
    } catch (failure) {
      if (failure instanceof ConflictError && settlement.isShown(order.id)) {
        if (current) settlement.reportOrder(current);
        settlement.loadMovements();
        settlement.routing.reload();
      }
      throw failure;
    }
  }
}
