import type { ProceededOrder } from '@app/domain/order-steps/order-add-recipient.component';
import type { HeldOrder } from '@app/domain/orders/held.order';
import { readDate } from '@app/core/format/read.date';

export type OrderStep = 'approval' | 'offers' | 'recipient' | 'payment' | 'tracking' | 'cancelled' | 'expired';

/** What an order waits for. One at the client's own rate first shows who would take it. */
export function stepOf(order: HeldOrder, hasSeenOffers: boolean): OrderStep {
  const { status, isCancelled, isLiveRate, expiry, transactionState, archive } = order;
  if (isCancelled || status === 'cancelled') return 'cancelled';
  if (status === 'deposit_recorded' || transactionState === 'outward_remittance_complete') return 'tracking';
  if (archive) return 'cancelled';
  if (order.clientRequest) return 'approval';
  const isTrade = isLiveRate === false;
  if (transactionState === 'expired' || (isTrade && readDate(expiry).getTime() <= Date.now())) return 'expired';
  if (status === 'recipient_added') return 'payment';
  return isTrade && !hasSeenOffers ? 'offers' : 'recipient';
}

/** The order after one of its steps, which tells only what it has changed. */
export function afterStep(order: HeldOrder, { claimResponse: _, ...event }: ProceededOrder): HeldOrder {
  const { transactionState, overageFee, amountFrom, depositAccount, depositAccountId, clientRequest } = event;
  // Where the platform has gone on at once, the answer is the whole order.
  if (['outward_remittance_complete', 'inward_remittance_confirmed'].includes(transactionState ?? '')) return event;
  const hasFee = !Number.isNaN(parseFloat(`${overageFee}`));
  return {
    ...order,
    ...(hasFee && { amountFrom, overageFee }),
    ...(depositAccount && { depositAccount }),
    ...(depositAccountId && { depositAccountId }),
    ...(transactionState && { transactionState }),
    ...(clientRequest && { clientRequest }),
    status: event.status,
    isCancelled: event.isCancelled,
  };
}
