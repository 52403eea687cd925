import { startOfToday } from 'date-fns';
import { type Context, Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';
import type { AuthState } from '../../src/app/core/session/auth.state';
import { EPlatformAccessType } from '../../src/app/core/session/user.record';
import type { CaseChange, CaseFigures, ConversationEntry, SupportCase } from '../../src/app/domain/cases/case';
import { authorStamp } from '../../src/app/domain/cases/person.stamp';

import type { World } from '../world';
import { type HeldCase, knownTags, supporters } from '../world/cases';
import { newReference } from '../world/ledger';
import { escaped } from '../world/messages';
import { refuse } from '../refuse';
import { type WithCaller, demandCompany } from './caller';
import { byId, windowOf } from './paged';

const { cases } = endpoints;

/** The fields that clients may change in their cases. */
const ofClients = [
  ...['author', 'attachments', 'summary', 'description', 'dueDate'],
  ...['rating', 'feedback', 'isReopen', 'reopenReason', 'isEscalated'],
];

/** The requested part of a list. */
function partOf<T>(c: Context, found: T[]) {
  const { skip = '0', limit = '10' } = c.req.query();
  return { items: windowOf(found, skip, limit), totalCount: found.length };
}

/** Support cases: clients see those of their company, operators those of all clients. */
export function caseRoutes(world: World) {
  const isOperator = (c: Context<WithCaller>) => c.get('caller').record.accessType === EPlatformAccessType.LUMRA_ADMIN;
  const referenceOf = (c: Context<WithCaller>) => c.get('caller').record.profile?.reference;
  const names = (one: HeldCase, reference?: string, level?: string) =>
    one.permissions.some(
      ({ user, accessLevel }) => user.clientReference === reference && (!level || accessLevel === level),
    );
  /** Clients read cases that involve someone of their company, unless private. Teams may keep a case to themselves. */
  const mayRead = (c: Context<WithCaller>, one: HeldCase) => {
    const { companyId, roleName } = c.get('caller').record;
    const isOfTeam = !one.teams?.length || one.teams.some(({ name }) => name === roleName);
    if (isOperator(c)) return isOfTeam || roleName === 'Super Admin' || names(one, referenceOf(c));
    return one.companyId === companyId && !one.isPrivate && one.permissions.some(({ user }) => user.type === 'user');
  };
  const lies = (moment: string | null | undefined, range?: string) => {
    const [from, to]: string[] = range ? JSON.parse(range) : [];
    return !range || (!!moment && moment >= from && moment <= to);
  };
  const own = (c: Context<WithCaller>, one: HeldCase | undefined) =>
    one && mayRead(c, one) ? one : refuse(404, 'There is no such case.');
  const ofTicket = (c: Context<WithCaller>) =>
    own(
      c,
      world.cases.find(({ ticketId }) => ticketId === c.req.param('ticketId')),
    );
  const checked = <T extends Partial<SupportCase>>(change: T) =>
    (change.summary?.length ?? 0) > 50 ? refuse(422, 'A summary has at most 50 characters.') : change;
  const holds = (record: object, text = '') => JSON.stringify(record).toLowerCase().includes(text.toLowerCase());

  return new Hono<WithCaller>()
    .get(cases.all, (c) => {
      const { againstId, status, priority, type, search, tags, userReference, permission } = c.req.query();
      const { dueDate, createdAt } = c.req.query();
      const wanted: { name: string }[] = tags ? JSON.parse(tags) : [];
      const found = world.cases.filter(
        (one) =>
          mayRead(c, one) &&
          (status ? one.status === status : one.status !== 'archived') &&
          (!againstId || one.againstId === againstId) &&
          (!priority || one.priority === priority) &&
          (!type || one.type === type) &&
          (!userReference || !isOperator(c) || names(one, userReference)) &&
          (!permission || names(one, referenceOf(c), permission)) &&
          lies(one.dueDate, dueDate) &&
          lies(one.createdAt, createdAt) &&
          wanted.every(({ name }) => one.tags?.some((tag) => tag.name === name)) &&
          holds([one.summary, one.description, one.ticketId, one.againstId], search),
      );
      return c.json(partOf(c, found));
    })
    .post(cases.all, async (c) => {
      const { owner, assignees = [], client, message, metaData, title, visibleFor: _, ...sent } = await c.req.json();
      const { template: __, includeClient: ___, ...fields } = sent;
      const [caller, ticketId] = [c.get('caller').record, newReference('CS')];
      const entry = (accessLevel: string) => (user: object) => ({ accessLevel, user });
      const raised: HeldCase = checked({
        status: 'open',
        priority: 'low',
        type: 'question',
        tags: [],
        teams: [],
        attachments: [],
        ...fields,
        summary: fields.summary ?? title ?? 'Support case',
        id: newReference('case'),
        ticketId,
        metaData,
        companyId: isOperator(c) ? companyOf(fields.againstId, metaData) : caller.companyId,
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
      const { record } = c.get('caller');
      // Some changes are sent without an author.
      const signed = { author: authorStamp({ profile: record, roleName: record.roleName } as AuthState) };
      const { author, ...change }: CaseChange = { ...signed, ...checked(await c.req.json()) };
      if (!isOperator(c) && Object.keys(change).some((name) => !ofClients.includes(name)))
        refuse(418, 'Only operators may change this.');
      for (const [property, value] of Object.entries(change))
        world.caseHistory.unshift({
          id: newReference('H'),
          ticketId: held.ticketId,
          property,
          value,
          author,
          oldValue: held[property as keyof SupportCase],
          createdAt: new Date().toISOString(),
        });
      Object.assign(held, change, change.isReopen && { status: 'pending' });
      return c.json({ success: true });
    })
    .delete(cases.one, (c) => {
      own(c, byId(world.cases, c.req.param('id'))).status = 'archived';
      return c.json({ success: true });
    })
    .get(cases.conversation, (c) => {
      const { ticketId } = ofTicket(c);
      const showsNotes = isOperator(c) && c.req.query('isPrivate') === 'true';
      const said = world.conversations.filter((one) => one.ticketId === ticketId && (showsNotes || !one.isPrivate));
      return c.json(partOf(c, said));
    })
    .post(cases.conversation, async (c) => {
      const { ticketId, status } = ofTicket(c);
      const { text, author, isPrivate }: ConversationEntry = await c.req.json();
      if (status === 'archived' && !isPrivate) refuse(409, 'This case has been archived.');
      if (!text) refuse(422, 'Enter a message.');
      return c.json(say({ ticketId, text, author, isPrivate }), 201);
    })
    .patch(cases.entry, async (c) => {
      const said = byId(world.conversations, c.req.param('id')) ?? refuse(404, 'There is no such message.');
      const isMine = said.author.clientReference === referenceOf(c);
      if (!isMine && (!isOperator(c) || said.author.type === 'user'))
        refuse(418, 'Only the author of a message may change it.');
      const { text } = await c.req.json();
      if (!text) refuse(422, 'Enter a message.');
      said.text = text;
      return c.json({ success: true });
    })
    .get(cases.previous, (c) => {
      const { beneficiaryId, againstUserReference } = c.req.query();
      const isAlike = (one: HeldCase) =>
        names(one, againstUserReference) || (!!beneficiaryId && `${one.metaData?.beneficiaryId}` === beneficiaryId);
      return c.json(
        partOf(
          c,
          world.cases.filter((one) => mayRead(c, one) && isAlike(one)),
        ),
      );
    })
    .get(cases.unassigned, (c) => {
      return c.json(
        partOf(
          c,
          world.cases.filter((one) => mayRead(c, one) && !isAssigned(one)),
        ),
      );
    })
    .get(cases.dashboard, (c) => {
      const { from, to, view, reference } = c.req.query();
      const isCounted = (one: HeldCase) => view !== 'user' || names(one, reference);
      return c.json(
        figuresOf(
          world.cases.filter(
            (one) => mayRead(c, one) && isCounted(one) && lies(one.createdAt, JSON.stringify([from, to])),
          ),
        ),
      );
    })
    .get(cases.history, (c) => {
      const { ticketId } = ofTicket(c);
      const changes = world.caseHistory.filter((one) => one.ticketId === ticketId);
      return c.json(partOf(c, changes));
    })
    .get(cases.entity, (c) => c.json({ entity: entityOf(c, 'userRecord') }))
    .get(cases.operatorEntity, (c) => {
      return c.json({ entity: entityOf(c, 'user') });
    })
    .get(cases.templates, (c) => {
      const { visibleFor, search } = c.req.query();
      const isMeant = (one: { visibleFor: string }) =>
        !visibleFor || one.visibleFor === 'all' || one.visibleFor === visibleFor;
      return c.json(
        partOf(
          c,
          world.caseTemplates.filter((one) => isMeant(one) && holds(one, search)),
        ),
      );
    })
    .post(cases.templates, async (c) => {
      const now = new Date().toISOString();
      const template = checked(await c.req.json());
      world.caseTemplates.unshift({ ...template, id: newReference('template'), createdAt: now, modifiedAt: now });
      return c.json({ success: true }, 201);
    })
    .patch(cases.template, async (c) => {
      Object.assign(template(c.req.param('id')), checked(await c.req.json()), { modifiedAt: new Date().toISOString() });
      return c.json({ success: true });
    })
    .delete(cases.template, (c) => {
      world.caseTemplates.splice(world.caseTemplates.indexOf(template(c.req.param('id'))), 1);
      return c.json({ success: true });
    })
    .get(cases.macros, (c) => {
      const { visibleFor, search } = c.req.query();
      const isMeant = (one: { visibleFor: string }) => visibleFor === 'all' || one.visibleFor === visibleFor;
      return c.json(
        partOf(
          c,
          world.macros.filter((one) => isMeant(one) && holds(one, search)),
        ),
      );
    })
    .post(cases.macros, async (c) => {
      world.macros.unshift({ ...(await c.req.json()), id: newReference('macro') });
      return c.json({ success: true }, 201);
    })
    .patch(cases.macro, async (c) => {
      Object.assign(macro(c.req.param('id')), await c.req.json());
      return c.json({ success: true });
    })
    .delete(cases.macro, (c) => {
      world.macros.splice(world.macros.indexOf(macro(c.req.param('id'))), 1);
      return c.json({ success: true });
    })
    .get(cases.tags, (c) => c.json({ items: knownTags.filter((tag) => holds(tag, c.req.query('search'))) }))
    .get(cases.people, (c) => {
      const newResult = supporters.filter((one) => holds(one, c.req.query('search')));
      const teams = world.roles
        .filter(({ isClient }) => !isClient)
        .map(({ name }) => ({ clientReference: name, firstName: name, type: 'team' }));
      return c.json({ newResult, items: [...newResult, ...teams] });
    });

  /** The subject of a case, with its client under the name that the caller expects. */
  function entityOf(c: Context<WithCaller>, clientName: 'user' | 'userRecord') {
    const { kind, reference } = c.req.param();
    const { orders, requests } = world.money;
    const clients = world.people.map(({ record }) => record);
    if (kind === 'user') {
      const user = clients.find(({ profile }) => profile?.reference === reference);
      demandCompany(c, user?.companyId);
      return user ?? refuse(404, 'There is no such record.');
    }
    const found =
      (kind === 'order' ? orders : requests).find((one) => one.reference === reference) ??
      refuse(404, 'There is no such record.');
    const { userRecordId, companyId, userRecord } = found;
    const client =
      clients.find(({ id }) => id === (userRecordId ?? userRecord?.id)) ??
      clients.find((one) => one.companyId === (companyId ?? userRecord?.companyId ?? 501));
    demandCompany(c, client?.companyId);
    return { ...found, userRecord: undefined, [clientName]: client };
  }

  function companyOf(reference: string, metaData?: SupportCase['metaData']): number | undefined {
    const clients = world.people.map(({ record }) => record);
    return clients.find(({ profile }) => [reference, metaData?.clientReference].includes(profile?.reference))
      ?.companyId;
  }

  function isAssigned({ permissions }: HeldCase): boolean {
    return permissions.some(({ accessLevel }) => accessLevel === 'assignee');
  }

  function figuresOf(counted: HeldCase[]): CaseFigures {
    const count = (isCounted: (one: HeldCase) => unknown) => counted.filter(isCounted).length;
    const withStatus = (status: string) => count((one) => one.status === status);
    const repliesTo = ({ ticketId }: HeldCase) =>
      world.conversations.filter((one) => one.ticketId === ticketId && !one.isPrivate && one.author.type === 'admin');
    const waits = counted.flatMap((one) => {
      const first = repliesTo(one).at(-1);
      return first ? (Date.parse(first.createdAt!) - Date.parse(one.createdAt!)) / 1000 : [];
    });
    const ratings = counted.flatMap(({ rating }) => Number(rating) || []);
    const mean = (list: number[]) => list.reduce((sum, one) => sum + one, 0) / list.length;
    const isOpen = ({ status }: HeldCase) => ['open', 'pending'].includes(status);
    return {
      waitingForFirstReply: count((one) => isOpen(one) && !repliesTo(one).length),
      unassigned: count((one) => isOpen(one) && !isAssigned(one)),
      open: withStatus('open'),
      pending: withStatus('pending'),
      firstResponseTime: waits.length ? [{ firstResponseTime: Math.round(mean(waits)) }] : [],
      closed: withStatus('closed'),
      resolved: withStatus('resolved'),
      satisfaction: ratings.length ? mean(ratings) : 0,
      escalated: count((one) => one.isEscalated),
      overdue: count((one) => isOpen(one) && !!one.dueDate && Date.parse(one.dueDate) < startOfToday().getTime()),
      reopened: count((one) => one.isReopen),
    };
  }

  function template(id: string) {
    return byId(world.caseTemplates, id) ?? refuse(404, 'There is no such template.');
  }

  function macro(id: string) {
    return byId(world.macros, id) ?? refuse(404, 'There is no such macro.');
  }

  function say(entry: ConversationEntry): ConversationEntry {
    const said = { ...entry, id: newReference('M'), createdAt: new Date().toISOString() };
    world.conversations.unshift(said);
    return said;
  }
}
