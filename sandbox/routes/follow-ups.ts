/*
 * Serves the routes for planning follow-ups on a record, finding cases similar to it, and listing
 * the operators who hold a role. The handlers share the schedules array in world and change its
 * entries in place, so a later request sees what an earlier one saved. Writes check the date first
 * and then go through save, which also stamps updatedAt. Lookups that find nothing end in refuse,
 * which doesn't return, so the code after it can rely on having a value.
 */
import { Hono } from 'hono';

import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { EPlatformAccessType } from '../../src/app/core/session/user.record';
import type { ScheduleRecord } from '../../src/app/domain/people/operator.records';

import type { World } from '../world';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId, paged } from './paged';

/** Follow-ups on a record: when they are due, which operator is responsible, and which cases are similar. */
export function followUpRoutes(world: World) {
  const { schedules } = world;
  const findSchedule = (id: string): ScheduleRecord => byId(schedules, id) ?? refuse(404, 'Nothing is planned here.');
  // The test is negated because Date.parse gives NaN for a missing or unreadable date, and NaN >
  // Date.now() is false. Such dates are therefore refused along with past ones. Without a
  // scheduleType nothing is checked, so a change to the note alone passes.
  const checkDate = ({ scheduleType, scheduledOn }: Partial<ScheduleRecord>) => {
    if (scheduleType && !(Date.parse(scheduledOn ?? '') > Date.now())) refuse(422, 'Choose a time in the future.');
  };
  // Changes the stored object itself, so callers needn't put it back into the array. The time
  // stamp comes last and overrides any updatedAt in the changes.
  const save = (schedule: ScheduleRecord, changes: Partial<ScheduleRecord>) =>
    Object.assign(schedule, changes, { updatedAt: new Date().toISOString() });

  return new Hono<WithCaller>()
    .get(office.schedules.ofReference, (c) => {
      const scheduleOrder = schedules.find(({ reference }) => reference === c.req.param('reference'));
      return c.json({ scheduleOrder: scheduleOrder ?? refuse(404, 'This is not scheduled.') });
    })
    .post(office.schedules.all, async (c) => {
      const newSchedule: ScheduleRecord = await c.req.json();
      checkDate(newSchedule);
      // A record has one schedule per reference and entity type. Posting again for the same pair
      // updates that schedule and answers 200 instead of adding a second with 201.
      const existing = schedules.find(
        (schedule) => schedule.reference === newSchedule.reference && schedule.entityType === newSchedule.entityType,
      );
      if (existing) return c.json({ data: save(existing, newSchedule) });
      // With 4 schedules the new id is 705. Ids stay unique as long as schedules aren't taken out
      // of the array, and the delete route below keeps to this.
      const added = save({ ...newSchedule, id: 701 + schedules.length }, {});
      schedules.push(added);
      return c.json({ data: added }, 201);
    })
    .patch(office.schedules.one, async (c) => {
      // The caseManagementId is dropped here so that it doesn't end up on the stored schedule.
      const { caseManagementId: _, ...changes } = await c.req.json();
      checkDate(changes);
      save(findSchedule(c.req.param('id')), changes);
      return c.json({ success: true });
    })
    .delete(office.schedules.date, (c) => {
      // Clears the plan but keeps the entry, so its id and reference can still be found and a new
      // date can be set on it.
      save(findSchedule(c.req.param('id')), { scheduleType: undefined, scheduledOn: undefined, note: undefined });
      return c.json({ success: true });
    })
    .get(office.schedules.similar, (c) => {
      const { entityReference, isExactMatch } = c.req.query();
      const { orders, requests, recipients } = world.money;
      const order = orders.find(({ reference }) => reference === entityReference);
      const request = requests.find(({ reference }) => reference === entityReference);
      // The reference can belong to an order, whose recipient is looked up by id, or to a request,
      // which carries its account itself.
      const account = order ? byId(recipients, order.depositAccountId) : request?.account;
      // Just the first word of the name is compared, in lower case: "Ana Silva" becomes "ana".
      const name = account?.representativeName?.split(' ')[0].toLowerCase() ?? '';
      // Cases against the same reference match in either mode. The looser name search runs only
      // when isExactMatch is the text "false", as query values are strings. The check for an empty
      // name matters because includes('') is true for any ticket.
      const cases = world.cases.filter(
        (ticket) =>
          ticket.againstId === entityReference ||
          (isExactMatch === 'false' && !!name && JSON.stringify(ticket).toLowerCase().includes(name)),
      );
      return c.json(paged(c, cases));
    })
    .get(office.roles.people, (c) => {
      // Without a search text this is an empty string, which every name includes, so all holders
      // of the role are listed.
      const text = (c.req.query('search') ?? '').toLowerCase();
      const people = world.people
        .filter(
          ({ record }) =>
            record.accessType === EPlatformAccessType.LUMRA_ADMIN && `${record.roleId}` === c.req.param('roleId'),
        )
        .map(({ record: { id, profile } }) => ({ id, firstName: profile?.firstName, lastName: profile?.lastName }));
      return c.json({
        items: people.filter(({ firstName, lastName }) => `${firstName} ${lastName}`.toLowerCase().includes(text)),
      });
    })
    .get(office.roles.one, (c) =>
      c.json({ userRole: byId(world.roles, c.req.param('id')) ?? refuse(404, 'There is no such role.') }),
    );
}
