import { Directive, computed, input } from '@angular/core';

import { Badge, Badges, StatusBadge, badgeOf } from '@app/core/helpers/status.badge';
import type { TransferState } from '@app/domain/wallets/transfer.request';

const badges = {
  requested: ['Requested', 'warning'],
  completed: ['Completed', 'success'],
  disputed: ['Disputed', 'error'],
  refunded: ['Refunded', 'light'],
} satisfies Badges<TransferState>;

@Directive({ selector: '[transferRequestStatus]' })
export class TransferRequestStatusDirective extends StatusBadge {
  readonly status = input<string | null>();
  readonly archive = input<boolean | null>();
  protected readonly badge = computed((): Badge =>
    this.archive() ? ['Archived', 'dark'] : badgeOf(badges, this.status()),
  );
}
