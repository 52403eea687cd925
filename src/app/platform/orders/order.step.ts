import type { ProceededOrder } from '@app/domain/order-steps/order-add-recipient.component';
import type { OrderWithApproval } from '@app/domain/orders/approval.lookup';
import { isOnHold, isPaymentReported, isTrade, phaseOf } from '@app/domain/orders/order.rules';
import { readDate } from '@app/core/format/read.date';
import { now } from '@brio/now';

export type OrderStep =
  'approval' | 'offers' | 'recipient' | 'payment' | 'trade' | 'tracking' | 'on hold' | 'cancelled' | 'expired';

/**
 * The step that an order is waiting for. One at the client's own rate first shows matching orders, and is paid once a business
 * takes it.
 */
export function stepOf(order: OrderWithApproval, hasSeenOffers: boolean): OrderStep {
  const { expiry, transactionState, archive, clientRequest } = order;
  const phase = phaseOf(order);
  if (isPaymentReported(order) || phase === 'unknown') return 'tracking';
  if (phase === 'traded') return 'trade';
  if (isOnHold(order)) return 'on hold';
  if (transactionState === 'expired') return 'expired';
  if (phase === 'over' || archive) return 'cancelled';
  if (clientRequest) return 'approval';
  const hasRecipient = phase === 'recipientAdded';
  if (!isTrade(order)) return hasRecipient ? 'payment' : 'recipient';
  if (readDate(expiry).getTime() <= now()) return 'expired';
  if (hasRecipient) return 'trade';
  return hasSeenOffers ? 'recipient' : 'offers';
}

/** Returns the order after one of its steps. `event` usually contains only what the step has changed. */
export function afterStep(order: OrderWithApproval, { claimResponse: _, ...event }: ProceededOrder): OrderWithApproval {
  const { transactionState, overageFee, amountFrom, depositAccount, depositAccountId } = event;
  const { deliverToWallet, clientRequest } = event;
  // If the platform has already moved on, the response is the whole order.
  if (['outward_remittance_complete', 'inward_remittance_confirmed'].includes(transactionState ?? '')) return event;
  const hasFee = !Number.isNaN(parseFloat(`${overageFee}`));
  return {
    ...order,
    ...(hasFee && { amountFrom, overageFee }),
    ...(depositAccount && { depositAccount }),
    ...(depositAccountId && { depositAccountId }),
    ...(deliverToWallet !== undefined && { deliverToWallet }),
    ...(transactionState && { transactionState }),
    ...(clientRequest && { clientRequest }),
    status: event.status,
    isCancelled: event.isCancelled,
  };
}
