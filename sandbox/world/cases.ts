/*
 * Builds the sample data of a support desk: people, cases with their conversations and history,
 * templates and macros. createCases expands short sketches into cases, collects their messages in
 * one flat list linked by ticketId, and adds a history for the first case. Some cases refer to the
 * orders and requests that the caller passes in. The people are created once and shared by cases,
 * messages, history and templates, so a change to one such object shows wherever it is used.
 */
import type {
  CaseHistoryEntry,
  CaseTemplate,
  ConversationEntry,
  Macro,
  PersonStamp,
  SupportCase,
} from '../../src/app/domain/cases/case';
import type { Order } from '../../src/app/domain/orders/order';
import type { TransferRequest } from '../../src/app/domain/wallets/transfer.request';

const HOUR = 60 * 60 * 1000;
/**
 * Negative hours give a time in the past. The clock is read at each call, so dates made in one run
 * may differ by milliseconds.
 */
const hoursFromNow = (hours: number) => new Date(Date.now() + hours * HOUR).toISOString();

/**
 * createCases fills in permissions for each case, so users of a stored case needn't check whether
 * they are there.
 */
export type StoredCase = SupportCase & Required<Pick<SupportCase, 'permissions'>> & { companyId?: number };

/**
 * The number goes into both identifiers: 41 gives LU-30041 and 9041.
 */
const operator = (lumraId: number, firstName: string, lastName: string, team: string): PersonStamp => ({
  clientReference: `LU-${30_000 + lumraId}`,
  firstName,
  lastName,
  type: 'admin',
  email: `${firstName.toLowerCase()}@lumra.example`,
  lumraId: 9000 + lumraId,
  team,
});

/** The operators who work on cases. */
export const caseOperators = [
  operator(1, 'Idris', 'Vance', 'Super Admin'),
  operator(41, 'Rana', 'Khoury', 'Operations'),
  operator(42, 'Ines', 'Duarte', 'Compliance'),
  operator(43, 'Tomas', 'Berg', 'Account Manager'),
  operator(44, 'Leila', 'Haddad', 'Treasury'),
];
/**
 * Names are given by position, so reordering caseOperators would silently swap the people in all
 * the cases below.
 */
const [idris, rana, ines, tomas, leila] = caseOperators;

/**
 * These clients share the same name and email texts; only clientReference and lumraId tell them
 * apart. 101 gives LU-30101 and 9101.
 */
const client = (lumraId: number): PersonStamp => ({
  clientReference: `LU-${30_000 + lumraId}`,
  firstName: 'client',
  lastName: '',
  type: 'user',
  email: 'client email',
  lumraId: 9000 + lumraId,
  team: 'Normal User',
});
/**
 * map also passes the index and the array, which client ignores because it takes one parameter. A
 * second parameter would receive the index.
 */
const [mara, jonas, iris] = [101, 102, 104].map(client);

/**
 * hours is the age of the message. Without isPrivate, createCases makes the message public.
 */
type MessageSketch = [author: PersonStamp, text: string, hours: number, isPrivate?: boolean];

/**
 * Fields that createCases doesn't take out by name are copied onto the case and replace its
 * defaults. The people become permissions, the messages go into the conversations, and age turns
 * into dates.
 */
interface CaseSketch extends Partial<SupportCase> {
  summary: string;
  againstId: string;
  /**
   * Hours since the case was opened. The default due date depends on it as well.
   */
  age: number;
  assignee?: PersonStamp;
  /**
   * If left out, mara owns the case.
   */
  owner?: PersonStamp;
  watcher?: PersonStamp;
  /**
   * If left out, the case belongs to company 501.
   */
  companyId?: number;
  /**
   * Written oldest first; createCases turns the order round.
   */
  messages?: MessageSketch[];
}

export const knownTags = ['payout', 'bank', 'fees', 'cards', 'documents', 'rates', 'team'].map((name) => ({ name }));

