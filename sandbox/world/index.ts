import type { SubmittedDocument } from '../../src/app/domain/documents/document';
import type { AdminNote } from '../../src/app/domain/notes/notes.action';
import type { Feedback } from '../../src/app/domain/feedback/feedback.service';
import type { OnboardingRecord } from '../../src/app/domain/onboarding/onboarding.record';
import type { ProfileChangeRequest } from '../../src/app/domain/onboarding/profile.action';
import type { ScheduleRecord } from '../../src/app/domain/people/operator.records';
import type { SubscriptionItem } from '../../src/app/domain/subscriptions/subscriptions.feature';
import type { PendingRegistration } from '../../src/app/core/session/session';

import { createApplicants, createProfileChanges, submittedBy } from './applicants';
import { type StoredRequest, createApprovals } from './approvals';
import { createAlerts, createFavouritePairs } from './currency-trends';
import { createClientOrders } from './client-orders';
import { createExchangeLegs } from './exchange-legs';
import { createApiAccess, createApiClients, createTestCases } from './api-access';
import {
  type PaymentSetting,
  createAnswers,
  createFxLimits,
  createIdentityProfiles,
  createLockInRules,
} from './client-details';
import { createCardPayments, createCards } from './cards';
import { createRefusedLogins } from './statistics';
import { createInvoices, createPlans, createReminders, createUsages, onboardingOf } from './company';
import { createKycDocuments, createSupportingDocuments } from './documents';
import { createOffers, createTrades } from './marketplace';
import { createLiquidity } from './liquidity';
import { createMessages, createNotifications, createReplies, createTemplates } from './messages';
import { createBrightwatersPayees, createMoney, unitsPerDollar } from './money';
import { createMonitoring } from './monitoring';
import { createOfficers } from './officers';
import { updateProgress } from './onboarding';
import { createPartners } from './partners';
import { createPastOrders } from './past-orders';
import { createPaymentApprovals } from './payment-approvals';
import { createPaymentLinks } from './payment-links';
import { createPeople } from './people';
import { createActions, createAuditLogs, createNotes } from './back-office';
import { createQuestions } from './questions';
import { applicantChecksOf, createClients } from './clients';
import { createReferrals } from './referrals';
import { createDeals } from './deals';
import { createCases, createCaseTemplates, createMacros } from './cases';
import type { MailedReport } from './reports';
import { createRoles } from './team';
import { createTreasury } from './treasury';
import { createClientTransfers, createNigerianPayees, createWithdrawals } from './client-transfers';
import { createWebhookLogs, createWebhookSettings } from './webhooks';

/** A fault that a test injects into the requests that match. */
export interface Fault {
  method?: string;
  /** Part of the URL. */
  path: string | RegExp;
  /** Milliseconds to wait first. */
  delay?: number;
  /** Refuses the request with this status. */
  status?: number;
  message?: string;
  headers?: Record<string, string>;
  /** Carries out the request, but loses the response. With 502, a gateway reports that. */
  loseResponse?: boolean | 502;
  /** Drops the connection at once, and carries out the request this many milliseconds later. */
  hangUp?: number;
  /** Carries out the request, but responds with `null`. */
  respondWithNull?: boolean;
  /** How many requests are affected. All if omitted. */
  times?: number;
}

/**
 * Everything the stand-in back end knows. Each sandbox starts with a fresh world. `pastOrders` is how many older orders
 * of other clients fill the operators' lists.
 */
