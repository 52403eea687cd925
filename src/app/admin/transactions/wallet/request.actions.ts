import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import type { FormSnapshot } from '@app/core/helpers/one.at.a.time';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import type { MoneyKey } from '@app/core/requests/money.request';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { findRow } from '@app/core/requests/responses';
import type { TransactionState } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import type { PayoutChoice } from '@app/domain/payouts/payout.choice';
import { isQueuedMode } from '@app/domain/payouts/payout.modes';
import { AdminService } from '@app/domain/people/admin.service';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { moneyActionsOf } from '@app/domain/wallets/money.action';
import type { Recipient } from '@app/domain/wallets/recipient';
import { requestObstacle } from '@app/domain/wallets/request.rules';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { QueuedAction } from '../../payments/payout.routing';
import { updateRequest } from './admin.wallets.feature';

const GONE = 'This request could not be found again.';

interface RequestChange<Id> {
  /** The ID or reference by which the back end finds the request. */
  id: Id;
  message: string;
  /** The kind of notice to show on this page. Without one, the new status is the only sign of the result. */
  kind?: 'success' | 'warning';
  send: (seen: Seen<Id>, sendMoneyRequest: MoneyKey) => Promise<{ request?: TransferRequest }>;
  isDone: (request: TransferRequest) => boolean;
}

/** What a request's own record doesn't contain. */
interface ActionContext {
  queuedAction: QueuedAction;
  /** The state of the order that the request is one half of. */
  orderState?: string;
  isOrderArchived?: boolean;
}
/** What the operator has entered to complete a request. */
export interface Completion {
  choice: PayoutChoice;
  transactionID: string;
}
interface CompletionResult {
  request?: TransferRequest;
  record?: PaymentApproval;
}
type SeenRequest = { id: Seen<number> } | { reference: Seen<string>; recipient: Seen<Recipient> };

/** Operators' actions on a wallet request. Each is done once, and the list shows the result. */
export class RequestActions {
  private readonly admin = inject(AdminService);
  private readonly orders = inject(OrderService);
  private readonly store = inject(Store);
  private readonly toaster = inject(ToasterService);
  private readonly money = moneyActionsOf(() => this.request().id);
  readonly busy = this.money.busy;
  private readonly hasLeftPage = watchPageLeave();

  constructor(
    private readonly request: () => TransferRequest,
    private readonly changed: () => void,
    private readonly context: {
      /** The context as shown on the page. */
      shown: () => ActionContext;
      /** The context as it is now. */
      read: () => Promise<ActionContext>;
      reload: () => void;
    },
  ) {}

  /** Completes the request at once, or queues its payout and returns the queued record. */
  async complete(
    { choice, transactionID }: FormSnapshot<Completion>,
    /** Checks the account to be paid, if there is one. */
    recheckRecipient: () => Promise<Seen<Recipient> | null>,
    code: ConfirmationCode,
  ): Promise<PaymentApproval | undefined> {
    const { id, reference, amount, state } = this.request();
    const { paymentMode, currencyCloudWTR, flutterwaveBankCode, fcmbBankCode, sendPurpose, sourceBank } = choice;
    const isQueued = isQueuedMode(paymentMode) && paymentMode !== 'manual';
    const paymentFields = [paymentMode, currencyCloudWTR, null, flutterwaveBankCode, fcmbBankCode] as const;
    const message = 'Funds transfer request acknowledged';
    const { request, record } = await this.money.run<CompletionResult, SeenRequest>({
      record: ['request', id],
      check: async () => {
        if (!isQueued) return { id: (await Promise.all([this.recheck(id), recheckRecipient()]))[0] };
        const [seen, recipient] = await Promise.all([this.recheck(reference), recheckRecipient()]);
        return { reference: seen, recipient: recipient! };
      },
      send: (seen, sendMoneyRequest): Promise<CompletionResult> =>
        'reference' in seen
          ? sendMoneyRequest(
              this.admin.addToPaymentQueue(seen.reference, Number(amount), seen.recipient, paymentMode, code),
            )
          : sendMoneyRequest(
              this.admin.acknowledgeTransferRequest(
                seen.id,
                true,
                code,
                ...paymentFields,
                transactionID,
                sendPurpose,
                sourceBank,
                state,
              ),
            ),
      resultIfDone: async () => {
        if (isQueued) {
          const { paymentApproval: record } = await firstValueFrom(this.admin.paymentApprovalStatus(reference));
          return record && { record };
        }
        const request = await this.find(id, reference);
        return request?.state === 'completed' ? { request } : undefined;
      },
      message: ({ record }) =>
        record ? `The payout ${reference} is waiting in its queue` : `${message}: ${reference}`,
    });
    if (request) this.applyChange(request, message, 'success');
    return record;
  }

  dispute(): Promise<void> {
    const { id } = this.request();
    return this.change({
      id,
      message: 'Funds transfer request disputed',
      kind: 'warning',
      send: (seen, sendMoneyRequest) => sendMoneyRequest(this.admin.acknowledgeTransferRequest(seen, false, null)),
      isDone: ({ state }) => state === 'disputed',
    });
  }

