import { AdminPermissions } from './admin.permissions';
import { ClientPermissions } from './client.permissions';

type ClientKey = keyof typeof ClientPermissions;

/** A role with "All" can do everything. */
const { ALL } = ClientPermissions;
const client = (...keys: ClientKey[]) => [...ALL, ...keys.flatMap((key) => ClientPermissions[key])];
const operator = (...keys: (keyof typeof AdminPermissions)[]) => [
  ...ALL,
  ...keys.flatMap((key) => AdminPermissions[key]),
];
const see = (...names: string[]) => [...ALL, ...names.flatMap((name) => [`WRITE_${name}`, `READ_${name}`])];
const change = (...names: string[]) => [...ALL, ...names.map((name) => `WRITE_${name}`)];
const showWalletTransactions = see(
  'WALLET_ADD_FUNDS',
  'WALLET_TO_WALLET',
  'WALLET_EXCHANGE',
  'WALLET_PAYMENTS',
  'WALLET_FREEZE',
);

/** Permissions for screens, menus and guards. Any one of the names listed for a flag is enough. */
export const CorePermission = {
  // Clients
  showWalletsMenu: client('SHOW_WALLETS_MENU'),
  writeWallet: client('WRITE_WALLETS_MENU'),
  showBankAccountsMenu: client('SHOW_BANK_ACCOUNTS_MENU'),
  showSendMoneyMenu: client('SHOW_SEND_MONEY_MENU'),
  showExchangeNowMenu: client('SHOW_AT_LUMRA_RATE_SUBMENU'),
  writeExchangeNowMenu: client('WRITE_AT_LUMRA_RATE_SUBMENU'),
  showExchangeLaterMenu: client('SHOW_AT_DESIRED_RATE_SUBMENU'),
  /** Operators create deals for clients in the same form. */
  writeExchangeLaterMenu: [...client('WRITE_AT_DESIRED_RATE_SUBMENU'), 'WRITE_OTC_DEALS'],
  showMarketPlaceMenu: client('SHOW_MARKETPLACE_MENU'),
  writeMarketPlaceMenu: client('WRITE_MARKETPLACE_MENU'),
  showPaymentLinkMenu: client('SHOW_COLLECT_PAYMENT_MENU'),
  writePaymentLinkMenu: client('WRITE_COLLECT_PAYMENT_MENU'),
  showCardMenu: client('SHOW_CARD_MENU'),
  /** Operators change a client's cards in the same panels. */
  writeCardMenu: [...client('WRITE_CARD_MENU'), ...operator('WRITE_COMPANY_DETAILS')],
  showTransactionHistoryMenu: client('SHOW_TRANSACTION_HISTORY_MENU'),
  showBeneficiaryMenu: client('SHOW_BENEFICIARY_MENU'),
  writeBeneficiaryMenu: client('WRITE_BENEFICIARY_MENU'),
  addBeneficiaryAccount: client('ADD_BENEFICIARY_ACCOUNT'),
  updateBeneficiaryAccount: client('UPDATE_BENEFICIARY_ACCOUNT'),
  deleteBeneficiaryAccount: client('DELETE_BENEFICIARY_ACCOUNT'),
  addFunds: client('ADD_FUNDS'),
  addWallets: client('ADD_WALLETS'),
  makePaymentToAccount: client('MAKE_PAYMENT_TO_ACCOUNT'),
  makePaymentToWallet: client('MAKE_PAYMENT_TO_WALLET'),
  /** Also shows members what happens to their own requests for a payment or a wallet. */
  showApprovalQueue: client(
    'APPROVE_MAKE_PAYMENT_ACCOUNT',
    'APPROVE_MAKE_PAYMENT_TO_WALLET',
    'MAKE_PAYMENT_TO_ACCOUNT',
    'MAKE_PAYMENT_TO_WALLET',
    'ADD_WALLETS',
  ),
  showReferralsMenu: client('SHOW_REFERRALS_MENU'),
  writeReferralsMenu: client('WRITE_REFERRALS_MENU'),
  showManageTeamMenu: client('SHOW_MANAGE_TEAM_MENU'),
  writeManageTeamMenu: client('WRITE_MANAGE_TEAM_MENU'),
  showSubscriptionsMenu: client('SHOW_SUBSCRIPTIONS_MENU'),
  writeSubscriptionsMenu: client('WRITE_SUBSCRIPTIONS_MENU'),
  showBillingMenu: client('SHOW_BILLING_MENU'),

  // Operators: clients
  showOnboarding: see('ONBOARDING', 'CLIENTS'),
  /** Anyone who comes across clients in one of these areas can open their records. */
  showClient: see(
    ...['ONBOARDING', 'CLIENTS', 'ADMIN_ACTIONS', 'CASE_MANAGEMENT'],
    ...['EXCHANGE_NOW', 'EXCHANGE_LATER', 'MANUAL_PAYMENTS', 'AUTO_PAYMENTS', 'TRANSACTION_MONITORING'],
    ...['WALLET_ADD_FUNDS', 'WALLET_TO_WALLET', 'WALLET_EXCHANGE', 'WALLET_PAYMENTS', 'WALLET_FREEZE'],
    ...['BENEFICIARY_REVIEW', 'OTC_DEALS'],
  ),
  clientsWrite: change('CLIENTS'),
  /** The client's users: how they sign in, and what they can do. */
  userDetailsWrite: operator('WRITE_USER_DETAILS'),
  /** The company itself: its onboarding, approval, plan, limits and accounts. */
  companyDetailsWrite: operator('WRITE_COMPANY_DETAILS'),
  writeOnboardingMessages: change('ONBOARDING_MESSAGES'),
  writeOnboardingNotes: change('ONBOARDING_NOTES'),
  /** Planning when a client, an order or a request is reviewed again, and by whom. */
  writeOnboardingCaseManagement: change('ONBOARDING_CASE_MANAGEMENT', 'CASE_MANAGEMENT'),
  showAdminActions: see('ADMIN_ACTIONS'),
  adminActionsWrite: change('ADMIN_ACTIONS'),
  showWebsiteNotifications: see('WEBSITE_NOTIFICATIONS'),

  // Operators: orders
  showTransaction: see('EXCHANGE_NOW', 'EXCHANGE_LATER', 'MANUAL_PAYMENTS', 'AUTO_PAYMENTS'),
  showExchangeNow: see('EXCHANGE_NOW'),
  writeExchangeNow: change('EXCHANGE_NOW'),
  showExchangeLater: see('EXCHANGE_LATER'),
  writeExchangeLater: change('EXCHANGE_LATER'),
  showManualPayments: see('MANUAL_PAYMENTS'),
  writeManualPayments: change('MANUAL_PAYMENTS'),
  showAutoPayments: see('AUTO_PAYMENTS'),
  writeAutoPayments: change('AUTO_PAYMENTS'),
  showWalletTransactions,
  /** The list of all clients' requests, which teams other than the wallet desk look at too. */
  readRequests: [...showWalletTransactions, ...see('TRANSACTION_MONITORING'), ...change('MANUAL_WEBHOOKS')],
  showAddFunds: see('WALLET_ADD_FUNDS'),
  addFundsWrite: change('WALLET_ADD_FUNDS'),
  showWalletToWallet: see('WALLET_TO_WALLET'),
  walletToWalletWrite: change('WALLET_TO_WALLET'),
  showWalletExchange: see('WALLET_EXCHANGE'),
  walletExchangeWrite: change('WALLET_EXCHANGE'),
  showWalletPayments: see('WALLET_PAYMENTS'),
  walletPaymentsWrite: change('WALLET_PAYMENTS'),
  showWalletFreeze: see('WALLET_FREEZE'),
  walletFreezeWrite: change('WALLET_FREEZE'),
  showMonitoring: see('TRANSACTION_MONITORING'),
  markAsFraud: change('MARK_AS_FRAUD'),
  showBeneficiaryReview: see('BENEFICIARY_REVIEW'),
  beneficiariesWrite: change('BENEFICIARY_REVIEW'),

  // Operators: treasury
  showOtc: see('OTC_DEALS'),
  writeOtc: change('OTC_DEALS'),
  showLedgers: see('LEDGERS'),
  ledgersWrite: change('LEDGERS'),
  showLumraAccounts: see('LUMRA_ACCOUNTS'),
  lumraAccountsWrite: change('LUMRA_ACCOUNTS'),
  showExchangeRates: see('EXCHANGE_RATES'),
  exchangeRatesWrite: change('EXCHANGE_RATES'),
  showSpreadRate: see('SPREAD_RATES'),
  spreadRateWrite: change('SPREAD_RATES'),
  showLiquidityMgmt: see('LIQUIDITY_MANAGEMENT'),
  liquidityMgmtWrite: change('LIQUIDITY_MANAGEMENT'),
  showLLPPMgmt: see('PROCESSOR_MANAGEMENT'),
  LLPPMgmtWrite: change('PROCESSOR_MANAGEMENT'),

  // Operators: partners
  showClearbank: see('CLEARBANK'),
  clearbankWrite: change('CLEARBANK'),
  showBankingCircle: see('BANKING_CIRCLE'),
  showCurrencyCloud: see('CURRENCY_CLOUD'),
  showFlutterwave: see('FLUTTERWAVE'),
  /** Pages that only offer actions, so there is no read-only permission. */
  manualWebhooksWrite: change('MANUAL_WEBHOOKS'),
  reconciliationWrite: change('RECONCILIATION'),

  // Operators: cases, analytics and management
  showCaseManagement: see('CASE_MANAGEMENT'),
  /** The cases shown beside a client or a payment, not the page of all cases. */
  workOnCases: [...see('CASE_MANAGEMENT'), 'WRITE_ONBOARDING_CASE_MANAGEMENT'],
  showReports: see('REPORTS'),
  showInvestorDashboard: see('INVESTOR_DASHBOARD'),
  showPlatformStats: see('PLATFORM_STATS'),
  showLoginStats: see('LOGIN_STATS'),
  showConfiguration: see('CONFIGURATION'),
  editConfigurationPermission: change('CONFIGURATION'),
  showQuestions: see('QUESTIONNAIRE'),
  questionsWrite: change('QUESTIONNAIRE'),
  showPricing: see('PRICING'),
  pricingWrite: change('PRICING'),
  showTemplates: see('TEMPLATES'),
  templatesWrite: change('TEMPLATES'),
  showAuditLog: see('AUDIT_LOG'),
};
