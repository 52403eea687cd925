/**
 * Back-end paths that only operators request, all under `apiUrl`. They're kept apart from `endpoints`, which every visitor
 * loads. Like those, they're our own choice, unless marked as settled by the back end.
 */
export const operatorEndpoints = {
  clients: {
    all: '/admin/clients',
    byReference: '/admin/clients/references/:reference',
    statistics: '/admin/clients/:userId/transaction-statistics',
    analytics: '/admin/clients/:userId/order-analytics',
    accounts: '/admin/clients/:userId/accounts/:entityType',
    recipients: '/admin/clients/:userId/recipients',
    wallets: '/admin/clients/:userId/wallets',
    wallet: '/admin/clients/:userId/wallets/currencies/:currencyId',
    answers: '/admin/clients/:userId/answers',
    officers: '/admin/clients/:userId/officers',
    verification: '/admin/clients/:userId/automatic-verification',
    identityData: '/admin/clients/:userId/identity-data',
    report: '/admin/clients/:userId/report',
    apiAccess: '/admin/clients/:userId/api-access',
  },
  /** What operators have done to a client as a whole, or to its money. */
  actions: {
    all: '/admin/clients/:userId/actions',
    ofKind: '/admin/clients/:userId/actions/:action',
    latest: '/admin/clients/:userId/actions/:action/latest',
    freezes: '/admin/clients/:userId/freezes',
    unfreeze: '/admin/freezes/release',
  },
  changes: {
    all: '/admin/profile-changes',
    one: '/admin/profile-changes/:id',
    field: '/admin/profile-changes/:id/field',
  },
  documents: {
    one: '/admin/clients/:userId/documents/:documentId',
    status: '/admin/clients/:userId/documents/:documentId/status',
    type: '/admin/clients/:userId/documents/:documentId/type',
    approval: '/admin/clients/:userId/documents/:documentId/pre-approval',
  },
  policies: {
    ofUser: '/admin/clients/:userId/policies',
    ofCompany: '/admin/companies/:companyId/policies',
    risk: '/admin/clients/:userId/risk',
    finalRisk: '/admin/clients/:userId/risk/final',
    bankRisk: '/admin/clients/:userId/bank-risk',
    bankRiskScore: '/admin/clients/:userId/bank-risk/score',
  },
  /** Lock-in rules, limits and vendors of one company. */
  companies: {
    all: '/admin/companies',
    names: '/admin/companies/names',
    /** Settled. */
    one: '/profile/companies/:companyId',
    rules: '/admin/companies/:companyId/lock-in-rules',
    newRule: '/admin/lock-in-rules',
    rule: '/admin/lock-in-rules/:id',
    limits: '/admin/companies/:companyId/fx-limits',
    newLimit: '/admin/fx-limits',
    limit: '/admin/fx-limits/:id',
    paymentSetting: '/admin/clients/:userId/payment-setting',
    vendors: '/admin/fx-vendors',
    disabledVendors: '/admin/payment-settings/:id/disabled-vendors',
  },
  /** Settled. */
  settings: '/admin/settings',
  roles: {
    all: '/admin/roles',
    one: '/admin/roles/:id',
    parents: '/admin/roles/parents',
    parent: '/admin/roles/names/:name/parent',
    ofUser: '/admin/users/:userId/role',
    permissions: '/admin/permissions',
    grants: '/admin/roles/:roleId/permissions',
    people: '/admin/roles/:roleId/operators',
    /** Settled. */
    available: '/admin/roles/available-roles',
    mentions: '/admin/operators',
  },
  orders: {
    byReference: '/admin/orders/references/:reference',
    fromEscrow: '/admin/orders/:id/escrow-conversion',
    executedRate: '/admin/orders/:id/executed-rate',
    escrowRates: '/admin/escrow-rates',
    escrowBalance: '/admin/escrow-balances/:currencyId',
  },
  /** Settled, except for `one` and `walletFreeze`. */
  requests: {
    all: '/admin/requests',
    one: '/admin/requests/:id',
    acknowledge: '/admin/requests/:requestId/acknowledge',
    walletFreeze: '/admin/wallet-freezes/:id/acknowledge',
  },
  payments: {
    /** Settled. */
    approvals: '/admin/payment-approval',
    queue: '/admin/payment-approval/automatic',
    status: '/admin/payment-approval/references/:reference',
    one: '/admin/payment-approval/:id',
  },
  /** Orders and requests that transaction monitoring hasn't accepted. */
  monitored: '/admin/monitored-transactions',
  recipients: {
    all: '/admin/recipients',
    one: '/admin/recipients/:id',
    same: '/admin/recipients/references/:reference',
    approve: '/admin/recipients/:id/approve',
    reject: '/admin/recipients/:id/reject',
  },
  /** The platform's own accounts. */
  accounts: {
    /** Settled. */
    all: '/admin/accounts',
    one: '/admin/accounts/:id',
    virtual: '/admin/virtual-accounts',
    virtualOne: '/admin/virtual-accounts/:id',
    transfers: '/admin/virtual-accounts/transfers',
    crimeReport: '/admin/clients/:userId/financial-crime-report',
    bankingCircle: '/admin/banking-circle/accounts',
    bankingCircleTransactions: '/admin/banking-circle/transactions',
    flutterwave: '/admin/flutterwave/balances',
    flutterwaveNaira: '/admin/flutterwave/balances/NGN',
    webhook: '/admin/manual-webhooks',
  },
  /** When an operator will look at an order, a request or a client again, and which operator. */
  schedules: {
    all: '/admin/schedules',
    one: '/admin/schedules/:id',
    /** Deleting only the date keeps the assigned operator. */
    date: '/admin/schedules/:id/date',
    ofReference: '/admin/schedules/references/:reference',
    similar: '/admin/similar-tickets',
  },
  /** Settled. */
  ledger: {
    search: '/admin/ledger/search',
    insert: '/admin/ledger/insert',
    bankAccounts: '/admin/ledger/get-bank-accounts/:page',
    liquidityAccounts: '/admin/ledger/get-liquidity-accounts/:page',
  },
  /** Rates that operators have chosen for a currency pair. Settled. */
  rates: {
    all: '/admin/currency-rates/',
    one: '/admin/currency-rates/:id',
  },
  /** Providers, the currency bought from them, and the processors that convert it. Settled. */
  liquidity: {
    providers: '/admin/liquidity/providers/list',
    newProvider: '/admin/liquidity/providers/add',
    topUps: '/admin/liquidity/topUps/list',
    newTopUp: '/admin/liquidity/topUps/add',
    availableTopUps: '/admin/liquidity/topUps/available',
    undoTopUp: '/admin/liquidity/topUps/undo',
    topUp: '/admin/liquidity/topUps/:id',
    providerOf: '/admin/liquidity/topUps/get-provider/:reference',
    topUpsOfPair: '/admin/liquidity/topUps/get-topups-for-currency-pair/:from/:to',
    processors: '/admin/liquidity/lp-pp-management/list',
    channels: '/admin/liquidity/lp-pp-management/list-channel-details',
    newChannel: '/admin/liquidity/lp-pp-management/create-channel',
    changedChannel: '/admin/liquidity/lp-pp-management/update-channel-details',
    channel: '/admin/liquidity/lp-pp-management/delete-channel/:id',
  },
  currency: '/admin/currencies/:id',
  auditLogs: '/admin/audit-logs',
  mentions: '/admin/notes/mentions',
  statistics: '/admin/statistics',
  incorrectLogins: '/admin/incorrect-logins',
  template: '/admin/email-templates/:id',
} as const;

