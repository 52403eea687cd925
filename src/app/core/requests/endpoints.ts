/**
 * Back-end paths, each under the base URL that its group names. The sandbox serves the same ones. `endpoint` replaces each
 * `:name` with a value.
 *
 * These paths are our own choice, to be checked against the back end before we connect to it. The back end has settled those
 * marked as such, and all of `agreedEndpoints`.
 */
export const endpoints = {
  /** Under `apiUrl`. */
  session: {
    login: '/users/login',
    logout: '/users/logout',
    profile: '/profile',
    verifyEmail: '/users/verify-email/:token',
    forgotPassword: '/users/forgot-password',
    setPassword: '/users/set-password/:token',
    resetPassword: '/users/reset-password/:token',
    resendOtp: '/users/resend-otp',
    accountResendOtp: '/profile/resend-otp',
    sendOtp: '/profile/send-otp',
  },
  /** Under `apiUrl`. */
  registration: {
    create: '/users/register',
    one: '/users/register/:id',
    complete: '/users/register/:id/complete',
    invite: '/users/invitations',
    emailCode: '/users/ghost-otp/email',
    phoneCode: '/users/ghost-otp/phone',
    verifyCode: '/users/ghost-otp/verify',
  },
  /** Under `apiUrl`. */
  users: {
    one: '/users/:id',
    details: '/admin/users/:id/details',
    status: '/users/:id/status',
    authenticator: '/users/:id/authenticator',
    password: '/profile/password',
    newPassword: '/users/profiles/:profileId/password',
    verificationLink: '/users/:id/verification-link',
    operators: '/admin/users',
  },
  /** Under `apiUrl`. */
  authenticator: {
    secret: '/profile/authenticator/secret',
    save: '/profile/authenticator',
    verify: '/profile/authenticator/verify',
  },
  /** Under `apiUrl`. */
  developerApi: {
    whitelist: '/profile/api/whitelist',
    keys: '/profile/api/keys',
    userKeys: '/profile/api/keys/users/:userRecordId',
    key: '/profile/api/keys/:id',
    keyStatus: '/profile/api/keys/:id/status',
    certification: '/profile/api/certification',
    testCases: '/profile/api/test-cases',
  },
  /** Under `apiUrl`. */
  companies: {
    permissions: '/companies/:companyId/permissions',
    roles: '/companies/:companyId/roles',
    multiUser: '/profile/company/multi-user',
    users: '/companies/:companyId/users',
    passwordMail: '/companies/:companyId/users/:id/password-mail',
    user: '/companies/:companyId/users/:id',
    withdrawalClaim: '/companies/:companyId/usage-claims/withdrawal',
    exchangeClaim: '/companies/:companyId/usage-claims/exchange',
    ibans: '/companies/:companyId/ibans',
  },

  /** Under `apiUrl`. */
  wallets: {
    all: '/profile/wallets',
    search: '/profile/wallets/search',
    ofUser: '/profile/wallets/users/:userId',
    ofCompany: '/profile/wallets/companies/:companyId',
    ofCurrency: '/profile/wallets/currencies/:currencyId',
    one: '/profile/wallets/:walletId',
    label: '/profile/wallets/:walletId/label',
    lockedLogs: '/profile/wallets/:walletId/locked-logs',
    proof: '/profile/wallets/:walletId/proof-of-account',
    iban: '/profile/wallets/:walletId/iban',
    modes: '/profile/wallet-account-modes',
    pending: '/profile/wallet-requests',
    linkable: '/profile/linkable-wallets',
    businesses: '/profile/transfer-businesses',
    cardPage: '/profile/card-payment-page',
  },
  /** Under `apiUrl`: operators' requests about a client's wallet. `:mode` says who started a change. */
  clientWallets: {
    transactions: '/admin/wallets/:walletId/transactions/:mode',
    inboundPayments: '/admin/wallets/:walletId/inbound-payments/:mode',
    lockedLogs: '/admin/wallets/:walletId/locked-logs',
  },
  /** Under `apiUrl`. */
  currencies: {
    one: '/profile/currencies/:currencyId',
    requirements: '/profile/currencies/:currencyName/account-requirements',
    receivingAccounts: '/profile/currencies/:currencyId/receiving-accounts',
    favourites: '/profile/favourite-currencies',
    favouriteCounts: '/profile/favourite-currencies/order-counts',
  },
  /** Under `apiUrl`. */
  recipients: {
    all: '/profile/recipients',
    one: '/profile/recipients/:id',
    verify: '/profile/recipients/:id/verify',
    lastReference: '/profile/recipients/:reference/last-reference',
  },
  /** Under `apiUrl`. */
  bankAccounts: {
    all: '/profile/bank-accounts',
    one: '/profile/bank-accounts/:id',
    balance: '/profile/bank-accounts/:reference/balance',
    transfers: '/profile/bank-accounts/:id/transfers',
    close: '/profile/bank-accounts/:id/close',
    reopen: '/profile/bank-accounts/:id/reopen',
    statements: '/profile/bank-accounts/:iban/statements',
    ibanLink: '/profile/bank-account-links/:virtualAccountId',
    paymentTracking: '/profile/payment-tracking/:reference',
  },
  /** Under `apiUrl`. */
  savedCards: {
    all: '/profile/saved-cards',
    one: '/profile/saved-cards/:id',
  },
  /** Under `apiUrl`. */
  marketplace: {
    orders: '/marketplace/orders',
    ordersV2: '/marketplace/v2/orders',
    activeBids: '/marketplace/active-bids',
    bids: '/marketplace/orders/:orderId/bids',
  },
  /** Under `apiUrl`. */
  withdrawals: {
    acknowledge: '/admin/withdrawals/:id/acknowledge',
    dispute: '/admin/withdrawals/:id/dispute',
    reject: '/admin/withdrawals/:id/reject',
    hold: '/admin/withdrawals/:id/hold',
    unhold: '/admin/withdrawals/:id/unhold',
    unfreeze: '/admin/withdrawals/:id/unfreeze',
    complete: '/admin/withdrawals/:id/complete',
  },

  /** Under `apiUrl`. */
  orders: {
    all: '/orders',
    one: '/orders/:id',
    withinWallet: '/orders/within-wallet',
    rate: '/orders/:id/rate',
    byReference: '/orders/references/:reference',
    archive: '/orders/:id/archive',
    cancel: '/orders/:id/cancel',
    opposite: '/orders/opposite',
    recommended: '/orders/recommended',
    offers: '/orders/:id/offers',
    closing: '/orders/:id/closing-transaction',
    transactions: '/orders/:id/transactions',
    state: '/orders/:id/state',
    referenceState: '/orders/references/:reference/state',
    toRecipient: '/orders/transfers/recipient',
    toWallet: '/orders/transfers/wallet',
    outward: '/orders/:id/outward-acknowledgement',
    details: '/orders/:id/details',
    routingQueue: '/orders/references/:reference/routing-queue',
    monitoring: '/orders/references/:reference/monitoring',
    purposeDocument: '/orders/purpose-documents/:id/link',
    fraud: '/orders/references/:reference/fraud',
    walletTransfer: '/profile/payments/transferWithinWallets',
    walletPayout: '/profile/payments/convertWalletPayout',
  },

  /** Under `apiUrl`. */
  documents: {
    uploadLink: '/profile/documents/upload-link',
    all: '/profile/documents',
    one: '/profile/documents/:id',
    withoutLogin: '/profile/:token/kyc/:id',
    linkDownload: '/profile/:token/kyc/download-link',
    types: '/profile/document-types',
    supporting: '/profile/supporting-documents',
    purpose: '/profile/payment-purposes/:entity/documents',
    ofRecipients: '/admin/recipient-documents',
    favourites: '/admin/recipient-documents/favourites',
    favourite: '/admin/recipient-documents/:id/favourite',
    ofShareholder: '/users/:userRecordId/shareholders/:shareholderId/documents',
    terms: '/users/:userRecordId/terms/:action',
  },

  /** Under `apiUrls.cards`. */
  cards: {
    all: '/cards',
    one: '/cards/:reference',
    number: '/cards/:reference/number',
    expiry: '/cards/:reference/expiry',
    cvc: '/cards/:reference/cvc',
    pin: '/cards/:reference/pin',
    details: '/cards/:reference/pci-details',
    user: '/card-users/:reference',
    address: '/card-users/:reference/address',
    profile: '/cards/:reference/customer-profile',
    properties: '/cards/:reference/properties',
    status: '/cards/:reference/status',
    renew: '/cards/:reference/renew',
    replace: '/cards/:reference/replace',
    pinAttempts: '/cards/:reference/pin-attempts',
    spendingSettings: '/cards/:reference/spending-settings',
    settings: '/cards/:reference/settings',
    limits: '/cards/:reference/limits',
    spending: '/cards/:reference/spending',
    velocity: '/cards/:reference/velocity',
    transactions: '/cards/:reference/transactions',
    summary: '/cards/:reference/transaction-summary',
    transaction: '/card-transactions/:reference',
    termsAudit: '/card-terms/:reference/audit',
  },
  /** Under `subscriptionsApiUrl`. */
  subscriptions: {
    own: '/subscriptions/own',
    plans: '/plans/offered',
    allowances: '/subscriptions/:id/allowances',
    upgrade: '/subscriptions/:companyId/upgrade',
    downgrade: '/subscriptions/:companyId/downgrade',
    usage: '/subscriptions/:id/usages/:usageId',
  },
  /** Under `payByLinkApiUrl`. Settled, except for `recurring`. */
  paymentLinks: {
    all: '/pay-by-link',
    recurring: '/pay-by-link/recurring',
    one: '/pay-by-link/:id',
    cancel: '/pay-by-link/:id/cancel',
    remind: '/pay-by-link/:id/remind',
  },
  /** Under `payByLinkApiUrl`, for payers without a session. The first three are settled. */
  openedLinks: {
    one: '/api/pay-by-link/:id',
    invoice: '/api/pay-by-link/:token/download',
    receipt: '/api/pay-by-link/:transferRequestId/receipt',
    fingerprint: '/api/pay-by-link/device-fingerprint',
    fraud: '/api/pay-by-link/fraud-check',
  },
  /** Under `apiUrl`: sends a code to a payer's phone, and checks it. */
  payerCode: '/users/pay-by-link-otp',

  /** Under `onboardingApiUrl`. */
  onboarding: {
    companies: '/companies',
    details: '/companies/:companyId/details',
    addresses: '/companies/:companyId/addresses',
    downloadLink: '/companies/:companyId/download-link',
    documentChecks: '/companies/:companyId/document-checks',
    shareholderDocumentChecks: '/companies/:companyId/shareholders/:shareholderId/document-checks',
    fraudCheck: '/companies/:companyId/checks/fraud',
    amlCheck: '/companies/:companyId/checks/aml',
    shareholderFraudCheck: '/companies/:companyId/shareholders/:shareholderId/checks/fraud',
    shareholderAmlCheck: '/companies/:companyId/shareholders/:shareholderId/checks/aml',
    risk: '/companies/:companyId/risk',
    finalRisk: '/companies/:companyId/risk/final',
    access: '/companies/:companyId/access',
    status: '/companies/:companyId/status',
    amStatus: '/companies/:companyId/status/account-manager',
    cmStatus: '/companies/:companyId/status/compliance',
    applicant: '/companies/:companyId/applicant',
    detailsApproval: '/companies/:companyId/details/approval',
    partnerLead: '/partner-leads/:reference',
    industries: '/industries',
    allIndustries: '/industries/all',
    questions: '/questions',
    countries: '/countries',
    transactionsPerMonth: '/options/transactions-per-month',
    paymentPerMonth: '/options/payment-per-month',
  },
  /** Under `apiUrl`. */
  messages: {
    templates: '/admin/email-templates',
    toUser: '/admin/users/:id/messages',
    aboutOrder: '/admin/orders/:id/messages',
    aboutRequest: '/admin/requests/:id/messages',
  },
  /** Under `caseManagementUrl`. */
  cases: {
    all: '/cases',
    one: '/cases/:id',
    unassigned: '/unassigned-cases',
    previous: '/previous-cases',
    conversation: '/tickets/:ticketId/conversation',
    entry: '/conversation-entries/:id',
    history: '/tickets/:ticketId/history',
    entity: '/entities/:kind/:reference',
    /** Like `entity`, but for operators: the response names the client differently. */
    operatorEntity: '/operator-entities/:kind/:reference',
    dashboard: '/dashboard',
    templates: '/templates',
    template: '/templates/:id',
    macros: '/macros',
    macro: '/macros/:id',
    tags: '/tags',
    people: '/people',
  },
  /** Under `apiUrl`. */
  profileChanges: {
    all: '/profile/changes',
    ofUser: '/profile/changes/:userRecordId',
  },
} as const;

