import { DestroyRef, type Signal, computed, inject, linkedSignal, signal } from '@angular/core';
import { type Observable, catchError, firstValueFrom, map, of, throwError } from 'rxjs';

import { amountText, readAmount } from '@app/core/format/amount';
import { type FormSnapshot, snapshotRunner } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { isFinalFailure } from '@app/core/requests/seen';
import { moneyOfOrder } from '@app/domain/orders/money.location';
import type { Order, OrderTransaction, TransactionState } from '@app/domain/orders/order';
import { isPayInReceived, isSettled } from '@app/domain/orders/order.rules';
import { type FraudMark, OrderService } from '@app/domain/orders/order.service';
import { releaseWarning } from '@app/domain/payments/payment.stops';
import { AdminService } from '@app/domain/people/admin.service';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { RecipientChanged } from '@app/domain/recipients/checked.recipient';
import { payoutRouting } from '../../payments/payout.routing';
import { earlierPayoutWarning } from '../earlier.payout.text';
import { type EnteredPayout, newPayout } from './order-payout.component';
import { OrderActions } from './order.actions';

interface Host {
  order: Signal<Order>;
  atDesk: Signal<boolean>;
  /** Whether the operator may change the order. */
  canWrite: Signal<boolean>;
  /** Only known at the desk, and `undefined` until it has loaded. */
  fraudMark: Signal<FraudMark | null | undefined>;
  changed: (order: Order) => void;
}

interface Question {
  text: string;
  summary: string;
  confirmLabel?: string;
  action: (code: ConfirmationCode, payout: FormSnapshot<EnteredPayout>) => Promise<void>;
  isDispute?: boolean;
  /** For payouts: whether it can still be made, and whether the monitoring leaves any doubt. */
  payout?: { isReady: () => boolean; isDoubtful: () => boolean };
}

/**
 * An order on an operator's screen, shared by the parts that settle it: what has moved, what is queued elsewhere, and
 * the confirmations before it is changed.
 */
export class OrderSettlement {
  private readonly orders = inject(OrderService);
  private readonly admin = inject(AdminService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);

  readonly order = computed(() => this.host.order());
  readonly atDesk = computed(() => this.host.atDesk());
  readonly canWrite = computed(() => this.host.canWrite());
  /** The order, including what an embedded step has changed. */
  readonly shown = linkedSignal(() => this.order());
  /** Loaded data and typed text belong to one state of the order. A fresh copy of the same state doesn't reset them. */
  readonly version = computed(() => {
    const { id, updatedAt, status, transactionState } = this.order();
    return [id, updatedAt, status, transactionState].join();
  });

  /** `null` until loaded. */
  readonly transactions = linkedSignal<string, readonly OrderTransaction[] | null>({
    source: this.version,
    computation: () => null,
  });
  readonly movementsStatus = signal<'loading' | 'failed' | 'ready'>('loading');
  /** Where the order's money is, as far as that is known. */
  readonly money = computed(() =>
    moneyOfOrder(this.shown(), this.movementsStatus() === 'ready' ? this.transactions() : null),
  );
  /** The payout's entry in the approval queue. */
  readonly paymentApproval = linkedSignal<string, Partial<PaymentApproval> | null>({
    source: this.version,
    computation: () => null,
  });
  /** How the order is to be paid out, as entered so far. Telling the client or converting the money doesn't reset it. */
  readonly payout = linkedSignal<string, EnteredPayout>({
    source: computed(() => {
      const { id, status, transactionState } = this.order();
      return [id, status, transactionState].join();
    }),
    computation: newPayout,
  });

  readonly actions = new OrderActions(
    this.order,
    this.atDesk,
    (stage) => this.routing.findQueuedAction(stage),
    (current) => {
      this.reportOrder(current);
      this.loadMovements();
    },
  );
  readonly submission = snapshotRunner(() => this.payout());
  readonly busy = computed(() => this.actions.busy() || this.submission.busy());

  /** At the desk, no money is confirmed or sent until it's known what has moved and that no payout is awaiting approval. */
  readonly canSettle = computed(
    () => !this.atDesk() || (this.movementsStatus() === 'ready' && !this.paymentApproval()),
  );
  /** At the desk, the question before a payout says whether it's marked as fraud. */
  readonly isFraudMarkLoaded = computed(() => !this.atDesk() || this.host.fraudMark() !== undefined);
  readonly routing = payoutRouting(() => (this.atDesk() && !isSettled(this.shown()) ? this.order() : undefined));
  /**
   * Whether the order's conversion or payout is, or may be, in a queue. The queue would carry it out whatever is changed
   * here, so it has to leave the queue first.
   */
  readonly mayBeInQueue = computed(
    () => this.isFunded() && !isSettled(this.shown()) && (!this.canSettle() || !!this.routing.queuedAction()),
  );
  /** Whether the client's money was received. */
  readonly isFunded = computed(() => isPayInReceived(this.shown()));
  /** Whether the conversion is done, or not needed. Until then, it is the next step, not the payout. */
  readonly isConverted = computed(() => !this.shown().isLiveRate || !!this.shown().executedRate);

  readonly client = computed(() => this.shown().userRecord?.company?.companyName ?? 'the client');
  readonly texts = computed(() => {
    const order = this.shown();
    return {
      moneyIn: amountText(order.amountFrom, order.currencyFrom.currencyName),
      moneyOut: amountText(order.amountTo, order.currencyTo.currencyName),
    };
  });

