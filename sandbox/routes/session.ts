/*
 * Signs people in with two steps and lets them set a password. Login checks the credentials and
 * returns where the code goes; verifyOtp checks the same credentials again plus the code, and only
 * then opens a session. Nothing is remembered between the two steps except refused logins.
 */
import { Hono } from 'hono';
import { randomBytes } from 'node:crypto';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import { Company } from '../../src/app/core/session/company';

import type { World } from '../world';
import { type Person, findByEmail } from '../world/people';
import { refusedLogin } from '../world/statistics';
import { refuse } from '../refuse';
import { MFA_MINUTES, demandCode } from './caller';

const { session } = endpoints;

/**
 * Issues a token and records whose it is in world.sessions. The token has the three parts of a
 * JWT, and its last part is random, so each sign-in gets its own.
 */
export function openSession(world: World, person: Person) {
  const { record } = person;
  const encode = (content: object) => Buffer.from(JSON.stringify(content)).toString('base64url');
  const claims = { role: record.accessType, mfaTimeout: MFA_MINUTES, sub: `${record.id}` };
  const token = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}.${randomBytes(24).toString('base64url')}`;
  // Has to be read before the next line sets the flag, or no login would count as the first.
  const firstTimeLogin = !person.hasSignedIn;
  person.hasSignedIn = true;
  world.sessions.set(token, record.id);
  return { token, timeout: record.profileSettings?.overrideTimeout, permissions: record.permissions, firstTimeLogin };
}

/** What people do before they have a session. */
export function signInRoutes(world: World) {
  const personByEmail = (email: string) => findByEmail(world.people, email);
  const personByToken = (token: string) => world.people.find(({ record }) => record.reference === token);
  // Checks the password first, so that only someone who knows it learns that the user or company
  // is blocked. Just the wrong passwords go into the list of refused logins, newest first.
  const authenticate = ({ email, password }: { email: string; password: string }) => {
    const person = personByEmail(email);
    if (person?.password !== password) {
      world.refusedLogins.unshift(refusedLogin(email, person));
      refuse(401, 'The email address or password is wrong.');
    }
    // A person without a profile is refused as well, since only ACTIVE passes.
    if (person.record.profile?.status !== 'ACTIVE')
      refuse(401, 'This user is blocked. Please contact your administrator.');
    if (Company.lockoutReason(person.record.company?.status))
      refuse(401, 'Your company has no access at the moment. Please write to us.');
    return person;
  };

  return new Hono()
    .post(session.login, async (c) => {
      const { record, mode } = authenticate(await c.req.json());
      const { countryCode, telephone, reference } = record.profile!;
      // Gives no token yet, only what the code step needs.
      return c.json({ mobile: `${countryCode}-${telephone}`, reference, userRecordId: record.id, mode });
    })
    .post(agreedEndpoints.session.verifyOtp, async (c) => {
      const person = authenticate(await c.req.json());
      demandCode(c);
      return c.json(openSession(world, person));
    })
    .post(session.resendOtp, async (c) => {
      authenticate(await c.req.json());
      return c.json({ success: true });
    })
    .post(session.verifyEmail, (c) => c.json({ success: !!personByToken(c.req.param('token')) }))
    .post(session.forgotPassword, async (c) => {
      const { email } = await c.req.json();
      if (!personByEmail(email)) refuse(404, 'There is no user with this email address.');
      return c.json({ success: true });
    })
    .on('POST', [session.setPassword, session.resetPassword], async (c) => {
      // Setting a first password and resetting one work alike. The token is checked before the
      // passwords are compared, so an unknown link is reported first.
      const person = personByToken(c.req.param('token'));
      const { password, confirmPassword } = await c.req.json();
      if (!person) refuse(410, 'This link has expired. Please ask for a new one.');
      if (password !== confirmPassword) refuse(400, 'Passwords do not match.');
      person.password = password;
      return c.json({ success: true });
    })
    .get(agreedEndpoints.session.version, (c) => c.json(world.version));
}
