/*
 * Checks an operator's permissions before a request reaches its route, and writes an audit note
 * after it succeeds. The deeds table pairs a method and paths with flags and an optional note. At
 * load time it is turned into rules with one pattern and a flat list of permission names per row.
 * For a request, the first matching rule decides: without a matching permission the route does not
 * run, and with one it runs, and the note is built from the request and the answer together.
 * Requests from other callers, or without a rule, pass straight through.
 */
import { createMiddleware } from 'hono/factory';

import { AdminPermissions } from '../../src/app/core/permissions/admin.permissions';
import { CorePermission } from '../../src/app/core/permissions/core.permissions';
import { endpoints } from '../../src/app/core/requests/endpoints';
import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { AuditLogTypeEnum as Kind } from '../../src/app/domain/audit/audit';

import type { World } from '../world';
import type { Person } from '../world/people';
import { type Signed, isOperator, refuse } from './caller';
import { noteOf } from './client-details';

const { ALL, WRITE_COMPANY_DETAILS, WRITE_USER_DETAILS } = AdminPermissions;
/**
 * Maps a flag to the permission names that satisfy it. Two flags are added to the shared ones:
 * companyDetails, and recordDetails, which also accepts the right to write user details.
 */
const known = {
  ...CorePermission,
  companyDetails: [...ALL, ...WRITE_COMPANY_DETAILS],
  recordDetails: [...ALL, ...WRITE_COMPANY_DETAILS, ...WRITE_USER_DETAILS],
};
/**
 * Ties the table to the keys above, so a misspelt flag is a type error.
 */
type Flag = keyof typeof known;
type Noted = [type: Kind, subType: string];
/** What operators do: by which path, which flags let them (one is enough), and how the audit log names it. */
type Deed = [method: string, paths: string | string[], flags: Flag | Flag[], noted?: Noted];

const { rates, ledger, liquidity, accounts, requests, recipients, orders, changes } = office;
const { companies, documents, policies } = office;
const { orders: trades, withdrawals, onboarding, cases, wallets, clientWallets, bankAccounts } = endpoints;
/**
 * Holding one permission from one flag is enough, so adding a flag to these lists widens access in
 * all rows that use them.
 */
const exchanges: Flag[] = ['writeExchangeNow', 'writeExchangeLater', 'walletExchangeWrite'];
const transfers: Flag[] = ['addFundsWrite', 'walletToWalletWrite', 'walletPaymentsWrite', 'walletExchangeWrite'];
const caseWork: Flag[] = ['showCaseManagement', 'writeOnboardingCaseManagement'];
/**
 * Made up of the two lists above and two more flags, so a change to either of those carries over
 * to payouts.
 */
const payouts: Flag[] = [...exchanges, ...transfers, 'writeManualPayments', 'writeAutoPayments'];

/**
 * Order matters where paths overlap, since the first row that fits the method and path is used.
 * Paths are sources of regular expressions: a name such as :id stands for one segment, and parts
 * such as \\d+ or (/.*)? work as written. A row without a fourth entry checks permissions but adds
 * no note here. A new operator route needs a row of its own to be checked by this middleware.
 */
