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
  protected readonly badge = computed((): Badge =>
    this.archive() ? ['Archived', 'dark'] : badgeOf(badges, this.status()),
  );
}
