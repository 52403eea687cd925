import type { ProceededOrder } from '@app/domain/order-steps/order-add-recipient.component';
import type { HeldOrder } from '@app/domain/orders/held.order';
import { isOnHold, isPaidFor, isTrade, standingOf } from '@app/domain/orders/order.rules';
import { readDate } from '@app/core/format/read.date';
import { now } from '@brio/now';

export type OrderStep =
  'approval' | 'offers' | 'recipient' | 'payment' | 'trade' | 'tracking' | 'on hold' | 'cancelled' | 'expired';

/** What an order waits for. One at the client's own rate first shows who would take it, and is paid when one does. */
export function stepOf(order: HeldOrder, hasSeenOffers: boolean): OrderStep {
  const { expiry, transactionState, archive, clientRequest } = order;
  const standing = standingOf(order);
  if (isPaidFor(order) || standing === 'unknown') return 'tracking';
  if (standing === 'traded') return 'trade';
  if (isOnHold(order)) return 'on hold';
  if (transactionState === 'expired') return 'expired';
  if (standing === 'over' || archive) return 'cancelled';
  if (clientRequest) return 'approval';
  const hasRecipient = standing === 'addressed';
  if (!isTrade(order)) return hasRecipient ? 'payment' : 'recipient';
  if (readDate(expiry).getTime() <= now()) return 'expired';
  if (hasRecipient) return 'trade';
  return hasSeenOffers ? 'recipient' : 'offers';
}

/** The order after one of its steps, which tells only what it has changed. */
export function afterStep(order: HeldOrder, { claimResponse: _, ...event }: ProceededOrder): HeldOrder {
  const { transactionState, overageFee, amountFrom, depositAccount, depositAccountId } = event;
  const { deliverToWallet, clientRequest } = event;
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
    ...(clientRequest && { clientRequest }),
    status: event.status,
    isCancelled: event.isCancelled,
  };
}
