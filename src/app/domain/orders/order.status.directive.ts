import { Directive, computed, input } from '@angular/core';

import { Badge, Badges, StatusBadge, badgeOf } from '@app/core/helpers/status.badge';
import type { ExchangeLaterStatus, Order, OrderStatus, TransactionState } from './order';
import { isGivenUp, isOnHold } from './order.rules';
import { refundOf } from './refund';

const unfunded = ['Funds yet to be transferred to Lumra', 'warning'] as const;
const sent = ['Funds transferred', 'success'] as const;
const ended = ['Cancelled', 'error'] as const;
/** Of what was sold at the client's own rate, whether or not a recipient was chosen. */
const sold = {
  partial: ['Partial Complete', 'warning'],
  partial_complete: ['Partial Complete', 'warning'],
  incomplete: ['Incomplete', 'error'],
  complete: ['Completed', 'success'],
} satisfies Badges<Exclude<ExchangeLaterStatus, 'pending'>>;
const badges = {
  ...sold,
  order_placed: unfunded,
  recipient_added: unfunded,
  pending: ['Pending', 'error'],
  deposit_recorded: ['Deposit Recorded', 'error'],
  accepted_offer: ['Accepted Offer', 'error'],
  inward_remittance_pending: ['Funding source not confirmed', 'warning'],
  inward_remittance_disputed: ['Funds transferred have been disputed', 'error'],
  inward_remittance_confirmed: ['Transfer to recipient pending', 'info'],
  outward_remittance_disputed: ['Transfer to recipient disputed', 'error'],
  refunded: ['Refunded', 'success'],
  ...{ outward_remittance_complete: sent, completed: sent, wallet_transfer_completed: sent },
  ...{ cancelled: ended, expired: ended },
} satisfies Badges<OrderStatus | TransactionState>;

/** Where no other word for the state would be true. */
export function exceptionOf(order: Order): Badge | undefined {
  if (isGivenUp(order)) return ['Cancelled', 'error'];
  if (refundOf(order)?.left) return ['Partly refunded', 'warning'];
  return isOnHold(order) ? ['On hold', 'warning'] : undefined;
}

/** Where a client's order stands, by its status and the state of its money. */
@Directive({ selector: '[orderStatus]' })
export class OrderStatusDirective extends StatusBadge {
  readonly status = input<string | null>();
  readonly transactionState = input<string | null>();
  readonly isCancelled = input<boolean | null>();
  /** The whole of it, where it is at hand: some of what has become of an order is in no single field. */
  readonly order = input<Order | null>();

  protected readonly badge = computed((): Badge => {
    const fields = {
      status: this.status(),
      transactionState: this.transactionState(),
      isCancelled: this.isCancelled(),
    };
    const order = this.order() ?? (fields as Order);
    const { status, transactionState: state } = order;
    const exception = exceptionOf(order);
    if (exception) return exception;
    if (state && state in sold) return badges[state];
    if (status === 'order_placed' && state !== 'outward_remittance_complete')
      return ['Beneficiary Details Missing', 'warning'];
    if (status === 'deposit_recorded' && state === 'inward_remittance_pending')
      return ['Awaiting incoming funds', 'warning'];
    return badgeOf(badges, state || status);
  });
}
