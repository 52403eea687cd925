/*
 * Keeps and serves notifications in `world.notifications` and messages about records in
 * `world.messages`. `notify` and `sendEmail` let other routes add entries, while `send` stores the
 * messages that arrive by request. New entries go to the front of their list, so readers get the
 * newest first without sorting. Clients and operators share the handlers: the caller's access type
 * decides which notifications are found and which of the two seen flags is read or set.
 */
import { Hono } from 'hono';
import type { Context } from 'hono';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import type { Notification } from '../../src/app/domain/messages/notification';
import { EPlatformAccessType, type UserRecord } from '../../src/app/core/session/user.record';

import { type World, push } from '../world';
import { newReference } from '../world/ledger';
import { type RecordMessage, escaped } from '../world/messages';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId, paged } from './paged';

const { messages } = endpoints;

/**
 * `notify` and `sendEmail` take the same content, so one object can be passed to both.
 */
type MessageContent = Pick<Notification, 'type' | 'emailSubject' | 'emailBody'>;

/** Notifies a client, who sees it under the bell and in the inbox. */
export function notify(
  world: World,
  { id: to }: UserRecord,
  message: MessageContent,
  userActionableLink = '/profile/inbox',
): void {
  // The id is one above the highest so far: after 3 and 8 comes 9. This needs at least one stored
  // notification, because `Math.max()` of nothing is -Infinity. `to` limits the entry to one user,
  // which `ownNotifications` checks.
  const notification = {
    ...message,
    id: Math.max(...world.notifications.map(({ id }) => id)) + 1,
    referenceToEntity: 'users',
    userActionableLink,
    createdAt: new Date().toISOString(),
    to,
  };
  world.notifications.unshift(notification);
  // The notification is already stored at this point, so a client that reloads its list on this
  // event finds it.
  push(world, to, 'notification', notification);
}

/** Sends a client an email, which operators see in the client's record. */
export function sendEmail(world: World, { id }: UserRecord, message: MessageContent): void {
  // Ids continue from the length of the list: with three messages stored, the next is 7504. They
  // stay unique as long as messages are only added. `entityId` is text because the route for
  // messages about a record compares it with a path parameter.
  world.messages.unshift({
    ...message,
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
  // Each side has its own flag, so a client who reads a notification doesn't mark it as read for
  // operators.
  const seenFlag = (c: Context<WithCaller>) => (isOperator(c) ? 'isSeenByAdmin' : 'isSeenByUser');
  // A notification belongs to the caller if it has a link for the caller's side and is addressed
  // to the caller or to nobody in particular. The cast is there because `Notification` doesn't
  // declare `to`.
  const ownNotifications = (c: Context<WithCaller>) =>
    world.notifications.filter(
      (notification) =>
        !notification.fromWebsite &&
        (isOperator(c) ? notification.adminActionableLink : notification.userActionableLink) &&
        [undefined, c.get('caller').record.id].includes((notification as { to?: number }).to),
    );
  const websiteNotifications = () => world.notifications.filter(({ fromWebsite }) => fromWebsite);

  // Serves three routes that differ only in the kind of record; the path supplies the record's id.
  const send = async (c: Context<WithCaller>, entity: string) => {
    const { subject, message, attachments, from } = await c.req.json();
    if (!subject || !message) refuse(422, 'Enter a subject and a message.');
    const sent: RecordMessage = {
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
    .get(agreedEndpoints.notifications.inbox, (c) => c.json({ notifications: ownNotifications(c) }))
    .get(agreedEndpoints.notifications.filtered, (c) => {
      // Dates arrive as milliseconds in text form. The defaults 0 and Infinity leave the range
      // open.
      const { entityType, dateFrom = 0, dateTo = Infinity, source, isInbox } = c.req.query();
      // For the inbox, an empty `entityType` asks for notifications without an email.
      const isWithoutEmail = isInbox === 'true' && entityType === '';
      const notifications = (source === 'website' ? websiteNotifications() : ownNotifications(c)).filter(
        (notification) => {
          // A missing or unreadable `createdAt` gives NaN, which fails both comparisons, so the
          // notification is left out even if no dates were sent.
          const created = Date.parse(notification.createdAt ?? '');
          return (
            !(isWithoutEmail && notification.emailBody) &&
            created >= Number(dateFrom) &&
            created <= Number(dateTo) &&
            (!entityType || notification.referenceToEntity === entityType)
          );
        },
      );
      const { items, metadata } = paged(c, notifications);
      // The unread count covers everything that matches the filter, not just the page returned.
      return c.json({
        items,
        metadata: {
          ...metadata,
          unreadCount: notifications.filter((notification) => !notification[seenFlag(c)]).length,
        },
      });
    })
    .get(agreedEndpoints.notifications.one, (c) => c.json(byId(ownNotifications(c), c.req.param('id')) ?? null))
    .get(agreedEndpoints.notifications.replies, (c) => c.json({ repliesData: world.replies[c.req.param('id')] ?? [] }))
    .get(agreedEndpoints.notifications.about, (c) => {
      const { entity, id } = c.req.param();
      const { mode } = c.req.query();
      const isChat = ({ type }: Notification) => !!type?.includes('Chat');
      const related = world.messages.filter((message) => message.entity === entity && message.entityId === id);
      // `mode=chat` keeps types such as "Chat Message", another mode keeps the rest, such as
      // "Onboarding - Decision", and no mode keeps both.
      return c.json(paged(c, mode ? related.filter((message) => isChat(message) === (mode === 'chat')) : related));
    })
    .get(agreedEndpoints.notifications.page, (c) => {
      // Pages start at 1 and hold ten entries, so page 3 covers indexes 20 to 29. A page past the
      // end is empty.
      const from = (Number(c.req.param('page')) - 1) * 10;
      return c.json({ notifications: ownNotifications(c).slice(from, from + 10) });
    })
    .post(agreedEndpoints.notifications.allSeen, (c) => {
      // The filter returns the stored objects themselves, so setting the flag here changes
      // `world.notifications`.
      for (const notification of ownNotifications(c)) notification[seenFlag(c)] = true;
      return c.json({ success: true });
    })
    .post(agreedEndpoints.notifications.downloadLink, async (c) => c.json({ link: (await c.req.json()).link }))
    .post(agreedEndpoints.notifications.seen, (c) => {
      // Operators may also mark website notifications and messages about records. For clients, an
      // id outside their own notifications ends in a 404.
      const all = [...ownNotifications(c), ...(isOperator(c) ? [...websiteNotifications(), ...world.messages] : [])];
      const notification = byId(all, c.req.param('id')) ?? refuse(404, 'There is no such notification.');
      notification[seenFlag(c)] = true;
      return c.json({ success: true });
    })
    .post(messages.toUser, (c) => send(c, 'users'))
    .post(messages.aboutOrder, (c) => send(c, 'orders'))
    .post(messages.aboutRequest, (c) => send(c, 'requests'));
}
