/*
 * Lets operators manage message templates and sends those that have a rule. A rule is JSON text in
 * the template, which `chaserOf` turns into a trigger, delays and conditions. The middleware from
 * `sendChasers` checks after every request which clients are due: `startOf` gives the moment to
 * count from, `durationOf` the length of a delay, and `matchesRule` tests the conditions.
 * `world.sentChasers` remembers how many delays are done for each template and client, which
 * prevents repeats.
 */
import { type Context, Hono } from 'hono';
import { createMiddleware } from 'hono/factory';

import { endpoints } from '../../src/app/core/requests/endpoints';
import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { EUserStatus } from '../../src/app/core/session/user.profile';
import { EPlatformAccessType, type UserRecord } from '../../src/app/core/session/user.record';
import type { Chaser, Rule } from '../../src/app/admin/manage/templates/chaser.rules';
import type { NotificationTemplate } from '../../src/app/domain/messages/notification.template';
import { fillFields } from '../../src/app/domain/people/send-message-popup/fill.fields';

import type { World } from '../world';
import { escaped } from '../world/messages';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { PLATFORM_ID, addAuditLog } from './client-details';
import { notify, sendEmail } from './messages';
import { byId, paged } from './paged';

const HOUR = 60 * 60 * 1000;

/** Templates of the platform's messages. */
export function templateRoutes(world: World) {
  const findTemplate = (c: Context<WithCaller>) =>
    byId(world.templates as { id: number }[], c.req.param('id')) ?? refuse(404, 'There is no such template.');
  const logTemplate = (c: Context<WithCaller>, subType: string, { type }: NotificationTemplate) =>
    addAuditLog(world, c, PLATFORM_ID, subType, { reference: type ?? undefined });
  const readTemplate = async (c: Context<WithCaller>): Promise<NotificationTemplate> => {
    const record: NotificationTemplate = await c.req.json();
    if (!record.type?.trim()) refuse(422, 'Name the template.');
    // Without this check, a rule that lacks conditions or delays would be stored but never send
    // anything.
    if (record.rule && !chaserOf(record)) refuse(422, 'A rule needs conditions and a delay.');
    return record;
  };

  return new Hono<WithCaller>()
    .get(endpoints.messages.templates, (c) =>
      c.json(c.req.query('page') ? paged(c, world.templates) : { templates: world.templates }),
    )
    .post(endpoints.messages.templates, async (c) => {
      // One more than the highest id: with 3 and 7 the next is 8. It is spread last below, so an
      // id in the request is ignored.
      const id = 1 + Math.max(...world.templates.map((template) => template.id ?? 0));
      const added = { ...(await readTemplate(c)), id };
      world.templates.unshift(added);
      logTemplate(c, 'Template Added', added);
      return c.json({ success: true }, 201);
    })
    .get(office.template, (c) => c.json({ template: findTemplate(c) }))
    .put(office.template, async (c) => {
      const changed = Object.assign(findTemplate(c), await readTemplate(c));
      logTemplate(c, 'Template Changed', changed);
      return c.json({ success: true });
    })
    .delete(office.template, (c) => {
      // `findTemplate` refuses unknown ids first. That matters, as `splice` would take an index of
      // -1 for the last template.
      const [deleted] = world.templates.splice(world.templates.indexOf(findTemplate(c)), 1);
      logTemplate(c, 'Template Deleted', deleted);
      return c.json({ success: true });
    });
}

function chaserOf({ rule }: NotificationTemplate): Chaser | undefined {
  // A template without a rule is read as an empty object, has no conditions and so gives
  // `undefined`.
  const chaser: Chaser = JSON.parse(rule ?? '{}');
  return chaser.rules?.length && chaser.value?.length ? chaser : undefined;
}

/**
 * Sends rule-based templates, once after each of their delays. Time passes and clients change, so every request checks
 * who is due. What was due before the sandbox started counts as sent.
 */
