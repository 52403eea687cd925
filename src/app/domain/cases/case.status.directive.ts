/*
 * Maps the status of a case to the text and colour of a badge, computed anew when the bound status
 * changes.
 */
import { Directive, computed, input } from '@angular/core';

import { Badges, StatusBadge, badgeOf } from '@app/core/helpers/status.badge';
import type { CaseStatus } from './case';

/**
 * `archived` is added because a case can have that status although `CaseStatus` leaves it out.
 */
const badges = {
  open: ['Open', 'light'],
  pending: ['Pending', 'warning'],
  resolved: ['Resolved', 'success'],
  closed: ['Closed', 'secondary'],
  archived: ['Archived', 'dark'],
} satisfies Badges<CaseStatus | 'archived'>;

/** Badge for the status of a support case. */
@Directive({ selector: '[caseStatus]' })
export class CaseStatusDirective extends StatusBadge {
  readonly caseStatus = input.required<string>();
  protected readonly badge = computed(() => badgeOf(badges, this.caseStatus()));
}
