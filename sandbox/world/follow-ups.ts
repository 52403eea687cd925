import type { UserRecord } from '../../src/app/core/session/user.record';
import type { ScheduleRecord } from '../../src/app/domain/people/operator.records';

type Test = (plan: ScheduleRecord, caller: UserRecord) => boolean;

/** What the caller, or the caller's team, has to look at. */
const assigned: Test = ({ assignedToUserId: user, assignedToTeamRoleId: team }, { id, roleId }) =>
  user ? user === id : !!team && team === roleId;
/** What somebody looks at on a day. */
const scheduled: Test = ({ scheduledOn }) => !!scheduledOn;

const lists: Record<string, Test> = { assigned, assignedToMe: assigned, scheduled };

/** Whether a record, by its reference, is in a list of what is planned; nothing where another list is asked for. */
export function plannedIn(plans: readonly ScheduleRecord[], list: string | undefined, caller: UserRecord) {
  const test = lists[list ?? ''];
  if (!test) return undefined;
  const references = new Set(plans.filter((plan) => test(plan, caller)).map(({ reference }) => reference));
  return (reference = '') => references.has(reference);
}
