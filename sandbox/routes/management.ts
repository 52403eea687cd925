/*
 * Manages roles, their permissions, platform settings and the accounts of operators, and writes an
 * audit log entry for each change. Roles live in world.roles, but people's records carry fields
 * copied from their role, so a changed role is copied again to everyone who has it. The account
 * routes at the end wrap others: they check what concerns operators, call next to let the later
 * route do the work, and log only if it succeeded. Requests about anyone else go through without
 * those checks. Other rules keep one active Super Admin and protect the fixed roles.
 */
import { type Context, Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';
import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { EUserStatus } from '../../src/app/core/session/user.profile';
import { EPlatformAccessType, HEAD_ROLE, type UserRecord } from '../../src/app/core/session/user.record';
import { AuditLogTypeEnum } from '../../src/app/domain/audit/audit';
import type { RoleGrant, RoleGrants, RoleRecord } from '../../src/app/domain/people/admin.service';

import type { World } from '../world';
import { roleFieldsOf } from '../world/people';
import { type StoredRole, fullAccess, operatorPermissions, teamPermissions } from '../world/team';
import { refuse } from '../refuse';
import { addAuditLog } from './client-details';
import { type WithCaller, demandOperatorCode, demandPermission } from './caller';
import { byId, paged } from './paged';

const { users } = endpoints;
const { ACTIVE, DELETED } = EUserStatus;
const { LUMRA_ADMIN } = EPlatformAccessType;
const { ROLES, USERS } = AuditLogTypeEnum;
const PLATFORM_ID = 1;
/**
 * Matched by name. These roles can't be changed or deleted, nor given other permissions.
 */
const fixedRoles = [HEAD_ROLE, 'CLIENT_SUPER_ADMIN'];

/** Operators, roles and platform-wide settings. */
export function managementRoutes(world: World) {
  const demandConfigurationPermission = (c: Context<WithCaller>) => demandPermission(c, 'editConfigurationPermission');
  const log = (c: Context<WithCaller>, subType: string, type = AuditLogTypeEnum.PLATFORM, reference?: string) =>
    addAuditLog(world, c, PLATFORM_ID, subType, { type, reference });
  const logRole = (c: Context<WithCaller>, subType: string, { name }: { name: string }) => log(c, subType, ROLES, name);
  const logOperator = (c: Context<WithCaller>, subType: string, { profile }: Partial<UserRecord>) =>
    log(c, subType, USERS, profile?.fullName ?? profile?.email);
  const findRole = (id: string | undefined) => byId(world.roles, id) ?? refuse(404, 'There is no such role.');
  // Deleted people keep their record and roleId but don't count here, so they don't stop a role
  // from being deleted.
  const peopleWithRole = ({ id }: StoredRole) =>
    world.people.filter(({ record }) => record.roleId === id && record.profile?.status !== DELETED);
  // Gives undefined for clients and unknown ids instead of refusing, because the account routes
  // use that to pass the request on.
  const findOperator = (id: string | undefined) =>
    world.people.find(({ record }) => `${record.id}` === id && record.accessType === LUMRA_ADMIN);
  // Call this before a change that takes the role or active status from this person. If the only
  // active Super Admin is the one being changed, it refuses; with a second active one it passes.
  // People with other roles pass straight away.
  const demandAnotherSuperAdmin = ({ id, roleName }: UserRecord) => {
    const isOtherSuperAdmin = ({ record }: (typeof world.people)[number]) =>
      record.id !== id && record.roleName === HEAD_ROLE && record.profile?.status === ACTIVE;
    if (roleName === HEAD_ROLE && !world.people.some(isOtherSuperAdmin))
      refuse(409, 'The platform needs one active Super Admin.');
  };
  // No roleId means that no role is being given, so it passes. An unknown one ends in the 404 of
  // findRole.
  const demandRoleGrant = (c: Context<WithCaller>, roleId: number | undefined) => {
    const isSuperAdmin = c.get('caller').record.roleName === HEAD_ROLE;
    if (roleId && findRole(`${roleId}`).name === HEAD_ROLE && !isSuperAdmin)
      refuse(418, 'Only a Super Admin can give this role.');
  };
  // Pass current when changing a role, or the role's own name would count as a duplicate.
  // Time-outs may be left out.
  const checkRole = ({ name, overrideTimeout, overrideMFATimeout }: Partial<RoleRecord>, current?: StoredRole) => {
    if (!name?.trim()) refuse(422, 'Name the role.');
    if (world.roles.some((other) => other !== current && other.name === name))
      refuse(409, 'There is already a role with this name.');
    if (isOutside(overrideTimeout, 32_400) || isOutside(overrideMFATimeout, 360))
      refuse(422, 'A time-out is out of range.');
  };
  const withoutPermissions = ({ permissions: _, ...fields }: StoredRole) => fields;

  return (
    new Hono<WithCaller>()
      .get(office.settings, (c) => c.json({ setting: world.settings }))
      .put(office.settings, async (c) => {
        const settings = await c.req.json();
        // Both time-outs are required here, unlike in a role. isOutside accepts null and
        // undefined, so the test for an empty value has to catch them.
        if ([settings.idleTimeoutClient, settings.idleTimeoutAdmin].some((value) => !value || isOutside(value, 32_400)))
          refuse(422, 'A time-out is out of range.');
        log(c, 'Settings Changed');
        return c.json({ setting: Object.assign(world.settings, settings) });
      })

      .get(office.roles.all, (c) => {
        const isOfClients = c.req.query('role') !== LUMRA_ADMIN;
        const page = paged(c, world.roles.filter((role) => !!role.isClient === isOfClients).map(withoutPermissions));
        // Covers only the roles on this page. Their permissions were stripped above, so they are
        // read from the stored roles and tagged with roleId to let the reader match them up.
        const permissions = page.items.flatMap(({ id }) =>
          findRole(`${id}`).permissions.map((entry) => ({ ...entry, roleId: id })),
        );
        return c.json({ ...page, permissions });
      })
      .get(office.roles.permissions, (c) => {
        const { screen, entityType } = c.req.query();
        // Several team entries can share a permission; the Map keeps one for each id.
        const memberPermissions = [
          ...new Map(teamPermissions.map(({ permission }) => [permission.id, permission])).values(),
        ];
        const permissions = screen === LUMRA_ADMIN ? operatorPermissions : memberPermissions;
        return c.json({
          permissions: permissions.filter((permission) => !entityType || permission.entityType === entityType),
        });
      })
      .get(office.roles.parents, (c) => {
        const text = (c.req.query('search') ?? '').toLowerCase();
        return c.json({ items: world.roles.filter(({ name }) => name.toLowerCase().includes(text)) });
      })
      .post(office.roles.all, async (c) => {
        const newRole: Omit<RoleRecord, 'id'> = await c.req.json();
        checkRole(newRole);
        // The empty list comes after the spread, so permissions sent with a new role are ignored.
        // They are set through the grants route.
        const added = { ...newRole, id: 1 + Math.max(...world.roles.map(({ id }) => id)), permissions: [] };
        world.roles.push(added);
        logRole(c, 'Role Added', added);
        return c.json({ role: added }, 201);
      })
      .patch(office.roles.one, async (c) => {
        const role = findRole(c.req.param('id'));
        const { permissions: _, ...changes }: RoleRecord = await c.req.json();
        if (fixedRoles.includes(role.name)) refuse(409, `The role ${role.name} stays as it is.`);
        // Checks the merged role, since the request may hold only some fields: changing just a
        // time-out still needs the existing name to pass.
        checkRole({ ...withoutPermissions(role), ...changes }, role);
        Object.assign(role, changes);
        for (const { record } of peopleWithRole(role)) Object.assign(record, roleFieldsOf(world.roles, role.id));
        logRole(c, 'Role Changed', role);
        return c.json({ userRole: role });
      })
      .delete(office.roles.one, (c) => {
        const role = findRole(c.req.param('id'));
        if (fixedRoles.includes(role.name)) refuse(409, `The role ${role.name} cannot be deleted.`);
        const count = peopleWithRole(role).length;
        if (count) refuse(409, `${count === 1 ? 'One person has' : `${count} people have`} this role.`);
        world.roles.splice(world.roles.indexOf(role), 1);
        logRole(c, 'Role Deleted', role);
        return c.json({ success: true });
      })
      // The new permissions apply from the users' next request, menus from their next sign-in.
      .post(office.roles.grants, async (c) => {
        const role = findRole(c.req.param('roleId'));
        if (fixedRoles.includes(role.name)) refuse(409, `The role ${role.name} stays as it is.`);
        const grants: RoleGrants = await c.req.json();
        // Limits the choice to the role's kind: a client role can't get an operator permission,
        // which ends in a 404 below.
        const availablePermissions = [
          fullAccess.permission,
          ...(role.isClient ? teamPermissions.map((entry) => entry.permission) : operatorPermissions),
        ];
        const permissionEntry = ({ id, accessLevel = 'read' }: RoleGrant) => ({
          accessLevel,
          permission: byId(availablePermissions, id) ?? refuse(404, 'There is no such permission.'),
        });
        // Replaces the whole list, so a permission left out of the request is withdrawn. Each
        // entry is looked up before the assignment, so one unknown id leaves the role as it was.
        role.permissions =
          'allowAllPermission' in grants
            ? [fullAccess]
            : [...grants.menus, ...grants.submenus, ...grants.tabs, ...grants.miscs].map(permissionEntry);
        for (const { record } of peopleWithRole(role)) Object.assign(record, roleFieldsOf(world.roles, role.id));
        logRole(c, 'Role Permissions Changed', role);
        return c.json({ success: true });
      })

      // Actions on operators' accounts. Requests about clients are passed on to their own routes.
      .post(users.operators, async (c, next) => {
        // Hono keeps the body it has read, so the next route and the log line below can read it
        // again.
        demandRoleGrant(c, (await c.req.json()).roleId);
        await next();
        if (c.res.ok) logOperator(c, 'Operator Added', await c.req.json());
      })
      .on('PATCH', [users.one, users.status], async (c, next) => {
        const person = findOperator(c.req.param('id'));
        const { roleId, status } = await c.req.json();
        const isSomeoneElse = person !== c.get('caller');
        // Passes on clients, and operators who change their own details without sending a role.
        // The checks below are for the rest.
        if (!person || (!isSomeoneElse && !roleId)) return next();
        // Set only when the role really differs, so a form that sends the unchanged roleId along
        // isn't treated as a role change.
        const newRole = roleId && roleId !== person.record.roleId ? roleFieldsOf(world.roles, roleId) : undefined;
        if (newRole && !isSomeoneElse) refuse(418, 'You can’t change your own role.');
        if (isSomeoneElse) demandConfigurationPermission(c);
        if (newRole) demandRoleGrant(c, roleId);
        if (newRole || (status && status !== ACTIVE)) demandAnotherSuperAdmin(person.record);
        await next();
        if (!c.res.ok) return;
        // Waits until the next route has succeeded, so a refused change leaves the role alone.
        // Without a new role this assigns nothing.
        Object.assign(person.record, newRole);
        if (status && status !== ACTIVE) signOut(world, person.record.id);
        logOperator(c, 'Operator Changed', person.record);
      })
      .post(users.newPassword, async (c, next) => {
        // The path holds the id of the profile, not of the record as in the other account routes.
        const person = world.people.find(({ record }) => `${record.profile?.id}` === c.req.param('profileId'));
        if (person?.record.accessType === LUMRA_ADMIN) {
          demandConfigurationPermission(c);
          if (person.record.roleName === HEAD_ROLE && c.get('caller').record.roleName !== HEAD_ROLE)
            refuse(418, 'Only a Super Admin can do this.');
        }
        await next();
        if (c.res.ok && person) logOperator(c, 'Password Set', person.record);
      })
      .post(office.actions.all, async (c, next) => {
        const person = findOperator(c.req.param('userId'));
        if (!person) return next();
        demandConfigurationPermission(c);
        demandOperatorCode(c);
        if (person === c.get('caller')) refuse(409, 'You cannot delete yourself.');
        demandAnotherSuperAdmin(person.record);
        // The record stays in world.people, marked as deleted. For operators the request ends
        // here, without next.
        person.record.profile = { ...person.record.profile!, status: DELETED };
        signOut(world, person.record.id);
        logOperator(c, 'Operator Deleted', person.record);
        return c.json({ user: person.record });
      })
  );
}

/**
 * Both ends are allowed: 30 passes and 29 doesn't. The comparison is negated so that text which
 * isn't a number, and becomes NaN, counts as outside.
 */
const isOutside = (value: unknown, max: number) => value != null && !(Number(value) >= 30 && Number(value) <= max);

/**
 * Ends all sessions of the user, who may have several. A Map allows deleting entries while looping
 * over it.
 */
function signOut(world: World, id: number): void {
  for (const [token, userId] of world.sessions) if (userId === id) world.sessions.delete(token);
}
