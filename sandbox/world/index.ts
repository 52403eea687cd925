import type { AdminNote } from '../../src/app/domain/notes/notes.action';
import type { Feedback } from '../../src/app/domain/feedback/feedback.service';
import type { OnboardingRecord } from '../../src/app/domain/onboarding/onboarding.record';
import type { ProfileChangeRequest } from '../../src/app/domain/onboarding/profile.action';
import type { ScheduleRecord } from '../../src/app/domain/people/operator.records';
import type { SubscriptionItem } from '../../src/app/domain/subscriptions/subscriptions.feature';
import type { PendingRegistration } from '../../src/app/core/session/session';

import { createApplicants, createProfileChanges, toldBy } from './applicants';
import { type HeldRequest, createApprovals } from './approvals';
import { createAlerts, createFavouritePairs } from './currency-trends';
import { createDesk } from './desk';
import { createExchangeLegs } from './exchange-legs';
import { createApiAccess, createApiClients, createTestCases } from './api';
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
import { judge } from './onboarding';
import { createPartners } from './partners';
import { createPastOrders } from './past-orders';
import { createPaymentApprovals } from './payment-approvals';
import { createPaymentLinks } from './payment-links';
import { createPeople } from './people';
import { createActions, createAuditLogs, createNotes } from './back-office';
import { createQuestions } from './questions';
import { checksOf, createClients } from './clients';
import { createReferrals } from './referrals';
import { createDeals } from './deals';
import { createCases, createCaseTemplates, createMacros } from './cases';
import type { MailedReport } from './reports';
import { createRoles } from './team';
import { createTreasury } from './treasury';
import { createClientRequests, createDistantPayees, createWithdrawals } from './wallet-desk';
import { createWebhookLogs, createWebhookSettings } from './webhooks';

/** Something a test wants to go wrong, for the requests it names. */
export interface Fault {
  method?: string;
  /** Part of the address. */
  path: string | RegExp;
  /** Milliseconds to wait first. */
  delay?: number;
  /** Refuse with this status … */
  status?: number;
  message?: string;
  headers?: Record<string, string>;
  /** … or do what is asked and lose the answer on its way; a gateway may say that with a status of its own. */
  loseAnswer?: boolean | 502;
  /** … or lose the connection at once, and do what is asked this many milliseconds later. */
  hangUp?: number;
  /** … or do what is asked and answer with nothing. */
  answerNothing?: boolean;
  /** How often; for ever when left out. */
  times?: number;
}

/**
 * Everything the stand-in back end knows. Each sandbox has a world of its own, made anew at its start. `pastOrders` of
 * other clients can fill the operators' lists.
 */
export function createWorld({ pastOrders = 0 } = {}) {
  const people = [...createPeople(), ...createApplicants(), ...createClients()];
  const reminders = createReminders();
  const money = createMoney();
  const trades = createTrades(money.currencies);
  money.orders.push(...trades);
  const desk = createDesk(people, money);
  money.orders.push(...desk.orders);
  for (const order of createPastOrders(desk.orders, pastOrders)) money.orders.push(order);
  money.recipients.push(...desk.accounts);
  money.recipients.push(...createDistantPayees(money), ...createBrightwatersPayees(money));
  const asked = createClientRequests(people, money);
  money.requests.push(...asked.requests);
  money.recipients.push(...asked.accounts);
  const legs = createExchangeLegs(people, money);
  money.orders.push(...legs.orders);
  money.requests.push(...legs.requests);
  const plans = createPlans();
  const cards = createCards();
  return {
    /** The newest first. */
    reports: [] as MailedReport[],
    version: { version: 'v4.2023.12.01', downtime: false },
    faults: [] as Fault[],

    people,
    /** Of operators and of clients. */
    roles: createRoles(),
    /** What holds for the whole platform. Time-outs are in seconds. */
    settings: { id: 1, idleTimeoutClient: 900, idleTimeoutAdmin: 1800, isNewFxEnabled: true },
    /** Record ids by session token. */
    sessions: new Map<string, number>(),
    /** Sign-ins that were refused. The newest first. */
    refusedLogins: createRefusedLogins(people),
    /** Open event sockets by session token. */
    sockets: new Map<string, (event: { type: string; payload?: unknown }) => void>(),
    registrations: [] as PendingRegistration[],
    blockedDomains: ['mailinator.com', 'tempmail.example'],
    /** Their plan has no team, so that each payment needs a one-time code. */
    companiesWithoutTeam: new Set([611]),
    /** Their payments wait until a colleague approves them. */
    companiesWithApproval: new Set<number>(),
    /** The newest first. */
    approvals: createApprovals(people, money) as HeldRequest[],
    /** Payouts that wait until an operator lets them go, and those that have gone. The newest first. */
    paymentApprovals: createPaymentApprovals(money),
    monitoring: createMonitoring(),
    /** What waits until a partner takes it, by the reference of the order or the request. */
    routingQueue: new Map([
      ['EN-73284', { fxQueued: true, paymentQueued: true }],
      ['EN-73293', { fxQueued: false, paymentQueued: true }],
      ['TO-52352', { fxQueued: false, paymentQueued: true }],
    ]),
    /** The banks' names for payments that clients have been credited with. */
    creditedPayments: new Set<string>(),
    /** What companies have used of their plans this month, by company. */
    usages: createUsages(),
    /** Usages of plans that wait for their payment. */
    reservedUsages: new Set<string>(),
    apiClients: createApiClients(),
    apiAccess: createApiAccess(),
    testCases: createTestCases(),
    webhookSettings: createWebhookSettings(),
    /** The newest first. */
    webhookLogs: createWebhookLogs(),

    unitsPerDollar,
    money,
    /** Bids on trades. */
    offers: createOffers(trades),
    deals: createDeals(),
    /** The platform's own accounts, rates and books. */
    treasury: createTreasury(money.currencies, people),
    liquidity: createLiquidity(money.currencies),
    /** The platform's accounts at the banks, and what clients want to withdraw from theirs. */
    partners: createPartners(money),
    /** For the conversion of clients' orders. The newest first. */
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
              judge({ ...onboardingOf(record), ...checksOf(companyId), ...structuredClone(toldBy(companyId)) }),
            ] as const,
        )
        .reverse(),
    ),
    /** Papers that come with payments. */
    documents: createSupportingDocuments(money.requests),
    /** For the checks of companies. */
    kycDocuments: createKycDocuments(),
    /** By storage key. */
    files: new Map<string, { type: string; content: ArrayBuffer }>(),

    notifications: createNotifications(),
    messages: createMessages(),
    replies: createReplies(),
    templates: createTemplates(),
    /** For how many delays of a template's rule a client has been written to. */
    sentChasers: new Map<string, number>(),
    reminders,
    /** Those that carry a reminder are the same there and here. */
    notes: [...reminders.flatMap(({ notes }) => notes ?? []), ...createNotes(people)] as AdminNote[],
    /** The newest first. */
    adminActions: createActions(people),
    /** Records that operators look at again. */
    schedules: [] as ScheduleRecord[],
    fxLimits: createFxLimits(),
    lockInRules: createLockInRules(),
    /** By the client's record. */
    paymentSettings: new Map<number, PaymentSetting>(),
    /** What the identity vendor holds, by profile reference. */
    identityProfiles: createIdentityProfiles(),
    /** The newest first. */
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

/** Pushes an event to all open pages of a user. */
export function push(world: World, recordId: number, type: string, payload?: unknown): void {
  for (const [token, id] of world.sessions) if (id === recordId) world.sockets.get(token)?.({ type, payload });
}
