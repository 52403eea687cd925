import { Directive, computed, input } from '@angular/core';

import { Badge, Badges, StatusBadge, badgeOf } from '@app/core/helpers/status.badge';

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
};

/** Where a client's order stands, by its status and the state of its money. */
@Directive({ selector: '[orderStatus]' })
export class OrderStatusDirective extends StatusBadge {
  readonly status = input<string | null>();
  readonly transactionState = input<string | null>();
  readonly isCancelled = input<boolean | null>();
  /** The client has given it up. */
  readonly archive = input<boolean | null>();

  protected readonly badge = computed((): Badge => {
    const [status, state] = [this.status(), this.transactionState()];
    if (this.isCancelled()) return ['Cancelled', 'error'];
    if (this.archive()) return ['Archived', 'dark'];
    if (status === 'order_placed' && state !== 'outward_remittance_complete')
      return ['Beneficiary Details Missing', 'warning'];
    if (status === 'deposit_recorded' && state === 'inward_remittance_pending')
      return ['Awaiting incoming funds', 'warning'];
    return badgeOf(badges, state || status);
  });
}