  /** Incremented by each refresh; responses to earlier ones are dropped. */
  private refreshCount = 0;

  constructor(private readonly host: Host) {}

  /** Whether the order is still on screen, so that its responses aren't applied to the next one. */
  isShown(id: Order['id']): boolean {
    return isSameId(id, this.order().id) && !this.destroyRef.destroyed;
  }

  /** Passes on an order that a part of the panel has changed. */
  reportOrder(order: Order): void {
    if (this.isShown(order.id)) this.host.changed(order);
  }

  /** Called when an embedded step has moved the order on. */
  proceed(order: Order): void {
    const { amountFrom, overageFee } = order;
    if (!Number.isNaN(readAmount(overageFee))) this.shown.update((shown) => ({ ...shown, amountFrom, overageFee }));
    this.host.changed(order);
  }

  /** Reloads the order after a response that didn't contain it, so that the next check knows its last change. */
  async reloadOrder(fields: Partial<Order> = {}): Promise<void> {
    const order = this.order();
    const current = await this.actions.read(order.id).catch(() => undefined);
    this.reportOrder({ ...order, ...current, ...fields });
  }

  async setState(state: TransactionState, extra: object, code: ConfirmationCode): Promise<void> {
    this.reportOrder(await this.actions.setState(state, extra, code));
  }

  /** Asks for confirmation. If a colleague changes the order before the answer, that change is shown and nothing is done. */
  confirm({ text, summary, confirmLabel, action, isDispute, payout }: Question): void {
    const { id, reference } = this.order();
    void this.submission.run(async (entered) => {
      if ((await this.isChanged(isDispute)) || !this.isShown(id)) return;
      const company = this.shown().userRecord?.company;
      const warnings = payout
        ? [releaseWarning(company, !!this.host.fraudMark()), earlierPayoutWarning(this.money())]
        : [];
      const warning = warnings.filter(Boolean).join(' ');
      this.confirmation.showWithCode({
        text,
        summary: warning ? `${summary}. ${warning}` : summary,
        confirmLabel,
        isSidePanel: true,
        transactionMonitoringWarning: this.atDesk() && !!payout?.isDoubtful(),
        callback: async (code) => {
          if (!this.isShown(id))
            return void this.toaster.warning(`You left order ${reference} before this began, so nothing was done.`);
          if (this.busy() || payout?.isReady() === false)
            return void this.toaster.warning(
              `Order ${reference} is being changed right now, or its payout is already on its way, so nothing was done.`,
            );
          await action(code, entered).catch((failure) => {
            if (!this.reportConflict(failure)) throw failure;
          });
        },
      });
    });
  }

  /** Reloads the movements for the order on screen, and drops responses to earlier requests. */
  refresh(): void {
    this.refreshCount++;
    this.loadMovements();
  }

  loadMovements(): void {
    const { id, reference, isLiveRate, isInternal } = this.order();
    const showMovements = (
      transactions: readonly OrderTransaction[],
      paymentApproval?: Partial<PaymentApproval> | null,
    ) => {
      this.transactions.set(transactions);
      this.paymentApproval.set(paymentApproval ?? null);
      this.movementsStatus.set('ready');
    };
    const hasMovements = isLiveRate || isInternal;
    if (!hasMovements && !this.atDesk()) return showMovements([]);
    if (!this.transactions()) this.movementsStatus.set('loading');
    // Orders without movements may still be in the approval queue. Operators who can't read it are told when they act.
    const approvalStatus = this.admin.paymentApprovalStatus(reference).pipe(
      catchError((failure) => (isFinalFailure(failure) ? of({ paymentApproval: null }) : throwError(() => failure))),
      map(({ paymentApproval }) => ({ transactions: [], paymentApproval })),
    );
    void this.load(
      hasMovements ? this.orders.getTransactions(id) : approvalStatus,
      ({ transactions, paymentApproval }) => showMovements(transactions, paymentApproval),
      () => this.movementsStatus.set('failed'),
    );
  }

  /** Loads one part independently of the others. Responses from before the last refresh are dropped. */
  async load<T>(request: Observable<T>, onSuccess: (response: T) => void, onFailure?: () => void): Promise<void> {
    const refreshNumber = this.refreshCount;
    const isLate = () => refreshNumber !== this.refreshCount || this.destroyRef.destroyed;
    try {
      const response = await firstValueFrom(request);
      if (!isLate()) onSuccess(response);
    } catch (failure) {
      if (isLate()) return;
      onFailure?.();
      this.toaster.warning(messageOf(failure));
    }
  }

  /** Whether a colleague has changed the order, or that can't be determined. Any change is shown. */
  private async isChanged(isDispute?: boolean): Promise<boolean> {
    const { id } = this.order();
    try {
      await this.actions.recheck(id, undefined, isDispute);
      return false;
    } catch (failure) {
      if (isSameId(id, this.order().id) && !this.reportConflict(failure)) this.toaster.error(messageOf(failure));
      return true;
    }
  }

  /** Returns whether the failure is a conflict, and reports it. Changes to the recipient are shown beside the account. */
  private reportConflict(failure: unknown): boolean {
    if (!(failure instanceof ConflictError)) return false;
    if (!(failure instanceof RecipientChanged) && !this.destroyRef.destroyed)
      this.confirmation.showBlockerMessage(failure.message);
    return true;
  }
}