/** Support cases with their conversations and history. */
export function createCases(orders: Order[], requests: TransferRequest[]) {
  // The caller has to pass such an order. The exclamation mark only satisfies the compiler:
  // without a match, reading order.reference below throws. The sketches also use orders[1], so at
  // least two orders are needed.
  const order = orders.find(({ reference }) => reference.startsWith('EN-'))!;
  // The same holds here: without a request of this type, reading payout.reference below throws.
  const payout = requests.find(({ type }) => type === 'wallet_to_account')!;
  const maraReference = mara.clientReference!;
  // The position sets the ids, and the first sketch also receives the history, whose entries about
  // priority, tags and assignee fit only that case. New sketches therefore belong further down.
  const sketches: CaseSketch[] = [
    {
      summary: 'Payout has not arrived',
      description: 'Oakline Packaging is still waiting for its money.',
      againstId: order.reference,
      age: 30,
      priority: 'high',
      type: 'incident',
      assignee: rana,
      watcher: idris,
      tags: [{ name: 'payout' }, { name: 'bank' }],
      messages: [
        [mara, '<p>Hello, Oakline Packaging is still waiting for our payment. Is that normal?</p>', 30],
        [rana, '<p>Hello Mara, yes. A payment to Germany takes one working day. I’ll keep an eye on it.</p>', 29],
        [jonas, '<p>They checked again this morning, and nothing has arrived. Can you see where it is?</p>', 9],
        [ines, 'The bank is holding it. The name on the account is Oakline Verpackung, ours says Packaging.', 8, true],
        [
          rana,
          '<p>Good morning, the bank asks us to confirm the name of the account. <b>Can you send us the invoice?</b></p>',
          7,
        ],
      ],
    },
    {
      summary: 'Deposit without a reference',
      againstId: payout.reference,
      age: 44,
      priority: 'urgent',
      type: 'request',
      assignee: idris,
      dueDate: hoursFromNow(-20),
      messages: [[mara, 'We forgot to add the reference.\nThe amount was 4,812.00 GBP.', 44]],
    },
    { summary: 'Second approver for large payments', againstId: maraReference, age: 51, assignee: tomas },
    {
      summary: 'Rate on the receipt differs',
      againstId: orders[1].reference,
      age: 72,
      type: 'question',
      assignee: idris,
    },
    { summary: 'Statement for the auditor', againstId: maraReference, age: 75 },
    { summary: 'New account for PLN', againstId: maraReference, age: 90, type: 'request', assignee: idris },
    { summary: 'Card was declined in Lisbon', againstId: 'CARD-4821', age: 98, type: 'incident', priority: 'medium' },
    { summary: 'Change of company address', againstId: maraReference, age: 120, type: 'request' },
    { summary: 'Limits for the next quarter', againstId: maraReference, age: 131 },
    { summary: 'Invoices in one file', againstId: maraReference, age: 150 },
    { summary: 'Who sees the payroll wallet?', againstId: maraReference, age: 170 },
    { summary: 'Payments to Kenya', againstId: maraReference, age: 190 },
    { summary: 'Recipient was rejected twice', againstId: maraReference, age: 60, status: 'pending', assignee: idris },
    {
      summary: 'Refund of the transfer fee',
      againstId: payout.reference,
      age: 200,
      status: 'resolved',
      type: 'refund',
      assignee: rana,
      watcher: idris,
      messages: [
        [mara, '<p>We were charged twice for one transfer.</p>', 200],
        [rana, '<p>You are right, and we are sorry. The second fee is back in your main account.</p>', 190],
      ],
    },
    {
      summary: 'Sign-in from a new phone',
      againstId: maraReference,
      age: 400,
      status: 'closed',
      assignee: idris,
      rating: '4',
      feedback: 'Quick and friendly.',
    },
    { summary: 'Wallet for our Spanish shop', againstId: iris.clientReference!, age: 20, owner: iris, companyId: 611 },
    {
      summary: 'Recipient has two names',
      description: 'For colleagues only, until compliance has answered.',
      againstId: orders[1].reference,
      age: 6,
      owner: ines,
      assignee: idris,
      messages: [[ines, 'The invoices name one company, the account another.', 6, true]],
    },
  ];
  // Shared by all the cases and filled as a side effect while they are mapped, so it is complete
  // only once the map below has finished.
  const conversations: ConversationEntry[] = [];
  const cases = sketches.map(
    ({ againstId, age, assignee, watcher, owner = mara, messages = [], ...fields }, index): StoredCase => {
      // Counts from CS-7301. Messages and history refer to the case by this value, not by its id.
      const ticketId = `CS-${7301 + index}`;
      // unshift puts each message in front, so a case's messages end up newest first, but those of
      // later cases stand before those of earlier ones whatever their age. The id uses the length
      // before the insertion and so follows the order of creation: the first case's five messages
      // are M-1 to M-5, with M-5 ahead of the others.
      for (const [author, text, hours, isPrivate = false] of messages)
        conversations.unshift({
          id: `M-${conversations.length + 1}`,
          ticketId,
          author,
          text,
          isPrivate,
          createdAt: hoursFromNow(-hours),
        });
      // Holds the defaults, with the sketch's own fields spread last so that they win; this is how
      // one case gets company 611 and another a due date 20 hours ago. By default the due date
      // moves closer with age: a case of 30 hours is due in 64.5 hours, one of 400 hours was due
      // 28 hours ago. The owner always comes first in permissions, while assignee and watcher
      // appear only if the sketch names them.
      return {
        id: `case-${index + 1}`,
        ticketId,
        companyId: 501,
        againstId,
        status: 'open',
        priority: 'low',
        type: 'question',
        tags: [],
        teams: [],
        attachments: [],
        isPrivate: false,
        dueDate: hoursFromNow(72 - age / 4),
        createdAt: hoursFromNow(-age),
        permissions: [
          { accessLevel: 'owner', user: owner },
          ...(assignee ? [{ accessLevel: 'assignee' as const, user: assignee }] : []),
          ...(watcher ? [{ accessLevel: 'watcher' as const, user: watcher }] : []),
        ],
        ...fields,
      };
    },
  );
  // Depends on the payout case being the first sketch.
  return { cases, conversations, caseHistory: createHistory(cases[0].ticketId) };
}

