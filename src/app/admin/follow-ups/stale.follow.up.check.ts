import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { AdminService } from '@app/domain/people/admin.service';
import type { ScheduleRecord } from '@app/domain/people/operator.records';

interface FollowUpCheck<Id> {
  /** What the request refers to: the id of the follow-up, or the reference of its record. */
  id: Id;
  /** Reference of the record. */
  reference: string;
  shown: ScheduleRecord | null | undefined;
  show: (current: ScheduleRecord | null) => void;
}

/** Prevents operators from unknowingly overwriting a schedule or an assignment made by a colleague. */
export function staleFollowUpCheck() {
  const admin = inject(AdminService);
  return <Id>({ id, reference, shown, show }: FollowUpCheck<Id>): Promise<Seen<Id>> =>
    ensureUnchanged<Id, { followUp?: ScheduleRecord | null }>(id, {
      recordLabel: 'follow-up',
      shown: { followUp: shown },
      read: async () => ({ followUp: (await firstValueFrom(admin.getScheduledOrder(reference))).scheduleOrder }),
      dependsOn: ({ followUp }) => [
        ...[
          followUp?.scheduleType,
          followUp?.scheduledOn,
          followUp?.note,
          followUp?.assignedToUserId,
          followUp?.assignedToTeamRoleId,
        ],
      ],
      show: (current) => show(current?.followUp ?? null),
    });
}
