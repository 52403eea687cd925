/*
 * Gives an element the badge for a referral's status: "accepted", for example, is labelled
 * "Active" in the success style. StatusBadge takes the result from the computed badge, which
 * follows the status input.
 */
import { Directive, computed, input } from '@angular/core';

import { Badges, StatusBadge, badgeOf } from '@app/core/helpers/status.badge';
import type { Referral } from './referral.service';

const badges = {
  pending: ['Invited', 'light'],
  accepted: ['Active', 'success'],
} satisfies Badges<Referral['status']>;

@Directive({ selector: '[referralStatus]' })
export class ReferralStatusDirective extends StatusBadge {
  readonly status = input<string | null>();
  protected readonly badge = computed(() => badgeOf(badges, this.status()));
}
