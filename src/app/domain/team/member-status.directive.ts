import { Directive, computed, input } from '@angular/core';

import { StatusBadge } from '@app/core/helpers/status.badge';
import type { UserRecord } from '@app/core/session/user.record';
import { statusBadge } from './member.rules';

/** `<span [memberStatus]="member"></span>` */
@Directive({ selector: '[memberStatus]' })
export class MemberStatusDirective extends StatusBadge {
  readonly memberStatus = input.required<UserRecord>();
  protected readonly badge = computed(() => statusBadge(this.memberStatus()));
}
