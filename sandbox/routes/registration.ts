/*
 * Takes a business from a form or an invitation to a signed-in user. A pending record is created
 * first, then its email and phone are confirmed separately, and completion turns it into a person,
 * an onboarding and a session. Pending records stay in world.registrations until completion
 * removes them, so their id works only until then.
 */
import { Hono } from 'hono';
import { createMiddleware } from 'hono/factory';
import { createHash, randomUUID } from 'node:crypto';

import { endpoints } from '../../src/app/core/requests/endpoints';
import type { PendingRegistration } from '../../src/app/core/session/session';

import type { World } from '../world';
import { newOnboarding } from '../world/onboarding';
import { CODE, newClient, findByEmail } from '../world/people';
import { refuse } from '../refuse';
import { openSession } from './session';

const { registration } = endpoints;

/** Refuses requests whose body doesn't match the hash that they carry. */
export const demandValidHash = createMiddleware(async (c, next) => {
  // Hashes the raw body text, so the sender has to hash exactly the bytes it sends. Hono keeps the
  // body after this read, and the handlers can still parse it as JSON.
  const hash = createHash('sha256')
    .update(await c.req.text())
    .digest('hex');
  if (c.req.method !== 'GET' && c.req.header('X-REQUEST-TAG') !== hash)
    refuse(400, 'This request was changed on its way.');
  return next();
});

/** The registration of a business: its pending record, the codes that verify its email and phone, and its first user. */
export function registrationRoutes(world: World) {
  // Also refuses a registration that has been completed, as it is no longer in the list.
  const findRegistration = (id: string): PendingRegistration =>
    world.registrations.find((pending) => pending.id === id) ?? refuse(410, 'This invitation has expired.');

  // Hono runs handlers in the order they are added, so the hash checks have to come before the
  // routes they cover.
  return new Hono()
    .use('/users/register/*', demandValidHash)
    .use('/users/ghost-otp/*', demandValidHash)
    .post(registration.create, async (c) => {
      const form = await c.req.json();
      if (findByEmail(world.people, form.companyEmail))
        refuse(409, 'This email address is already registered. Please sign in.');
      // The id and both flags follow the spread, so a form can't mark itself as confirmed.
      const pending = { ...form, id: randomUUID(), isEmailVerified: false, isPhoneVerified: false };
      world.registrations.push(pending);
      return c.json(pending, 201);
    })
    .get(registration.one, (c) => c.json(findRegistration(c.req.param('id'))))
    .patch(registration.one, async (c) => {
      const { email, countryCode, telephone } = await c.req.json();
      const pending = findRegistration(c.req.param('id'));
      // A new email has to be confirmed again, while the phone's confirmation stays, and the other
      // way round below.
      if (email) Object.assign(pending, { companyEmail: email, isEmailVerified: false });
      // Stores the number as country code, hyphen, number: 44 and 7700 become "44-7700". A country
      // code without a number changes nothing.
      if (telephone)
        Object.assign(pending, { companyTelephone: `${countryCode}-${telephone}`, isPhoneVerified: false });
      return c.json(pending);
    })
    .on('POST', [registration.emailCode, registration.phoneCode], async (c) => {
      // Sends no message. It only makes sure that the registration exists.
      findRegistration((await c.req.json()).id);
      return c.json({ success: true });
    })
    .post(registration.verifyCode, async (c) => {
      const { id, mode, otp } = await c.req.json();
      const pending = findRegistration(id);
      if (otp !== CODE) refuse(400, 'This code is not right. Check your latest message.');
      // Any mode other than EMAIL confirms the phone.
      pending[mode === 'EMAIL' ? 'isEmailVerified' : 'isPhoneVerified'] = true;
      return c.json({ success: true });
    })
    .post(registration.complete, async (c) => {
      const pending = findRegistration(c.req.param('id'));
      if (!pending.isEmailVerified || !pending.isPhoneVerified)
        refuse(400, 'Please confirm your email and phone first.');
      // The last argument is counted before the person is added: with 12 people it is 212.
      const person = newClient(pending, (await c.req.json()).password, world.people.length + 200);
      const onboarding = newOnboarding(person.record);
      world.people.push(person);
      world.onboarding.set(onboarding.companyId, onboarding);
      world.registrations.splice(world.registrations.indexOf(pending), 1);
      // Opens a session at once, so the new user doesn't have to sign in.
      return c.json({ ...openSession(world, person), onboarding });
    })
    .post(registration.invite, async (c) => {
      // Renames the fields of an invitation to those of a registration form, so that completion
      // can treat both alike.
      const { email, countryCode, telephone, originSource, ...company } = await c.req.json();
      const contactDetails = { companyEmail: email, companyTelephone: `${countryCode}-${telephone}` };
      const verification = { isEmailVerified: false, isPhoneVerified: false };
      world.registrations.push({
        ...company,
        moreInfo: originSource,
        ...contactDetails,
        ...verification,
        id: randomUUID(),
      });
      return c.json({ success: true }, 201);
    });
}