/** Paths that the back end has settled. */
export const agreedEndpoints = {
  /** Under `apiUrl`. */
  session: {
    verifyOtp: '/profile/verify-otp',
    unverifiedLogin: '/users/track-unverified-login',
    version: '/users/version',
  },
  /** Under `apiUrl`. */
  registration: {
    one: '/users/:token',
    details: '/users/:token/update-partial-profile',
    companies: '/users/search/companies',
    blockedDomains: '/public-api/blacklisted-domains',
    industries: '/profile/onboarding/industries',
    sendOtp: '/profile/onboarding/send-otp',
    verifyEmail: '/profile/onboarding/verify-email',
  },
  /** Under `apiUrl`. */
  identity: {
    bvn: '/profile/kyc/bvn',
    officerBvn: '/profile/kyc/officer-bvn',
    cac: '/profile/kyc/cac',
  },
  /** Under `apiUrl`. */
  documents: {
    uploadLink: '/users/generate-upload-link',
    withoutLogin: '/profile/:token/kyc',
    download: '/profile/kyc/generate-download-link',
  },
  /** Under `apiUrl`. */
  wallets: {
    currencies: '/profile/wallet/currencies',
    accounts: '/profile/wallet/accounts',
    refund: '/profile/wallet/:id/refund',
    transfer: '/profile/wallet/:id/transfer-to-wallet',
    lockedBalance: '/profile/wallet/:walletId/locked-balance',
    lockedByReference: '/profile/wallet/locked-logs/:reference/',
    profile: '/profile/wallet/user-profile/:profileId',
    addFunds: '/profile/wallet/add-funds',
    addTransaction: '/profile/wallet/:id/add-transaction',
  },
  /** Under `apiUrl`. */
  requests: {
    all: '/profile/requests/list',
    one: '/profile/wallet/transfer-requests/:id',
    receipt: '/profile/wallet/transfer-requests/:id/receipt',
  },
  /** Under `apiUrl`. */
  bankAccounts: {
    transactions: '/profile/virtual-accounts/:accountId/transactions',
    statement: '/profile/virtual-accounts/:iban/statement',
    crimeTransactions: '/profile/virtual-accounts/:accountId/fincrimetransactions',
  },
  /** Under `apiUrl`. */
  payments: {
    all: '/profile/payments',
    withinWallets: '/profile/payments/convertWithinWallets',
    bankDetails: '/vendors/bank-details',
  },
  /** Under `apiUrl`. */
  history: {
    all: '/profile/transaction-history',
    ofKind: '/profile/transaction-history/:action',
    ofAccount: '/profile/transaction-history/:reference/bank-accounts',
    receipt: '/profile/transaction-history/:id/transaction-receipt',
    ofWallet: '/profile/transaction-history/wallet/:walletId',
    search: '/profile/transaction-history/:walletId/search',
    ofGroup: '/profile/transaction-history/search-by-group-txn/:text',
    settlement: '/profile/transaction-history/settlement-response/:reference',
    balance: '/profile/transaction-history/wallet-balances/:walletId',
    balanceByDate: '/profile/transaction-history/wallet-balance-by-date/:walletId',
  },
  /** Under `apiUrl`. */
  orders: {
    rate: '/orders/exchange-rate',
    active: '/orders/active',
    recipient: '/orders/recipient',
    recipientAsWallet: '/orders/recipient-as-wallet',
    lockPercent: '/profile/lock-percent/:currencyId',
  },
  /** Under `apiUrl`. */
  offers: {
    all: '/orders/offers',
    one: '/orders/offers/:id',
    ofOrder: '/orders/offers/:orderId',
    received: '/orders/offers/offers',
    bids: '/orders/offers/bids',
    accept: '/orders/offers/accept',
    reject: '/orders/offers/reject',
    transfer: '/orders/offer/transfer',
    message: '/orders/offers/message',
    messages: '/orders/offers/messages/:id',
    clearActivity: '/orders/offers/:id/clear-activity',
  },
  /** Under `apiUrl`. */
  approvals: {
    all: '/profile/client-requests/list',
    approve: '/profile/client-requests/approve/:id',
    reject: '/profile/client-requests/reject/:id',
  },
  /** Under `apiUrl`. */
  currencies: {
    trends: '/profile/currency-trends',
    trend: '/profile/currency-trends/:id',
    trendOfPair: '/profile/currency-trends/:from/:to',
    alerts: '/profile/currency-alert',
    alert: '/profile/currency-alert/:id',
  },
  /** Under `apiUrl`. */
  notifications: {
    page: '/profile/notifications/:page',
    one: '/profile/notifications/detail/:id',
    inbox: '/profile/notifications/inbox',
    filtered: '/profile/notifications/filter',
    about: '/profile/notifications/:entity/:id',
    replies: '/profile/notifications/replies/:id',
    allSeen: '/profile/notifications/seen',
    seen: '/profile/notifications/:id/seen',
    alarmsSeen: '/profile/alarms/seen',
    downloadLink: '/profile/notifications/generate-download-link',
  },
  /** Under `apiUrl`. */
  questions: {
    active: '/profile/questions',
    answer: '/profile/questions/answer/:userRecordId',
    ofUser: '/profile/questions/:userRecordId',
    answers: '/profile/questions/answers',
  },
  /** Under `apiUrl`. */
  referrals: {
    all: '/profile/referrals',
    earnings: '/profile/referrals/earnings',
    resend: '/profile/referrals/resend',
    screenCount: '/profile/referrals/update-invite-screen-count',
  },
  /** Under `apiUrl`. */
  feedback: {
    add: '/profile/feedback/add',
    list: '/profile/feedback/list',
  },
  /** Under `apiUrl`. */
  supplementaryUsers: {
    all: '/profile/supplementary-users/',
    one: '/profile/supplementary-users/:id',
    ofToken: '/profile/supplementary-users/:token',
  },
  /** Under `apiUrl`. */
  officers: {
    all: '/profile/officer/',
    one: '/profile/officer/:id',
    create: '/profile/officer/create',
    update: '/profile/officer/update/:id',
  },
  /** Under `apiUrl`. */
  reports: {
    own: '/profile/getReport',
  },
  /** Under `onboardingApiUrl`. */
  onboarding: {
    company: '/companies/:companyId',
    search: '/companies/search',
    documents: '/companies/:companyId/documentsToSubmit',
    checks: '/companies/:companyId/checks',
    shareholderChecks: '/companies/:companyId/shareholders/:shareholderId/checks',
    shareLink: '/companies/:companyId/shareholders/:shareholderId/shareVerificationLink',
    riskFactors: '/riskfactors',
  },
  /** Under `onboardingApiUrl`, for a shareholder who has opened a link. */
  shareholder: {
    own: '/shareholders/current',
    download: '/shareholders/current/generateDownloadLink',
    shareLink: '/shareholders/current/shareVerificationLink',
    verify: '/shareholders/current/biometricVerification',
  },
  /** Under `otcDealsLink`. */
  deals: {
    all: '/deals/',
    pnl: '/deals/:id/recordPnL',
    respond: '/deals/:id/doRespond',
    receipt: '/deals/:id/requestReceipt',
    inward: '/deals/:id/inwardSettle',
    outward: '/deals/:id/outwardSettle',
    archive: '/deals/:id/archive',
    duplicate: '/deals/:id/duplicate',
  },
  /** Under `subscriptionsApiUrl`. */
  plans: {
    all: '/plans',
    one: '/plans/:id',
    makeDefault: '/plans/:id/makedefault',
    move: '/plans/:id/move',
  },
  /** Under `subscriptionsApiUrl`. */
  subscriptions: {
    all: '/subscriptions',
    search: '/subscriptions/search',
    changePlan: '/subscriptions/:companyId/changeplan',
    allowances: '/subscriptions/:id/usages/allowances',
  },
  /** Under `invoicesApiUrl`. */
  invoices: {
    all: '/invoices/:companyId',
    paymentStatus: '/invoices/:companyId/paymentstatus',
    refund: '/invoices/:companyId/:invoiceId/refund',
  },
  /** Under `apiWebhookUrl`. */
  webhooks: {
    settings: '/settings/:companyId',
    setting: '/settings/:companyId/:type',
    log: '/search/:companyId',
  },
} as const;

