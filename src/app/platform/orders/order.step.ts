import type { ProceededOrder } from '@app/domain/order-steps/order-add-recipient.component';
import type { Order } from '@app/domain/orders/order';
import { isPaidFor, isTrade, standingOf } from '@app/domain/orders/order.rules';
import { readDate } from '@app/core/format/read.date';

export type OrderStep = 'offers' | 'recipient' | 'payment' | 'trade' | 'tracking' | 'cancelled' | 'expired';

/** What an order waits for. One at the client's own rate first shows who would take it, and is paid when one does. */
export function stepOf(order: Order, hasSeenOffers: boolean): OrderStep {
  const { expiry, transactionState, archive } = order;
  const standing = standingOf(order);
  if (isPaidFor(order)) return 'tracking';
  if (standing === 'traded') return 'trade';
  if (transactionState === 'expired') return 'expired';
  if (standing === 'over' || archive) return 'cancelled';
  const hasRecipient = standing === 'addressed';
  if (!isTrade(order)) return hasRecipient ? 'payment' : 'recipient';
  if (readDate(expiry).getTime() <= Date.now()) return 'expired';
  if (hasRecipient) return 'trade';
  return hasSeenOffers ? 'recipient' : 'offers';
}

/** The order after one of its steps, which tells only what it has changed. */
export function afterStep(order: Order, { claimResponse: _, ...event }: ProceededOrder): Order {
  const { transactionState, overageFee, amountFrom, depositAccount, depositAccountId, deliverToWallet } = event;
  // Where the platform has gone on at once, the answer is the whole order.
  if (['outward_remittance_complete', 'inward_remittance_confirmed'].includes(transactionState ?? '')) return event;
  const hasFee = !Number.isNaN(parseFloat(`${overageFee}`));
  return {
    ...order,
    ...(hasFee && { amountFrom, overageFee }),
    ...(depositAccount && { depositAccount }),
    ...(depositAccountId && { depositAccountId }),
    ...(deliverToWallet !== undefined && { deliverToWallet }),
    ...(transactionState && { transactionState }),
    status: event.status,
    isCancelled: event.isCancelled,
  };
}
