/*
 * Decides who may make a request to the simulated server, and logs what operators do. The tables
 * pair methods and paths with permissions, and are merged into one map when the module loads. For
 * each request, `demandAccess` finds the matched route with `routeOf`, looks up its rule, and
 * checks in turn the session, the caller's side, the permission, the verification of the business
 * and the code. Then the route runs, and an operator's successful action goes to the audit log if
 * its rule names an entry.
 */
import type { Context } from 'hono';
import { createMiddleware } from 'hono/factory';
import { matchedRoutes } from 'hono/route';

import { CorePermission } from '../../src/app/core/permissions/core.permissions';
import { requestsWithCode } from '../../src/app/core/requests/requests.with.code';
import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import { agreedOperatorEndpoints, operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { type AuditLogSubTypeEnum as Event, AuditLogTypeEnum as Kind } from '../../src/app/domain/audit/audit';
import { accessStopOf } from '../../src/app/domain/onboarding/client.access';

import type { World } from '../world';
import { refuse } from '../refuse';
import { type WithCaller, callerOf, demandOperatorCode, isAdmin, isOperator, hasPermission } from './caller';
import { addAuditLog } from './client-details';
import { byId } from './paged';

/**
 * The keys of `CorePermission`, not its values. A misspelt permission in a table therefore doesn't
 * compile.
 */
type PermissionName = keyof typeof CorePermission;
/** A permission, or `admins`: the owner and admins of a company, whatever permissions they have given themselves. */
type Requirement = PermissionName | 'admins';
/**
 * The template type accepts the plain text of an event, so a table can say 'Rate Added' and the
 * compiler still checks the spelling.
 */
type AuditEntry = [type: Kind, subType: `${Event}`];
/**
 * One method followed by any number of paths, all under the same rule. The same method may start
 * several groups, as in `withoutSession`. Each path gets its own entry in the end, so how paths
 * are grouped makes no difference to the result.
 */
type RouteGroup = [method: string, ...paths: string[]];
/** Method, paths, permissions that allow the request (one is enough), and its name in the audit log if operators make it. */
type Route = [
  method: string,
  paths: string | readonly string[],
  requirements: Requirement | readonly Requirement[],
  auditEntry?: AuditEntry,
];

/**
 * These hold the paths as text, including their parameters. A rule is found by comparing that text
 * exactly with the path of the matched route, so a path typed by hand with another parameter name
 * would not be found. Groups of `agreedEndpoints` are written out in full below, because both
 * objects have groups such as `wallets` and `orders`.
 */
const { session, registration, users, authenticator, developerApi, companies, wallets, clientWallets } = endpoints;
const { currencies, recipients, bankAccounts, savedCards, marketplace, withdrawals, orders, documents } = endpoints;
const { cards, subscriptions, paymentLinks, openedLinks, payerCode, onboarding, messages, cases } = endpoints;
const { profileChanges } = endpoints;
/**
 * Groups whose names are already taken by the clients' endpoints, such as `companies`,
 * `recipients`, `orders` and `documents`, aren't unpacked here. The tables write `office.orders`
 * and the like for them, and leaving out `office` would put a rule on a client's endpoint instead.
 */
const { clients, actions, changes, policies, roles } = office;
const { requests, payments, accounts, schedules, ledger, rates, liquidity } = office;

/** Requests allowed without a session, such as those that bring a password, a code or the token of a link. */
const withoutSession: RouteGroup[] = [
  [
    'POST',
    session.login,
    agreedEndpoints.session.verifyOtp,
    session.resendOtp,
    session.verifyEmail,
    session.forgotPassword,
  ],
  ['POST', session.setPassword, session.resetPassword],
  [
    'GET',
    agreedEndpoints.session.version,
    agreedEndpoints.registration.one,
    agreedEndpoints.registration.blockedDomains,
    documents.types,
  ],
  ['POST', agreedEndpoints.registration.details, agreedEndpoints.registration.companies],
  ['POST', registration.create, registration.complete, registration.invite],
  ['POST', registration.emailCode, registration.phoneCode, registration.verifyCode],
  ['GET', registration.one],
  ['PATCH', registration.one],
  [
    'POST',
    documents.uploadLink,
    agreedEndpoints.documents.uploadLink,
    agreedEndpoints.documents.withoutLogin,
    documents.linkDownload,
  ],
  ['PUT', documents.withoutLogin, agreedEndpoints.shareholder.download],
  ['GET', agreedEndpoints.shareholder.own, onboarding.countries, agreedEndpoints.onboarding.documents],
  ['PATCH', agreedEndpoints.shareholder.own, openedLinks.receipt],
  ['POST', agreedEndpoints.shareholder.shareLink, agreedEndpoints.shareholder.verify],
  ['POST', payerCode, wallets.cardPage, openedLinks.fingerprint, openedLinks.fraud],
  ['PUT', payerCode],
  ['GET', openedLinks.one, openedLinks.invoice],
];

/** What every signed-in user may do: manage their own account, and read what all pages rely on. */
const forAllUsers: RouteGroup[] = [
  ['GET', session.profile, developerApi.whitelist],
  ['PUT', session.profile],
  ['POST', session.logout, session.accountResendOtp, session.sendOtp, users.password],
  ['POST', authenticator.secret, authenticator.save, authenticator.verify],
  // The route itself checks which other users the caller may change.
  ['PATCH', users.one],
  ['GET', agreedEndpoints.wallets.currencies, currencies.one, currencies.requirements, currencies.favourites],
  ['PUT', currencies.favourites],
  ['POST', currencies.favouriteCounts, agreedEndpoints.orders.rate, agreedEndpoints.payments.bankDetails],
  [
    'GET',
    agreedEndpoints.notifications.inbox,
    agreedEndpoints.notifications.filtered,
    agreedEndpoints.notifications.page,
  ],
  ['GET', agreedEndpoints.notifications.one, agreedEndpoints.notifications.replies],
  [
    'POST',
    agreedEndpoints.notifications.allSeen,
    agreedEndpoints.notifications.seen,
    agreedEndpoints.notifications.alarmsSeen,
  ],
  ['POST', agreedEndpoints.notifications.downloadLink, agreedEndpoints.feedback.add],
  ['GET', agreedEndpoints.referrals.all, agreedEndpoints.referrals.earnings],
  ['POST', agreedEndpoints.referrals.screenCount],
  ['GET', documents.terms, roles.available, agreedEndpoints.registration.industries],
  [
    'GET',
    onboarding.industries,
    onboarding.allIndustries,
    onboarding.questions,
    agreedEndpoints.onboarding.riskFactors,
  ],
  ['GET', onboarding.transactionsPerMonth, onboarding.paymentPerMonth],
];

/** What every member of a client's team may do, such as reading the company's data and asking for help. */
const forAllMembers: RouteGroup[] = [
  ['GET', companies.permissions, companies.roles, profileChanges.ofUser],
  ['POST', profileChanges.all, agreedEndpoints.reports.own, agreedEndpoints.documents.download],
  ['DELETE', profileChanges.ofUser],
  ['GET', wallets.all, wallets.search, wallets.ofUser, wallets.ofCompany, wallets.ofCurrency, wallets.one],
  ['GET', wallets.lockedLogs, wallets.proof, wallets.modes, wallets.pending, wallets.linkable, wallets.businesses],
  ['GET', agreedEndpoints.wallets.lockedBalance, agreedEndpoints.wallets.lockedByReference],
  ['GET', currencies.receivingAccounts, savedCards.all, agreedEndpoints.orders.lockPercent],
  ['GET', agreedEndpoints.wallets.accounts, recipients.all, recipients.lastReference],
  ['GET', bankAccounts.all, bankAccounts.balance, bankAccounts.transfers],
  ['GET', agreedEndpoints.requests.all, agreedEndpoints.requests.one],
  ['GET', agreedEndpoints.requests.receipt, agreedEndpoints.bankAccounts.transactions],
  ['GET', agreedEndpoints.history.ofWallet, agreedEndpoints.history.balance, agreedEndpoints.history.search],
  ['GET', agreedEndpoints.history.balanceByDate, agreedEndpoints.history.settlement],
  ['GET', agreedEndpoints.history.receipt, agreedEndpoints.history.ofAccount, agreedEndpoints.history.ofKind],
  [
    'GET',
    orders.one,
    agreedEndpoints.orders.active,
    orders.opposite,
    orders.recommended,
    orders.offers,
    orders.closing,
  ],
  ['GET', orders.transactions],
  ['POST', orders.purposeDocument],
  ['GET', marketplace.orders, marketplace.ordersV2, marketplace.activeBids, marketplace.bids],
  [
    'GET',
    agreedEndpoints.offers.bids,
    agreedEndpoints.offers.one,
    agreedEndpoints.offers.messages,
    agreedEndpoints.deals.all,
  ],
  ['POST', agreedEndpoints.offers.clearActivity, agreedEndpoints.deals.receipt],
  ['GET', agreedEndpoints.currencies.trends, agreedEndpoints.currencies.trendOfPair, agreedEndpoints.currencies.alerts],
  ['POST', agreedEndpoints.currencies.trends, agreedEndpoints.currencies.alerts],
  ['PATCH', agreedEndpoints.currencies.alert],
  ['DELETE', agreedEndpoints.currencies.trend, agreedEndpoints.currencies.alert],
  ['GET', agreedEndpoints.approvals.all, documents.supporting],
  // The permission needed to decide on a request depends on what it asks for.
  ['PATCH', agreedEndpoints.approvals.approve, agreedEndpoints.approvals.reject],
  ['GET', agreedEndpoints.questions.active, agreedEndpoints.questions.answers],
  ['GET', agreedEndpoints.onboarding.company],
  ['POST', onboarding.downloadLink],
  ['GET', subscriptions.own, subscriptions.plans, agreedEndpoints.plans.one, subscriptions.allowances],
  ['GET', agreedEndpoints.invoices.paymentStatus],
  ['GET', cases.all, cases.one, cases.conversation, cases.history, cases.entity, cases.templates, cases.tags],
  ['POST', cases.all, cases.conversation],
  ['PATCH', cases.one, cases.entry],
];

/**
 * Besides payments, these are enough for converting, so they are spread into `convertPermissions`
 * and through it into `verifiedOnly`. A route that lists one of them is therefore closed to
 * members of a business that isn't verified.
 */
const payPermissions: PermissionName[] = ['makePaymentToAccount', 'makePaymentToWallet'];
/** Permissions to convert and to pay for the conversion. One of them is enough for both. */
const convertPermissions: PermissionName[] = ['writeExchangeNowMenu', 'writeExchangeLaterMenu', ...payPermissions];

/** Permissions over money and what leads to it. Requests that need them are refused until the company is verified. */
const verifiedOnly: readonly Requirement[] = [
  ...convertPermissions,
  ...(['addWallets', 'addFunds', 'writeMarketPlaceMenu', 'writeCardMenu', 'writePaymentLinkMenu'] as const),
];

/** What members of a client's team need a permission for. */
const byMemberPermission: Route[] = [
  ['POST', wallets.all, 'addWallets'],
  ['POST', wallets.linkable, ['addWallets', 'addFunds']],
  ['DELETE', [wallets.one, bankAccounts.ibanLink], 'writeBeneficiaryMenu'],
  ['PATCH', wallets.label, 'writeBeneficiaryMenu'],
  ['POST', [agreedEndpoints.wallets.addFunds, agreedEndpoints.wallets.addTransaction], 'addFunds'],
  ['PATCH', savedCards.one, ['addFunds', ...payPermissions]],
  ['DELETE', savedCards.one, ['addFunds', ...payPermissions]],
  ['POST', recipients.all, 'addBeneficiaryAccount'],
  ['PUT', recipients.one, 'updateBeneficiaryAccount'],
  ['DELETE', recipients.one, 'deleteBeneficiaryAccount'],
  ['POST', recipients.verify, ['addBeneficiaryAccount', 'updateBeneficiaryAccount']],

  ['POST', agreedEndpoints.payments.all, payPermissions],
  ['POST', [agreedEndpoints.wallets.refund, bankAccounts.transfers], 'makePaymentToAccount'],
  ['POST', agreedEndpoints.wallets.transfer, 'makePaymentToWallet'],
  ['POST', orders.walletTransfer, payPermissions],
  ['POST', [orders.all, orders.withinWallet], convertPermissions],
  ['POST', [agreedEndpoints.payments.withinWallets, orders.walletPayout], convertPermissions],
  [
    'POST',
    [agreedEndpoints.orders.recipient, agreedEndpoints.orders.recipientAsWallet, orders.transactions],
    convertPermissions,
  ],
  ['POST', [orders.archive, orders.cancel], convertPermissions],
  ['PUT', orders.one, convertPermissions],
  ['PATCH', orders.rate, convertPermissions],
  ['POST', companies.exchangeClaim, convertPermissions],
  ['POST', companies.withdrawalClaim, 'showApprovalQueue'],
  ['DELETE', subscriptions.usage, [...convertPermissions, 'showApprovalQueue']],
  [
    'POST',
    [agreedEndpoints.offers.all, agreedEndpoints.offers.ofOrder, agreedEndpoints.offers.accept],
    'writeMarketPlaceMenu',
  ],
  ['POST', agreedEndpoints.offers.message, 'writeMarketPlaceMenu'],
  ['PUT', [agreedEndpoints.offers.reject, agreedEndpoints.offers.transfer], 'writeMarketPlaceMenu'],
  ['PATCH', agreedEndpoints.offers.one, 'writeMarketPlaceMenu'],
  ['DELETE', agreedEndpoints.offers.one, 'writeMarketPlaceMenu'],
  ['POST', agreedEndpoints.deals.respond, 'writeExchangeNowMenu'],

  ['GET', [cards.all, cards.one, cards.user, cards.address], 'showCardMenu'],
  ['GET', [cards.spending, cards.velocity, cards.summary, cards.transactions, cards.transaction], 'showCardMenu'],
  // The route also checks that the card is the caller's own, or that they may change cards.
  ['GET', [cards.number, cards.expiry, cards.cvc], 'showCardMenu'],
  ['POST', [cards.pin, cards.details], 'showCardMenu'],
  ['POST', [cards.all, cards.renew, cards.replace, cards.termsAudit], 'writeCardMenu'],
  ['PUT', [cards.profile, cards.properties, cards.status, cards.spendingSettings, cards.limits], 'writeCardMenu'],
  ['PATCH', cards.settings, 'writeCardMenu'],
  ['DELETE', cards.pinAttempts, 'writeCardMenu'],
  ['POST', agreedEndpoints.officers.all, ['showCardMenu', 'admins']],

  ['GET', paymentLinks.all, 'showPaymentLinkMenu'],
  ['POST', [paymentLinks.all, paymentLinks.recurring, paymentLinks.remind], 'writePaymentLinkMenu'],
  ['PUT', paymentLinks.one, 'writePaymentLinkMenu'],
  ['PATCH', paymentLinks.cancel, 'writePaymentLinkMenu'],
  ['GET', agreedEndpoints.invoices.all, 'showBillingMenu'],
  ['POST', [subscriptions.upgrade, subscriptions.downgrade], 'writeSubscriptionsMenu'],
  ['POST', [agreedEndpoints.referrals.all, agreedEndpoints.referrals.resend], 'writeReferralsMenu'],

  ['GET', companies.users, 'showManageTeamMenu'],
  ['POST', [companies.users, companies.passwordMail], 'writeManageTeamMenu'],
  ['POST', [users.verificationLink, users.newPassword], 'writeManageTeamMenu'],
  ['PATCH', companies.user, 'writeManageTeamMenu'],
  ['POST', companies.multiUser, 'admins'],
  ['GET', [developerApi.userKeys, developerApi.certification, agreedEndpoints.webhooks.settings], 'admins'],
  ['PUT', [developerApi.whitelist, developerApi.certification], 'admins'],
  ['POST', [developerApi.keys, agreedEndpoints.webhooks.log], 'admins'],
  ['PATCH', [developerApi.keyStatus, agreedEndpoints.webhooks.setting], 'admins'],
  ['DELETE', [developerApi.key, developerApi.testCases], 'admins'],

  ['POST', [agreedEndpoints.onboarding.company, agreedEndpoints.onboarding.search], 'admins'],
  ['POST', agreedEndpoints.onboarding.shareLink, 'admins'],
  ['POST', [agreedEndpoints.questions.answer, agreedEndpoints.questions.ofUser], 'admins'],
  ['PATCH', agreedEndpoints.questions.answers, 'admins'],
  ['POST', [documents.all, agreedEndpoints.officers.create], 'admins'],
  ['PUT', documents.one, 'admins'],
  ['PATCH', [agreedEndpoints.officers.update, agreedEndpoints.supplementaryUsers.one], 'admins'],
  [
    'GET',
    [agreedEndpoints.officers.one, agreedEndpoints.supplementaryUsers.all, agreedEndpoints.supplementaryUsers.ofToken],
    'admins',
  ],
  ['POST', [agreedEndpoints.supplementaryUsers.all, agreedEndpoints.supplementaryUsers.ofToken], 'admins'],
  ['DELETE', agreedEndpoints.supplementaryUsers.one, 'admins'],
  [
    'GET',
    [
      agreedEndpoints.identity.bvn,
      agreedEndpoints.identity.officerBvn,
      agreedEndpoints.identity.cac,
      documents.ofShareholder,
    ],
    'admins',
  ],
];

/** What every operator may do: read their own reminders, and find colleagues. */
const forAllOperators: RouteGroup[] = [
  [
    'GET',
    agreedOperatorEndpoints.reminders.page,
    agreedOperatorEndpoints.statistics.reminders,
    roles.mentions,
    roles.people,
    roles.one,
  ],
  ['PATCH', agreedOperatorEndpoints.reminders.allSeen, agreedOperatorEndpoints.reminders.seen],
];

/**
 * For routes that change orders or pay them out. `walletExchangeWrite` is in `transferPermissions`
 * as well, so somebody who has it passes on both kinds of routes.
 */
const exchangePermissions: PermissionName[] = ['writeExchangeNow', 'writeExchangeLater', 'walletExchangeWrite'];
/**
 * For acknowledging requests about wallets. The table knows only the path and not which kind of
 * request is meant, so one of these is enough to pass this check. Freezes have a path and a
 * permission of their own, `walletFreezeWrite`.
 */
const transferPermissions: PermissionName[] = [
  'addFundsWrite',
  'walletToWalletWrite',
  'walletPaymentsWrite',
  'walletExchangeWrite',
];
/**
 * For routes that deal with payouts of orders and of wallets alike, such as deciding on one or
 * taking it out of the queue. `walletExchangeWrite` comes in twice, through both lists, which
 * changes nothing because one match is enough.
 */
const payoutPermissions: PermissionName[] = [
  ...exchangePermissions,
  ...transferPermissions,
  'writeManualPayments',
  'writeAutoPayments',
];
/**
 * For reading about orders and requests: somebody who has one of these pages can open what it
 * refers to. The table uses the list for GET routes and for one POST, `orders.purposeDocument`.
 */
const transactionAccess: PermissionName[] = ['showTransaction', 'showWalletTransactions', 'showMonitoring'];
/**
 * Together with 'showClient', this lets somebody who works on one of these bank pages read a
 * client's bank accounts without having 'showClient'.
 */
const bankAccess: PermissionName[] = ['showClearbank', 'showBankingCircle', 'showCurrencyCloud', 'showFlutterwave'];
/**
 * A list with one entry, so that it can be spread next to the others. On `messages.aboutOrder`,
 * for example, somebody with one of the `exchangePermissions` may write without having this
 * permission.
 */
const messagePermissions: PermissionName[] = ['writeOnboardingMessages'];

/** What operators need a permission for. Requests with a name for the audit log are recorded there. */
const byOperatorPermission: Route[] = [
  ['GET', rates.all, 'showExchangeRates'],
  ['POST', rates.all, 'exchangeRatesWrite', [Kind.TREASURY, 'Rate Added']],
  ['PUT', rates.one, 'exchangeRatesWrite', [Kind.TREASURY, 'Rate Changed']],
  ['DELETE', rates.one, 'exchangeRatesWrite', [Kind.TREASURY, 'Rate Deleted']],
  ['PATCH', office.currency, 'spreadRateWrite', [Kind.TREASURY, 'Spread Changed']],
  ['POST', ledger.insert, 'ledgersWrite', [Kind.TREASURY, 'Ledger Entry Added']],
  ['GET', [ledger.search, ledger.bankAccounts, ledger.liquidityAccounts], 'showLedgers'],
  ['GET', [liquidity.providers, liquidity.topUps, liquidity.providerOf], ['showLiquidityMgmt', 'showTransaction']],
  ['GET', [liquidity.availableTopUps, liquidity.topUpsOfPair], ['showLiquidityMgmt', 'showTransaction']],
  ['POST', liquidity.newProvider, 'liquidityMgmtWrite', [Kind.LIQUIDITY_PROVIDERS, 'Provider Added']],
  ['POST', liquidity.newTopUp, 'liquidityMgmtWrite', [Kind.LIQUIDITY_TOPUPS, 'Top-Up Added']],
  ['PATCH', liquidity.undoTopUp, exchangePermissions, [Kind.LIQUIDITY_TOPUPS, 'Top-Up Returned']],
  ['PATCH', liquidity.topUp, 'liquidityMgmtWrite', [Kind.LIQUIDITY_TOPUPS, 'Top-Up Changed']],
  ['DELETE', liquidity.topUp, 'liquidityMgmtWrite', [Kind.LIQUIDITY_TOPUPS, 'Top-Up Deleted']],
  ['GET', [liquidity.processors, liquidity.channels], 'showLLPPMgmt'],
  ['POST', liquidity.newChannel, 'LLPPMgmtWrite', [Kind.TREASURY, 'Processor Added']],
  ['PATCH', liquidity.changedChannel, 'LLPPMgmtWrite', [Kind.TREASURY, 'Processor Changed']],
  ['DELETE', liquidity.channel, 'LLPPMgmtWrite', [Kind.TREASURY, 'Processor Deleted']],
  ['GET', accounts.all, ['showLumraAccounts', 'showClearbank', 'writeOtc', ...transactionAccess]],
  ['GET', agreedEndpoints.deals.all, 'showOtc'],
  ['PUT', agreedEndpoints.deals.all, 'writeOtc', [Kind.TREASURY, 'Deal Added']],
  ['POST', [agreedEndpoints.deals.inward, agreedEndpoints.deals.outward], 'writeOtc', [Kind.TREASURY, 'Deal Settled']],
  [
    'POST',
    [
      agreedEndpoints.deals.duplicate,
      agreedEndpoints.deals.archive,
      agreedEndpoints.deals.pnl,
      agreedEndpoints.deals.respond,
    ],
    'writeOtc',
  ],
  ['POST', agreedEndpoints.deals.receipt, 'showOtc'],

  [
    'GET',
    [agreedOperatorEndpoints.vendors.clearbankAccounts, agreedOperatorEndpoints.vendors.clearbankTransfers],
    'showClearbank',
  ],
  ['GET', [agreedOperatorEndpoints.vendors.realAccounts, accounts.virtual], ['showClearbank', ...transactionAccess]],
  ['POST', accounts.transfers, 'clearbankWrite', [Kind.BANK_ACCOUNTS, 'Transfer Made']],
  ['POST', accounts.virtual, 'clearbankWrite', [Kind.BANK_ACCOUNTS, 'Virtual Account Added']],
  ['PATCH', accounts.virtualOne, 'clearbankWrite', [Kind.BANK_ACCOUNTS, 'Virtual Account Changed']],
  ['DELETE', accounts.virtualOne, 'clearbankWrite', [Kind.BANK_ACCOUNTS, 'Virtual Account Deleted']],
  ['GET', `${accounts.virtualOne}{\\d+}`, ['showClient', 'showClearbank']],
  ['POST', Object.values(withdrawals), 'clearbankWrite', [Kind.WALLETS, 'Withdrawal Decided']],
  ['GET', [accounts.bankingCircle, accounts.bankingCircleTransactions], 'showBankingCircle'],
  ['GET', [accounts.flutterwave, agreedOperatorEndpoints.vendors.flutterwave], 'showFlutterwave'],
  [
    'GET',
    [accounts.flutterwaveNaira, agreedOperatorEndpoints.vendors.flutterwaveBanks],
    ['showFlutterwave', ...transactionAccess],
  ],
  ['GET', office.orders.byReference, 'manualWebhooksWrite'],
  ['POST', accounts.webhook, 'manualWebhooksWrite', [Kind.WALLETS, 'Payment Entered']],
  [
    'POST',
    agreedOperatorEndpoints.reconciliation.run,
    'reconciliationWrite',
    [Kind.PLATFORM, 'Reconciliation Started'],
  ],

  ['GET', [bankAccounts.all, bankAccounts.transfers, bankAccounts.balance], ['showClient', ...bankAccess]],
  ['GET', [agreedEndpoints.bankAccounts.transactions, bankAccounts.statements], ['showClient', ...bankAccess]],
  ['GET', [agreedEndpoints.bankAccounts.statement], ['showClient', ...bankAccess]],
  ['GET', agreedEndpoints.bankAccounts.crimeTransactions, ['showClient', ...bankAccess]],
  ['POST', [bankAccounts.transfers, bankAccounts.close, bankAccounts.reopen], ['clearbankWrite', 'adminActionsWrite']],
  ['PATCH', bankAccounts.one, ['clearbankWrite', 'companyDetailsWrite']],
  ['POST', agreedOperatorEndpoints.clients.bankAccounts, 'companyDetailsWrite'],

  ['GET', [wallets.search, wallets.ofUser, wallets.ofCompany, wallets.one, wallets.proof], 'showClient'],
  ['GET', [wallets.lockedLogs, clientWallets.lockedLogs, agreedEndpoints.wallets.profile], 'showClient'],
  ['GET', [agreedEndpoints.wallets.lockedBalance, agreedEndpoints.wallets.lockedByReference], 'showClient'],
  ['GET', [agreedEndpoints.history.ofWallet, agreedEndpoints.history.balance], 'showClient'],
  ['GET', [agreedEndpoints.history.balanceByDate, agreedEndpoints.history.search], 'showClient'],
  ['GET', [agreedEndpoints.history.settlement, agreedEndpoints.history.ofGroup], 'showClient'],
  ['GET', [agreedEndpoints.history.receipt, agreedEndpoints.history.ofKind], 'showClient'],
  ['POST', agreedOperatorEndpoints.reports.ofClient, 'showClient'],
  ['POST', clientWallets.transactions, 'adminActionsWrite', [Kind.WALLETS, 'Wallet Corrected']],
  ['POST', clientWallets.inboundPayments, 'adminActionsWrite', [Kind.WALLETS, 'Payment Entered']],
  ['POST', [wallets.all, wallets.iban], 'companyDetailsWrite'],
  ['PATCH', wallets.label, 'companyDetailsWrite'],
  ['DELETE', [wallets.one, bankAccounts.ibanLink], 'companyDetailsWrite'],
  ['DELETE', companies.ibans, 'adminActionsWrite'],

  ['GET', requests.all, 'readRequests'],
  ['POST', requests.acknowledge, transferPermissions, [Kind.WALLETS, 'Request Acknowledged']],
  ['POST', requests.walletFreeze, 'walletFreezeWrite', [Kind.WALLETS, 'Freeze Acknowledged']],
  ['GET', [agreedEndpoints.requests.one, agreedEndpoints.requests.receipt], transactionAccess],
  ['POST', agreedEndpoints.wallets.addFunds, 'addFundsWrite', [Kind.WALLETS, 'Funding Requested']],
  ['POST', agreedEndpoints.wallets.addTransaction, 'addFundsWrite', [Kind.WALLETS, 'Payment Reported']],
  ['GET', [recipients.all, agreedEndpoints.wallets.accounts], ['showClient', ...transactionAccess]],
  ['POST', recipients.all, ['lumraAccountsWrite', 'companyDetailsWrite', ...exchangePermissions]],
  ['PUT', recipients.one, ['lumraAccountsWrite', 'companyDetailsWrite', ...exchangePermissions]],
  ['DELETE', recipients.one, ['companyDetailsWrite', ...exchangePermissions]],
  ['GET', office.recipients.all, 'showBeneficiaryReview'],
  [
    'GET',
    [office.recipients.one, office.recipients.same, accounts.one],
    ['showBeneficiaryReview', ...transactionAccess],
  ],
  ['POST', office.recipients.approve, 'beneficiariesWrite', [Kind.BANK_ACCOUNTS, 'Recipient Approved']],
  ['POST', office.recipients.reject, 'beneficiariesWrite', [Kind.BANK_ACCOUNTS, 'Recipient Rejected']],

  [
    'GET',
    [agreedEndpoints.orders.active, orders.one, orders.details, orders.transactions, orders.closing],
    transactionAccess,
  ],
  ['GET', [orders.monitoring, orders.referenceState, orders.fraud, bankAccounts.paymentTracking], transactionAccess],
  ['GET', orders.byReference, 'showTransaction'],
  ['GET', office.monitored, 'showMonitoring'],
  [
    'GET',
    [orders.offers, agreedEndpoints.offers.received, agreedEndpoints.offers.one, agreedEndpoints.offers.messages],
    transactionAccess,
  ],
  ['POST', orders.fraud, 'markAsFraud', [Kind.ORDERS, 'Marked As Fraud']],
  ['POST', [orders.state, orders.referenceState], exchangePermissions, [Kind.ORDERS, 'Order State Changed']],
  ['POST', [orders.toRecipient, orders.toWallet], exchangePermissions, [Kind.ORDERS, 'Order Paid Out']],
  ['POST', orders.outward, exchangePermissions, [Kind.ORDERS, 'Payout Acknowledged']],
  ['GET', [office.orders.escrowRates, office.orders.escrowBalance], transactionAccess],
  ['POST', office.orders.fromEscrow, exchangePermissions, [Kind.ORDERS, 'Order Converted']],
  ['POST', [orders.archive, orders.cancel, orders.transactions], exchangePermissions, [Kind.ORDERS, 'Order Changed']],
  [
    'POST',
    [agreedEndpoints.orders.recipient, agreedEndpoints.orders.recipientAsWallet],
    exchangePermissions,
    [Kind.ORDERS, 'Recipient Changed'],
  ],
  ['POST', companies.exchangeClaim, exchangePermissions],
  ['DELETE', subscriptions.usage, exchangePermissions],
  ['POST', orders.purposeDocument, transactionAccess],
  ['GET', [currencies.receivingAccounts, wallets.ofCurrency, recipients.lastReference], ['showClient', ...bankAccess]],
  [
    'POST',
    [agreedEndpoints.offers.accept, agreedEndpoints.offers.all, agreedEndpoints.offers.message],
    'writeExchangeLater',
  ],
  ['POST', agreedEndpoints.offers.clearActivity, 'writeExchangeLater'],
  ['PUT', [agreedEndpoints.offers.reject, agreedEndpoints.offers.transfer], 'writeExchangeLater'],
  ['PATCH', agreedEndpoints.offers.one, 'writeExchangeLater'],
  ['PATCH', orders.rate, exchangePermissions, [Kind.ORDERS, 'Rate Changed']],
  ['DELETE', agreedEndpoints.offers.one, 'writeExchangeLater'],
  ['DELETE', orders.fraud, 'markAsFraud', [Kind.ORDERS, 'Fraud Mark Removed']],
  ['DELETE', orders.routingQueue, payoutPermissions, [Kind.ORDERS, 'Taken Out Of Queue']],
  ['GET', [payments.approvals, payments.status], transactionAccess],
  ['POST', [payments.approvals, payments.queue], payoutPermissions, [Kind.WALLETS, 'Payout Decided']],
  ['POST', agreedOperatorEndpoints.payouts.refund, payoutPermissions, [Kind.WALLETS, 'Payout Refunded']],
  ['PATCH', payments.approvals, payoutPermissions],
  ['DELETE', [requests.one, payments.one], payoutPermissions],
  ['PATCH', office.orders.executedRate, exchangePermissions, [Kind.ORDERS, 'Executed Rate Set']],
  ['POST', documents.purpose, [...exchangePermissions, ...transferPermissions]],
  ['PUT', documents.favourite, [...exchangePermissions, ...transferPermissions, 'beneficiariesWrite']],

  ['GET', clients.all, ['showOnboarding', 'showOtc']],
  ['POST', clients.all, 'clientsWrite'],
  ['GET', clients.byReference, ['showClient', 'showOtc']],
  ['GET', [clients.statistics, clients.analytics, clients.accounts, clients.recipients], 'showClient'],
  [
    'GET',
    [clients.wallets, clients.wallet, clients.answers, clients.identityData, clients.report, clients.apiAccess],
    'showClient',
  ],
  [
    'GET',
    [
      actions.latest,
      actions.ofKind,
      office.companies.one,
      office.companies.rules,
      office.companies.limits,
      office.companies.vendors,
    ],
    'showClient',
  ],
  [
    'GET',
    [office.companies.paymentSetting, policies.ofUser, policies.risk, policies.bankRisk, roles.parent],
    'showClient',
  ],
  ['GET', [companies.users, companies.permissions, companies.roles, profileChanges.ofUser], 'showClient'],
  ['GET', [documents.supporting, documents.ofShareholder, documents.ofRecipients, documents.favourites], 'showClient'],
  ['GET', [agreedOperatorEndpoints.clients.documentCheck, agreedOperatorEndpoints.clients.passfort], 'showClient'],
  [
    'GET',
    [
      agreedEndpoints.identity.bvn,
      agreedEndpoints.identity.officerBvn,
      agreedEndpoints.identity.cac,
      agreedEndpoints.officers.one,
    ],
    'showClient',
  ],
  ['POST', agreedEndpoints.officers.all, 'showClient'],
  ['GET', agreedEndpoints.notifications.about, 'showClient'],
  ['GET', users.details, ['showClient', 'showClearbank', 'showLedgers']],
  ['POST', agreedEndpoints.documents.download, ['showClient', 'showClearbank']],
  [
    'GET',
    [
      agreedOperatorEndpoints.notes.about,
      agreedOperatorEndpoints.notes.replies,
      agreedOperatorEndpoints.notes.ofBeneficiaries,
    ],
    'showClient',
  ],
  ['POST', [agreedOperatorEndpoints.notes.add, office.mentions, accounts.crimeReport], 'showClient'],
  ['PATCH', agreedOperatorEndpoints.notes.update, 'showClient'],
  ['DELETE', agreedOperatorEndpoints.notes.delete, 'showClient'],
  ['GET', [schedules.ofReference, schedules.similar], 'showClient'],
  ['POST', schedules.all, 'writeOnboardingCaseManagement'],
  ['PATCH', schedules.one, 'writeOnboardingCaseManagement'],
  ['DELETE', schedules.date, 'writeOnboardingCaseManagement'],
  ['GET', changes.all, 'showOnboarding'],
  ['PATCH', [changes.one, changes.field], 'clientsWrite'],
  ['POST', [actions.all, actions.freezes], ['adminActionsWrite', 'editConfigurationPermission']],
  ['POST', actions.unfreeze, 'adminActionsWrite'],
  ['PATCH', policies.ofUser, ['adminActionsWrite', 'spreadRateWrite', 'companyDetailsWrite']],

  ['GET', onboarding.companies, 'showOnboarding'],
  ['GET', [agreedEndpoints.onboarding.company, onboarding.partnerLead], 'showClient'],
  ['GET', [onboarding.documentChecks, onboarding.shareholderDocumentChecks], 'showClient'],
  ['GET', [agreedEndpoints.onboarding.checks, agreedEndpoints.onboarding.shareholderChecks], 'showClient'],
  ['POST', onboarding.downloadLink, 'showClient'],
  ['POST', agreedEndpoints.onboarding.search, 'companyDetailsWrite'],
  ['POST', [agreedEndpoints.onboarding.company, onboarding.access, onboarding.risk], 'companyDetailsWrite'],
  ['POST', [onboarding.fraudCheck, onboarding.shareholderFraudCheck], 'companyDetailsWrite'],
  ['POST', [onboarding.amlCheck, onboarding.shareholderAmlCheck], 'companyDetailsWrite'],
  ['POST', agreedEndpoints.onboarding.shareLink, 'companyDetailsWrite'],
  ['PATCH', [onboarding.details, onboarding.addresses, onboarding.applicant], 'companyDetailsWrite'],
  ['PUT', [onboarding.status, onboarding.amStatus, onboarding.cmStatus], 'companyDetailsWrite'],
  ['PUT', [onboarding.detailsApproval, onboarding.finalRisk], 'companyDetailsWrite'],

  ['PATCH', users.details, ['userDetailsWrite', 'companyDetailsWrite']],
  ['POST', [companies.users, companies.passwordMail, users.verificationLink], 'userDetailsWrite'],
  ['POST', users.newPassword, ['userDetailsWrite', 'editConfigurationPermission']],
  ['PATCH', users.status, ['userDetailsWrite', 'editConfigurationPermission']],
  ['DELETE', users.authenticator, ['userDetailsWrite', 'editConfigurationPermission']],
  ['PATCH', companies.user, 'userDetailsWrite'],
  ['PATCH', [policies.risk, policies.bankRisk], 'companyDetailsWrite'],
  [
    'POST',
    [policies.finalRisk, policies.bankRiskScore, office.companies.newLimit, office.companies.newRule],
    'companyDetailsWrite',
  ],
  ['POST', [office.companies.paymentSetting, agreedOperatorEndpoints.clients.documentCheck], 'companyDetailsWrite'],
  ['PATCH', [office.companies.limit, office.companies.rule, office.companies.disabledVendors], 'companyDetailsWrite'],
  ['DELETE', [office.companies.limit, office.companies.rule, office.documents.one], 'companyDetailsWrite'],
  ['PATCH', [office.documents.status, office.documents.type, agreedEndpoints.officers.update], 'companyDetailsWrite'],
  ['POST', [office.documents.approval, clients.officers, clients.verification], 'companyDetailsWrite'],
  ['POST', documents.all, 'companyDetailsWrite'],
  ['PUT', documents.one, 'companyDetailsWrite'],
  ['PATCH', clients.apiAccess, 'companyDetailsWrite'],
  ['DELETE', clients.apiAccess, 'companyDetailsWrite'],
  ['POST', agreedEndpoints.subscriptions.changePlan, ['pricingWrite', 'companyDetailsWrite']],
  ['POST', agreedEndpoints.invoices.refund, ['pricingWrite', 'companyDetailsWrite']],
  ['POST', messages.toUser, messagePermissions],
  ['POST', messages.aboutOrder, [...messagePermissions, ...exchangePermissions]],
  ['POST', messages.aboutRequest, [...messagePermissions, ...transferPermissions, 'walletFreezeWrite']],

  ['GET', [cards.all, cards.one, cards.user, cards.address, cards.transactions, cards.transaction], 'showClient'],
  ['GET', [cards.spending, cards.velocity, cards.summary], 'showClient'],
  ['POST', [cards.all, cards.renew, cards.replace, cards.termsAudit], 'companyDetailsWrite'],
  ['PUT', [cards.profile, cards.properties, cards.status, cards.spendingSettings, cards.limits], 'companyDetailsWrite'],
  ['PATCH', cards.settings, 'companyDetailsWrite'],
  ['DELETE', cards.pinAttempts, 'companyDetailsWrite'],

  ['GET', [cases.all, cases.one, cases.conversation, cases.history, cases.entity, cases.tags], 'workOnCases'],
  ['GET', [cases.previous, cases.operatorEntity, cases.templates, cases.macros, cases.people], 'workOnCases'],
  ['GET', [cases.unassigned, cases.dashboard], 'showCaseManagement'],
  ['POST', [cases.all, cases.conversation, cases.templates, cases.macros], 'workOnCases'],
  ['PATCH', [cases.one, cases.entry, cases.template, cases.macro], 'workOnCases'],
  ['DELETE', [cases.one, cases.template, cases.macro], 'workOnCases'],

  ['GET', [agreedEndpoints.plans.all, agreedEndpoints.plans.one], ['showPricing', 'showClient']],
  [
    'GET',
    [agreedEndpoints.subscriptions.all, subscriptions.allowances, agreedEndpoints.subscriptions.allowances],
    'showClient',
  ],
  ['POST', agreedEndpoints.subscriptions.search, 'showClient'],
  ['GET', [agreedEndpoints.invoices.all, agreedEndpoints.invoices.paymentStatus], ['showPricing', 'showClient']],
  [
    'POST',
    [
      agreedEndpoints.plans.all,
      agreedEndpoints.plans.makeDefault,
      agreedEndpoints.plans.move,
      agreedEndpoints.subscriptions.all,
    ],
    'pricingWrite',
  ],
  ['PUT', agreedEndpoints.plans.one, 'pricingWrite'],
  ['GET', [office.companies.all, office.companies.names], ['showPricing', 'showOtc']],
  ['GET', policies.ofCompany, 'showOtc'],

  ['GET', agreedOperatorEndpoints.questions.all, ['showQuestions', 'showClient']],
  ['GET', agreedOperatorEndpoints.questions.status, 'showQuestions'],
  ['POST', agreedOperatorEndpoints.questions.all, 'questionsWrite', [Kind.PLATFORM, 'Question Added']],
  ['PATCH', agreedOperatorEndpoints.questions.one, 'questionsWrite', [Kind.PLATFORM, 'Question Changed']],
  ['DELETE', agreedOperatorEndpoints.questions.one, 'questionsWrite', [Kind.PLATFORM, 'Question Deleted']],
  ['POST', agreedOperatorEndpoints.questions.toggle, 'questionsWrite', [Kind.PLATFORM, 'Survey Switched']],

  ['GET', messages.templates, ['showTemplates', ...messagePermissions, ...exchangePermissions, ...transferPermissions]],
  ['GET', office.template, 'showTemplates'],
  ['POST', messages.templates, 'templatesWrite'],
  ['PUT', office.template, 'templatesWrite'],
  ['DELETE', office.template, 'templatesWrite'],
  ['GET', [office.settings, roles.all, roles.permissions, roles.parents, users.operators], 'showConfiguration'],
  ['PUT', office.settings, 'editConfigurationPermission'],
  ['POST', [roles.all, roles.grants, users.operators], 'editConfigurationPermission'],
  ['PATCH', roles.one, 'editConfigurationPermission'],
  ['DELETE', roles.one, 'editConfigurationPermission'],
  ['GET', office.auditLogs, ['showAuditLog', 'showClient']],

  ['GET', office.statistics, ['showPlatformStats', 'showOnboarding', 'showTransaction', 'showWalletTransactions']],
  ['GET', agreedOperatorEndpoints.statistics.dashboard, 'showPlatformStats'],
  ['GET', [office.incorrectLogins, agreedOperatorEndpoints.statistics.clientLogins], 'showLoginStats'],
  [
    'GET',
    [agreedOperatorEndpoints.statistics.investor, agreedOperatorEndpoints.statistics.investorChart],
    'showInvestorDashboard',
  ],
  ['GET', [agreedOperatorEndpoints.reports.wallets, agreedOperatorEndpoints.reports.walletLogs], 'showReports'],
  ['GET', [agreedOperatorEndpoints.reports.dailyWallets, agreedOperatorEndpoints.reports.referrals], 'showReports'],
  ['POST', agreedOperatorEndpoints.reports.referrals, 'showReports'],
  ['GET', [agreedEndpoints.feedback.list, agreedOperatorEndpoints.clients.currencyTrends], 'showClient'],
];

/**
 * What is known about one route after the tables were merged. The two sides are kept apart because
 * the same path can serve both with different demands: a POST to `wallets.all` takes 'addWallets'
 * from a member, but 'companyDetailsWrite' from an operator.
 */
interface Rule {
  /**
   * Takes precedence over the two lists below: `demandAccess` looks at it first and then doesn't
   * reach them.
   */
  needsNoSession?: boolean;
  /** One of these is enough. If omitted, nobody on this side may make the request. */
  members?: readonly Requirement[] | 'all';
  /**
   * The counterpart for operators. 'all' asks for a session on that side but for no permission. An
   * omitted side and an empty list would both refuse everybody, with different messages.
   */
  operators?: readonly Requirement[] | 'all';
  /**
   * Comes from the operators' table alone. A member who makes the same request gets no entry from
   * this middleware.
   */
  auditEntry?: AuditEntry;
}

/** Keyed by method and path. */
const rules = new Map<string, Rule>();
/**
 * Merges a rule into what earlier tables said about the same route. Different fields add up: a GET
 * of `wallets.one` has `members: 'all'` from one table and gets `operators: ['showClient']` from
 * another. The same field is replaced, not extended, so of two entries for one side the later
 * counts. Permissions that are alternatives to each other therefore belong in one entry.
 */
const addRule = (method: string, paths: string | readonly string[], rule: Rule) => {
  // `[paths].flat()` gives a list for a single path as well as for several. For a route without a
  // rule so far, `get` returns undefined and spreading that adds nothing, so the first entry needs
  // no special case.
  for (const path of [paths].flat()) rules.set(`${method} ${path}`, { ...rules.get(`${method} ${path}`), ...rule });
};
// The order of these loops matters where a path is in more than one table: the loops for single
// permissions run after those that say 'all', so the narrower demand would replace the general one
// for that side.
for (const [method, ...paths] of withoutSession) addRule(method, paths, { needsNoSession: true });
// Names both sides, since a side that is left out is refused.
for (const [method, ...paths] of forAllUsers) addRule(method, paths, { members: 'all', operators: 'all' });
// Leaves `operators` unset, so operators are refused on these routes unless a table of theirs
// names the same path.
for (const [method, ...paths] of forAllMembers) addRule(method, paths, { members: 'all' });
// The reverse case: here it is the clients who stay out unless one of their tables names the path.
for (const [method, ...paths] of forAllOperators) addRule(method, paths, { operators: 'all' });
// The fourth element isn't read here, so an audit entry in the members' table would have no
// effect. A single requirement is wrapped in a list, 'addFunds' becoming ['addFunds'], because
// `demandAccess` goes through it with `some`.
for (const [method, paths, requirements] of byMemberPermission)
  addRule(method, paths, { members: [requirements].flat() });
// Sets `operators` and the audit entry together and leaves `members` as it was. So one route can
// be open to members and be recorded when an operator uses it.
for (const [method, paths, requirements, auditEntry] of byOperatorPermission)
  addRule(method, paths, { operators: [requirements].flat(), auditEntry });

/**
 * Turns the lists by method into keys like those of `rules`: the path '/wallets' under POST
 * becomes 'POST /wallets'. The text that `routeOf` returns then serves for both lookups.
 */
const routesWithCode = new Set(
  Object.entries(requestsWithCode).flatMap(([method, paths]) => paths.map((path) => `${method} ${path}`)),
);

/** Returns the method and path of the matched route, with the path as written in `endpoints`. */
export function routeOf(c: Context): string {
  const route = matchedRoutes(c).find(({ method, path }) => method !== 'ALL' && path !== '/*');
  // Cuts off the first segment, so '/some-api/wallets/:id' becomes '/wallets/:id'. Parameters stay
  // as registered, and so does a pattern such as `{\d+}`, which is why the operators' table writes
  // one out for `accounts.virtualOne`. The expression takes lower-case letters and hyphens only: a
  // digit in the first segment would remain in the key, and the rule wouldn't be found. Without a
  // handler, the result is empty.
  return route ? `${route.method} ${route.path.replace(/^\/[a-z-]+/, '')}` : '';
}

/**
 * Refuses callers without a permission that the route names, whatever their menu shows, and records operators' actions
 * in the audit log. The route finds its caller under `caller`.
 */
export const demandAccess = (world: World) =>
  createMiddleware<WithCaller>(async (c, next) => {
    // Looked up and stored before the checks, so that a route that needs no session can still tell
    // who is signed in. Without a session, `caller` stays unset, and such a route has to expect
    // that.
    const caller = callerOf(world, c);
    if (caller) c.set('caller', caller);
    const route = routeOf(c);
    // No handler matched, so there is no rule to look up, and whatever follows gives the answer.
    if (!route) return next();
    const rule = rules.get(route);
    // Refuses instead of letting the request through, so a new route can't be used until a table
    // names it. This comes before the check of the session and affects signed-in callers too.
    if (!rule) return c.json({ message: `Nobody may use ${route}: it names no one.` }, 501);

    if (rule.needsNoSession) {
      // A route that is open to everybody still asks for the code if it is listed in
      // `requestsWithCode` and somebody is signed in. Callers without a session aren't asked.
      if (caller && routesWithCode.has(route)) demandOperatorCode(c);
      // The checks end here. Neither permissions nor the audit log come into play for such routes,
      // even if another table names them too.
      return next();
    }
    // 401 stands for a missing session, whereas a session without the permission gets 418 below.
    // Signing in again helps only with the first.
    if (!caller) return c.json({ message: 'Please sign in.' }, 401);
    // Only the list for the caller's own side is looked at, so a route that names permissions for
    // operators alone stays closed to members, whatever they have.
    const requirements = isOperator(c) ? rule.operators : rule.members;
    // `refuse` throws and is declared as returning `never`, so TypeScript knows that
    // `requirements` is set from here on. The message names the other side, since the caller is on
    // the one that the rule leaves out.
    if (!requirements) refuse(418, isOperator(c) ? 'Only clients may do this.' : 'Only operators may do this.');
    // 'admins' isn't a permission, so `isAdmin` answers for it, and the rest are looked up among
    // the caller's permissions. In a list such as ['showCardMenu', 'admins'], either is enough.
    const isMet = (requirement: Requirement) =>
      requirement === 'admins' ? isAdmin(caller) : hasPermission(caller, requirement);
    // 'all' has to be ruled out first, because it is text and has no `some`.
    if (requirements !== 'all' && !requirements.some(isMet)) refuse(418, 'Your role does not let you do this.');
    // Looks at what the route lists, not at the permission that let the caller in. DELETE on
    // `subscriptions.usage` lists the permissions to convert next to 'showApprovalQueue', so it
    // needs verification even for somebody who has only the latter. A POST to `recipients.all`
    // lists only 'addBeneficiaryAccount', which isn't in `verifiedOnly`, so it is possible before
    // verification.
    const needsVerification =
      requirements !== 'all' && requirements.some((requirement) => verifiedOnly.includes(requirement));
    // Comes after the permission, so somebody without it gets 418 even if the business isn't
    // verified either. Operators are exempt, whatever the state of the client they work on.
    if (!isOperator(c) && needsVerification && accessStopOf(caller.record.company))
      refuse(409, 'Your business is not verified. Until it is, you can’t move its money.');
    // Comes last among the checks, so nobody is asked for a code only to be refused for lack of a
    // permission. It has to stay before `next`, because the route may change data.
    if (routesWithCode.has(route)) demandOperatorCode(c);
    // Awaited here, unlike above, because the rest needs the response that the route has produced.
    await next();

    // Only a status from 200 to 299 counts as done, so refused and failed attempts leave no entry.
    // This also keeps the bodies from being parsed when there is nothing to record.
    if (!rule.auditEntry || !isOperator(c) || !c.res.ok) return;
    const [type, subType] = rule.auditEntry;
    // Fields of the answer overwrite those of the request with the same name. Hono keeps the body
    // that the route has read, so it can be read again, and a missing or unreadable one counts as
    // empty. The response is cloned because its body can be read only once and has yet to be sent.
    // Nothing catches a failure to parse it, so a route with an audit entry has to answer with
    // JSON.
    const data = { ...(await c.req.json().catch(() => ({}))), ...(await c.res.clone().json()) };
    // An answer may report a failure as `success: false` in spite of its status. Nothing was done
    // then, so nothing is recorded.
    if (data.success === false) return;
    // A path may contain one of these, both or neither. For an order, the ID in the path is tried
    // first, then that of an `order` in the data. If no stored order has it, the reference in the
    // path is used, and without that the one from `auditDetails` remains.
    const { id, reference }: Record<string, string> = c.req.param();
    // Data about an order may include its recipient, whose reference isn't wanted here.
    const orderReference =
      type === Kind.ORDERS && (byId(world.money.orders, id ?? data.order?.id)?.reference ?? reference);
    // The order of the spreads matters. When the recipient of order EN-73401 is changed,
    // `auditDetails` may find the recipient's reference, and the order's own replaces it because
    // it comes last. For other kinds, `orderReference` is false and adds nothing.
    addAuditLog(world, c, 1, subType, {
      type,
      ...auditDetails(data),
      ...(orderReference && { reference: orderReference }),
    });
  });

/** What a response is about and the amount of money, for the audit log. */
function auditDetails(data: Record<string, any>) {
  // Takes the first field that is an object with an ID: `{ success: true, rate: { id: 5,
  // currencyName: 'EUR' } }` gives the rate. Lists have no `id` and are passed over. If nothing
  // fits, the data itself is the record. Fields that the request had come before those that only
  // the answer has, so they are considered first.
  const record = Object.values(data).find((value) => value && typeof value === 'object' && 'id' in value) ?? data;
  // The first of these that is neither null nor undefined is used, so a record with both a
  // reference and a name is logged under its reference. Without any of them, no reference is
  // returned.
  const reference = record.reference ?? record.title ?? record.providerName ?? record.currencyName ?? record.name;
  // The currency may be a record or plain text. A record without `currencyName` stays an object,
  // and the check on the next line then leaves the money out.
  const currency = data.currency?.currencyName ?? data.currency;
  // `Number` reads text such as '1250.55', and turns a missing amount into NaN, which isn't above
  // 0. So missing, zero and negative amounts give `false`. The amount itself is kept as it came,
  // as text or as a number.
  const payload = Number(data.amount) > 0 && typeof currency === 'string' && { amount: data.amount, currency };
  // Spreading `false` or undefined adds no field, so details that weren't found are absent from
  // the entry. The payload is turned into text, for example {"amount":"1250.55","currency":"GBP"}.
  return { ...(reference && { reference }), ...(payload && { payload: JSON.stringify(payload) }) };
}
