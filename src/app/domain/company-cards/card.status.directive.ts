/*
 * Shows a card's status code as a badge, whose label and style come from the table below and
 * follow the `status` input.
 */
import { Directive, computed, input } from '@angular/core';

import { Badges, StatusBadge, badgeOf } from '@app/core/helpers/status.badge';
import { ECartaCardStatus as Status } from './lumra.cards';

/**
 * A blocked card reads "Deleted" because, unlike the suspended and temporarily blocked ones, it
 * can't be unblocked.
 */
const badges = {
  [Status.ACTIVATE]: ['Active', 'success'],
  [Status.BLOCKED]: ['Deleted', 'error'],
  [Status.TEMPORARILY_BLOCKED]: ['Temporarily Blocked', 'warning'],
  [Status.SUSPENDED]: ['Suspended', 'error'],
  [Status.DAMAGED]: ['Damaged', 'light'],
  [Status.LOST]: ['Lost', 'light'],
  [Status.STOLEN]: ['Stolen', 'light'],
  [Status.FRAUDULENT]: ['Fraudulent', 'light'],
} satisfies Badges<Status>;

@Directive({ selector: '[cardStatus]' })
export class CardStatusDirective extends StatusBadge {
  readonly status = input<string | null>();
  protected readonly badge = computed(() => badgeOf(badges, this.status()));
}
