/*
 * Turns the state of an order or a trade into a message with a tone for its text and one for its
 * badge. Both functions first test the cases that override everything else and then look the state
 * up in a table. An unknown state gets an empty message instead of undefined, so callers can read
 * the result without a check.
 */
import type { ExchangeLaterStatus, Order } from '@app/domain/orders/order';

export type Tone = 'warning' | 'danger' | 'success' | 'info' | 'gray' | 'secondary' | 'muted';

export interface OrderLabel {
  message: string;
  /** Colours of the text and of the badge. */
  class: Tone;
  bgColor: Tone;
}

/**
 * The badge takes the tone of the text unless a third argument is given.
 */
const label = (message: string, tone: Tone, bgColor = tone): OrderLabel => ({ message, class: tone, bgColor });

/**
 * These labels are created once and shared by all orders, so callers mustn't change them.
 */
const transferLabels: Partial<Record<string, OrderLabel>> = {
  inward_remittance_pending: label('Funding source not confirmed', 'warning'),
  inward_remittance_confirmed: label('Transfer to recipient pending', 'info'),
  inward_remittance_disputed: label('Funds transferred have been disputed', 'danger'),
  outward_remittance_disputed: label('Transfer to recipient disputed', 'danger'),
};

/** Describes how far the money of an order has got. */
export function orderStatusMessage({ status, transactionState, isCancelled }: Partial<Order>): OrderLabel {
  if (isCancelled) return label('Cancelled', 'danger');
  if (transactionState === 'refunded') return label('Refunded', 'success');
  if (transactionState === 'outward_remittance_complete') return label('Funds transferred to the recipient', 'success');
  // Has to come before the table: a placed order with a pending inward remittance would otherwise
  // read "Funding source not confirmed".
  if (status === 'order_placed') return label('Beneficiary Details Missing', 'warning');
  // A recorded deposit changes the message only while the inward remittance is pending; once
  // confirmed, the table's "Transfer to recipient pending" applies.
  if (status === 'deposit_recorded' && transactionState === 'inward_remittance_pending')
    return label('Awaiting incoming funds confirmation', 'warning');
  return transferLabels[transactionState ?? ''] ?? label('', 'danger');
}

/**
 * With `satisfies`, a status without a label is a compile error.
 */
const tradeLabels = {
  pending: label('Pending', 'gray', 'secondary'),
  partial: label('Partial Complete', 'warning'),
  partial_complete: label('Partial Complete', 'warning'),
  incomplete: label('Incomplete', 'danger'),
  complete: label('Completed', 'success'),
} satisfies Record<ExchangeLaterStatus, OrderLabel>;

/** Describes how far a trade at the client's own rate has been filled. */
export function exchangeLaterStatus({ exchangeLaterStatus: state, archive }: Partial<Order>): OrderLabel {
  // Outranks the state, so a completed trade that is archived reads "Archived".
  if (archive) return label('Archived', 'muted', 'secondary');
  // The state can be absent despite the assertion; the lookup then finds nothing and the empty
  // label is used.
  return tradeLabels[state!] ?? label('', 'danger');
}
