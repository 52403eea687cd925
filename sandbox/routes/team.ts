/*
 * Manages the members of companies, the platform's operators, and the roles that both can have.
 * Everyone is kept in `world.people`, and the handlers change those records in place. Most
 * handlers first check the caller's right to the company, then find the member, and then apply the
 * rules for owners, archived members and roles before they write. Blocking or archiving someone
 * also removes their entries from `world.sessions`.
 */
import { type Context, Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';
import { operatorEndpoints } from '../../src/app/core/requests/operator.endpoints';
import { EUserProfileType, EUserStatus } from '../../src/app/core/session/user.profile';
import { EPlatformAccessType, type UserRecord } from '../../src/app/core/session/user.record';

import type { World } from '../world';
import { type Person, newUser, roleFieldsOf, findByEmail } from '../world/people';
import { teamPermissions } from '../world/team';
import { refuse } from '../refuse';
import { type WithCaller, demandCode, demandCompany, demandOperatorCode, demandPermission, isOperator } from './caller';
import { paged } from './paged';
import { openSession } from './session';

const { companies, users } = endpoints;
const { ACTIVE, BLOCKED } = EUserStatus;
const OWNER = EUserProfileType.CLIENT_SUPER_ADMIN;

/** Roles, and the people who have them. */
export function teamRoutes(world: World) {
  // A company is found through someone who belongs to it, so one without any people counts as
  // unknown.
  const companyOf = (id: string) =>
    world.people.find(({ record }) => `${record.companyId}` === id)?.record.company ??
    refuse(404, 'There is no such company.');
  const recordsOf = (matches: (record: UserRecord) => boolean) =>
    world.people.map(({ record }) => record).filter(matches);
  // Both ids have to match, so a member of another company is not found, even with a valid id. Ids
  // from the path are text, hence the conversion of the stored ones.
  const memberOf = (companyId: string, id: string) =>
    world.people.find(({ record }) => `${record.id}` === id && `${record.companyId}` === companyId) ??
    refuse(404, 'There is no such member.');
  /** Clients can't change the account of a company's owner here. */
  const demandMember = (c: Context<WithCaller>, { record }: Person, isStatusOnly = false) => {
    if (!isOperator(c) && record.profile?.userType === OWNER) refuse(418, 'Only the owner can change this account.');
    // An archived member can only be unarchived.
    if (!isStatusOnly && record.profile?.status === EUserStatus.INACTIVE)
      refuse(409, 'This member is archived. Unarchive them first.');
  };
  // The owner's role is never found here, so nobody can be given it through the routes that use
  // this check.
  const demandTeamRole = (matches: (role: (typeof world.roles)[number]) => boolean) =>
    world.roles.find((role) => role.isClient && role.name !== OWNER && matches(role)) ??
    refuse(404, 'There is no such role.');
  /** Signs users out when they are blocked or archived. Unarchived users are blocked at first, as they need a new password. */
  const prepareStatus = ({ record }: Person, status: EUserStatus) => {
    // Reads the old status from the record, so this has to run before the new status is written.
    const wasArchived = record.profile?.status === EUserStatus.INACTIVE;
    // Someone may be signed in several times, so every session is checked. A `Map` allows entries
    // to be deleted during the loop.
    if (status !== ACTIVE) for (const [token, id] of world.sessions) if (id === record.id) world.sessions.delete(token);
    return wasArchived && status === ACTIVE ? BLOCKED : status;
  };
  const addUser = (user: UserRecord, companyId: string, accessType: EPlatformAccessType) => {
    // The address has to be unique among all people, not just within the company.
    if (findByEmail(world.people, user.profile?.email)) refuse(409, 'Someone uses this email address already.');
    // The number passed on grows with the list: with 12 people it is 212, and for the next person
    // 213.
    const person = newUser(user, companyOf(companyId), accessType, world.people.length + 200, world.roles);
    world.people.push(person);
    return { user: person.record };
  };

  return new Hono<WithCaller>()
    .get(operatorEndpoints.roles.available, (c) => {
      const { role, search = '' } = c.req.query();
      // Asking for operators' roles gives those that aren't for clients; any other value, or none,
      // gives the clients' roles.
      const roles = world.roles.filter(({ isClient }) => !isClient === (role === EPlatformAccessType.LUMRA_ADMIN));
      return c.json({ items: roles.filter(({ name }) => name.toLowerCase().includes(search.toLowerCase())) });
    })
    .get(companies.permissions, (c) => {
      demandCompany(c, c.req.param('companyId'));
      // The set holds numbers and the path gives text, so without the conversion "7" would never
      // be found.
      const hasNoTeam = world.companiesWithoutTeam.has(Number(c.req.param('companyId')));
      return c.json({ rolePermissions: hasNoTeam ? [] : teamPermissions });
    })
    .get(companies.roles, (c) => {
      demandCompany(c, c.req.param('companyId'));
      const hasNoTeam = world.companiesWithoutTeam.has(Number(c.req.param('companyId')));
      return c.json({
        roles: hasNoTeam ? [] : world.roles.filter(({ name, isClient }) => isClient && name !== 'CLIENT_SUPER_ADMIN'),
      });
    })
    .post(companies.multiUser, (c) => {
      const caller = c.get('caller');
      if (caller.record.profile?.userType !== EUserProfileType.CLIENT_SUPER_ADMIN)
        refuse(418, 'Only the owner of the account can start a team.');
      // The company leaves the set before the new session is opened, so `openSession` already
      // works with the started team. For a company that has a team this changes nothing.
      world.companiesWithoutTeam.delete(caller.record.companyId!);
      const { token, permissions } = openSession(world, caller);
      return c.json({ token, permissions });
    })
    .post(companies.passwordMail, (c) => {
      demandCompany(c, c.req.param('companyId'));
      const member = memberOf(c.req.param('companyId'), c.req.param('id'));
      // Without the third argument an archived member is refused, so they have to be unarchived
      // before they get a link.
      demandMember(c, member);
      return c.json({ message: `A link to set a password is on its way to ${member.record.profile?.email}.` });
    })
    .post(users.verificationLink, (c) => {
      demandCompany(c, world.people.find(({ record }) => `${record.id}` === c.req.param('id'))?.record.companyId);
      return c.json({ success: true });
    })
    .post(users.newPassword, async (c) => {
      const { profile } = await c.req.json();
      // Looks for the id of the profile, not that of the record, which the other member routes
      // use.
      const person =
        world.people.find(({ record }) => `${record.profile?.id}` === c.req.param('profileId')) ??
        refuse(404, 'There is no such member.');
      demandCompany(c, person.record.companyId);
      const isOperatorAccount = person.record.accessType === EPlatformAccessType.LUMRA_ADMIN;
      // An operator needs this permission when the account belongs to a client.
      if (isOperator(c) && !isOperatorAccount) demandPermission(c, 'userDetailsWrite');
      demandMember(c, person);
      // Compared before anything is stored, so a typing mistake keeps the old password.
      if (profile.password !== profile.confirmPassword) refuse(400, 'Passwords do not match.');
      person.password = profile.password;
      return c.json({ success: true });
    })
    .get(users.operators, (c) =>
      c.json(
        paged(
          c,
          recordsOf(
            ({ accessType, profile }) =>
              accessType === EPlatformAccessType.LUMRA_ADMIN && profile?.status !== EUserStatus.DELETED,
          ),
        ),
      ),
    )
    .get(companies.users, (c) => {
      demandCompany(c, c.req.param('companyId'));
      // There is no filter on status, so blocked and archived members are listed as well.
      const members = recordsOf(({ companyId }) => `${companyId}` === c.req.param('companyId'));
      return c.json(paged(c, members));
    })
    .post(users.operators, async (c) => c.json(addUser(await c.req.json(), '1', EPlatformAccessType.LUMRA_ADMIN), 201))
    .post(companies.users, async (c) => {
      demandCompany(c, c.req.param('companyId'));
      const user: UserRecord = await c.req.json();
      if (user.roleName) demandOperatorCode(c);
      // People who only use a card have no role.
      if (user.roleName) demandTeamRole(({ name }) => name === user.roleName);
      return c.json(addUser(user, c.req.param('companyId'), EPlatformAccessType.NORMAL_CLIENT), 201);
    })
    .patch(companies.user, async (c) => {
      demandCompany(c, c.req.param('companyId'));
      const { id, companyId } = c.req.param();
      const person = memberOf(companyId, id);
      const { profile = {}, profileSettings, roleId }: Partial<UserRecord> = await c.req.json();
      // Separates the status from the other details, because a change of status alone follows
      // looser rules.
      const { status, ...details } = profile;
      // The last argument is true only if the request has a status and nothing else. A status
      // together with a new first name is refused for an archived member, and so is one sent with
      // a role, even the same role.
      demandMember(c, person, !!status && !Object.keys(details).length && !roleId && !profileSettings);
      // Sending the role that the member has already is no change, so it needs neither the role
      // check nor a code.
      const isRoleChanged = !!roleId && roleId !== person.record.roleId;
      if (isRoleChanged) demandTeamRole((teamRole) => teamRole.id === roleId);
      if (isRoleChanged && person === c.get('caller')) refuse(418, 'You can’t change your own role.');
      // Changing a member's details or role needs a code, changing the status alone doesn't.
      if (Object.keys(details).length || isRoleChanged || profileSettings) demandCode(c);
      // `prepareStatus` may answer with another status than the requested one: an archived member
      // set to active ends up blocked. The result goes into `profile`, which is merged into the
      // record below.
      if (status && status !== person.record.profile?.status) profile.status = prepareStatus(person, status);
      const { record } = person;
      const role = isRoleChanged ? roleFieldsOf(world.roles, roleId) : {};
      // Spread after the request's profile, so the stored id and reference survive whatever was
      // sent.
      const identity = { id: record.profile!.id, reference: record.profile!.reference };
      // A new role also sets the user type; otherwise the stored type stays, even if the request
      // names another.
      const userType = (role.roleName as EUserProfileType) ?? record.profile!.userType;
      // The record is changed in place, so everything that refers to it sees the update. Profile
      // and settings are merged one level deep, which keeps fields that weren't sent.
      Object.assign(record, role, {
        profile: { ...record.profile, ...profile, ...identity, userType },
        profileSettings: { ...record.profileSettings, ...profileSettings },
      });
      return c.json({ user: person.record });
    });
}
