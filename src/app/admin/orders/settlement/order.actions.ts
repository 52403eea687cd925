/*
 * Carries out an operator's actions on an order: changing its state, telling the client about a
 * payout, and paying to a wallet or a recipient. Each action hands the shared money runner a
 * check, a request and a way to find out whether the result already exists. The check reads the
 * order again, and the request is built from what that check has seen. Payouts share one path,
 * which either pays at once or queues the payment for approval. The order comes from a function,
 * so an action works on the one shown when it starts.
 */
import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { readAmount } from '@app/core/format/amount';
import { readDate } from '@app/core/format/read.date';
import type { FormSnapshot } from '@app/core/helpers/one.at.a.time';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { messageOf, undefinedIfMissing } from '@app/core/requests/failure';
import type { MoneyRequest } from '@app/core/requests/money.request';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { type Order, type OrderPayout, type TransactionState, recipientIdOf } from '@app/domain/orders/order';
import { isPaidOut } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { sentChoice } from '@app/domain/payouts/payout.choice';
import { isQueuedMode } from '@app/domain/payouts/payout.modes';
import { AdminService } from '@app/domain/people/admin.service';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import type { checkedRecipient } from '@app/domain/recipients/checked.recipient';
import { moneyActionsOf } from '@app/domain/wallets/money.action';
import type { Stage, QueuedAction } from '../../payments/payout.routing';
import { queueStatusText } from '../../payments/queue.status.text';
import { type EnteredPayout, newPayout } from './order-payout.component';

const NOT_SET = 'Error occurred while setting the new transaction state';

type CheckedRecipient = ReturnType<typeof checkedRecipient>;
/**
 * What the checks before a payout hand over: the order as seen and the recipient's account, which
 * is null if the recipient has none.
 */
type SeenPayout = Pick<OrderPayout, 'order' | 'accountTo'>;
/**
 * A payout made at once yields the order, a queued one the approval record. The closing message
 * tells them apart by the record.
 */
interface PaymentResult {
  order?: Order;
  record?: PaymentApproval;
}

/** Operators' actions on an order, each protected against being done twice. */
export class OrderActions {
  private readonly admin = inject(AdminService);
  private readonly orders = inject(OrderService);
  private readonly money = moneyActionsOf(() => this.order().id);
  readonly busy = this.money.busy;

  constructor(
    private readonly order: () => Order,
    private readonly atDesk: () => boolean,
    /** Checks whether a queue has already taken over the step. */
    private readonly findQueuedAction: (stage: Stage) => Promise<QueuedAction>,
    /** Displays the current state of an order that has changed in the meantime. */
    private readonly show: (current: Order) => void,
  ) {}

  /** Checks that no colleague has changed the order, and that no queue has taken over the given stage. */
  recheck<Id>(id: Id, stage?: Stage, isDispute = false): Promise<Seen<Id>> {
    // Kept for the whole check, so the fresh copy is compared with what the operator saw when it
    // began, even if another order is shown meanwhile.
    const shown = this.order();
    return ensureUnchanged<Id, { order: Order; queuedAction: QueuedAction }>(id, {
      recordLabel: 'order',
      shown: { order: shown, queuedAction: null },
      // Both reads run side by side. Without a stage the queues are not asked, and the queued
      // action counts as null.
      read: async () => {
        const [order, queuedAction] = await Promise.all([
          this.read(shown.id),
          stage ? this.findQueuedAction(stage) : null,
        ]);
        // If the order is not found, the shown one takes its place and compares as the same
        // object.
        return { order: order ?? shown, queuedAction };
      },
      // For the shown state this gives [true, null]. A changed order turns the first value false,
      // and a queue that has taken over the stage fills the second, so either one makes the lists
      // differ.
      dependsOn: ({ order, queuedAction }) => [this.isSame(order, shown, isDispute), queuedAction],
      show: (current) => current && this.show(current.order),
    });
  }

