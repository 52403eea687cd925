import { inject } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { readAmount } from '@app/core/format/amount';
import { readDate } from '@app/core/format/read.date';
import { orNothing } from '@app/core/requests/failure';
import { type Order, type OrderPayout, type TransactionState, recipientIdOf } from '@app/domain/orders/order';
import { isSettled } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { isQueuedMode } from '@app/domain/payouts/payout.modes';
import { AdminService } from '@app/domain/people/admin.service';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { moneyActionsOf } from '@app/domain/wallets/money.action';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { EnteredPayout } from './order-payout.component';

/** What an operator makes of an order. Each is done once, and gives the order as it is then. */
export class OrderActions {
  private readonly admin = inject(AdminService);
  private readonly orders = inject(OrderService);
  private readonly money = moneyActionsOf(() => this.order().id);
  readonly busy = this.money.busy;

  constructor(
    private readonly order: () => Order,
    private readonly atDesk: () => boolean,
    /** Looks whether a queue has taken the payout meanwhile. */
    private readonly expectFree: () => Promise<void>,
  ) {}

  /** What a colleague has made of it since it was shown. */
  async changed(): Promise<Order | undefined> {
    const held = this.order();
    const order = await this.read(held.id);
    return order && !this.isSame(order, held) ? order : undefined;
  }

  async setState(state: TransactionState, extra = {}): Promise<Order> {
    const { id, reference } = this.order();
    const { order } = await this.money.run({
      what: ['set the state of', id, state],
      send: () => firstValueFrom(this.orders.setTransactionState(id, state, extra)),
      done: () => this.orderIf(id, ({ transactionState }) => transactionState === state),
      told: `Order ${reference} has been changed`,
    });
    return order;
  }

  /** Tells the client that the payout is on its way. */
  async tellClient(payout: EnteredPayout, accountTo: Recipient | null): Promise<void> {
    const { id, reference } = this.order();
    const payload = this.payloadOf(payout, accountTo);
    await this.money.run<unknown>({
      what: ['tell the client of the payout of', id],
      send: () => firstValueFrom(this.orders.outwardAcknowledge(payload, id)),
      done: () => this.orderIf(id, (order) => !!order.outwardAcknowledge),
      told: `The client of order ${reference} has been told`,
    });
  }

  transferToWallet() {
    return this.payOut(this.orders.transferToWallet(this.order().id));
  }

  /** To the recipient at once, or into the queue of those who approve it: then the answer is what waits there. */
  transferToRecipient(payout: EnteredPayout, accountTo: Recipient | null) {
    const [order, payload, { paymentMode }] = [this.order(), this.payloadOf(payout, accountTo), payout.choice];
    if (!this.atDesk() || !isQueuedMode(paymentMode)) return this.payOut(this.orders.transferToRecipient(payload));
    const [amount, recipient] = [readAmount(order.amountTo), recipientIdOf(order)!];
    return this.payOut(this.admin.addToPaymentQueueManual(order.reference, amount, recipient, paymentMode, payload));
  }

  private payloadOf(payout: EnteredPayout, accountTo: Recipient | null): OrderPayout {
    const { id, amountTo, currencyTo } = this.order();
    const { choice, payFromEscrow, accountFrom, transactionID } = payout;
    const { sourceBank, isOther: _, ...how } = choice;
    const from = this.atDesk()
      ? { bankName: sourceBank, currency: '' }
      : { currency: payFromEscrow ? '' : currencyTo.currencyName };
    return {
      order: id,
      accountTo,
      accountFrom: { ...accountFrom, isSelfAccount: true, ...from },
      transaction: { transactionID, amount: amountTo, isInitiatedFromWallet: false },
      ...(this.atDesk() ? how : { payFromEscrow }),
    };
  }

  /** However it is paid, it is the same payout, and made once. */
  private payOut(request: Observable<{ order?: Order; record?: PaymentApproval }>) {
    const [{ id, reference }, isAtDesk] = [this.order(), this.atDesk()];
    return this.money.run({
      what: ['pay out', id],
      check: () => this.expectFree(),
      send: () => firstValueFrom(request),
      done: async () => {
        const { paymentApproval: record } = isAtDesk
          ? await firstValueFrom(this.admin.paymentApprovalStatus(reference))
          : {};
        return record ? { record } : this.orderIf(id, isSettled);
      },
      told: ({ record }) =>
        record ? `The payout of order ${reference} waits for its approval` : `Order ${reference} has been paid out`,
    });
  }

  private async orderIf(id: Order['id'], isDone: (order: Order) => boolean): Promise<{ order: Order } | undefined> {
    const order = await this.read(id);
    return order && isDone(order) ? { order } : undefined;
  }

  async read(id: Order['id']): Promise<Order | undefined> {
    return (await orNothing(firstValueFrom(this.orders.getOrderByID(id))))?.order;
  }

  /** The desk goes by the last change; copies of the marketplace may not know it. */
  private isSame(one: Order, other: Order): boolean {
    if (this.atDesk() && one.updatedAt && other.updatedAt)
      return readDate(one.updatedAt).getTime() === readDate(other.updatedAt).getTime();
    return one.status === other.status && one.transactionState === other.transactionState;
  }
}
