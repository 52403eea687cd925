import { Directive, computed, input } from '@angular/core';

import { Badge, Badges, StatusBadge, badgeOf } from '@app/core/helpers/status.badge';

const badges: Badges = {
  pending: ['Pending', 'light'],
  partial: ['Partial Complete', 'warning'],
  incomplete: ['Incomplete', 'error'],
  complete: ['Completed', 'success'],
};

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
