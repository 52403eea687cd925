/*
 * Gives the host element a badge for the status of a marketplace order. The inputs have a fixed
 * precedence: a due payment hides everything else, then comes the archive flag, and only then is
 * `status` looked up in the table. As the badge is a computed signal, it follows changes of the
 * inputs.
 */
import { Directive, computed, input } from '@angular/core';

import { Badge, Badges, StatusBadge, badgeOf } from '@app/core/helpers/status.badge';
import type { ExchangeLaterStatus } from '@app/domain/orders/order';

const badges = {
  pending: ['Pending', 'light'],
  partial: ['Partial Complete', 'warning'],
  partial_complete: ['Partial Complete', 'warning'],
  incomplete: ['Incomplete', 'error'],
  complete: ['Completed', 'success'],
} satisfies Badges<ExchangeLaterStatus>;

@Directive({ selector: '[marketplaceStatus]' })
export class MarketplaceStatusDirective extends StatusBadge {
  readonly status = input<string | null>();
  readonly archive = input<boolean | null>();
  readonly toBePaid = input(false);
  protected readonly badge = computed((): Badge => {
    if (this.toBePaid()) return ['To be paid', 'warning'];
    return this.archive() ? ['Archived', 'dark'] : badgeOf(badges, this.status());
  });
}
