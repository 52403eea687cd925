import { type Context, Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';
import { EPlatformAccessType } from '../../src/app/core/session/user.record';
import type { CaseChange, ConversationEntry, SupportCase } from '../../src/app/domain/cases/case';

import type { World } from '../world';
import { type HeldCase, knownTags, supporters } from '../world/cases';
import { newReference } from '../world/ledger';
import { escaped } from '../world/messages';
import { operatorRoles } from '../world/team';
import { type Signed, refuse } from './caller';
import { byId } from './paged';

const { cases } = endpoints;

/** What clients may change in their cases. */
const ofClients = [
  ...['author', 'attachments', 'summary', 'description', 'dueDate'],
  ...['rating', 'feedback', 'isReopen', 'reopenReason', 'isEscalated'],
];

/** The part of a list that a request asks for. */
function windowOf<T>(c: Context, found: T[]) {
  const { skip = '0', limit = '10' } = c.req.query();
  return { items: found.slice(Number(skip), Number(skip) + Number(limit)), totalCount: found.length };
}

/** Support cases: clients find those of their company, operators all. */
export function caseRoutes(world: World) {
  const isOperator = (c: Context<Signed>) => c.get('caller').record.accessType === EPlatformAccessType.LUMRA_ADMIN;
  const mayRead = (c: Context<Signed>, one: HeldCase) =>
    isOperator(c) || (one.companyId === c.get('caller').record.companyId && !one.isPrivate);
  const own = (c: Context<Signed>, one: HeldCase | undefined) =>
    one && mayRead(c, one) ? one : refuse(404, 'There is no such case.');
  const ofTicket = (c: Context<Signed>) =>
    own(
      c,
      world.cases.find(({ ticketId }) => ticketId === c.req.param('ticketId')),
    );
  const forOperators = (c: Context<Signed>) => isOperator(c) || refuse(418, 'Only operators may do this.');
  const checked = <T extends Partial<SupportCase>>(change: T) =>
    (change.summary?.length ?? 0) > 50 ? refuse(422, 'A summary has at most 50 characters.') : change;
  const holds = (record: object, text = '') => JSON.stringify(record).toLowerCase().includes(text.toLowerCase());

  return new Hono<Signed>()
    .get(cases.all, (c) => {
      const { againstId, status, priority, type, search, tags } = c.req.query();
      const wanted: { name: string }[] = tags ? JSON.parse(tags) : [];
      const found = world.cases.filter(
        (one) =>
          mayRead(c, one) &&
          (status ? one.status === status : one.status !== 'archived') &&
          (!againstId || one.againstId === againstId) &&
          (!priority || one.priority === priority) &&
          (!type || one.type === type) &&
          wanted.every(({ name }) => one.tags?.some((tag) => tag.name === name)) &&
          holds([one.summary, one.description, one.ticketId, one.againstId], search),
      );
      return c.json(windowOf(c, found));
    })
    .post(cases.all, async (c) => {
      const { owner, assignees = [], client, message, metaData, title, visibleFor: _, ...fields } = await c.req.json();
      const [caller, ticketId] = [c.get('caller').record, newReference('CS')];
      const entry = (accessLevel: string) => (user: object) => ({ accessLevel, user });
      const raised: HeldCase = checked({
        ...{ status: 'open', priority: 'low', type: 'question', tags: [], teams: [], attachments: [] },
        ...fields,
        summary: fields.summary ?? title ?? 'Support case',
        id: newReference('case'),
        ticketId,
        metaData,
        companyId: caller.companyId,
        createdAt: new Date().toISOString(),
        permissions: [
          entry('owner')(owner),
          ...assignees.map(entry('assignee')),
          ...(client ? [entry('client')(client)] : []),
        ],
      });
      world.cases.unshift(raised);
      if (message) say({ ticketId, text: escaped(message), author: owner, isPrivate: false });
      return c.json({ case: raised }, 201);
    })
    .get(cases.one, (c) => c.json({ items: [own(c, byId(world.cases, c.req.param('id')))] }))
    .patch(cases.one, async (c) => {
      const held = own(c, byId(world.cases, c.req.param('id')));
      const { author, ...change }: CaseChange = checked(await c.req.json());
      if (!isOperator(c) && Object.keys(change).some((name) => !ofClients.includes(name)))
        refuse(418, 'Only operators may change this.');
      for (const [property, value] of Object.entries(change))
        world.caseHistory.unshift({
          ...{ id: newReference('H'), ticketId: held.ticketId, property, value, author },
          oldValue: held[property as keyof SupportCase],
          createdAt: new Date().toISOString(),
        });
      Object.assign(held, change, change.isReopen && { status: 'pending' });
      return c.json({ success: true });
    })
    .delete(cases.one, (c) => {
      forOperators(c);
      own(c, byId(world.cases, c.req.param('id'))).status = 'archived';
      return c.json({ success: true });
    })
    .get(cases.conversation, (c) => {
      const { ticketId } = ofTicket(c);
      const showsNotes = isOperator(c) && c.req.query('isPrivate') === 'true';
      const said = world.conversations.filter((one) => one.ticketId === ticketId && (showsNotes || !one.isPrivate));
      return c.json(windowOf(c, said));
    })
    .post(cases.conversation, async (c) => {
      const { ticketId } = ofTicket(c);
      const { text, author, isPrivate }: ConversationEntry = await c.req.json();
      if (!text) refuse(422, 'A message needs a text.');
      return c.json(say({ ticketId, text, author, isPrivate }), 201);
    })
    .get(cases.history, (c) => {
      const { ticketId } = ofTicket(c);
      const changes = world.caseHistory.filter((one) => one.ticketId === ticketId);
      return c.json(windowOf(c, changes));
    })
    .get(cases.entity, (c) => {
      const { kind, reference } = c.req.param();
      const { orders, requests } = world.money;
      const found: Record<string, object | undefined> = {
        order: orders.find((one) => one.reference === reference),
        // Cases know a request by its number.
        transfer: requests.find(({ id }) => `TO-${id}` === reference),
        user: world.people.find(({ record }) => record.profile?.reference === reference)?.record,
      };
      return c.json({ entity: found[kind] ?? refuse(404, 'There is no such record.') });
    })
    .get(cases.templates, (c) => {
      const { visibleFor, search } = c.req.query();
      const isMeant = (one: { visibleFor: string }) =>
        !visibleFor || one.visibleFor === 'all' || one.visibleFor === visibleFor;
      return c.json(
        windowOf(
          c,
          world.caseTemplates.filter((one) => isMeant(one) && holds(one, search)),
        ),
      );
    })
    .get(cases.macros, (c) => {
      forOperators(c);
      const { visibleFor, search } = c.req.query();
      const isMeant = (one: { visibleFor: string }) => visibleFor === 'all' || one.visibleFor === visibleFor;
      return c.json(
        windowOf(
          c,
          world.macros.filter((one) => isMeant(one) && holds(one, search)),
        ),
      );
    })
    .post(cases.macros, async (c) => {
      forOperators(c);
      world.macros.unshift({ ...(await c.req.json()), id: newReference('macro') });
      return c.json({ success: true }, 201);
    })
    .patch(cases.macro, async (c) => {
      forOperators(c);
      Object.assign(macro(c.req.param('id')), await c.req.json());
      return c.json({ success: true });
    })
    .delete(cases.macro, (c) => {
      forOperators(c);
      world.macros.splice(world.macros.indexOf(macro(c.req.param('id'))), 1);
      return c.json({ success: true });
    })
    .get(cases.tags, (c) => c.json({ items: knownTags.filter((tag) => holds(tag, c.req.query('search'))) }))
    .get(cases.people, (c) => {
      forOperators(c);
      const newResult = supporters.filter((one) => holds(one, c.req.query('search')));
      const teams = operatorRoles.map(({ name }) => ({ clientReference: name, firstName: name, type: 'team' }));
      return c.json({ newResult, items: [...newResult, ...teams] });
    });

  function macro(id: string) {
    return byId(world.macros, id) ?? refuse(404, 'There is no such macro.');
  }

  function say(entry: ConversationEntry): ConversationEntry {
    const said = { ...entry, id: newReference('M'), createdAt: new Date().toISOString() };
    world.conversations.unshift(said);
    return said;
  }
}
