import { Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';
import { EPlatformAccessType, type UserRecord } from '../../src/app/core/session/user.record';

import type { World } from '../world';
import { newUser } from '../world/people';
import { clientRoles, operatorRoles, teamPermissions } from '../world/team';
import { type Signed, demandCode, demandCompany, demandRight, refuse } from './caller';
import { paged } from './paged';

const { companies, users } = endpoints;

/** Roles, and the people who hold them. */
export function teamRoutes(world: World) {
  const companyOf = (id: string) =>
    world.people.find(({ record }) => `${record.companyId}` === id)?.record.company ??
    refuse(404, 'There is no such company.');
  const recordsOf = (isMeant: (record: UserRecord) => boolean) =>
    world.people.map(({ record }) => record).filter(isMeant);
  const add = (user: UserRecord, companyId: string, accessType: EPlatformAccessType) => {
    if (world.people.some(({ record }) => record.profile?.email === user.profile?.email))
      refuse(409, 'Someone uses this email address already.');
    const person = newUser(user, companyOf(companyId), accessType, world.people.length + 200);
    world.people.push(person);
    return { user: person.record };
  };

  return new Hono<Signed>()
    .get('/admin/roles/available-roles', (c) => {
      const { role, search = '' } = c.req.query();
      const roles = role === EPlatformAccessType.LUMRA_ADMIN ? operatorRoles : clientRoles;
      return c.json({ items: roles.filter(({ name }) => name.toLowerCase().includes(search.toLowerCase())) });
    })
    .get(companies.permissions, (c) => {
      const isAlone = world.companiesWithoutTeam.has(Number(c.req.param('companyId')));
      return c.json({ rolePermissions: isAlone ? [] : teamPermissions });
    })
    .get(users.operators, (c) =>
      c.json(
        paged(
          c,
          recordsOf((one) => one.accessType === EPlatformAccessType.LUMRA_ADMIN),
        ),
      ),
    )
    .get(companies.users, (c) =>
      c.json(
        paged(
          c,
          recordsOf(({ companyId }) => `${companyId}` === c.req.param('companyId')),
        ),
      ),
    )
    .post(users.operators, async (c) => c.json(add(await c.req.json(), '1', EPlatformAccessType.LUMRA_ADMIN), 201))
    .post(companies.users, async (c) => {
      demandRight(c, 'Manage Team');
      demandCompany(c, c.req.param('companyId'));
      return c.json(add(await c.req.json(), c.req.param('companyId'), EPlatformAccessType.NORMAL_CLIENT), 201);
    })
    .patch(companies.user, async (c) => {
      demandRight(c, 'Manage Team');
      demandCompany(c, c.req.param('companyId'));
      demandCode(c);
      const { id, companyId } = c.req.param();
      const person =
        world.people.find(({ record }) => `${record.id}` === id && `${record.companyId}` === companyId) ??
        refuse(404, 'There is no such member.');
      const { profile, ...changes } = await c.req.json();
      person.record = { ...person.record, ...changes, profile: { ...person.record.profile, ...profile } };
      return c.json({ user: person.record });
    });
}
