import type { UserRecord } from '../../src/app/core/session/user.record';
import type { ScheduleRecord } from '../../src/app/domain/people/operator.records';

type Test = (schedule: ScheduleRecord, caller: UserRecord) => boolean;

/** Assigned to the caller or, if nobody is named, to the caller's team. */
const assigned: Test = ({ assignedToUserId: user, assignedToTeamRoleId: team }, { id, roleId }) =>
  user ? user === id : !!team && team === roleId;
/** Scheduled or snoozed. */
const scheduled: Test = ({ scheduledOn }) => !!scheduledOn;

const lists: Record<string, Test> = { assigned, assignedToMe: assigned, scheduled };

/** Returns a test for references in a list of follow-ups. `undefined` if the name stands for another list. */
export function followUpTest(schedules: readonly ScheduleRecord[], list: string | undefined, caller: UserRecord) {
  const test = lists[list ?? ''];
  if (!test) return undefined;
  const references = new Set(schedules.filter((schedule) => test(schedule, caller)).map(({ reference }) => reference));
  return (reference = '') => references.has(reference);
}
