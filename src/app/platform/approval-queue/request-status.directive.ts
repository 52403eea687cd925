/*
 * Shows a request's status as a badge on the host element, looking it up in statusBadges again
 * whenever the input changes.
 */
import { Directive, computed, input } from '@angular/core';

import { StatusBadge, badgeOf } from '@app/core/helpers/status.badge';
import { statusBadges } from './request.rules';

/** `<span [requestStatus]="request.status"></span>` */
@Directive({ selector: '[requestStatus]' })
export class RequestStatusDirective extends StatusBadge {
  readonly requestStatus = input.required<string>();
  protected readonly badge = computed(() => badgeOf(statusBadges, this.requestStatus()));
}