  /**
   * Sets a new transaction state and returns the changed order. Failures are thrown again for the
   * caller to display.
   */
  async setState(state: TransactionState, extra: object, code: ConfirmationCode): Promise<Order> {
    const { id, reference } = this.order();
    try {
      const { order } = await this.money.run<{ order: Order }, Seen<Order['id']>>({
        record: ['order', id],
        // The state's name decides how strict the check is. "outward_remittance_disputed" also
        // looks for a queued payout and counts as a dispute; "inward_remittance_disputed" is a
        // dispute too, but asks no queue.
        check: () => this.recheck(id, state.startsWith('outward') ? 'payout' : undefined, state.endsWith('disputed')),
        send: (seen, sendMoneyRequest) => sendMoneyRequest(this.orders.setTransactionState(seen, state, extra, code)),
        // An order that already has the requested state counts as done.
        resultIfDone: () => this.readOrderIf(id, ({ transactionState }) => transactionState === state),
        message: `Order ${reference} has been changed`,
      });
      return order;
    } catch (failure) {
      // A failure with a message of its own is passed on untouched; only one without gets the
      // general text below.
      if (messageOf(failure, '')) throw failure;
      // The confirmation uses the status to tell whether another code is needed.
      const { status } = failure as { status?: number };
      throw Object.assign(new Error(NOT_SET), { status, error: { message: NOT_SET } });
    }
  }

  /** Tells the client that the payout is on its way. */
  async notifyClient(
    payout: FormSnapshot<EnteredPayout>,
    recipient: CheckedRecipient,
    code: ConfirmationCode,
  ): Promise<void> {
    const { id, reference } = this.order();
    await this.money.run<unknown, SeenPayout>({
      record: ['order', id],
      // No stage is given here, so a payout waiting in a queue does not prevent the message to the
      // client.
      check: () => this.recheckWithRecipient(recipient),
      send: (seen, sendMoneyRequest) =>
        sendMoneyRequest(this.orders.outwardAcknowledge(this.payloadOf(payout, seen), seen.order, code)),
      // The acknowledgement recorded on the order is the proof that the client has been told.
      resultIfDone: () => this.readOrderIf(id, (order) => !!order.outwardAcknowledge),
      message: `The client of order ${reference} has been told`,
    });
  }

  /**
   * Pays at once, without the approval queue, and only after checking that no queue has taken over
   * the payout.
   */
  transferToWallet(code: ConfirmationCode) {
    const { id } = this.order();
    return this.payOut(
      false,
      () => this.recheck(id, 'payout'),
      (seen) => this.orders.transferToWallet(seen, undefined, code),
    );
  }

  /** Pays the recipient at once, or queues the payout for approval and returns the queued record. */
  transferToRecipient(payout: FormSnapshot<EnteredPayout>, recipient: CheckedRecipient, code: ConfirmationCode) {
    const [order, { paymentMode }] = [this.order(), payout.choice];
    // Approval exists only at the desk: elsewhere the payout is made at once, whatever the payment
    // mode.
    const isQueued = this.atDesk() && isQueuedMode(paymentMode);
    // The order must have a recipient by now, since the assertion only silences the compiler.
    // Amount and recipient are read before the check, from the same order as the reference.
    const [amount, recipientId] = [readAmount(order.amountTo), recipientIdOf(order)!];
    return this.payOut(
      isQueued,
      () => this.recheckWithRecipient(recipient, 'payout'),
      (seen): MoneyRequest<PaymentResult> => {
        // Both ways send the same payload; the approval queue additionally gets the reference, the
        // amount, the recipient and the mode.
        const payload = this.payloadOf(payout, seen);
        return isQueued
          ? this.admin.addToPaymentQueueManual(order.reference, amount, recipientId, paymentMode, payload, code)
          : this.orders.transferToRecipient(payload, code);
      },
    );
  }

  /**
   * Checks order and recipient in parallel, and a failure of either one stops the action. A
   * recipient without an account is not checked.
   */
  private async recheckWithRecipient(recipient: CheckedRecipient, stage?: Stage): Promise<SeenPayout> {
    const { id } = this.order();
    const [order, accountTo] = await Promise.all([
      this.recheck(id, stage),
      recipient.account() ? recipient.recheck() : null,
    ]);
    return { order, accountTo };
  }