/**
 * hours is the age of a change; it is taken out of the entry and becomes createdAt. The changes
 * are listed from 8 to 29 hours old, so H-1 is among the newest and H-4 is the oldest. Both due
 * dates count from now, not from the time of the change, and lie a day apart.
 */
const createHistory = (ticketId: string): (CaseHistoryEntry & { ticketId: string })[] =>
  [
    { property: 'priority', value: 'high', oldValue: 'low', author: rana, hours: 8 },
    { property: 'tags', value: [{ name: 'payout' }, { name: 'bank' }], oldValue: [], author: rana, hours: 8 },
    { property: 'dueDate', value: hoursFromNow(48), oldValue: hoursFromNow(24), author: rana, hours: 27 },
    {
      property: 'permissions',
      value: [
        { accessLevel: 'owner', user: mara },
        { accessLevel: 'assignee', user: rana },
      ],
      oldValue: [{ accessLevel: 'owner', user: mara }],
      author: leila,
      hours: 29,
    },
  ].map(({ hours, ...entry }, index) => ({
    ...entry,
    id: `H-${index + 1}`,
    ticketId,
    createdAt: hoursFromNow(-hours),
  }));

/**
 * The title doubles as the summary. fields is spread last, so a template states only where it
 * departs from these defaults, which make it an open question of medium priority that clients can
 * see.
 */
const template = (
  id: number,
  title: string,
  description: string,
  fields: Partial<CaseTemplate> = {},
): CaseTemplate => ({
  id: `template-${id}`,
  title,
  summary: title,
  description,
  status: 'open',
  priority: 'medium',
  type: 'question',
  visibleFor: 'client',
  tags: [],
  assignees: [],
  isPrivate: false,
  createdAt: hoursFromNow(-2000),
  modifiedAt: hoursFromNow(-900),
  ...fields,
});

/**
 * The numbers are written out, so templates can be reordered without changing their ids, unlike
 * macros. Only the last one overrides visibleFor and isPrivate; the others keep the values for
 * clients.
 */
export const createCaseTemplates = (): CaseTemplate[] => [
  template(1, 'A payment has not arrived', 'Money that left your wallet but hasn’t reached its recipient.', {
    type: 'incident',
    priority: 'high',
    tags: [{ name: 'payout' }],
    assignees: [rana],
  }),
  template(2, 'Money we sent is missing', 'A bank transfer that does not show in your wallet.', { type: 'incident' }),
  template(3, 'A question about fees or rates', 'What something costs, or how a rate was worked out.', {
    priority: 'low',
  }),
  template(4, 'Change our company details', 'Address, directors, owners or documents.', { type: 'request' }),
  template(5, 'Something else', '', { priority: 'low' }),
  template(6, 'Suspicious counterparty', 'For compliance only.', { visibleFor: 'admin', isPrivate: true }),
];

/**
 * The type of visibleFor is taken from Macro, so a value unknown there doesn't compile.
 */
const macros: [title: string, response: string, visibleFor: Macro['visibleFor']][] = [
  ['Greeting', 'Hello, thank you for writing to us.', 'all'],
  ['We are looking into it', 'We are looking into it and will write to you again today.', 'reply'],
  ['Ask for the invoice', 'Could you send us the invoice for this payment?', 'reply'],
  ['Payout takes a day', 'A payment to this country takes one working day.', 'reply'],
  ['Bank asks for the name', 'The receiving bank asks us to confirm the name of the account.', 'reply'],
  ['Refund is on its way', 'We have refunded the fee. It will be in your wallet within the hour.', 'reply'],
  ['How to add a recipient', 'You can add a recipient under Recipients, with the button at the top.', 'reply'],
  ['Case is solved', 'We are glad that this is solved. You can reopen the case at any time.', 'reply'],
  ['Waiting for documents', 'We still need a document from you. You’ll find it under Onboarding.', 'reply'],
  ['Limits', 'Your limits follow your plan. We can raise them for single payments.', 'reply'],
  ['Opening hours', 'We answer from 8:00 to 20:00, London time, on working days.', 'reply'],
  ['Rates', 'The rate is fixed for 30 seconds from the quote.', 'reply'],
  ['Called the bank', 'Called the bank. They’ll answer within a day.', 'notes'],
  ['Passed to compliance', 'Passed to compliance for a second look.', 'notes'],
];

/**
 * Ids follow the position, so a macro inserted in the middle renumbers those after it. Each call
 * makes new objects, and changing them leaves the table as it is.
 */
export const createMacros = (): Macro[] =>
  macros.map(([title, response, visibleFor], index) => ({ id: `macro-${index + 1}`, title, response, visibleFor }));