const deeds: Deed[] = [
  ['POST', rates.all, 'exchangeRatesWrite', [Kind.TREASURY, 'Rate Added']],
  ['PUT', rates.one, 'exchangeRatesWrite', [Kind.TREASURY, 'Rate Changed']],
  ['DELETE', rates.one, 'exchangeRatesWrite', [Kind.TREASURY, 'Rate Deleted']],
  ['PATCH', office.currency, 'spreadRateWrite', [Kind.TREASURY, 'Spread Changed']],
  ['POST', ledger.insert, 'ledgersWrite', [Kind.TREASURY, 'Ledger Entry Added']],
  ['GET', ledger.search, 'showLedgers'],
  ['POST', liquidity.newProvider, 'liquidityMgmtWrite', [Kind.LIQUIDITY_PROVIDERS, 'Provider Added']],
  ['POST', liquidity.newTopUp, 'liquidityMgmtWrite', [Kind.LIQUIDITY_TOPUPS, 'Top-Up Added']],
  ['PATCH', liquidity.undoTopUp, exchanges, [Kind.LIQUIDITY_TOPUPS, 'Top-Up Given Back']],
  ['PATCH', liquidity.topUp, 'liquidityMgmtWrite', [Kind.LIQUIDITY_TOPUPS, 'Top-Up Changed']],
  ['DELETE', liquidity.topUp, 'liquidityMgmtWrite', [Kind.LIQUIDITY_TOPUPS, 'Top-Up Deleted']],
  ['POST', liquidity.newChannel, 'LLPPMgmtWrite', [Kind.TREASURY, 'Processor Added']],
  ['PATCH', liquidity.changedChannel, 'LLPPMgmtWrite', [Kind.TREASURY, 'Processor Changed']],
  ['DELETE', liquidity.channel, 'LLPPMgmtWrite', [Kind.TREASURY, 'Processor Deleted']],
  ['PUT', '/deals/', 'writeOtc', [Kind.TREASURY, 'Deal Added']],
  ['POST', ['/deals/:id/inwardSettle', '/deals/:id/outwardSettle'], 'writeOtc', [Kind.TREASURY, 'Deal Settled']],
  ['POST', ['/deals/:id/duplicate', '/deals/:id/archive', '/deals/:id/recordPnL'], 'writeOtc'],

  ['POST', accounts.transfers, 'clearbankWrite', [Kind.BANK_ACCOUNTS, 'Transfer Made']],
  ['POST', accounts.virtual, 'clearbankWrite', [Kind.BANK_ACCOUNTS, 'Virtual Account Added']],
  ['PATCH', accounts.virtualOne, 'clearbankWrite', [Kind.BANK_ACCOUNTS, 'Virtual Account Changed']],
  ['DELETE', accounts.virtualOne, 'clearbankWrite', [Kind.BANK_ACCOUNTS, 'Virtual Account Deleted']],
  ['POST', Object.values(withdrawals), 'clearbankWrite', [Kind.WALLETS, 'Withdrawal Decided']],
  ['POST', accounts.webhook, 'showManualWebhooks', [Kind.WALLETS, 'Payment Entered']],
  ['POST', '/lambda/reconciliation', 'showReconciliation', [Kind.PLATFORM, 'Reconciliation Started']],

  ['POST', clientWallets.transactions, 'adminActionsWrite', [Kind.WALLETS, 'Wallet Corrected']],
  ['POST', clientWallets.inboundPayments, 'adminActionsWrite', [Kind.WALLETS, 'Payment Entered']],
  ['POST', [wallets.all, wallets.iban], 'companyDetails'],
  ['PATCH', wallets.label, 'companyDetails'],
  ['DELETE', [wallets.one, bankAccounts.ibanLink], 'companyDetails'],

  ['POST', requests.acknowledge, transfers, [Kind.WALLETS, 'Request Acknowledged']],
  ['POST', requests.walletFreeze, 'walletFreezeWrite', [Kind.WALLETS, 'Freeze Acknowledged']],
  ['POST', recipients.approve, 'beneficiariesWrite', [Kind.BANK_ACCOUNTS, 'Recipient Approved']],
  ['POST', recipients.reject, 'beneficiariesWrite', [Kind.BANK_ACCOUNTS, 'Recipient Rejected']],
  ['POST', trades.fraud, 'markAsFraud', [Kind.ORDERS, 'Marked As Fraud']],
  ['POST', [trades.state, trades.referenceState], exchanges, [Kind.ORDERS, 'Order State Changed']],
  ['POST', [trades.toRecipient, trades.toWallet, trades.outward], exchanges, [Kind.ORDERS, 'Order Paid Out']],
  ['POST', orders.fromEscrow, exchanges, [Kind.ORDERS, 'Order Converted']],
  ['POST', [trades.archive, trades.cancel, trades.transactions], exchanges, [Kind.ORDERS, 'Order Changed']],
  ['POST', ['/orders/offers/accept', '/orders/offers'], ['writeExchangeLater', 'writeMarketPlaceMenu']],
  ['PUT', '/orders/offers/reject', ['writeExchangeLater', 'writeMarketPlaceMenu']],
  ['DELETE', trades.fraud, 'markAsFraud'],
  ['POST', '/admin/payment-approval(/.*)?', payouts, [Kind.WALLETS, 'Payout Decided']],
  ['POST', '/admin/refund-payout-order/.*', payouts, [Kind.WALLETS, 'Payout Refunded']],
  ['PATCH', '/admin/payment-approval', payouts],
  ['DELETE', [requests.one, '/admin/payment-approval/:id'], payouts],
  ['PATCH', orders.executedRate, exchanges, [Kind.ORDERS, 'Executed Rate Set']],

  ['PATCH', [changes.one, changes.field], 'clientsWrite'],
  ['POST', [office.actions.all, office.actions.freezes], ['adminActionsWrite', 'editConfigurationPermission']],
  ['POST', office.actions.unfreeze, 'adminActionsWrite'],
  ['PATCH', policies.ofUser, ['adminActionsWrite', 'clientsWrite', 'spreadRateWrite', 'recordDetails']],
  ['POST', ['/companies/\\d+', onboarding.access, onboarding.risk], 'companyDetails'],
  ['PATCH', [onboarding.details, onboarding.addresses, onboarding.applicant], 'companyDetails'],
  ['PUT', [onboarding.status, onboarding.amStatus, onboarding.cmStatus], 'companyDetails'],
  ['PUT', [onboarding.detailsApproval, onboarding.finalRisk], 'companyDetails'],
  ['PATCH', endpoints.users.details, ['recordDetails', 'clientsWrite']],
  ['POST', endpoints.users.newPassword, ['recordDetails', 'editConfigurationPermission']],
  ['POST', endpoints.users.verificationLink, 'recordDetails'],
  ['PATCH', [policies.risk, policies.bankRisk], 'recordDetails'],
  ['POST', [policies.finalRisk, companies.newLimit, companies.newRule], 'recordDetails'],
  ['PATCH', [companies.limit, companies.rule, companies.disabledVendors], 'recordDetails'],
  ['DELETE', [companies.limit, companies.rule, documents.one], 'recordDetails'],
  ['PATCH', [documents.status, documents.type], 'recordDetails'],
  ['POST', [documents.approval, office.clients.officers, office.clients.verification], 'recordDetails'],
  ['PATCH', office.clients.apiAccess, 'recordDetails'],
  ['DELETE', office.clients.apiAccess, 'recordDetails'],
  [
    'POST',
    ['/subscriptions/:companyId/changeplan', '/invoices/:companyId/:id/refund'],
    ['pricingWrite', 'recordDetails'],
  ],
  ['POST', endpoints.messages.toUser, 'writeOnboardingMessages'],

  ['GET', trades.byReference, 'showTransaction'],

  ['POST', [cases.all, cases.conversation, cases.templates, cases.macros], caseWork],
  ['PATCH', [cases.one, cases.entry, cases.template, cases.macro], caseWork],
  ['DELETE', [cases.one, cases.template, cases.macro], caseWork],

  ['POST', '/admin/questions', 'questionsWrite', [Kind.PLATFORM, 'Question Added']],
  ['PATCH', '/admin/questions/:id', 'questionsWrite', [Kind.PLATFORM, 'Question Changed']],
  ['DELETE', '/admin/questions/:id', 'questionsWrite', [Kind.PLATFORM, 'Question Deleted']],
  ['POST', '/admin/questions/toggleOnboardingQuestions', 'questionsWrite', [Kind.PLATFORM, 'Survey Switched']],
  ['GET', [office.settings, office.roles.all], 'showConfiguration'],
];
/**
 * Wrapping and flattening lets a row give either one value or a list. The pattern expects one
 * leading segment of lowercase letters and hyphens, then one of the paths, to the very end. So
 * /deals/:id/archive becomes /deals/[^/]+/archive and fits /api/deals/TC1/archive, but not the
 * same path with something after it.
 */