export function createWorld({ pastOrders = 0 } = {}) {
  const people = [...createPeople(), ...createApplicants(), ...createClients()];
  const reminders = createReminders();
  const money = createMoney();
  const trades = createTrades(money.currencies);
  money.orders.push(...trades);
  const clientOrders = createClientOrders(people, money);
  money.orders.push(...clientOrders.orders);
  for (const order of createPastOrders(clientOrders.orders, pastOrders)) money.orders.push(order);
  money.recipients.push(...clientOrders.accounts);
  money.recipients.push(...createNigerianPayees(money), ...createBrightwatersPayees(money));
  const clientTransfers = createClientTransfers(people, money);
  money.requests.push(...clientTransfers.requests);
  money.recipients.push(...clientTransfers.accounts);
  const exchangeLegs = createExchangeLegs(people, money);
  money.orders.push(...exchangeLegs.orders);
  money.requests.push(...exchangeLegs.requests);
  const plans = createPlans();
  const cards = createCards();
  return {
    /** Newest first. */
    reports: [] as MailedReport[],
    version: { version: 'v4.2023.12.01', downtime: false },
    faults: [] as Fault[],

    people,
    /** Roles of operators and of clients. */
    roles: createRoles(),
    /** Platform-wide settings. Time-outs are in seconds. */
    settings: { id: 1, idleTimeoutClient: 900, idleTimeoutAdmin: 1800, isNewFxEnabled: true },
    /** User record ids by session token. */
    sessions: new Map<string, number>(),
    /** Refused sign-ins, newest first. */
    refusedLogins: createRefusedLogins(people),
    /** Open event sockets by session token. */
    sockets: new Map<string, (event: { type: string; payload?: unknown }) => void>(),
    registrations: [] as PendingRegistration[],
    blockedDomains: ['mailinator.com', 'tempmail.example'],
    /** Companies whose plan has no team, so that their payments need a one-time code. */
    companiesWithoutTeam: new Set([611]),
    /** Companies whose payments wait until a colleague approves them. */
    companiesWithApproval: new Set<number>(),
    /** Newest first. */
    approvals: createApprovals(people, money) as StoredRequest[],
    /** Payouts that are or were in a queue, newest first. */
    paymentApprovals: createPaymentApprovals(money),
    monitoring: createMonitoring(),
    /** What waits for a partner, by the reference of the order or request. */
    routingQueue: new Map([
      ['EN-73284', { fxQueued: true, paymentQueued: true }],
      ['EN-73293', { fxQueued: false, paymentQueued: true }],
      ['TO-52352', { fxQueued: false, paymentQueued: true }],
    ]),
    /** The banks' ids of payments that have been credited to clients. */
    creditedPayments: new Set<string>(),
    /** Plan usage this month, by company id. */
    usages: createUsages(),
    /** Plan usage reserved for payments that haven't been made yet. */
    reservedUsages: new Set<string>(),
    apiClients: createApiClients(),
    apiAccess: createApiAccess(),
    testCases: createTestCases(),
    webhookSettings: createWebhookSettings(),
    /** Newest first. */
    webhookLogs: createWebhookLogs(),

    unitsPerDollar,
    money,
    /** Bids on trades. */
    offers: createOffers(trades),
    deals: createDeals(),
    /** The platform's own accounts, rates and books. */
    treasury: createTreasury(money.currencies, people),
    liquidity: createLiquidity(money.currencies),
    /** The platform's bank accounts, and what clients want to withdraw from theirs. */
    partners: createPartners(money),
    /** Quotes for converting clients' orders, newest first. */
    escrowQuotes: [] as {
      method: string;
      quoteId?: string;
      pair: string;
      amount: number;
      rate: number;
      endsAt: number;
    }[],
    favouritePairs: createFavouritePairs(),
    currencyAlerts: createAlerts(),
    cards,
    cardPayments: [...createCardPayments(cards), ...createWithdrawals(money.requests)],
    officers: createOfficers(),
    paymentLinks: createPaymentLinks(money.wallets),
    invoices: createInvoices(),
    plans,
    /** By company id. */
    subscriptions: {
      501: [{ id: 'sub-501', planId: plans[1].id, startedAt: '2026-02-01T00:00:00.000Z', status: 'active' }],
      611: [{ id: 'sub-611', planId: plans[1].id, startedAt: '2026-03-01T00:00:00.000Z', status: 'active' }],
    } as Record<string, SubscriptionItem[]>,

    /** By company id. */
    onboarding: new Map<number, OnboardingRecord>(
      people
        .map(
          ({ record: { companyId }, record }) =>
            [
              companyId!,
              updateProgress({
                ...onboardingOf(record),
                ...applicantChecksOf(companyId),
                ...structuredClone(submittedBy(companyId)),
              }),
            ] as const,
        )
        .reverse(),
    ),
    /** Documents attached to payments. */
    documents: createSupportingDocuments(money.requests),
    /** Documents for company checks. */
    kycDocuments: createKycDocuments(),
    /** By storage key. */
    files: new Map<string, { type: string; content: ArrayBuffer }>(),
    /** What their uploaders said about them, by storage key. */
    fileDetails: new Map<string, Pick<SubmittedDocument, 'originalFilename' | 'mimeType' | 'size'>>(),

    notifications: createNotifications(),
    messages: createMessages(),
    replies: createReplies(),
    templates: createTemplates(),
    /** How many of a template's delays a client has been contacted for. */
    sentChasers: new Map<string, number>(),
    reminders,
    /** Notes with a reminder are the same objects as in `reminders`. */
    notes: [...reminders.flatMap(({ notes }) => notes ?? []), ...createNotes(people)] as AdminNote[],
    /** Newest first for each client. */
    adminActions: createActions(people),
    /** Records that operators plan to look at again. */
    schedules: [] as ScheduleRecord[],
    fxLimits: createFxLimits(),
    lockInRules: createLockInRules(),
    /** By the id of the client's record. */
    paymentSettings: new Map<number, PaymentSetting>(),
    /** Profiles at the identity vendor, by company reference. */
    identityProfiles: createIdentityProfiles(),
    /** Newest first. */
    auditLogs: createAuditLogs(),
    questions: createQuestions(),
    asksVoluntaryQuestions: false,
    answers: createAnswers(),
    referrals: createReferrals(),
    /** `cases` with their `conversations` and `caseHistory`. */
    ...createCases(money.orders, money.requests),
    caseTemplates: createCaseTemplates(),
    macros: createMacros(),
    feedback: [] as Feedback[],
    profileChanges: createProfileChanges() as (ProfileChangeRequest & { id: number })[],
  };
}

export type World = ReturnType<typeof createWorld>;

/** Pushes an event to all sessions of a user. */
export function push(world: World, recordId: number, type: string, payload?: unknown): void {
  for (const [token, id] of world.sessions) if (id === recordId) world.sockets.get(token)?.({ type, payload });
}
