import { Service, computed, inject, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { findRow } from '@app/core/requests/responses';
import { isNotFound } from '@app/core/requests/failure';
import { moneyOfOrder, moneyOfRequest } from '@app/domain/orders/money.location';
import type { Order } from '@app/domain/orders/order';
import { orderObstacle } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { isBeingPaid, mayStillGoOut } from '@app/domain/orders/queued.payout';
import { type PaymentContext, paymentObstacle } from '@app/domain/payments/payment.stops';
import { AdminService } from '@app/domain/people/admin.service';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { GONE } from '@app/domain/recipients/recipient.changes';
import { isPayout, requestObstacle } from '@app/domain/wallets/request.rules';
import { earlierPayoutWarning } from '../../../orders/earlier.payout.text';
import { type UnderlyingOrder, underlyingOrderReader } from '../../../payments/underlying.order.reader';

const ACCOUNT_CHANGED = 'The recipient’s account has changed since this payout was queued.';
const UNKNOWN_STATE = 'We can’t tell yet where the money for this payout is.';

/** The current state of the order or request that a payout is made for. */
interface UnderlyingRecord {
  isDisputed: boolean;
  /** Why it can't be paid out. */
  obstacle?: string;
  /** What the operator should check first if it was paid out before. */
  warning?: string;
  /** The client's reference for the recipient; `undefined` if it was not read. */
  paymentReference?: string;
}

/** Why a payout can't leave its queue, as far as that is known; `undefined` once it has left. */
export function queueObstacleOf(
  payout: PaymentApproval,
  { obstacle, ...money }: PaymentContext & Partial<UnderlyingRecord> = {},
) {
  if (!mayStillGoOut(payout)) return undefined;
  if (payout.status !== 'pending' && !isBeingPaid(payout)) return UNKNOWN_STATE;
  return obstacle ?? paymentObstacle('fromQueue', { company: payout.userRecord?.company, ...money });
}

/** Checks what may have changed since a payout was queued. */
@Service()
export class QueuedPayouts {
  private readonly admin = inject(AdminService);
  private readonly appData = inject(AppDataService);
  private readonly orders = inject(OrderService);
  private readonly readUnderlyingOrder = underlyingOrderReader();

  /**
   * Requests are only read with the permission to do so: otherwise, the back end's refusal would look like a refusal of
   * the operator's action.
   */
  async readUnderlyingRecord({ reference }: PaymentApproval): Promise<UnderlyingRecord | undefined> {
    const canReadRequests = this.appData.checkIfPermissionExist(CorePermission.readRequests);
    const request =
      canReadRequests &&
      (await findRow(
        (page) => this.admin.getTransferRequests({ ...page, listAll: false, searchQuery: reference }),
        (row) => row.reference === reference && isPayout(row),
      ));
    if (request)
      return {
        isDisputed: request.state === 'disputed',
        obstacle: requestObstacle(request, 'complete'),
        warning: earlierPayoutWarning(moneyOfRequest(request)),
        paymentReference: request.customPaymentReference ?? '',
      };
    const order = await this.readUnderlyingOrder(reference);
    if (!order && !canReadRequests) return undefined;
    const isDisputed = order?.transactionState === 'outward_remittance_disputed';
    return {
      isDisputed,
      obstacle: order && orderObstacle(order, 'pay out'),
      warning: await this.readPayoutWarning(order),
      // For some orders, only the state was read.
      paymentReference: order?.id ? (order.customPaymentReference ?? '') : undefined,
    };
  }

  /** Operators who may not read orders get no warning about earlier payouts. */
  private async readPayoutWarning(order?: UnderlyingOrder): Promise<string> {
    if (!order?.id) return '';
    const movements = await firstValueFrom(this.orders.getTransactions(order.id)).catch(() => undefined);
    return earlierPayoutWarning(moneyOfOrder(order as Order, movements?.transactions));
  }

  /** Checks the order or request behind a payout, and the account that it goes to. */
  async check(payout: PaymentApproval): Promise<Pick<UnderlyingRecord, 'warning'> & { queueObstacle?: string }> {
    const { account } = payout;
    const [underlyingRecord, recipient] = await Promise.all([
      this.readUnderlyingRecord(payout),
      account?.id && firstValueFrom(this.admin.getAccountDetails(account.id)).catch(nothingIfMissing),
    ]);
    const warning = underlyingRecord?.warning;
    if (recipient === null) return { queueObstacle: GONE };
    if (!account || !recipient) return { queueObstacle: queueObstacleOf(payout, underlyingRecord), warning };
    const currentAccount = recipient.account;
    const hasAccountChanged = (['accountNumber', 'nationalId'] as const).some(
      (field) => account[field] && account[field] !== currentAccount[field],
    );
    return {
      queueObstacle:
        queueObstacleOf(payout, { ...underlyingRecord, recipient: currentAccount }) ??
        (hasAccountChanged ? ACCOUNT_CHANGED : undefined),
      warning,
    };
  }
}

function nothingIfMissing(failure: unknown): null {
  if (!isNotFound(failure)) throw failure;
  return null;
}

/**
 * What is behind the payout on screen, once loaded and while it is queued. If that fails to load, it stops nothing here:
 * the back end checks the payout again when the operator acts.
 */
export function underlyingRecordOf(payout: () => PaymentApproval) {
  const queuedPayouts = inject(QueuedPayouts);
  const queuedReference = computed(() => (mayStillGoOut(payout()) ? payout().reference : undefined));
  const record = resource({ params: queuedReference, loader: () => queuedPayouts.readUnderlyingRecord(payout()) });
  const value = computed(() => (record.hasValue() ? record.value() : undefined));
  const isReferenceUnread = computed(
    () => ['resolved', 'error'].includes(record.status()) && value()?.paymentReference === undefined,
  );
  return { value, isReferenceUnread, loading: record.isLoading };
}