/** Paths that the back end has settled. */
export const agreedOperatorEndpoints = {
  notes: {
    add: '/admin/notes/add',
    update: '/admin/notes/update/:id',
    delete: '/admin/notes/delete/:id',
    replies: '/admin/notes/getReplies/:id',
    about: '/admin/notes/:entity/:id',
    ofBeneficiaries: '/admin/beneficiaries/notes/',
  },
  reminders: {
    page: '/admin/reminders/:page',
    seen: '/admin/reminders/:id/seen',
    allSeen: '/admin/reminders/seen',
  },
  questions: {
    all: '/admin/questions',
    one: '/admin/questions/:id',
    status: '/admin/questions/onboardingQuestionsStatus',
    toggle: '/admin/questions/toggleOnboardingQuestions',
  },
  vendors: {
    clearbankAccounts: '/admin/vendors/clearbank/accounts',
    clearbankTransfers: '/admin/vendors/clearbank/transfers',
    clearbankTransactions: '/admin/vendors/clearbank/accounts/:accountId/transactions',
    flutterwave: '/admin/vendors/flutterwave/:kind',
    flutterwaveBanks: '/admin/vendors/flutterwave/banks',
    realAccounts: '/admin/virtual-accounts/get-mccy-accounts',
  },
  clients: {
    bankAccounts: '/admin/users/:userId/virtual-accounts',
    documentCheck: '/admin/kyc/:id/verification',
    passfort: '/profile/passfort/get-profile/:reference',
    currencyTrends: '/admin/currency-trends/:id',
  },
  payouts: {
    refund: '/admin/refund-payout-order/:reference',
  },
  statistics: {
    dashboard: '/admin/dashboard/:action/filter',
    reminders: '/admin/dashboard/reminder-stats/filter',
    clientLogins: '/admin/dashboard/client-logins/filter',
    investor: '/admin/investor-dashboard/stats',
    investorChart: '/admin/investor-dashboard/:action/filter',
  },
  reports: {
    wallets: '/admin/generate-report/wallet',
    walletLogs: '/admin/generate-report/wallet-logs/',
    dailyWallets: '/admin/generate-report/daily-wallet-transaction',
    referrals: '/admin/generate-report/referral',
    ofClient: '/admin/getReport',
  },
  reconciliation: {
    run: '/lambda/reconciliation',
  },
} as const;