const rules = deeds.map(([method, paths, flags, noted]) => ({
  method,
  path: new RegExp(`^/[a-z-]+(${[paths].flat().join('|').replace(/:\w+/g, '[^/]+')})$`),
  names: [flags].flat().flatMap((flag) => known[flag]),
  noted,
}));

/**
 * Builds the name from the level and the permission: Write and Company Details become
 * WRITE_COMPANY_DETAILS, which must equal a listed name in full. Missing permissions and empty
 * entries count as not held.
 */
const holds = ({ record }: Person, names: string[]) =>
  (record.permissions ?? []).some(
    (one) => one && names.includes(`${one.accessLevel}_${one.permission.name}`.replaceAll(' ', '_').toUpperCase()),
  );

/** Asks for an operator's rights at each press, whatever the menu shows, and writes down what was done. */
export const operatorDeeds = (world: World) =>
  createMiddleware<Signed>(async (c, next) => {
    // For a caller who is not an operator this is false, and the table is not searched.
    const deed = isOperator(c) && rules.find(({ method, path }) => method === c.req.method && path.test(c.req.path));
    if (!deed) return next();
    // Must come before next, so that a refused request changes nothing.
    if (!holds(c.get('caller'), deed.names)) refuse(418, 'Your role does not let you do this.');
    await next();
    // Failed requests leave no note, because nothing was done.
    if (!deed.noted || !c.res.ok) return;
    const [type, subType] = deed.noted;
    // Hono keeps the body it has read, so it can be read again after the route. A request without
    // a JSON body counts as empty. The answer is cloned because a body can be read only once and
    // the caller still needs it. Where both have the same key, the answer's value wins. A row with
    // a note therefore needs a route that answers in JSON.
    const told = { ...(await c.req.json().catch(() => ({}))), ...(await c.res.clone().json()) };
    noteOf(world, c, 1, subType, { type, ...subjectOf(told) });
  });

/** What an answer is about, and how much money. */
function subjectOf(told: Record<string, any>) {
  // Takes the first value that is an object with an id, such as the wallet in { wallet: { id: 7 }
  // }. Lists have no id and are passed over. If nothing fits, the merged object itself is used.
  const record = Object.values(told).find((value) => value && typeof value === 'object' && 'id' in value) ?? told;
  // The first of these that is present names the subject, so a reference is preferred to a plain
  // name.
  const reference = record.reference ?? record.title ?? record.providerName ?? record.currencyName ?? record.name;
  // The currency may be an object with a currencyName or just a code. Both end up as a code.
  const currency = told.currency?.currencyName ?? told.currency;
  // Needs a positive amount and a currency code together. An amount of 50 in GBP is stored as the
  // text {"amount":50,"currency":"GBP"}.
  const payload = Number(told.amount) > 0 && typeof currency === 'string' && { amount: told.amount, currency };
  // Spreading false or undefined adds nothing, so a part that was not found leaves no key behind.
  return { ...(reference && { reference }), ...(payload && { payload: JSON.stringify(payload) }) };
}