  archive(): Promise<void> {
    const request = this.request();
    return this.change({
      id: request.id,
      message: 'Funds transfer request deleted',
      kind: 'success',
      send: async (id) => {
        await firstValueFrom(this.admin.archiveTransferRequest(id));
        return { request: { ...request, archive: true } };
      },
      isDone: ({ archive }) => !!archive,
    });
  }

  settleFreeze(operation: 'ack' | 'return', code: ConfirmationCode): Promise<void> {
    const { wallet, walletId, amount, reference } = this.request();
    const freeze = { id: wallet?.id ?? walletId, amount: Number(amount), operation };
    return this.change({
      id: reference,
      message: operation === 'ack' ? 'The frozen amount is kept' : 'The frozen amount is back in the wallet',
      send: (seen, sendMoneyRequest) =>
        sendMoneyRequest(this.admin.acknowledgeWalletFreezeRequest({ ...freeze, reference: seen }, code)),
      isDone: ({ state }) => state === (operation === 'ack' ? 'completed' : 'refunded'),
    });
  }

  /** Confirms that the client's money for an order has left the wallet, or disputes it. */
  setOrderState(state: TransactionState): Promise<void> {
    const { reference } = this.request();
    const isDisputed = state === 'inward_remittance_disputed';
    return this.change({
      id: reference,
      message: `Request successfully ${isDisputed ? 'disputed' : 'acknowledged'}`,
      kind: 'success',
      send: (seen, sendMoneyRequest) => sendMoneyRequest(this.orders.setTransactionStateFromReference(seen, state)),
      isDone: (request) => request.state === (isDisputed ? 'disputed' : 'completed'),
    });
  }

  /** Credits the client's wallet with the money that an order has bought. */
  transferToWallet(code: ConfirmationCode): Promise<void> {
    const { reference } = this.request();
    return this.change({
      id: reference,
      message: 'Funds successfully transferred to wallet',
      kind: 'success',
      send: (seen, sendMoneyRequest) => sendMoneyRequest(this.orders.transferToWallet(null, seen, code)),
      isDone: ({ state }) => state === 'completed',
    });
  }

  /** Reads the request again and returns why it can no longer be completed, if that is so. */
  async obstacle({ id, reference }: TransferRequest): Promise<string | undefined> {
    const current = await this.find(id, reference);
    if (!current) return GONE;
    this.store.dispatch(updateRequest({ request: current }));
    return requestObstacle(current, 'complete');
  }

  /** Loads changes made elsewhere, such as a refund. */
  async refresh(): Promise<void> {
    const { id, reference } = this.request();
    const request = await this.find(id, reference).catch(() => undefined);
    if (request) this.store.dispatch(updateRequest({ request }));
  }

  private async change<Id>({ id: identifier, message, kind, send, isDone }: RequestChange<Id>): Promise<void> {
    const { id, reference } = this.request();
    const { request } = await this.money.run<{ request?: TransferRequest }, Seen<Id>>({
      record: ['request', id],
      check: () => this.recheck(identifier),
      send,
      resultIfDone: async () => {
        const request = await this.find(id, reference);
        return request && isDone(request) ? { request } : undefined;
      },
      message: `${message}: ${reference}`,
    });
    if (request) this.applyChange(request, message, kind);
  }

  /** Checks that no colleague has paid or deleted the request, and that no queue is about to pay it. */
  private recheck<Id>(id: Id): Promise<Seen<Id>> {
    const request = this.request();
    return ensureUnchanged<Id, { request: TransferRequest; context: ActionContext }>(id, {
      recordLabel: 'request',
      shown: { request, context: this.context.shown() },
      read: async () => {
        const [current, context] = await Promise.all([this.find(request.id, request.reference), this.context.read()]);
        return current && { request: current, context };
      },
      dependsOn: ({ request: { state, archive }, context: { queuedAction, orderState, isOrderArchived } }) => [
        ...[state, !!archive, queuedAction, orderState, !!isOrderArchived],
      ],
      show: (current) => {
        if (current) this.store.dispatch(updateRequest({ request: current.request }));
        this.context.reload();
      },
    });
  }

  private find(id: number, reference: string): Promise<TransferRequest | undefined> {
    return findRow(
      (page) => this.admin.getTransferRequests({ ...page, listAll: false, searchQuery: reference }),
      (row) => isSameId(row.id, id),
    );
  }

  private applyChange(changed: TransferRequest, message: string, kind?: RequestChange<unknown>['kind']): void {
    const { id, userRecord } = this.request();
    const isShown = isSameId(id, changed.id);
    const { account, currency } = changed;
    const request = { ...changed, ...(account && { account: { ...account, currency } }) };
    // The response may contain less about the client than the list.
    this.store.dispatch(updateRequest({ request: isShown ? { ...request, userRecord } : request }));
    // If the operator has left, a notice reports the result.
    if (!isShown || this.hasLeftPage()) return;
    if (kind) this.toaster[kind](message);
    this.changed();
  }
}
