import { Directive, computed, input } from '@angular/core';

import { Badge, Badges, StatusBadge, badgeOf } from '@app/core/helpers/status.badge';

const badges: Badges = {
  requested: ['Requested', 'warning'],
  completed: ['Completed', 'success'],
};

@Directive({ selector: '[transferRequestStatus]' })
export class TransferRequestStatusDirective extends StatusBadge {
  readonly status = input<string | null>();
  readonly archive = input<boolean | null>();
  protected readonly badge = computed((): Badge =>
    this.archive() ? ['Archived', 'dark'] : badgeOf(badges, this.status()),
  );
}
