/*
 * Builds sample records for the operators' side: actions taken on clients, notes about clients and
 * audit logs. Each builder expands short sketches into full records and dates them back from the
 * moment it is called. createActions and createNotes read client references from the people they
 * are given, while createAuditLogs needs no input. Nothing here sorts its result, so the sketches
 * have to be written newest first, and ids follow from their order.
 */
import { EClientStatus } from '../../src/app/core/session/company';
import type { AuditLog } from '../../src/app/domain/audit/audit';
import { AuditLogTypeEnum } from '../../src/app/domain/audit/audit';
import type { AdminNote } from '../../src/app/domain/notes/notes.action';
import {
  EAdminActionEntity,
  EArchiveLevel,
  EFreezeLevel,
  EMiscLabel,
  EUserAction,
} from '../../src/app/domain/people/admin.action.request';
import type { AdminAction } from '../../src/app/domain/people/operator.records';

import type { Person } from './people';

const DAY = 24 * 60 * 60 * 1000;
/**
 * Fractions work too: 0.2 gives a time 4.8 hours ago. The result is an ISO string in UTC.
 */
const daysAgo = (days: number) => new Date(Date.now() - days * DAY).toISOString();

export type StoredAction = AdminAction & { companyId?: number };
/** The back end has more event names than the application knows. */
export type StoredAuditLog = Omit<AuditLog, 'subType'> & { subType?: string; loggedBy?: 'admin' | 'client' };

const { ARCHIVE, FREEZE, INACTIVE } = EUserAction;
const { USER, WALLET } = EAdminActionEntity;

/** What operators have done to clients before today. Newest first for each client. */
export function createActions(people: Person[]): StoredAction[] {
  // Fills in the defaults of an action. The spread comes last, so the fields passed in win; a
  // blocked client's action sets neither action nor actionLabel and so keeps INACTIVE and OTHER.
  // The index gives the id and, by being odd or even, the operator.
  const createAction = (
    companyId: number | undefined,
    days: number,
    action: Partial<StoredAction>,
    index: number,
  ): StoredAction => ({
    id: 3001 + index,
    companyId,
    entity: USER,
    entityReference: '',
    action: INACTIVE,
    actionLabel: EMiscLabel.OTHER,
    reason: '',
    state: true,
    operator: index % 2 ? 'Ines Duarte' : 'Rana Khoury',
    createdAt: daysAgo(days),
    ...action,
  });
  // Derives at most one action for each person from the client's present status, so that the two
  // agree. Other statuses, or a person without a company, give an empty array, which flatMap
  // drops.
  const clientActions = people.flatMap(({ record }) => {
    const { status, reference: entityReference } = record.company ?? {};
    if (status === EClientStatus.BLOCKED)
      return [{ record, action: { entityReference, reason: 'Need investigation' } }];
    const archiveAction = { action: ARCHIVE, actionLabel: EArchiveLevel.HARD_ARCHIVE, reason: 'Offboard Business' };
    return status === EClientStatus.INACTIVE ? [{ record, action: { entityReference, ...archiveAction } }] : [];
  });
  const liftedFreezeReasons = [
    'Chargeback of a card payment',
    'Recall by the sending bank',
    'Court order',
    'Double payment',
  ];
  // The four reasons are used twice, which makes eight wallet freezes for company 501, all lifted
  // (state is false). Index 2, for example, is 74 days old, over 1,000 and has the reference
  // FR-2228. The status actions start at index 20, so their ids begin at 3021, clear of 3001 to
  // 3008 for the freezes.
  return [
    ...[...liftedFreezeReasons, ...liftedFreezeReasons].map((reason, index) =>
      createAction(
        501,
        12 + index * 31,
        {
          action: FREEZE,
          actionLabel: EFreezeLevel.AMOUNT_FREEZE,
          entity: WALLET,
          entityReference: '702',
          amount: 500 + index * 250,
          reason,
          state: false,
          withdrawalReference: `FR-${2_210 + index * 9}`,
        },
        index,
      ),
    ),
    ...clientActions.map(({ record, action }, index) =>
      createAction(record.companyId, 9 + index * 4, action, 20 + index),
    ),
  ];
}

/**
 * A reply has the same first three values as a note but no replies of its own, so threads are one
 * level deep.
 */
type NoteSketch = [author: number, days: number, description: string, replies?: [number, number, string][]];

