/*
 * Serves sign-out, the caller's profile, one-time codes, authenticator set-up, password changes
 * and edits of user records. Handlers take the caller from the context, so something has to put it
 * there before they run. They change people and sessions in the shared world directly, which lets
 * later requests see the result. Routes with a user id first pass one lookup that settles whether
 * the user exists and may be changed. Profile edits then go through a filter of self-service
 * fields, unless an operator may change everything.
 */
import { type Context, Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';
import { UserProfile } from '../../src/app/core/session/user.profile';
import { EPlatformAccessType, type UserRecord } from '../../src/app/core/session/user.record';

import type { World } from '../world';
import { isTotp, newSecret } from '../world/totp';
import { refuse } from '../refuse';
import { type WithCaller, demandCode, demandOperatorCode, demandPermission, isOperator, hasPermission } from './caller';
import { openSession } from './session';

const { session, authenticator, users } = endpoints;

/** The signed-in user's own account, and those of other users for operators. */
export function accountRoutes(world: World) {
  /** The caller or, for operators, a user whom they may change. */
  const findUser = (c: Context<WithCaller>, id: string) => {
    // An id that isn't numeric becomes NaN, which equals nothing, so it ends in the 404 below.
    const person = world.people.find(({ record }) => record.id === Number(id));
    // A missing user and a forbidden one get the same answer, so a client can't find out which ids
    // exist.
    if (!person || (person !== c.get('caller') && !isOperator(c))) return refuse(404, 'There is no such user.');
    const isColleague = person.record.accessType === EPlatformAccessType.LUMRA_ADMIN;
    if (person !== c.get('caller'))
      demandPermission(c, isColleague ? 'editConfigurationPermission' : 'userDetailsWrite');
    return person;
  };

  return new Hono<WithCaller>()
    .post(session.logout, (c) => {
      // Sessions are keyed by the bare token, so the prefix has to go first. Other sessions of the
      // same user stay open.
      world.sessions.delete(c.req.header('Authorization')!.replace('Bearer ', ''));
      return c.json({ success: true });
    })
    .get(session.profile, (c) => c.json({ user: c.get('caller').record }))
    .put(session.profile, async (c) => {
      const caller = c.get('caller');
      const { triggerEDDQuestions, profile } = await c.req.json();
      // Stored details come first in the spread, so fields that the request leaves out keep their
      // values.
      caller.record.profile = { ...caller.record.profile, ...ownDetails(profile) };
      // The application sends this once the client has answered the operators' questions.
      if (triggerEDDQuestions === false)
        caller.record.companySettings = { ...caller.record.companySettings, triggerEDDQuestions };
      return c.json({ user: caller.record });
    })
    .post(session.accountResendOtp, async (c) => {
      const { means } = await c.req.json();
      return c.json({ mode: means ?? c.get('caller').mode });
    })
    .post(session.sendOtp, (c) => c.json({ smsPartner: 'sandbox' }))
    .post(authenticator.secret, (c) => {
      // The secret isn't stored yet. The client sends it back to the save route with a code that
      // proves the app has it.
      const secret = newSecret();
      const account = encodeURIComponent(`Lumra:${c.get('caller').record.profile?.email}`);
      return c.json({ secret, url: `otpauth://totp/${account}?secret=${secret}&issuer=Lumra` });
    })
    .post(authenticator.save, async (c) => {
      const { token, secret } = await c.req.json();
      if (!isTotp(secret, token, 1)) refuse(400, 'This code is not right. Enter the one that the app shows now.');
      const caller = c.get('caller');
      // Otherwise, an open session could set up an authenticator for itself and get valid codes.
      if (caller.record.profileSettings?.authenticatorSecret) refuse(409, 'An authenticator app is set up already.');
      // The secret stays on the person, outside the record, because responses contain the record.
      // The record just gets a marker that one exists.
      caller.authenticator = secret;
      caller.record.profileSettings = { ...caller.record.profileSettings, authenticatorSecret: 'registered' };
      return c.json({ success: true });
    })
    .post(authenticator.verify, (c) => {
      demandCode(c);
      return c.json({ success: true, token: openSession(world, c.get('caller')).token });
    })
    .on('PATCH', [users.one, users.details], async (c) => {
      const person = findUser(c, c.req.param('id')!);
      const { profile, profileSettings }: Partial<UserRecord> = await c.req.json();
      const { record } = person;
      // This has to run before the merge, while the record still holds the old contact details to
      // compare with.
      if (UserProfile.changesContactDetails(record.profile, profile)) demandOperatorCode(c);
      // An operator without this permission can still edit a client, but just the self-service
      // fields, and profile settings in the request are ignored.
      const canChangeAll = hasPermission(c.get('caller'), 'editConfigurationPermission') && isOperator(c);
      record.profile = { ...record.profile, ...(canChangeAll ? profile : ownDetails(profile)) };
      if (canChangeAll) record.profileSettings = { ...record.profileSettings, ...profileSettings };
      return c.json({ user: record });
    })
    .patch(users.status, async (c) => {
      const { record } = findUser(c, c.req.param('id'));
      record.profile = { ...record.profile!, status: (await c.req.json()).status };
      return c.json({ user: record });
    })
    .delete(users.authenticator, (c) => {
      const person = findUser(c, c.req.param('id'));
      const { record } = person;
      // Both places have to be cleared: codes are checked against this secret, while the marker in
      // the record would make a new set-up fail with 409.
      person.authenticator = undefined;
      record.profileSettings = { ...record.profileSettings, authenticatorSecret: undefined };
      return c.json({ user: record });
    })
    .post(users.password, async (c) => {
      const caller = c.get('caller');
      const { password, newPassword, confirmPassword } = await c.req.json();
      if (password !== caller.password) refuse(400, 'The current password is wrong.');
      if (newPassword !== confirmPassword) refuse(400, 'Passwords do not match.');
      caller.password = newPassword;
      // The session that changes the password stays open, and the user's other sessions end.
      const ownToken = c.req.header('Authorization')?.replace('Bearer ', '');
      for (const [token, id] of world.sessions)
        if (id === caller.record.id && token !== ownToken) world.sessions.delete(token);
      return c.json({ success: true });
    });
}

/** The details that users may change themselves. Others decide on the rest. */
export function ownDetails({ firstName, lastName, countryCode, telephone, address }: UserProfile = {}): UserProfile {
  // Dropping undefined values matters because callers spread the result over stored details, where
  // undefined would overwrite them. Null passes the filter and does overwrite.
  const details = { firstName, lastName, countryCode, telephone, address };
  return Object.fromEntries(Object.entries(details).filter(([, value]) => value !== undefined));
}
