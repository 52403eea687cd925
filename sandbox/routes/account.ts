import { type Context, Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';

import type { World } from '../world';
import { isTotp, newSecret } from '../world/totp';
import { type Signed, demandCode, demandCompany, demandRight, refuse } from './caller';
import { openSession } from './session';

const { session, authenticator, users } = endpoints;

/** The signed-in user's own account, and the users of a team. */
export function accountRoutes(world: World) {
  /** The caller, or a colleague whom the caller may change. */
  const find = (c: Context<Signed>, id: string) => {
    const person = world.people.find(({ record }) => record.id === Number(id)) ?? refuse(404, 'There is no such user.');
    if (person === c.get('caller')) return person;
    demandCompany(c, person.record.companyId);
    demandRight(c, 'Manage Team');
    return person;
  };

  return new Hono<Signed>()
    .post(session.logout, (c) => {
      world.sessions.delete(c.req.header('Authorization')!.replace('Bearer ', ''));
      return c.json({ success: true });
    })
    .get(session.profile, (c) => c.json({ user: c.get('caller').record }))
    .put(session.profile, async (c) => {
      const caller = c.get('caller');
      const { triggerEDDQuestions, ...profile } = await c.req.json();
      caller.record = { ...caller.record, ...profile };
      // Whoever has answered the operators' questions reports it so.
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
      const secret = newSecret();
      const account = encodeURIComponent(`Lumra:${c.get('caller').record.profile?.email}`);
      return c.json({ secret, url: `otpauth://totp/${account}?secret=${secret}&issuer=Lumra` });
    })
    .post(authenticator.save, async (c) => {
      const { token, secret } = await c.req.json();
      if (!isTotp(secret, token, 1)) refuse(400, 'This code is not right. Enter the one that the app shows now.');
      const caller = c.get('caller');
      caller.authenticator = secret;
      caller.record.profileSettings = { ...caller.record.profileSettings, authenticatorSecret: 'registered' };
      return c.json({ success: true });
    })
    .post(authenticator.verify, (c) => {
      demandCode(c);
      return c.json({ success: true, token: openSession(world, c.get('caller')).token });
    })
    .on('PATCH', [users.one, users.details], async (c) => {
      const person = find(c, c.req.param('id')!);
      const changes = await c.req.json();
      const { record } = person;
      const { profile, company, companySettings, onboardingData } = changes;
      // Scores are kept as a text, and each card sends only its own.
      const scores = typeof changes.riskScores === 'object' && {
        ...JSON.parse(record.company?.riskScores || '{}'),
        ...changes.riskScores,
      };
      const riskScores = scores ? JSON.stringify(scores) : record.company?.riskScores;
      person.record = {
        ...record,
        ...changes,
        riskScores,
        profile: { ...record.profile, ...flags(profile) },
        company: record.company && { ...record.company, ...flags(company), riskScores },
        companySettings: { ...record.companySettings, ...companySettings },
        onboardingData: { ...record.onboardingData, ...onboardingData },
      };
      return c.json({ user: person.record });
    })
    .patch(users.status, async (c) => {
      const { record } = find(c, c.req.param('id'));
      record.profile = { ...record.profile!, status: (await c.req.json()).status };
      return c.json({ user: record });
    })
    .delete(users.authenticator, (c) => {
      const person = find(c, c.req.param('id'));
      const { record } = person;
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
      const own = c.req.header('Authorization')?.replace('Bearer ', '');
      for (const [token, id] of world.sessions)
        if (id === caller.record.id && token !== own) world.sessions.delete(token);
      return c.json({ success: true });
    });
}

/** Some flags come as texts. */
const flags = (part: object = {}) =>
  Object.fromEntries(
    Object.entries(part).map(([name, value]) => [
      name,
      value === 'true' || value === 'false' ? value === 'true' : value,
    ]),
  );
