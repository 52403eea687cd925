import { Hono } from 'hono';
import type { Context } from 'hono';

import { agreed, endpoints } from '../../src/app/core/requests/endpoints';
import type { Notification } from '../../src/app/domain/messages/notification';
import { EPlatformAccessType, type UserRecord } from '../../src/app/core/session/user.record';

import { type World, push } from '../world';
import { newReference } from '../world/ledger';
import { type Letter, escaped } from '../world/messages';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId, paged } from './paged';

const { messages } = endpoints;

type Told = Pick<Notification, 'type' | 'emailSubject' | 'emailBody'>;

/** Notifies a client, who sees it under the bell and in the inbox. */
export function notify(world: World, { id: to }: UserRecord, told: Told, userActionableLink = '/profile/inbox'): void {
  const notification = {
    ...told,
    id: Math.max(...world.notifications.map(({ id }) => id)) + 1,
    referenceToEntity: 'users',
    userActionableLink,
    createdAt: new Date().toISOString(),
    to,
  };
  world.notifications.unshift(notification);
  push(world, to, 'notification', notification);
}

/** Sends a client an email, which operators see in the client's record. */
export function mail(world: World, { id }: UserRecord, told: Told): void {
  world.messages.unshift({
    ...told,
    id: 7501 + world.messages.length,
    entity: 'users',
    entityId: `${id}`,
    referenceToEntity: 'users',
    shouldSendEmail: true,
    status: 'success',
    createdAt: new Date().toISOString(),
  });
}

/** Notifications, and the messages about a record. */
export function messageRoutes(world: World) {
  const isOperator = (c: Context<WithCaller>) => c.get('caller').record.accessType === EPlatformAccessType.LUMRA_ADMIN;
  const seenFlag = (c: Context<WithCaller>) => (isOperator(c) ? 'isSeenByAdmin' : 'isSeenByUser');
  const own = (c: Context<WithCaller>) =>
    world.notifications.filter(
      (one) =>
        !one.fromWebsite &&
        (isOperator(c) ? one.adminActionableLink : one.userActionableLink) &&
        [undefined, c.get('caller').record.id].includes((one as { to?: number }).to),
    );
  const website = () => world.notifications.filter(({ fromWebsite }) => fromWebsite);

  const send = async (c: Context<WithCaller>, entity: string) => {
    const { subject, message, attachments, from } = await c.req.json();
    if (!subject || !message) refuse(422, 'Enter a subject and a message.');
    const sent: Letter = {
      id: 7501 + world.messages.length,
      entity,
      entityId: c.req.param('id')!,
      referenceToEntity: entity,
      type: 'Chat Message',
      fromEmail: from ?? '"LumraFX - Accounts" <accounts@lumra.example>',
      emailSubject: subject,
      emailBody: escaped(message),
      attachments,
      shouldSendEmail: true,
      status: 'buffer',
      vendorMessageId: newReference('mail'),
      isSeenByAdmin: true,
      createdAt: new Date().toISOString(),
    };
    world.messages.unshift(sent);
    return c.json({ message: sent }, 201);
  };

  return new Hono<WithCaller>()
    .get(agreed.notifications.inbox, (c) => c.json({ notifications: own(c) }))
    .get(agreed.notifications.filtered, (c) => {
      const { entityType, dateFrom = 0, dateTo = Infinity, source, isInbox } = c.req.query();
      // For the inbox, an empty `entityType` asks for notifications without an email.
      const isBare = isInbox === 'true' && entityType === '';
      const found = (source === 'website' ? website() : own(c)).filter((one) => {
        const created = Date.parse(one.createdAt ?? '');
        return (
          !(isBare && one.emailBody) &&
          created >= Number(dateFrom) &&
          created <= Number(dateTo) &&
          (!entityType || one.referenceToEntity === entityType)
        );
      });
      const { items, metadata } = paged(c, found);
      return c.json({ items, metadata: { ...metadata, unreadCount: found.filter((one) => !one[seenFlag(c)]).length } });
    })
    .get(agreed.notifications.one, (c) => c.json(byId(own(c), c.req.param('id')) ?? null))
    .get(agreed.notifications.replies, (c) => c.json({ repliesData: world.replies[c.req.param('id')] ?? [] }))
    .get(agreed.notifications.about, (c) => {
      const { entity, id } = c.req.param();
      const { mode } = c.req.query();
      const isChat = ({ type }: Notification) => !!type?.includes('Chat');
      const about = world.messages.filter((one) => one.entity === entity && one.entityId === id);
      return c.json(paged(c, mode ? about.filter((one) => isChat(one) === (mode === 'chat')) : about));
    })
    .get(agreed.notifications.page, (c) => {
      const from = (Number(c.req.param('page')) - 1) * 10;
      return c.json({ notifications: own(c).slice(from, from + 10) });
    })
    .post(agreed.notifications.allSeen, (c) => {
      for (const one of own(c)) one[seenFlag(c)] = true;
      return c.json({ success: true });
    })
    .post(agreed.notifications.downloadLink, async (c) => c.json({ link: (await c.req.json()).link }))
    .post(agreed.notifications.seen, (c) => {
      const all = [...own(c), ...(isOperator(c) ? [...website(), ...world.messages] : [])];
      const seen = byId(all, c.req.param('id')) ?? refuse(404, 'There is no such notification.');
      seen[seenFlag(c)] = true;
      return c.json({ success: true });
    })
    .post(messages.toUser, (c) => send(c, 'users'))
    .post(messages.aboutOrder, (c) => send(c, 'orders'))
    .post(messages.aboutRequest, (c) => send(c, 'requests'));
}
