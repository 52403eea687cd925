import { DestroyRef, type Signal, computed, inject, linkedSignal, signal } from '@angular/core';
import { type Observable, catchError, firstValueFrom, map, of, throwError } from 'rxjs';

import { amountText, readAmount } from '@app/core/format/amount';
import { type FormSnapshot, snapshotRunner } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/coded.requests';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { isLookRefused } from '@app/core/requests/seen';
import { moneyOfOrder } from '@app/domain/orders/money.place';
import type { Order, OrderTransaction, TransactionState } from '@app/domain/orders/order';
import { isPayInReceived, isSettled } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { cautionOf } from '@app/domain/payments/payment.stops';
import { AdminService } from '@app/domain/people/admin.service';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { RecipientChanged } from '@app/domain/recipients/checked.recipient';
import { payoutRouting } from '../../payments/payout.routing';
import { earlierPayoutWarning } from '../paid.before';
import { type EnteredPayout, newPayout } from './order-payout.component';
import { OrderActions } from './order.actions';

interface Host {
  order: Signal<Order>;
  atDesk: Signal<boolean>;
  /** Whether the operator may change the order. */
  mayWrite: Signal<boolean>;
  isFraud: Signal<boolean>;
  /** Takes what has become of it. */
  changed: (order: Order) => void;
}

interface Question {
  text: string;
  about: string;
  verb?: string;
  act: (code: ConfirmationCode, payout: FormSnapshot<EnteredPayout>) => Promise<void>;
  isDispute?: boolean;
  /** Of a payout: whether it can still be made, and whether the monitoring has something against it. */
  payout?: { isReady: () => boolean; isDoubtful: () => boolean };
}

/**
 * An order on an operator's screen, for the parts that settle it: what has moved, what waits elsewhere, and the questions
 * before it is changed.
 */