const notesByClient: Record<number, NoteSketch[]> = {
  101: [
    [
      42,
      0.2,
      '@Rana the new payer in Nairobi matches the invoice. I have released the payment.',
      [[41, 0.1, 'Thanks!']],
    ],
    [1, 1.3, 'Mara prefers calls before noon.'],
    [
      41,
      4,
      'Asked for a higher daily limit in EUR. Decision by Friday.',
      [[42, 3.6, 'Fine from our side up to 250,000.']],
    ],
    [42, 11, 'The November bank statement is missing.'],
    [43, 20, 'Second shareholder has confirmed her address.'],
    [41, 32, 'Payroll runs on the 25th: no maintenance then.'],
    [1, 45, 'Moved to the Grow plan after our call.'],
  ],
  103: [
    [43, 0.6, 'Certificate of incorporation is missing. Ada will send it this week.'],
    [42, 2, 'No hits in the sanctions lists.'],
  ],
};

/**
 * createNote spreads this into a new object for each note, so changing the settings of one note
 * leaves the others alone.
 */
const noteSettings = {
  showActionSettings: true,
  showReminderSettings: true,
  showToAll: true,
  allowEditToAll: true,
  allowDeleteToAll: true,
  setReminder: false,
  isRecurring: false,
};

/** Operators' notes about clients, newest first for each client, with their replies. */
export function createNotes(people: Person[]): AdminNote[] {
  // Counts on across all clients within one call and starts again with the next. It is raised
  // before use, so the first note gets 501.
  let id = 500;
  // Takes a note or a reply, since both begin with author, age and text. clientId is an object key
  // and therefore a string, hence the record id is compared as text. If nobody matches, the note
  // is still made, with an undefined entityReference.
  const createNote = (
    clientId: string,
    [author, days, description]: readonly unknown[],
    parentNoteId?: number,
  ): AdminNote => ({
    id: ++id,
    parentNoteId,
    authorUserRecordId: author as number,
    title: 'Quick Note',
    description: description as string,
    entity: 'user',
    entityId: clientId,
    entityReference: people.find(({ record }) => `${record.id}` === clientId)?.record.company?.reference,
    tagUserIds: null,
    settings: { ...noteSettings, reminderDate: daysAgo(days as number) },
    createdAt: daysAgo(days as number),
  });
  // Keys that look like integers come out in ascending order, so client 101 precedes 103 however
  // the sketches are arranged.
  return Object.entries(notesByClient).flatMap(([clientId, notes]) =>
    notes.flatMap((note) => {
      // The parent has to be created first because its id goes into each reply. Client 101's first
      // note gets 501 and its reply 502.
      const parentNote = createNote(clientId, note);
      return [parentNote, ...(note[3] ?? []).map((reply) => createNote(clientId, reply, parentNote.id))];
    }),
  );
}

/** What has happened to Northgate's accounts and orders, newest first. */
export const createAuditLogs = (): StoredAuditLog[] =>
  (
    [
      [AuditLogTypeEnum.WALLETS, 'Wallet Credit Request', 0.4, { amount: 4_812, currency: 'GBP' }],
      [AuditLogTypeEnum.ORDERS, 'Order Completed', 1.2, { amount: 12_500, currency: 'GBP' }],
      [AuditLogTypeEnum.USERS, 'Update Profile', 3],
      [AuditLogTypeEnum.DOCUMENTS, 'Document Approved', 6],
      [AuditLogTypeEnum.BANK_ACCOUNTS, 'Recipient Approved', 9],
      [AuditLogTypeEnum.WALLETS, 'Wallet Debit Request', 14, { amount: 900, currency: 'EUR' }],
      [AuditLogTypeEnum.USERS, 'Reset Password', 40],
      [AuditLogTypeEnum.ORDERS, 'Order Completed', 41, { amount: 2_400, currency: 'EUR' }],
    ] as const
  ).map(([type, subType, days, payload], index) => ({
    id: 9401 + index,
    type,
    subType,
    loggedBy: type === AuditLogTypeEnum.USERS ? ('client' as const) : ('admin' as const),
    userRecord: { profile: { fullName: type === AuditLogTypeEnum.USERS ? 'Mara Okafor' : 'Idris Vance' } },
    reference: type === AuditLogTypeEnum.ORDERS ? `EN-${48_110 + index}` : 'C-48231',
    payload: payload && JSON.stringify(payload),
    metadata: type === AuditLogTypeEnum.DOCUMENTS ? 'Utility bill' : null,
    createdAt: daysAgo(days),
  }));
