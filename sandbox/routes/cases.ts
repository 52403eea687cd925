import { startOfToday } from 'date-fns';
import { type Context, Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';
import type { AuthState } from '../../src/app/core/session/auth.state';
import { EPlatformAccessType } from '../../src/app/core/session/user.record';
import type { CaseChange, CaseFigures, ConversationEntry, SupportCase } from '../../src/app/domain/cases/case';
import { authorStamp } from '../../src/app/domain/cases/person.stamp';

import type { World } from '../world';
import { type StoredCase, knownTags, caseOperators } from '../world/cases';
import { newReference } from '../world/ledger';
import { escaped } from '../world/messages';
import { refuse } from '../refuse';
import { type WithCaller, demandCompany } from './caller';
import { byId, windowOf } from './paged';

const { cases } = endpoints;

/** The fields that clients may change in their cases. */
const clientFields = [
  ...['author', 'attachments', 'summary', 'description', 'dueDate'],
  ...['rating', 'feedback', 'isReopen', 'reopenReason', 'isEscalated'],
];

/** The requested part of a list. */
function partOf<T>(c: Context, entries: T[]) {
  const { skip = '0', limit = '10' } = c.req.query();
  return { items: windowOf(entries, skip, limit), totalCount: entries.length };
}

/** Support cases: clients see those of their company, operators those of all clients. */
export function caseRoutes(world: World) {
  const isOperator = (c: Context<WithCaller>) => c.get('caller').record.accessType === EPlatformAccessType.LUMRA_ADMIN;
  const referenceOf = (c: Context<WithCaller>) => c.get('caller').record.profile?.reference;
  const involves = (ticket: StoredCase, reference?: string, level?: string) =>
    ticket.permissions.some(
      ({ user, accessLevel }) => user.clientReference === reference && (!level || accessLevel === level),
    );
  /** Clients read cases that involve someone of their company, unless private. Teams may keep a case to themselves. */
  const canRead = (c: Context<WithCaller>, ticket: StoredCase) => {
    const { companyId, roleName } = c.get('caller').record;
    const isForTeam = !ticket.teams?.length || ticket.teams.some(({ name }) => name === roleName);
    if (isOperator(c)) return isForTeam || roleName === 'Super Admin' || involves(ticket, referenceOf(c));
    return (
      ticket.companyId === companyId && !ticket.isPrivate && ticket.permissions.some(({ user }) => user.type === 'user')
    );
  };
  const isWithin = (moment: string | null | undefined, range?: string) => {
    const [from, to]: string[] = range ? JSON.parse(range) : [];
    return !range || (!!moment && moment >= from && moment <= to);
  };
  const demandCase = (c: Context<WithCaller>, ticket: StoredCase | undefined) =>
    ticket && canRead(c, ticket) ? ticket : refuse(404, 'There is no such case.');
  const findByTicketId = (c: Context<WithCaller>) =>
    demandCase(
      c,
      world.cases.find(({ ticketId }) => ticketId === c.req.param('ticketId')),
    );
  const withValidSummary = <T extends Partial<SupportCase>>(change: T) =>
    (change.summary?.length ?? 0) > 50 ? refuse(422, 'A summary has at most 50 characters.') : change;
  const containsText = (record: object, text = '') => JSON.stringify(record).toLowerCase().includes(text.toLowerCase());

  return new Hono<WithCaller>()
    .get(cases.all, (c) => {
      const { againstId, status, priority, type, search, tags, userReference, permission } = c.req.query();
      const { dueDate, createdAt } = c.req.query();
      const selectedTags: { name: string }[] = tags ? JSON.parse(tags) : [];
      const tickets = world.cases.filter(
        (ticket) =>
          canRead(c, ticket) &&
          (status ? ticket.status === status : ticket.status !== 'archived') &&
          (!againstId || ticket.againstId === againstId) &&
          (!priority || ticket.priority === priority) &&
          (!type || ticket.type === type) &&
          (!userReference || !isOperator(c) || involves(ticket, userReference)) &&
          (!permission || involves(ticket, referenceOf(c), permission)) &&
          isWithin(ticket.dueDate, dueDate) &&
          isWithin(ticket.createdAt, createdAt) &&
          selectedTags.every(({ name }) => ticket.tags?.some((tag) => tag.name === name)) &&
          containsText([ticket.summary, ticket.description, ticket.ticketId, ticket.againstId], search),
      );
      return c.json(partOf(c, tickets));
    })
    .post(cases.all, async (c) => {
      const { owner, assignees = [], client, message, metaData, title, visibleFor: _, ...sent } = await c.req.json();
      const { template: __, includeClient: ___, ...fields } = sent;
      const [caller, ticketId] = [c.get('caller').record, newReference('CS')];
      const grant = (accessLevel: string) => (user: object) => ({ accessLevel, user });
      const newCase: StoredCase = withValidSummary({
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
          grant('owner')(owner),
          ...assignees.map(grant('assignee')),
          ...(client ? [grant('client')(client)] : []),
        ],
      });
      world.cases.unshift(newCase);
      if (message) addMessage({ ticketId, text: escaped(message), author: owner, isPrivate: false });
      return c.json({ case: newCase }, 201);
    })
    .get(cases.one, (c) => c.json({ items: [demandCase(c, byId(world.cases, c.req.param('id')))] }))
    .patch(cases.one, async (c) => {
      const ticket = demandCase(c, byId(world.cases, c.req.param('id')));
      const { record } = c.get('caller');
      // Some changes are sent without an author.
      const defaults = { author: authorStamp({ profile: record, roleName: record.roleName } as AuthState) };
      const { author, ...change }: CaseChange = { ...defaults, ...withValidSummary(await c.req.json()) };
      if (!isOperator(c) && Object.keys(change).some((name) => !clientFields.includes(name)))
        refuse(418, 'Only operators may change this.');
      for (const [property, value] of Object.entries(change))
        world.caseHistory.unshift({
          id: newReference('H'),
          ticketId: ticket.ticketId,
          property,
          value,
          author,
          oldValue: ticket[property as keyof SupportCase],
          createdAt: new Date().toISOString(),
        });
      Object.assign(ticket, change, change.isReopen && { status: 'pending' });
      return c.json({ success: true });
    })
    .delete(cases.one, (c) => {
      demandCase(c, byId(world.cases, c.req.param('id'))).status = 'archived';
      return c.json({ success: true });
    })
    .get(cases.conversation, (c) => {
      const { ticketId } = findByTicketId(c);
      const showsNotes = isOperator(c) && c.req.query('isPrivate') === 'true';
      const messages = world.conversations.filter(
        (message) => message.ticketId === ticketId && (showsNotes || !message.isPrivate),
      );
      return c.json(partOf(c, messages));
    })
    .post(cases.conversation, async (c) => {
      const { ticketId, status } = findByTicketId(c);
      const { text, author, isPrivate }: ConversationEntry = await c.req.json();
      if (status === 'archived' && !isPrivate) refuse(409, 'This case has been archived.');
      if (!text) refuse(422, 'Enter a message.');
      return c.json(addMessage({ ticketId, text, author, isPrivate }), 201);
    })
    .patch(cases.entry, async (c) => {
      const message = byId(world.conversations, c.req.param('id')) ?? refuse(404, 'There is no such message.');
      const isMine = message.author.clientReference === referenceOf(c);
      if (!isMine && (!isOperator(c) || message.author.type === 'user'))
        refuse(418, 'Only the author of a message may change it.');
      const { text } = await c.req.json();
      if (!text) refuse(422, 'Enter a message.');
      message.text = text;
      return c.json({ success: true });
    })
    .get(cases.previous, (c) => {
      const { beneficiaryId, againstUserReference } = c.req.query();
      const isSimilar = (ticket: StoredCase) =>
        involves(ticket, againstUserReference) ||
        (!!beneficiaryId && `${ticket.metaData?.beneficiaryId}` === beneficiaryId);
      return c.json(
        partOf(
          c,
          world.cases.filter((ticket) => canRead(c, ticket) && isSimilar(ticket)),
        ),
      );
    })
    .get(cases.unassigned, (c) => {
      return c.json(
        partOf(
          c,
          world.cases.filter((ticket) => canRead(c, ticket) && !isAssigned(ticket)),
        ),
      );
    })
    .get(cases.dashboard, (c) => {
      const { from, to, view, reference } = c.req.query();
      const isCounted = (ticket: StoredCase) => view !== 'user' || involves(ticket, reference);
      return c.json(
        figuresOf(
          world.cases.filter(
            (ticket) =>
              canRead(c, ticket) && isCounted(ticket) && isWithin(ticket.createdAt, JSON.stringify([from, to])),
          ),
        ),
      );
    })
    .get(cases.history, (c) => {
      const { ticketId } = findByTicketId(c);
      const changes = world.caseHistory.filter((change) => change.ticketId === ticketId);
      return c.json(partOf(c, changes));
    })
    .get(cases.entity, (c) => c.json({ entity: entityOf(c, 'userRecord') }))
    .get(cases.operatorEntity, (c) => {
      return c.json({ entity: entityOf(c, 'user') });
    })
    .get(cases.templates, (c) => {
      const { visibleFor, search } = c.req.query();
      const matchesAudience = (template: { visibleFor: string }) =>
        !visibleFor || template.visibleFor === 'all' || template.visibleFor === visibleFor;
      return c.json(
        partOf(
          c,
          world.caseTemplates.filter((template) => matchesAudience(template) && containsText(template, search)),
        ),
      );
    })
    .post(cases.templates, async (c) => {
      const now = new Date().toISOString();
      const template = withValidSummary(await c.req.json());
      world.caseTemplates.unshift({ ...template, id: newReference('template'), createdAt: now, modifiedAt: now });
      return c.json({ success: true }, 201);
    })
    .patch(cases.template, async (c) => {
      Object.assign(findTemplate(c.req.param('id')), withValidSummary(await c.req.json()), {
        modifiedAt: new Date().toISOString(),
      });
      return c.json({ success: true });
    })
    .delete(cases.template, (c) => {
      world.caseTemplates.splice(world.caseTemplates.indexOf(findTemplate(c.req.param('id'))), 1);
      return c.json({ success: true });
    })
    .get(cases.macros, (c) => {
      const { visibleFor, search } = c.req.query();
      const matchesAudience = (macro: { visibleFor: string }) =>
        visibleFor === 'all' || macro.visibleFor === visibleFor;
      return c.json(
        partOf(
          c,
          world.macros.filter((macro) => matchesAudience(macro) && containsText(macro, search)),
        ),
      );
    })
    .post(cases.macros, async (c) => {
      world.macros.unshift({ ...(await c.req.json()), id: newReference('macro') });
      return c.json({ success: true }, 201);
    })
    .patch(cases.macro, async (c) => {
      Object.assign(findMacro(c.req.param('id')), await c.req.json());
      return c.json({ success: true });
    })
    .delete(cases.macro, (c) => {
      world.macros.splice(world.macros.indexOf(findMacro(c.req.param('id'))), 1);
      return c.json({ success: true });
    })
    .get(cases.tags, (c) => c.json({ items: knownTags.filter((tag) => containsText(tag, c.req.query('search'))) }))
    .get(cases.people, (c) => {
      const newResult = caseOperators.filter((person) => containsText(person, c.req.query('search')));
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
    const subject =
      (kind === 'order' ? orders : requests).find((payment) => payment.reference === reference) ??
      refuse(404, 'There is no such record.');
    const { userRecordId, companyId, userRecord } = subject;
    const client =
      clients.find(({ id }) => id === (userRecordId ?? userRecord?.id)) ??
      clients.find((record) => record.companyId === (companyId ?? userRecord?.companyId ?? 501));
    demandCompany(c, client?.companyId);
    return { ...subject, userRecord: undefined, [clientName]: client };
  }

  function companyOf(reference: string, metaData?: SupportCase['metaData']): number | undefined {
    const clients = world.people.map(({ record }) => record);
    return clients.find(({ profile }) => [reference, metaData?.clientReference].includes(profile?.reference))
      ?.companyId;
  }

  function isAssigned({ permissions }: StoredCase): boolean {
    return permissions.some(({ accessLevel }) => accessLevel === 'assignee');
  }

  function figuresOf(tickets: StoredCase[]): CaseFigures {
    const count = (matches: (ticket: StoredCase) => unknown) => tickets.filter(matches).length;
    const withStatus = (status: string) => count((ticket) => ticket.status === status);
    const repliesTo = ({ ticketId }: StoredCase) =>
      world.conversations.filter(
        (message) => message.ticketId === ticketId && !message.isPrivate && message.author.type === 'admin',
      );
    const waitingTimes = tickets.flatMap((ticket) => {
      const firstReply = repliesTo(ticket).at(-1);
      return firstReply ? (Date.parse(firstReply.createdAt!) - Date.parse(ticket.createdAt!)) / 1000 : [];
    });
    const ratings = tickets.flatMap(({ rating }) => Number(rating) || []);
    const mean = (list: number[]) => list.reduce((sum, value) => sum + value, 0) / list.length;
    const isOpen = ({ status }: StoredCase) => ['open', 'pending'].includes(status);
    return {
      waitingForFirstReply: count((ticket) => isOpen(ticket) && !repliesTo(ticket).length),
      unassigned: count((ticket) => isOpen(ticket) && !isAssigned(ticket)),
      open: withStatus('open'),
      pending: withStatus('pending'),
      firstResponseTime: waitingTimes.length ? [{ firstResponseTime: Math.round(mean(waitingTimes)) }] : [],
      closed: withStatus('closed'),
      resolved: withStatus('resolved'),
      satisfaction: ratings.length ? mean(ratings) : 0,
      escalated: count((ticket) => ticket.isEscalated),
      overdue: count(
        (ticket) => isOpen(ticket) && !!ticket.dueDate && Date.parse(ticket.dueDate) < startOfToday().getTime(),
      ),
      reopened: count((ticket) => ticket.isReopen),
    };
  }

  function findTemplate(id: string) {
    return byId(world.caseTemplates, id) ?? refuse(404, 'There is no such template.');
  }

  function findMacro(id: string) {
    return byId(world.macros, id) ?? refuse(404, 'There is no such macro.');
  }

  function addMessage(entry: ConversationEntry): ConversationEntry {
    const added = { ...entry, id: newReference('M'), createdAt: new Date().toISOString() };
    world.conversations.unshift(added);
    return added;
  }
}
