import { Directive, computed, input } from '@angular/core';

import { Badge, Badges, StatusBadge, badgeOf } from '@app/core/helpers/status.badge';
import type { Order } from './order';

const unfunded = ['Funds yet to be transferred to Lumra', 'warning'] as const;
const badges: Badges = {
  order_placed: unfunded,
  recipient_added: unfunded,
  inward_remittance_pending: ['Funding source not confirmed', 'warning'],
  inward_remittance_disputed: ['Funds transferred have been disputed', 'error'],
  inward_remittance_confirmed: ['Transfer to recipient pending', 'info'],
  outward_remittance_disputed: ['Transfer to recipient disputed', 'error'],
  outward_remittance_complete: ['Funds transferred', 'success'],
  refunded: ['Refunded', 'success'],
  completed: ['Funds transferred', 'success'],
  wallet_transfer_completed: ['Funds transferred', 'success'],
};
/** Of what was sold at the client's own rate, whether or not a recipient was chosen. */
const sold: Badges = {
  partial: ['Partial Complete', 'warning'],
  incomplete: ['Incomplete', 'error'],
  complete: ['Completed', 'success'],
};

type Standing = Partial<Pick<Order, 'status' | 'transactionState' | 'isCancelled' | 'archive'>>;

/** Whether nothing comes of an order any more. Operators also archive orders that are done: these stay done. */
export function isGivenUp({ status, transactionState, isCancelled, archive }: Standing): boolean {
  const isOver = ['outward_remittance_complete', 'refunded'].includes(`${transactionState}`);
  return !!isCancelled || status === 'cancelled' || (!!archive && !isOver);
}

/** Where a client's order stands, by its status and the state of its money. */
@Directive({ selector: '[orderStatus]' })
export class OrderStatusDirective extends StatusBadge {
  readonly status = input<string | null>();
  readonly transactionState = input<string | null>();
  readonly isCancelled = input<boolean | null>();
  readonly archive = input<boolean | null>();

  protected readonly badge = computed((): Badge => {
    const [status, state] = [this.status(), this.transactionState()];
    const order = { status, transactionState: state, isCancelled: this.isCancelled(), archive: this.archive() };
    if (isGivenUp(order as Standing)) return ['Cancelled', 'error'];
    if (state && state in sold) return sold[state];
    if (status === 'order_placed' && state !== 'outward_remittance_complete')
      return ['Beneficiary Details Missing', 'warning'];
    if (status === 'deposit_recorded' && state === 'inward_remittance_pending')
      return ['Awaiting incoming funds', 'warning'];
    return badgeOf(badges, state || status);
  });
}
