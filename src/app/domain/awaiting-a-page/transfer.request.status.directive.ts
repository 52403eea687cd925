/*
 * Gives the StatusBadge base class a label and kind for a transfer request, worked out by
 * outcomeOf and updated when either input changes.
 */
import { Directive, computed, input } from '@angular/core';

import { Badge, StatusBadge } from '@app/core/helpers/status.badge';
import { outcomeOf } from '@app/domain/history/outcome';
import type { TransferState } from '@app/domain/wallets/transfer.request';

@Directive({ selector: '[transferRequestStatus]' })
export class TransferRequestStatusDirective extends StatusBadge {
  readonly status = input<string | null>();
  readonly archive = input<boolean | null>();
  protected readonly badge = computed((): Badge => {
    // A missing archive flag counts as false. The cast checks nothing at run time.
    const { label, kind } = outcomeOf({ state: this.status() as TransferState, archive: !!this.archive() });
    return [label, kind];
  });
}