export class OrderSettlement {
  private readonly orders = inject(OrderService);
  private readonly admin = inject(AdminService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  private readonly page = inject(DestroyRef);

  readonly order = computed(() => this.host.order());
  readonly atDesk = computed(() => this.host.atDesk());
  readonly mayWrite = computed(() => this.host.mayWrite());
  /** With what an embedded step has changed of it. */
  readonly shown = linkedSignal(() => this.order());
  /** What was loaded and typed is for one state of the order. A fresh copy of the same takes nothing away. */
  readonly version = computed(() => {
    const { id, updatedAt, status, transactionState } = this.order();
    return [id, updatedAt, status, transactionState].join();
  });

  /** Nothing until they have been loaded. */
  readonly transactions = linkedSignal<string, readonly OrderTransaction[] | null>({
    source: this.version,
    computation: () => null,
  });
  readonly movements = signal<'loading' | 'failed' | 'ready'>('loading');
  /** Where its money is, as far as that is known by now. */
  readonly money = computed(() =>
    moneyOfOrder(this.shown(), this.movements() === 'ready' ? this.transactions() : null),
  );
  /** Its payout waits in the queue of those who approve it. */
  readonly paymentApproval = linkedSignal<string, Partial<PaymentApproval> | null>({
    source: this.version,
    computation: () => null,
  });
  /** How it is to be paid out. */
  readonly payout = linkedSignal<string, EnteredPayout>({ source: this.version, computation: newPayout });

  readonly actions = new OrderActions(
    this.order,
    this.atDesk,
    (stage) => this.routing.queued(stage),
    (now) => {
      this.take(now);
      this.loadMovements();
    },
  );
  readonly press = snapshotRunner(() => this.payout());
  readonly busy = computed(() => this.actions.busy() || this.press.busy());

  /** At the desk, no money is confirmed or sent before it is known what has moved, and what is about to. */
  readonly canSettle = computed(() => !this.atDesk() || (this.movements() === 'ready' && !this.paymentApproval()));
  readonly routing = payoutRouting(() => (this.atDesk() && !isSettled(this.shown()) ? this.order() : undefined));
  /** Its queue would pay it whatever is changed here: first it has to leave the queue. */
  readonly isOnItsWay = computed(
    () => this.isFunded() && !isSettled(this.shown()) && (!this.canSettle() || !!this.routing.waiting()),
  );
  /** The client's money has been here. */
  readonly isFunded = computed(() => isPayInReceived(this.shown()));
  /** Until then, the conversion is the next step, not the payout. */
  readonly isConverted = computed(() => !this.shown().isLiveRate || !!this.shown().executedRate);

  readonly client = computed(() => this.shown().userRecord?.company?.companyName ?? 'the client');
  readonly texts = computed(() => {
    const order = this.shown();
    return {
      moneyIn: amountText(order.amountFrom, order.currencyFrom.currencyName),
      moneyOut: amountText(order.amountTo, order.currencyTo.currencyName),
    };
  });

  /** Answers of an older refresh are dropped. */
  private refreshed = 0;

  constructor(private readonly host: Host) {}

  /** An answer about one order is never applied to the next. */
  isHere(id: Order['id']): boolean {
    return isSameId(id, this.order().id) && !this.page.destroyed;
  }

  /** What a part of the panel has made of the order. */
  take(order: Order): void {
    if (this.isHere(order.id)) this.host.changed(order);
  }

  /** An embedded step went ahead with the order. */
  proceed(order: Order): void {
    const { amountFrom, overageFee } = order;
    if (!Number.isNaN(readAmount(overageFee))) this.shown.update((shown) => ({ ...shown, amountFrom, overageFee }));
    this.host.changed(order);
  }

  /** The answer did not hold the order: it is read, so that the next check knows its last change. */
  async takeAnew(fields: Partial<Order> = {}): Promise<void> {
    const order = this.order();
    const now = await this.actions.read(order.id).catch(() => undefined);
    this.take({ ...order, ...now, ...fields });
  }

  async setState(state: TransactionState, extra: object, code: ConfirmationCode): Promise<void> {
    this.take(await this.actions.setState(state, extra, code));
  }

  /** A colleague may have been quicker, before the question or while it stands: then that is shown, and nothing is done. */
  ask({ text, about, verb, act, isDispute, payout }: Question): void {
    const { id, reference } = this.order();
    void this.press.run(async (entered) => {
      if ((await this.isChanged(isDispute)) || !this.isHere(id)) return;
      const company = this.shown().userRecord?.company;
      const cautions = payout ? [cautionOf(company, this.host.isFraud()), earlierPayoutWarning(this.money())] : [];
      const caution = cautions.filter(Boolean).join(' ');
      this.confirmation.showWithCode({
        text,
        about: caution ? `${about}. ${caution}` : about,
        verb,
        isSidePanel: true,
        transactionMonitoringWarning: this.atDesk() && !!payout?.isDoubtful(),
        callback: async (code) => {
          if (!this.isHere(id))
            return void this.toaster.warning(`You left order ${reference} before this began, so nothing was done.`);
          if (this.busy() || payout?.isReady() === false)
            return void this.toaster.warning(
              `Order ${reference} is being changed right now, or its payout is already on its way, so nothing was done.`,
            );
          await act(code, entered).catch((failure) => {
            if (!this.isTold(failure)) throw failure;
          });
        },
      });
    });
  }

  /** Begins anew with the order on screen. */
  refresh(): void {
    this.refreshed++;
    this.loadMovements();
  }

  loadMovements(): void {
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

  /** Each part loads for itself, and counts only for the order that asked. */
  async load<T>(request: Observable<T>, keep: (answer: T) => void, failed?: () => void): Promise<void> {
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

  /** Whether a colleague has changed the order meanwhile, or nobody can tell. What has become of it is shown. */
  private async isChanged(isDispute?: boolean): Promise<boolean> {
    const { id } = this.order();
    try {
      await this.actions.look(id, undefined, isDispute);
      return false;
    } catch (failure) {
      if (isSameId(id, this.order().id) && !this.isTold(failure)) this.toaster.error(messageOf(failure));
      return true;
    }
  }

  /** A change meanwhile is not told like a failure: that of the recipient stands beside the account. */
  private isTold(failure: unknown): boolean {
    if (!(failure instanceof ConflictError)) return false;
    if (!(failure instanceof RecipientChanged) && !this.page.destroyed)
      this.confirmation.showBlockerMessage(failure.message);
    return true;
  }
}
