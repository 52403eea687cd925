import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { AdminService } from '@app/domain/people/admin.service';
import type { ScheduleRecord } from '@app/domain/people/operator.records';

interface Look<Id> {
  /** What the request names: the plan, or the record that it is for. */
  id: Id;
  /** That of the record. */
  reference: string;
  shown: ScheduleRecord | null | undefined;
  show: (now: ScheduleRecord | null) => void;
}

/** Colleagues plan too: none of them loses a date or a task unseen. */
export function staleFollowUpCheck() {
  const admin = inject(AdminService);
  return <Id>({ id, reference, shown, show }: Look<Id>): Promise<Seen<Id>> =>
    ensureUnchanged<Id, { plan?: ScheduleRecord | null }>(id, {
      what: 'follow-up',
      shown: { plan: shown },
      read: async () => ({ plan: (await firstValueFrom(admin.getScheduledOrder(reference))).scheduleOrder }),
      on: ({ plan }) => [
        ...[plan?.scheduleType, plan?.scheduledOn, plan?.note, plan?.assignedToUserId, plan?.assignedToTeamRoleId],
      ],
      show: (now) => show(now?.plan ?? null),
    });
}
