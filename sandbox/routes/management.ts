import { type Context, Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';
import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { EUserStatus } from '../../src/app/core/session/user.profile';
import { EPlatformAccessType, HEAD_ROLE, type UserRecord } from '../../src/app/core/session/user.record';
import { AuditLogTypeEnum } from '../../src/app/domain/audit/audit';
import type { RoleGrant, RoleGrants, RoleRecord } from '../../src/app/domain/people/admin.service';

import type { World } from '../world';
import { roleOf } from '../world/people';
import { type HeldRole, everything, operatorPermissions, teamPermissions } from '../world/team';
import { refuse } from '../refuse';
import { addAuditLog } from './client-details';
import { type WithCaller, demandOperatorCode, demandRight } from './caller';
import { byId, paged } from './paged';

const { users } = endpoints;
const { ACTIVE, DELETED } = EUserStatus;
const { LUMRA_ADMIN } = EPlatformAccessType;
const { ROLES, USERS } = AuditLogTypeEnum;
const HOUSE = 1;
const locked = [HEAD_ROLE, 'CLIENT_SUPER_ADMIN'];

/** Operators, roles and platform-wide settings. */
export function managementRoutes(world: World) {
  const demandOffice = (c: Context<WithCaller>) => demandRight(c, 'editConfigurationPermission');
  const tell = (c: Context<WithCaller>, what: string, type = AuditLogTypeEnum.PLATFORM, reference?: string) =>
    addAuditLog(world, c, HOUSE, what, { type, reference });
  const tellOfRole = (c: Context<WithCaller>, what: string, { name }: { name: string }) => tell(c, what, ROLES, name);
  const tellOfOperator = (c: Context<WithCaller>, what: string, { profile }: Partial<UserRecord>) =>
    tell(c, what, USERS, profile?.fullName ?? profile?.email);
  const role = (id: string | undefined) => byId(world.roles, id) ?? refuse(404, 'There is no such role.');
  const holders = ({ id }: HeldRole) =>
    world.people.filter(({ record }) => record.roleId === id && record.profile?.status !== DELETED);
  const operator = (id: string | undefined) =>
    world.people.find(({ record }) => `${record.id}` === id && record.accessType === LUMRA_ADMIN);
  const keepAHead = ({ id, roleName }: UserRecord) => {
    const isHead = ({ record }: (typeof world.people)[number]) =>
      record.id !== id && record.roleName === HEAD_ROLE && record.profile?.status === ACTIVE;
    if (roleName === HEAD_ROLE && !world.people.some(isHead)) refuse(409, 'The platform needs one active Super Admin.');
  };
  const mayGive = (c: Context<WithCaller>, roleId: number | undefined) => {
    const isHead = c.get('caller').record.roleName === HEAD_ROLE;
    if (roleId && role(`${roleId}`).name === HEAD_ROLE && !isHead)
      refuse(418, 'Only a Super Admin can give this role.');
  };
  const check = ({ name, overrideTimeout, overrideMFATimeout }: Partial<RoleRecord>, own?: HeldRole) => {
    if (!name?.trim()) refuse(422, 'Name the role.');
    if (world.roles.some((one) => one !== own && one.name === name))
      refuse(409, 'There is already a role with this name.');
    if (isOutside(overrideTimeout, 32_400) || isOutside(overrideMFATimeout, 360))
      refuse(422, 'A time-out is out of range.');
  };
  const bare = ({ permissions: _, ...fields }: HeldRole) => fields;

  return (
    new Hono<WithCaller>()
      .get(office.settings, (c) => c.json({ setting: world.settings }))
      .put(office.settings, async (c) => {
        const given = await c.req.json();
        if ([given.idleTimeoutClient, given.idleTimeoutAdmin].some((value) => !value || isOutside(value, 32_400)))
          refuse(422, 'A time-out is out of range.');
        tell(c, 'Settings Changed');
        return c.json({ setting: Object.assign(world.settings, given) });
      })

      .get(office.roles.all, (c) => {
        const isOfClients = c.req.query('role') !== LUMRA_ADMIN;
        const found = paged(c, world.roles.filter((one) => !!one.isClient === isOfClients).map(bare));
        const permissions = found.items.flatMap(({ id }) =>
          role(`${id}`).permissions.map((link) => ({ ...link, roleId: id })),
        );
        return c.json({ ...found, permissions });
      })
      .get(office.roles.permissions, (c) => {
        const { screen, entityType } = c.req.query();
        const ofClients = [...new Map(teamPermissions.map(({ permission }) => [permission.id, permission])).values()];
        const all = screen === LUMRA_ADMIN ? operatorPermissions : ofClients;
        return c.json({ permissions: all.filter((one) => !entityType || one.entityType === entityType) });
      })
      .get(office.roles.parents, (c) => {
        const text = (c.req.query('search') ?? '').toLowerCase();
        return c.json({ items: world.roles.filter(({ name }) => name.toLowerCase().includes(text)) });
      })
      .post(office.roles.all, async (c) => {
        const given: Omit<RoleRecord, 'id'> = await c.req.json();
        check(given);
        const added = { ...given, id: 1 + Math.max(...world.roles.map(({ id }) => id)), permissions: [] };
        world.roles.push(added);
        tellOfRole(c, 'Role Added', added);
        return c.json({ role: added }, 201);
      })
      .patch(office.roles.one, async (c) => {
        const held = role(c.req.param('id'));
        const { permissions: _, ...given }: RoleRecord = await c.req.json();
        if (locked.includes(held.name)) refuse(409, `The role ${held.name} stays as it is.`);
        check({ ...bare(held), ...given }, held);
        Object.assign(held, given);
        for (const { record } of holders(held)) Object.assign(record, roleOf(world.roles, held.id));
        tellOfRole(c, 'Role Changed', held);
        return c.json({ userRole: held });
      })
      .delete(office.roles.one, (c) => {
        const held = role(c.req.param('id'));
        if (locked.includes(held.name)) refuse(409, `The role ${held.name} cannot be deleted.`);
        const count = holders(held).length;
        if (count) refuse(409, `${count === 1 ? 'One person has' : `${count} people have`} this role.`);
        world.roles.splice(world.roles.indexOf(held), 1);
        tellOfRole(c, 'Role Deleted', held);
        return c.json({ success: true });
      })
      // The new permissions apply from the users' next request, menus from their next sign-in.
      .post(office.roles.grants, async (c) => {
        const held = role(c.req.param('roleId'));
        if (locked.includes(held.name)) refuse(409, `The role ${held.name} stays as it is.`);
        const given: RoleGrants = await c.req.json();
        const known = [
          everything.permission,
          ...(held.isClient ? teamPermissions.map((link) => link.permission) : operatorPermissions),
        ];
        const link = ({ id, accessLevel = 'read' }: RoleGrant) => ({
          accessLevel,
          permission: byId(known, id) ?? refuse(404, 'There is no such permission.'),
        });
        held.permissions =
          'allowAllPermission' in given
            ? [everything]
            : [...given.menus, ...given.submenus, ...given.tabs, ...given.miscs].map(link);
        for (const { record } of holders(held)) Object.assign(record, roleOf(world.roles, held.id));
        tellOfRole(c, 'Role Permissions Changed', held);
        return c.json({ success: true });
      })

      // Actions on operators' accounts. Requests about clients are passed on to their own routes.
      .post(users.operators, async (c, next) => {
        mayGive(c, (await c.req.json()).roleId);
        await next();
        if (c.res.ok) tellOfOperator(c, 'Operator Added', await c.req.json());
      })
      .on('PATCH', [users.one, users.status], async (c, next) => {
        const person = operator(c.req.param('id'));
        const { roleId, status } = await c.req.json();
        const isOther = person !== c.get('caller');
        if (!person || (!isOther && !roleId)) return next();
        const changed = roleId && roleId !== person.record.roleId ? roleOf(world.roles, roleId) : undefined;
        if (changed && !isOther) refuse(418, 'You can’t change your own role.');
        if (isOther) demandOffice(c);
        if (changed) mayGive(c, roleId);
        if (changed || (status && status !== ACTIVE)) keepAHead(person.record);
        await next();
        if (!c.res.ok) return;
        Object.assign(person.record, changed);
        if (status && status !== ACTIVE) signOut(world, person.record.id);
        tellOfOperator(c, 'Operator Changed', person.record);
      })
      .post(users.newPassword, async (c, next) => {
        const person = world.people.find(({ record }) => `${record.profile?.id}` === c.req.param('profileId'));
        if (person?.record.accessType === LUMRA_ADMIN) {
          demandOffice(c);
          if (person.record.roleName === HEAD_ROLE && c.get('caller').record.roleName !== HEAD_ROLE)
            refuse(418, 'Only a Super Admin can do this.');
        }
        await next();
        if (c.res.ok && person) tellOfOperator(c, 'Password Set', person.record);
      })
      .post(office.actions.all, async (c, next) => {
        const person = operator(c.req.param('userId'));
        if (!person) return next();
        demandOffice(c);
        demandOperatorCode(c);
        if (person === c.get('caller')) refuse(409, 'You cannot delete yourself.');
        keepAHead(person.record);
        person.record.profile = { ...person.record.profile!, status: DELETED };
        signOut(world, person.record.id);
        tellOfOperator(c, 'Operator Deleted', person.record);
        return c.json({ user: person.record });
      })
  );
}

const isOutside = (value: unknown, most: number) => value != null && !(Number(value) >= 30 && Number(value) <= most);

function signOut(world: World, id: number): void {
  for (const [token, held] of world.sessions) if (held === id) world.sessions.delete(token);
}