  /**
   * Builds what the server gets from the form and the checked records. The desk sends its chosen
   * payout fields, others only whether the money comes from escrow.
   */
  private payloadOf(payout: EnteredPayout, seen: SeenPayout): OrderPayout {
    const { amountTo, currencyTo } = this.order();
    const { choice, payFromEscrow } = payout;
    // The underscored names take these fields out of the choice, so that the spread below does not
    // send them.
    const { sourceBank, isOther: _, bank: __, accountKey: ___, ...payoutFields } = sentChoice(choice);
    // The desk needs the sender's account only for manual payouts, others need it unless the money
    // comes from escrow. Where it is not needed, a new payout supplies the sender and the
    // transaction ID, so leftover input is not sent.
    const needsSender = this.atDesk() ? choice.paymentMode === 'manual' : !payFromEscrow;
    const { accountFrom, transactionID } = needsSender ? payout : newPayout();
    // Spread last, these override the entered account. With sourceBank CLR and an entered Alder
    // Bank, the desk sends CLR, whereas elsewhere Alder Bank stays and only the currency is set.
    const senderFields = this.atDesk()
      ? { bankName: sourceBank, currency: '' }
      : { currency: payFromEscrow ? '' : currencyTo.currencyName };
    return {
      ...seen,
      accountFrom: { ...accountFrom, isSelfAccount: true, ...senderFields },
      transaction: { transactionID, amount: amountTo, isInitiatedFromWallet: false },
      ...(this.atDesk() ? payoutFields : { payFromEscrow }),
    };
  }

  /** Whichever way an order is paid out, it counts as the same payout, and is made only once. */
  private payOut<S>(isQueued: boolean, check: () => Promise<S>, request: (seen: S) => MoneyRequest<PaymentResult>) {
    const { id, reference } = this.order();
    return this.money.run<PaymentResult, S>({
      record: ['order', id],
      check,
      send: (seen, sendMoneyRequest) => sendMoneyRequest(request(seen)),
      // A payout made at once is proven by the order itself, a queued one by its approval record.
      // Without a record the result is falsy, which means not done.
      resultIfDone: async () => {
        if (!isQueued) return this.readOrderIf(id, isPaidOut);
        const { paymentApproval: record } = await firstValueFrom(this.admin.paymentApprovalStatus(reference));
        return record && { record };
      },
      message: ({ record }) =>
        record ? `The payout of order ${reference} ${queueStatusText(record)}` : `Order ${reference} has been paid out`,
    });
  }

  /**
   * Reads the order afresh and gives undefined both when it is missing and when the step has not
   * happened.
   */
  private async readOrderIf(id: Order['id'], isDone: (order: Order) => boolean): Promise<{ order: Order } | undefined> {
    const order = await this.read(id);
    return order && isDone(order) ? { order } : undefined;
  }

  async read(id: Order['id']): Promise<Order | undefined> {
    return (await undefinedIfMissing(firstValueFrom(this.orders.getOrderByID(id))))?.order;
  }

  /**
   * The desk compares the time of the last change, and allows no dispute without it. Marketplace copies may lack that
   * time, so their state decides.
   */
  private isSame(a: Order, b: Order, isDispute: boolean): boolean {
    // The shown order compared with itself is unchanged by definition, even for a dispute without
    // a time of change.
    if (a === b) return true;
    // A missing flag and false both mean not archived.
    if (!!a.archive !== !!b.archive) return false;
    // The times are compared as numbers, because two Date objects are never equal by ===. Outside
    // disputes, both copies need a time; otherwise the states below decide.
    if (this.atDesk() && (isDispute || (a.updatedAt && b.updatedAt)))
      return readDate(a.updatedAt).getTime() === readDate(b.updatedAt).getTime();
    return a.status === b.status && a.transactionState === b.transactionState;
  }
}