/**
 * Derives the values that a path needs from its text, one placeholder at a time. For
 * "/companies/:companyId/users/:id", the first case takes `companyId` and continues with
 * "/users/:id", where the second case takes `id`, so both are required. The case with a following
 * slash has to come first, or the name in "/orders/:id/cancel" would be read as "id/cancel". A
 * rest without placeholders gives `unknown`, which adds nothing to the intersection. A path typed
 * as plain `string` also gives `unknown`, so its values aren't checked: keep the paths `as const`.
 */
export type Values<Path extends string> = Path extends `${string}:${infer Name}/${infer Rest}`
  ? Record<Name, string | number> & Values<`/${Rest}`>
  : Path extends `${string}:${infer Name}`
    ? Record<Name, string | number>
    : unknown;

/** Fills in the placeholders of a path. Values are encoded, so that each stays one segment. */
export function endpoint<Path extends string>(path: Path, values: Values<Path>): string {
  // Turns "/entities/:kind/:reference" with `kind` "order" and `reference` "A/7" into
  // "/entities/order/A%2F7". Pass raw values, since one that's already encoded would be encoded
  // twice. A value that's missing at run time, despite the type, becomes the text "undefined" in
  // the path, and an empty one leaves an empty segment. Placeholder names may hold only letters,
  // digits and underscores, because the pattern stops at other characters while `Values` reads up
  // to the next slash. Add the base URL afterwards, as `requestWithCode` does: a port such as
  // ":8080" would be taken for a placeholder.
  return path.replace(/:(\w+)/g, (_, name) => encodeURIComponent((values as Record<string, string | number>)[name]));
}