export function sendChasers(world: World) {
  // A function rather than a list, so that each check sees the clients as they are then.
  const clients = () =>
    world.people
      .map(({ record }) => record)
      .filter(
        ({ accessType, profile, companySettings }) =>
          accessType === EPlatformAccessType.NORMAL_CLIENT &&
          profile?.status === EUserStatus.ACTIVE &&
          companySettings?.triggerChasers,
      );
  /** The clients to contact now, because another delay has passed. */
  const dueClients = (template: NotificationTemplate) => {
    const chaser = chaserOf(template);
    if (!chaser) return [];
    return clients().filter((client) => {
      // If the trigger hasn't happened this is NaN, no delay counts as passed and the client isn't
      // due.
      const start = Date.parse(startOf(world, client, chaser.trigger) ?? '');
      // With delays of "1 day" and "3 days" and a start four days ago, two have passed. If one was
      // sent before, the client gets one message now and the count becomes 2. Several delays that
      // pass between two requests also lead to a single message.
      const passed = chaser.value.filter((delay) => start + durationOf(delay) <= Date.now()).length;
      const key = `${template.id} ${client.id}`;
      // The count stays as it is when the conditions don't match, so a client who meets them later
      // is contacted then.
      if (passed <= (world.sentChasers.get(key) ?? 0) || !matchesRule(world, client, chaser)) return false;
      // Asking who is due also marks them as sent, so every caller has to send the messages or
      // mean to skip them.
      world.sentChasers.set(key, passed);
      return true;
    });
  };
  // Runs only to fill `sentChasers`; the result is dropped, and nothing is sent.
  world.templates.forEach(dueClients);

  return createMiddleware<WithCaller>(async (c, next) => {
    // The request is handled first, so the check sees what it changed.
    await next();
    for (const template of world.templates) {
      // Nothing is awaited in this loop, so two requests can't both find the same client due. The
      // log gets one entry for each template, however many clients it went to.
      const due = dueClients(template);
      for (const client of due) sendChaser(world, client, template);
      // The caller only triggered the message, so the entry doesn't name them.
      if (due.length)
        addAuditLog(world, c, PLATFORM_ID, 'Chaser Sent', {
          reference: template.type ?? undefined,
          userRecord: undefined,
          loggedBy: 'admin',
        });
    }
  });
}

function sendChaser(world: World, client: UserRecord, template: NotificationTemplate): void {
  const type = `Chaser - ${template.type}`;
  const fill = (text?: string | null) => fillFields(text, client);
  // The notification and the email are independent, so a template can send both, either or none.
  // The message is escaped by itself and again within its paragraph, while the email's body is
  // escaped once.
  if (template.isVisibleToUser)
    notify(
      world,
      client,
      { type, emailSubject: template.type!, emailBody: escaped(`<p>${escaped(fill(template.userMessage))}</p>`) },
      template.actionableLink ?? undefined,
    );
  if (template.shouldSendEmail && template.emailBody)
    sendEmail(world, client, {
      type,
      emailSubject: fill(template.emailSubject),
      emailBody: escaped(fill(template.emailBody)),
    });
}

/**
 * Expects a number, a space and a unit: "2 hours" gives 7,200,000 milliseconds and "3 days"
 * 259,200,000. Any unit that doesn't start with "hour" counts as days.
 */
function durationOf(delay: string): number {
  const [count, unit] = delay.split(' ');
  return Number(count) * (unit.startsWith('hour') ? HOUR : 24 * HOUR);
}

const referralOf = (world: World, { profile }: UserRecord) =>
  world.referrals.find(({ email }) => email === profile?.email);

/** The time from which a template's delays count. `undefined` if its trigger hasn't happened. */
function startOf(world: World, client: UserRecord, trigger: string): string | undefined {
  const { createdAt, lastLoginAt, isEmailVerified, isKYCDone } = client.profile ?? {};
  if (trigger === 'referredAt') return referralOf(world, client)?.createdAt;
  // Every login moves this start forward, but the count in `sentChasers` stays, so delays already
  // done aren't sent again.
  if (trigger === 'updatedAt') return lastLoginAt ?? createdAt;
  // The profile only tells whether these steps were taken, not when, so their delays count from
  // the creation of the profile. An unknown trigger counts as not happened.
  const hasHappened = { createdAt: true, emailVerifiedOn: isEmailVerified, kycCompletedOn: isKYCDone }[trigger];
  return hasHappened ? createdAt : undefined;
}

function matchesRule(world: World, client: UserRecord, rule: Rule): boolean {
  // Rules can be nested: a rule with its own `rules` is a group, tested part by part. Any
  // condition other than "or" requires all parts to match.
  if ('rules' in rule) {
    const { rules, condition } = rule as Chaser;
    return condition === 'or'
      ? rules.some((part) => matchesRule(world, client, part))
      : rules.every((part) => matchesRule(world, client, part));
  }
  const { profile, company, onboardingData } = client;
  const [address] = company?.address ?? [];
  // The flags are turned into real booleans, so a missing one matches a rule that asks for
  // `false`. The comparison is strict, so the text "true" wouldn't match. For the demo, the
  // company in the onboarding data wins over the one in the client's record.
  const states: Record<string, unknown> = {
    isEmailVerified: !!profile?.isEmailVerified,
    isKYCDone: !!profile?.isKYCDone,
    isDemoConducted: !!{ ...company, ...world.onboarding.get(client.companyId!)?.company }['isDemoConducted'],
    isReferralAccepted: referralOf(world, client)?.status === 'accepted',
    onboardingStateForV3: onboardingData?.onboardingState,
  };
  const details: Record<string, unknown> = {
    firstName: profile?.firstName,
    companyName: company?.companyName,
    companyAddressLine1: address?.addressLine1,
    companyType: company?.companyType,
    companyCategory: company?.companyCategory,
  };
  const { field, value } = rule;
  // For `businessDetails` the value names a detail, and the rule matches when it is missing:
  // `companyType` selects clients whose company has no type. Other fields have to equal the value.
  return field === 'businessDetails' ? !details[`${value}`] : states[`${field}`] === value;
}
