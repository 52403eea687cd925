/*
 * Checks the names of the fields and query parameters that a request sends before its handler
 * runs. Lists of names, most of them compared with the app's types at compile time, make up two
 * tables, which become maps keyed by method and path when the module loads. The middleware finds
 * its route in these maps, refuses unknown parameters, then answers with an error if a changing
 * request has no list, and finally compares the body's top-level names with the list. It looks at
 * names only: values, missing fields and nested objects are left to the handlers.
 */
import { createMiddleware } from 'hono/factory';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import { agreedOperatorEndpoints, operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import type { CurrencyRate } from '../../src/app/admin/treasury/custom-rates/currency.rates.service';
import type { FxChannelRecord, LiquidityTopUpRecord } from '../../src/app/admin/treasury/liquidity.service';
import type {
  ApiAccess,
  Invitation,
  LoginPayload,
  NewPassword,
  VerifyOtpPayload,
} from '../../src/app/core/session/session';
import type { CompanySettings, UserFlag, UserRecord } from '../../src/app/core/session/user.record';
import type { Decision } from '../../src/app/domain/approvals/team.requests.service';
import type { CaseChange, CaseTemplate, ConversationEntry, Macro } from '../../src/app/domain/cases/case';
import type { CardLimit, CardOrder, CardUse, CorporateCard } from '../../src/app/domain/company-cards/corporate.card';
import type { Currency } from '../../src/app/domain/currencies/currency';
import type { CurrencyAlert, NewCurrencyAlert } from '../../src/app/domain/currencies/currency.alert.service';
import type { PaymentProof } from '../../src/app/domain/documents/document.service';
import type { Feedback } from '../../src/app/domain/feedback/feedback.service';
import type { ReportPayload } from '../../src/app/domain/history/report.service';
import type { DealPnl, NewDeal, OtcDeal } from '../../src/app/domain/marketplace/otc.state';
import type { NotificationTemplate } from '../../src/app/domain/messages/notification.template';
import type { AdminNote } from '../../src/app/domain/notes/notes.action';
import type { CompanyUpdateBatch, OnboardingCompany } from '../../src/app/domain/onboarding/onboarding.record';
import type { BiometricCapture } from '../../src/app/domain/onboarding/onboarding.service';
import type {
  ChangeDecision,
  FieldDecision,
  ProfileChangeRequest,
} from '../../src/app/domain/onboarding/profile.action';
import type { GivenAnswer } from '../../src/app/domain/onboarding/question.service';
import type { Question } from '../../src/app/domain/onboarding/questionnaire.state';
import type { Officer } from '../../src/app/domain/onboarding/supplementary.users.service';
import type { ConversionOrder } from '../../src/app/domain/orders/conversion.utils';
import type { BidRequest } from '../../src/app/domain/orders/offer';
import type { ConversionPayment, ConversionPayout, OrderFunding, OrderPayout } from '../../src/app/domain/orders/order';
import type { OrderRecipient } from '../../src/app/domain/orders/order.service';
import type { CreatePaymentLinkRq, PayerContact } from '../../src/app/domain/payment-links/payment.link';
import type { AdminActionRequest } from '../../src/app/domain/people/admin.action.request';
import type {
  InboundPayment,
  RoleGrants,
  RoleRecord,
  WalletCorrection,
} from '../../src/app/domain/people/admin.service';
import type {
  Acknowledgement,
  FreezeRequest,
  FxLimit,
  LockInRule,
  NewClient,
  PaymentNotice,
  PayoutRequest,
  PlatformAccount,
  PlatformTransfer,
  ScheduleRecord,
  UnfreezeRequest,
} from '../../src/app/domain/people/operator.records';
import type { PricingPlan } from '../../src/app/domain/subscriptions/pricing.service';
import type { RecipientDraft } from '../../src/app/domain/wallets/recipient';
import type { CardChange, CardPageRequest } from '../../src/app/domain/wallets/saved.card.record';
import type {
  BankAccountTransfer,
  BusinessTransfer,
  ClassicPayout,
  FundRequest,
  FundTransfer,
  WalletPaymentRequest,
  WalletTransfer,
} from '../../src/app/domain/wallets/wallet.payments';
import type { WebhookLogSearch, WebhookSetting } from '../../src/app/profile/api/webhooks/webhook';
import { refuse } from '../refuse';

import { routeOf } from './access';

/**
 * These bare names always mean groups of `endpoints`. Settled paths are written out with
 * `agreedEndpoints` or `agreedOperatorEndpoints`, so each entry shows which kind of path it has.
 * Keep it that way, as several groups, such as `session` and `orders`, exist in both.
 */
const { session, registration, users, authenticator, developerApi, companies, wallets, clientWallets, bankAccounts } =
  endpoints;
/**
 * Route files register their handlers with paths from the same objects, so a path that changes
 * there changes in the table too. A path typed in by hand would lose that link.
 */
const { recipients, savedCards, orders, cards, paymentLinks, subscriptions, onboarding } = endpoints;
/**
 * `documents` shows why the two kinds have entries of their own: `documents.uploadLink` takes
 * `fileName fileType size`, while the settled path of the same name also takes `originalFilename`
 * and `mimeType`, although one handler in `documents.ts` serves both.
 */
const { messages, cases, documents, profileChanges, currencies, payerCode, openedLinks, withdrawals } = endpoints;

/** All fields of a type, including those of each member of a union. */
type FieldsOf<Body> = Body extends unknown ? keyof Body : never;
/**
 * Splits text at its spaces into a union of words. For `id name type` the first step takes `id`
 * and goes on with `name type`, the next takes `name`, and `type` has no space left and stands for
 * itself. A union of several texts is split text by text, so a list may be spread over several
 * strings. `byRoute` does the same split at run time, so both need exactly one space between
 * names.
 */
type Words<Text extends string> = Text extends `${infer Word} ${infer Rest}` ? Word | Words<Rest> : Text;
/** Doesn't compile if a type and its list of fields differ. The error names the field. */
type Same<Own, Listed> = [Exclude<Own, Listed>, Exclude<Listed, Own>] extends [never, never]
  ? string
  : { isMissing: Exclude<Own, Listed>; isUnknown: Exclude<Listed, Own> };
/**
 * Has two calls because TypeScript can't infer one type argument while another is given: the first
 * call names the type, the second infers the texts. At run time the result is just the names
 * joined by spaces. Its type is `string` only if the names and the type's fields are the same;
 * otherwise it's an object type, which the string column of the table below doesn't accept. So a
 * new field in the app's type breaks the build here until it's listed.
 */
const of =
  <Body>() =>
  <const Text extends string>(...fields: Text[]) =>
    fields.join(' ') as Same<FieldsOf<Body>, Words<Text>>;

/**
 * Shared by the entries that create or change a person, the settled registration details and the
 * verification link, so a name added here is accepted by all of them. Two entries extend it: the
 * own profile also takes `triggerEDDQuestions`, and the details take all the flags below. The two
 * strings are joined with a space, so neither may begin or end with one.
 */
const user = of<UserRecord>()(
  'id reference accessType companyId company profile profileId companySettings onboardingData profileSettings',
  'permissions roleName roleId emailHashForIntercom kycVendorData riskScores bankRiskScores bankRisk updatedAt',
);
/**
 * `UserFlag` is a union of names, not an object. `Record` turns it into a type with these names as
 * its keys, which is what `of` reads. Only `users.details` accepts the whole list, next to the
 * fields of the person.
 */
const flags = of<Record<UserFlag, unknown>>()(
  'isUserDetailsApproved isCompanyDetailsApproved isDemoConducted showNewOnboarding triggerEDDQuestions triggerChasers',
);
/**
 * Creating an order, converting within a wallet and changing an order all take this list. That's
 * why a new order may contain an `id` too: the table doesn't tell which fields make sense for
 * which request. Names count letter by letter, so `lfx_token` and the `lfxToken` of the wallet
 * payments are different fields.
 */
const conversion = of<ConversionOrder>()(
  'id currencyFrom currencyTo amountFrom amountTo spread rate isLiveRate isCurrent expiry customRate',
  'preselectPayment customReferenceLabel lfx_token',
);
/**
 * Used both to add a recipient and to replace one. The names mix two styles, and the comparison is
 * exact: `incoming_capability` passes, while `incomingCapability` gets a 400. The order of names
 * doesn't matter, only that the list and `RecipientDraft` contain the same ones.
 */
const recipient = of<RecipientDraft>()(
  'id currency isAdminAccount modalContextUserId skipValidation reference companyId currencyId name',
  'accountNumber nationalId isDefault userRecord ccValidationId paymentMode paymentCapabilities country',
  'isSelfAccount isVerified isValidated provider adminVerified customLabel customReferenceLabel',
  'representativeName beneficiaryEntityType beneficiaryCompanyName beneficiaryFirstName',
  'beneficiaryLastName beneficiaryEmail beneficiaryAddress beneficiaryAddressSecondary beneficiaryCity',
  'beneficiaryPostcode beneficiaryStateOrProvince beneficiaryCountryCode bankName bankAddress bankCity',
  'bankPostcode bankStateOrProvince bankCountryCode ffcBankName ffcBankAddress ffcAccountNumber',
  'ffcRoutingNumber ffcBeneficiaryCountryCode fundType isAccountActive smartWalletEnabled',
  'incoming_capability rangeMinimumAmount rangeMaximumAmount',
);
/**
 * One list serves single and recurring links as well as changes to a link. So `occurrence` or
 * `paymentFrequency` is also accepted for a link that isn't recurring; whether the fields fit
 * together is up to the handler.
 */
const link = of<CreatePaymentLinkRq>()(
  'customerName customerEmail walletId amount paymentPurposeId dueDate expiryDate',
  'notifyViaEmailUponGeneration notifyViaSmsUponGeneration isRecurring companyName comments',
  'customerPhone duration invoiceDocumentLink invoiceReferenceId occurrence paymentFrequency',
  'paymentReminder',
);
/**
 * For a new rule and for a changed one. The entry for `office.currency` also has
 * `tradeLockedPercent` and `offerLockedPercent`, but takes them from `Currency`, so changing this
 * list doesn't affect it.
 */
const lockIn = of<LockInRule>()(
  'id companyId currencyId tradeLockedPercent offerLockedPercent status userRecordId currency',
);
/**
 * For adding and changing a company's limit. The amounts have the same names as those of a
 * currency, whose entry has its own list.
 */
const limit = of<FxLimit>()(
  'id companyId currencyId currencyName minimumTransactionAmount maximumTransactionAmount dailyLimit',
);
/**
 * For operators' custom rates, both new and changed. The rate is called `overriddenRate` here,
 * whereas `orders.rate` expects `rate`; mixing them up leads to a 400.
 */
const rate = of<CurrencyRate>()('id currencyFromId currencyToId overriddenRate updatedAt');
/**
 * For opening and changing a virtual account. The deletion at the same path as the change doesn't
 * use this list, since the method is part of the key. It has no entry at all and so may not send
 * any field.
 */
const account = of<PlatformAccount>()('accountReference iban accountNumber sortCode name currencyName realAccountId');
/**
 * For adding and changing a top-up. It includes `remainingAmount` and `sellRate`, the two values
 * that the conversion by hand in `escrow.ts` works with. Undoing a top-up has its own entry, which
 * takes only the reference.
 */
const topUp = of<LiquidityTopUpRecord>()(
  'id providerId provider currencyFromId currencyToId currencyFrom currencyTo topUpAmountFrom',
  'topUpAmount dealRate sellRate allocation reference tradeReference remainingAmount createdAt',
);
/**
 * Adding and updating a note take the same fields, and `parentNoteId` is among them for both.
 * Mentions go to a different path with `userIds` and `noteId`, so they aren't part of this list.
 */
const note = of<AdminNote>()(
  'id parentNoteId authorUserRecordId title description entity entityId entityReference tagUserIds settings',
  'createdAt',
);
/**
 * For creating a notification template and for replacing one. The texts for each channel are
 * separate fields, such as `emailBody`, `smsBody` and `userMessage`, so a general name like
 * `message` would be refused.
 */
const template = of<NotificationTemplate>()(
  'id type isEmailTemplate rule shouldCreateRecord actionableLink title description isVisibleToAdmin',
  'adminMessage isVisibleToUser userMessage shouldSendEmail emailSubject emailBody shouldSendSms smsBody',
  'shouldSendAttachment attachmentName attachmentContent',
);
/**
 * Used on its own for templates, and as the first part of the list for a new case, which adds
 * fields such as `owner`, `client` and `dueDate`. A name added here is therefore accepted for new
 * cases too. Changes to a case don't use it: their entry follows `CaseChange`.
 */
const caseTemplate = of<CaseTemplate>()(
  'id title visibleFor assignees createdAt modifiedAt summary description status priority type tags isPrivate',
);
/**
 * For new and changed macros. Unlike a case template, a macro has a `response` and no
 * `description`.
 */
const macro = of<Macro>()('id title response visibleFor');
/**
 * A new follow-up takes exactly these fields. A change also accepts `caseManagementId`, which
 * isn't in `ScheduleRecord` and is therefore appended in the table, where it isn't compared with
 * the type.
 */
const schedule = of<ScheduleRecord>()(
  'id entityType reference scheduleType scheduledOn updatedAt note assignedToUserId assignedToTeamRoleId',
);
/**
 * For writing the questions, not for answering them. `answers` and `answer` are two different
 * fields of the same record, and both are allowed. The entries for giving an answer are separate
 * and much shorter, for example `id answer`.
 */
const question = of<Question>()('id title type config risk_type section archive answers answer');
/**
 * Serves the officers that a client creates or updates and those that operators add. The settled
 * path that takes `onlyShareholders` has its own entry, so this name is refused wherever an
 * officer is saved.
 */
const officer = of<Officer>()(
  'id ownerType userRecordId fullName firstName lastName email countryCode telephone designation dob bvn',
  'addressLine1 addressLine2 city state country zipcode address isShareholder isManual isUBOApproved',
  'kycVendorData',
);
/**
 * For creating and replacing a plan. The allowance names have a lower-case `l` after the product's
 * first word, as in `lumralocalAllowance`, and must be sent like that. Moving clients to another
 * plan takes `changeOn` and `newPlanId` instead.
 */
const plan = of<PricingPlan>()(
  'id name description companyId isDefault isActive planType price durationUnit products marginDiscountPercent',
  'overageLocalTransactionFee overageInternationalTransactionFee overageTransactionFeeCurrency forexSpreadRate',
  'exoticForexSpreadRate marketplaceSellerFee taxRate rateLimit lumralocalAllowance lumrainternationalAllowance',
);
/**
 * For a new channel and for changes to one. Pay attention to the spelling of `marginInBP` and
 * `cutoffTime`: a body with `cutOffTime` is refused, since capitals count.
 */
const channel = of<FxChannelRecord>()(
  'id fxProcessorId type enabled enableCurrency deliveringCurrency marginInBP settlementDays startTime',
  'cutoffTime maximumAmount originatingCurrencies countryRestrictions industryRestrictions',
  'destinationCountryRestriction',
);
/**
 * For creating and changing a role. Deleting one uses the same path as changing it but has its own
 * entry, which allows only `profile`. That entry is needed because a deletion without one may not
 * send any field. The grants of a role have a separate entry as well.
 */
const role = of<RoleRecord>()('id name parentRoleId overrideTimeout overrideMFATimeout isClient permissions');

/** For bodies whose fields only the back end knows. */
const ANY = '*';

/**
 * The fields that a request's body may contain. They are our own choice where the path is, and settled where the path
 * is settled. A request that changes something is refused unless it's listed. Only deletions needn't be, as most have
 * no body.
 */
const bodies: [method: string, paths: string | readonly string[], fields: string][] = [
  // Sessions, passwords and keys
  ['POST', session.login, of<LoginPayload>()('email password mode browser txnData')],
  [
    'POST',
    agreedEndpoints.session.verifyOtp,
    of<VerifyOtpPayload>()('email password otp deviceLabel reference userRecordId'),
  ],
  ['POST', [session.setPassword, session.resetPassword], of<NewPassword>()('password confirmPassword')],
  ['POST', session.forgotPassword, 'email'],
  ['POST', session.resendOtp, 'email password means'],
  ['POST', session.accountResendOtp, 'means'],
  [
    'POST',
    registration.invite,
    of<Invitation>()('firstName lastName companyName email countryCode telephone originSource country companyNumber'),
  ],
  ['PATCH', registration.one, 'email countryCode telephone'],
  ['POST', registration.emailCode, 'id email'],
  ['POST', registration.phoneCode, 'id countryCode telephone'],
  ['POST', registration.verifyCode, 'id mode otp'],
  ['POST', registration.complete, 'password browser'],
  ['POST', users.password, 'password newPassword confirmPassword'],
  ['POST', users.newPassword, 'profile'],
  ['POST', authenticator.save, 'token secret'],
  ['PUT', developerApi.whitelist, of<ApiAccess>()('id userId rateLimit isApiEnabled permission ips')],
  ['POST', developerApi.keys, 'userRecordId'],
  ['PATCH', developerApi.keyStatus, ''],
  ['PUT', developerApi.certification, 'apiCertification'],
  ['PATCH', office.clients.apiAccess, 'ips'],
  ['PATCH', agreedEndpoints.webhooks.setting, of<WebhookSetting>()('type url enabled userId')],

  // People, roles and restrictions
  ['PUT', session.profile, `${user} triggerEDDQuestions`],
  ['PATCH', [users.one, companies.user], user],
  ['PATCH', users.details, `${user} ${flags}`],
  ['POST', [users.operators, companies.users], user],
  [
    'POST',
    office.clients.all,
    of<NewClient>()('country companyName companyNumber firstName lastName email password countryCode telephone'),
  ],
  ['PATCH', users.status, 'status'],
  ['PUT', [onboarding.status, onboarding.amStatus, onboarding.cmStatus], 'status'],
  ['PUT', onboarding.detailsApproval, 'approved'],
  ['POST', office.roles.grants, of<RoleGrants>()('roleId allowAllPermission menus submenus tabs miscs')],
  ['DELETE', office.roles.one, 'profile'],
  ['POST', office.roles.all, role],
  ['PATCH', office.roles.one, role],
  ['POST', onboarding.access, 'access reason'],
  [
    'POST',
    office.actions.all,
    of<AdminActionRequest>()('entity entityReference action actionLabel reason state isCompany withdrawalReference'),
  ],
  [
    'POST',
    office.actions.freezes,
    of<FreezeRequest>()('entity entityReference action actionLabel reason state withdrawalReference amount'),
  ],
  ['POST', office.actions.unfreeze, of<UnfreezeRequest>()('entity reference walletId type amount comment id')],
  [
    'PATCH',
    office.policies.ofUser,
    of<CompanySettings>()(
      'walletOutDisabled bankOutDisabled blockB2BTransfer blockBeneficiary allowTopupViaCard',
      'cardTopUpBlockedAt forcedPobo eligibleForGlobalAndLocalAccount eligibleForClearbankUK',
      'eligibleForClearbankMCCY eligibleForBankingCircle eligibleForCFSB eligibleForProvidus',
      'triggerEDDQuestions triggerChasers apiCertification transactionSizeMultiplier',
      'transactionVolumeMultiplier transactionQuantityMultiplier transactionCounterPartyMultiplier',
      'allowInboundIndividuals allowInboundThirdParties allowOutboundIndividuals allowOutboundThirdParties',
      'firstPartyAltNames otcOfflineAccept otcAutoDebitDefault expectedPricing salePricingNotes',
    ),
  ],
  ['PATCH', office.companies.disabledVendors, 'companyId disabledVendors'],
  ['POST', office.companies.newRule, lockIn],
  ['PATCH', office.companies.rule, lockIn],
  ['PATCH', office.companies.limit, limit],
  ['POST', office.companies.newLimit, limit],
  ['PATCH', office.changes.field, of<FieldDecision>()('action field isAllApproved isAllRejected userRecordId data')],
  ['PATCH', office.changes.one, of<ChangeDecision>()('isAllApproved isAllRejected userRecordId data')],
  ['PATCH', [agreedEndpoints.approvals.approve, agreedEndpoints.approvals.reject], of<Decision>()('otp claimResponse')],

  // Wallets, bank accounts and recipients
  [
    'POST',
    agreedEndpoints.payments.all,
    of<WalletPaymentRequest>()(
      'paymentType sourceWalletId sourceAmount targetAccountId targetCompanyId purposeId',
      'customPaymentReference supportingDocS3Key verificationOTP usageToken',
    ),
  ],
  [
    'POST',
    agreedEndpoints.wallets.refund,
    of<Omit<ClassicPayout, 'walletID'>>()(
      'usageId overageFee expiry subscriptionId deductOverageFee amount account customReferenceLabel',
      'purposeId key otp lfx_token',
    ),
  ],
  [
    'POST',
    agreedEndpoints.wallets.transfer,
    of<Omit<BusinessTransfer, 'walletID'>>()('toUser amount purposeId key otp'),
  ],
  ['POST', orders.walletTransfer, of<WalletTransfer>()('paymentType sourceWalletId sourceAmount targetWalletId otp')],
  [
    'POST',
    agreedEndpoints.wallets.addFunds,
    of<FundRequest>()('currencyId amount modeOfPayment purposeId key walletId accountId otp'),
  ],
  [
    'POST',
    agreedEndpoints.wallets.addTransaction,
    of<FundTransfer>()('accountToID accountFrom transaction useGateway mode'),
  ],
  ['POST', bankAccounts.transfers, of<BankAccountTransfer>()('amount accountId recipient customReferenceLabel')],
  ['POST', companies.withdrawalClaim, 'companyId destinationCountry existingUsage currency'],
  ['POST', companies.exchangeClaim, 'companyId currencyFrom currencyTo destinationCountry existingUsage'],
  ['POST', wallets.linkable, 'walletIds'],
  ['POST', wallets.iban, 'provider'],
  [
    'POST',
    agreedOperatorEndpoints.clients.bankAccounts,
    'newAccountName isAdminAccount virtualAccountProvider virtualAccountCurrency',
  ],
  ['POST', wallets.all, 'currencyId userRecordId customReferenceLabel'],
  ['PATCH', wallets.label, 'customReferenceLabel'],
  [
    'POST',
    wallets.cardPage,
    of<CardPageRequest>()('amount reference currencyId subscriptionType billing type originalTransactionId'),
  ],
  ['PATCH', savedCards.one, of<CardChange>()('billing originalTransactionId merchantOrderId')],
  ['POST', recipients.all, recipient],
  ['PUT', recipients.one, recipient],

  // Orders and bids
  ['POST', orders.all, conversion],
  ['POST', orders.withinWallet, conversion],
  ['PUT', orders.one, conversion],
  ['POST', agreedEndpoints.orders.rate, 'bypassSubscriptionProcessing currencyFrom currencyTo'],
  ['PATCH', orders.rate, 'rate'],
  [
    'POST',
    agreedEndpoints.payments.withinWallets,
    of<ConversionPayment & Pick<WalletPaymentRequest, 'paymentType'>>()(
      'paymentType sourceWalletId sourceAmount targetWalletId targetAmount purposeId lfxToken',
      'customPaymentReference',
    ),
  ],
  [
    'POST',
    orders.walletPayout,
    of<ConversionPayout & Pick<WalletPaymentRequest, 'paymentType'>>()(
      'paymentType targetAccountId usageToken supportingDocS3Key purposeId sourceWalletId sourceAmount',
      'targetAmount lfxToken customPaymentReference',
    ),
  ],
  [
    'POST',
    [agreedEndpoints.orders.recipient, agreedEndpoints.orders.recipientAsWallet],
    of<Omit<OrderRecipient, 'orderID' | 'accountID' | 'otp'> & { recipient: unknown; order: unknown }>()(
      'deliverToWallet sendEmailToReceipient purposeId customReferenceLabel key lfx_token overageFee',
      'subscriptionId usageId recipient order',
    ),
  ],
  [
    'POST',
    orders.transactions,
    of<OrderFunding>()(
      'order paymentMode virtualAccountId subscriptionId usageId sendEmailToReceipient accountToID',
      'accountFrom transaction incoming_capability',
    ),
  ],
  ['POST', orders.archive, 'reason archive'],
  [
    'POST',
    agreedEndpoints.offers.all,
    of<BidRequest & { shouldAcceptDirectly: boolean }>()(
      'shouldAcceptDirectly amount amountTo rate originalRate originalAmount destinationOrderId',
      'sourceOrderId fee',
    ),
  ],
  [
    'POST',
    agreedEndpoints.offers.ofOrder,
    of<BidRequest>()('amount amountTo rate originalRate originalAmount destinationOrderId sourceOrderId fee'),
  ],
  ['PATCH', agreedEndpoints.offers.one, 'rate amount amountTo'],
  ['POST', agreedEndpoints.offers.accept, 'id state'],
  ['PUT', agreedEndpoints.offers.reject, 'offerId'],
  ['PUT', agreedEndpoints.offers.transfer, 'orderId offerId'],

  // Cards, payment links and plans
  [
    'POST',
    cards.all,
    of<CardOrder>()('type currencyId isShareholder cardFee cardUserId deliveryAddress billingAddress cardUser'),
  ],
  ['PUT', cards.limits, of<CardLimit>()('type dailyLimit weeklyLimit monthlyLimit')],
  ['PUT', cards.status, 'status'],
  ['POST', cards.pin, 'cvc dob'],
  ['POST', cards.replace, 'operationFlag activateFlag'],
  ['PUT', cards.profile, 'customerProfile'],
  ['PUT', cards.properties, 'singleCardProperties'],
  ['PATCH', cards.settings, of<Record<CardUse, boolean>>()('online contactless atm abroad')],
  [
    'PUT',
    cards.spendingSettings,
    of<CorporateCard>()(
      'id reference companyId currencyId status cardType lastFourDigits cardHolderFirstName',
      'cardHolderLastName cardHolderEmbossedName cardHolderTitle cardHolderGender cardHolderFamilyStatus',
      'associatedUserReference addressData isDeleted limits maxTransactionAmount allowAutoConvert settings',
    ),
  ],
  ['POST', [paymentLinks.all, paymentLinks.recurring], link],
  ['PUT', paymentLinks.one, link],
  ['POST', [subscriptions.upgrade, subscriptions.downgrade], 'planId'],
  ['POST', agreedEndpoints.subscriptions.all, 'companyId planId'],
  ['POST', agreedEndpoints.subscriptions.changePlan, 'changeOn newPlanId'],
  ['POST', agreedEndpoints.plans.move, 'changeOn newPlanId'],

  // What operators do with money
  ['POST', orders.state, 'gatewayTransactionID transactionState'],
  ['POST', orders.referenceState, 'transactionState'],
  [
    'POST',
    [orders.toRecipient, orders.outward],
    of<OrderPayout>()(
      'order accountTo accountFrom transaction payFromEscrow paymentMode flutterwaveBankCode fcmbBankCode',
      'sendPurpose currencyCloudWTR',
    ),
  ],
  ['POST', orders.toWallet, 'orderId reference'],
  ['POST', orders.fraud, 'percentage loss reason'],
  ['POST', office.orders.fromEscrow, 'exchangeMethod quoteId'],
  ['PATCH', office.orders.executedRate, 'rateId'],
  [
    'POST',
    office.requests.acknowledge,
    of<Acknowledgement & { sourceBankName: string }>()(
      'sourceBankName proceed paymentMode currencyCloudWTR error flutterwaveBankCode fcmbBankCode',
      'gatewayTransactionID sendPurpose state',
    ),
  ],
  ['POST', office.requests.walletFreeze, 'id amount reference operation'],
  [
    'POST',
    [office.payments.approvals, office.payments.queue],
    of<PayoutRequest>()('reference amount recipientId outwardPaymentType payload'),
  ],
  ['POST', agreedOperatorEndpoints.payouts.refund, 'amount currency refundReason provider message refundable'],
  [
    'POST',
    office.accounts.transfers,
    of<PlatformTransfer>()('withinLumra currency amount senderVirtualAccountId receiver'),
  ],
  ['POST', office.accounts.webhook, of<PaymentNotice>()('mode transaction metadata receiver sender handlingBank')],
  ['POST', office.accounts.virtual, account],
  ['PATCH', office.accounts.virtualOne, account],
  ['POST', clientWallets.transactions, of<WalletCorrection>()('actionType actionableAmount comment')],
  [
    'POST',
    clientWallets.inboundPayments,
    of<InboundPayment>()('amount comment vendorTransactionId collectionAccountBank senderAccount senderName bankCode'),
  ],
  [
    'PUT',
    agreedEndpoints.deals.all,
    of<NewDeal>()(
      'companyId comments sellAmount buyAmount sellToBuyFxRate expirationPeriodMins inwardSettlementTime',
      'outwardSettlementTime pnl lumraAccountId',
    ),
  ],
  ['POST', agreedEndpoints.deals.pnl, of<DealPnl>()('tradeAmount marketAmount comments')],
  ['POST', agreedEndpoints.deals.respond, 'accept'],
  ['POST', agreedEndpoints.deals.receipt, 'email'],
  ['POST', agreedEndpoints.deals.inward, 'body'],
  [
    'POST',
    agreedEndpoints.deals.outward,
    of<OtcDeal>()(
      'id referenceId status companyId companyName companyReference sellAmount buyAmount sellToBuyFxRate',
      'expirationPeriodMins inwardSettlementTime outwardSettlementTime pnl isPnlRecorded lumraAccountId',
      'comments logs createdAt modifiedAt',
    ),
  ],
  ['POST', office.ledger.insert, 'payload'],
  ['POST', office.rates.all, rate],
  ['PUT', office.rates.one, rate],
  [
    'PATCH',
    office.currency,
    of<Currency>()(
      'id currencyName countryName currencySymbol countryFlag referencePrefix nationalId isPayinEnabled',
      'isPayoutEnabled isDecimal minimumTransactionAmount maximumTransactionAmount dailyLimit',
      'spreadRatePercent spreadRatePercentForMarketplace spreadRatePercentForWeekend priority',
      'tradeLockedPercent offerLockedPercent vendors isCardSupported',
    ),
  ],
  ['POST', office.liquidity.newTopUp, topUp],
  ['PATCH', office.liquidity.topUp, topUp],
  ['PATCH', office.liquidity.undoTopUp, 'reference'],

  // Messages, notes and notifications
  ['POST', messages.toUser, 'subject message attachments from'],
  ['POST', [messages.aboutOrder, messages.aboutRequest], 'subject message attachments'],
  ['POST', [agreedEndpoints.notifications.allSeen, agreedEndpoints.notifications.seen], 'seen'],
  ['POST', agreedEndpoints.notifications.alarmsSeen, 'type'],
  ['POST', agreedEndpoints.notifications.downloadLink, 'link'],
  ['PATCH', [agreedOperatorEndpoints.reminders.seen, agreedOperatorEndpoints.reminders.allSeen], 'isSeenByUser'],
  ['POST', agreedOperatorEndpoints.notes.add, note],
  ['PATCH', agreedOperatorEndpoints.notes.update, note],
  ['POST', office.mentions, 'userIds noteId'],
  ['POST', messages.templates, template],
  ['PUT', office.template, template],
  ['POST', agreedEndpoints.offers.message, 'offerId userRecordId message'],
  ['POST', agreedEndpoints.feedback.add, of<Feedback>()('rating text userId recommend')],
  ['POST', agreedEndpoints.referrals.all, 'users'],
  ['POST', agreedEndpoints.referrals.resend, 'referralId'],
  ['POST', agreedEndpoints.referrals.screenCount, 'userID markDoNotShow'],

  // Support cases and follow-ups
  ['POST', cases.all, `${caseTemplate} againstId owner client message metaData dueDate template includeClient`],
  [
    'PATCH',
    cases.one,
    of<CaseChange>()(
      'id ticketId againstId summary description status priority type tags dueDate permissions teams attachments',
      'restrictAccess isPrivate metaData rating feedback isReopen reopenReason isEscalated createdAt modifiedAt author',
    ),
  ],
  ['DELETE', cases.one, 'author'],
  ['POST', cases.conversation, of<ConversationEntry>()('id ticketId text isPrivate author createdAt')],
  ['PATCH', cases.entry, 'text'],
  ['POST', cases.templates, caseTemplate],
  ['PATCH', cases.template, caseTemplate],
  ['POST', cases.macros, macro],
  ['PATCH', cases.macro, macro],
  ['POST', office.schedules.all, schedule],
  ['PATCH', office.schedules.one, `${schedule} caseManagementId`],

  // Documents and questions
  ['POST', documents.uploadLink, 'fileName fileType size'],
  ['POST', agreedEndpoints.documents.uploadLink, 'fileName fileType originalFilename mimeType size'],
  ['POST', [documents.all, agreedEndpoints.documents.withoutLogin], 'key documentType country shareholderId'],
  ['PUT', [documents.one, documents.withoutLogin], 'key country shareholderId'],
  ['POST', agreedEndpoints.documents.download, 'id user token type'],
  ['POST', documents.linkDownload, 'id'],
  ['POST', documents.purpose, of<PaymentProof>()('name source reference userRecordId url')],
  ['PUT', documents.favourite, 'isFavorite'],
  ['PATCH', office.documents.status, 'status'],
  ['PATCH', office.documents.type, 'typeId'],
  ['DELETE', office.documents.one, 'reason'],
  ['POST', agreedOperatorEndpoints.questions.all, question],
  ['PATCH', agreedOperatorEndpoints.questions.one, question],
  ['POST', agreedEndpoints.questions.answer, 'userRecordId question'],
  ['POST', agreedEndpoints.questions.ofUser, of<GivenAnswer>()('id answer')],
  ['PATCH', agreedEndpoints.questions.answers, of<GivenAnswer>()('id answer')],

  // Company onboarding and its review
  [
    'POST',
    registration.create,
    'firstName lastName country companyNumber moreInfo companyName companyEmail companyTelephone hcaptcha',
  ],
  [
    'POST',
    agreedEndpoints.onboarding.company,
    of<CompanyUpdateBatch>()(
      'company companyDocuments shareholders shareholderDocuments companyAddresses selectedProducts',
      'subscription riskAssessment',
    ),
  ],
  [
    'PATCH',
    onboarding.details,
    of<OnboardingCompany>()(
      'reference name tradingName email identificationNumber type category subCategory taxIdOrEin website',
      'licensedCountry description country incorporationDate addresses status riskInfo legacyRiskInfo fraudCheck',
      'amlCheck isIndividualProfile isCompanyDetailsApproved complianceWatchlist isDemoConducted',
    ),
  ],
  ['PATCH', onboarding.addresses, 'companyAddresses'],
  ['PATCH', onboarding.applicant, 'isUBOCheck'],
  ['POST', onboarding.downloadLink, 'link'],
  ['PUT', onboarding.finalRisk, 'finalRisk'],
  ['PATCH', agreedEndpoints.shareholder.own, 'documents basicInformation'],
  ['PUT', agreedEndpoints.shareholder.download, 'documentKey'],
  ['POST', [agreedEndpoints.onboarding.shareLink, agreedEndpoints.shareholder.shareLink], 'mode countryCode telephone'],
  ['POST', agreedEndpoints.shareholder.verify, of<BiometricCapture>()('partnerParams images idInfo')],
  ['POST', profileChanges.all, of<ProfileChangeRequest>()('action userRecordId status')],
  ['DELETE', profileChanges.ofUser, 'userRecordId action'],
  ['POST', agreedEndpoints.registration.companies, 'query'],
  ['POST', agreedEndpoints.registration.details, user],
  ['POST', agreedEndpoints.officers.all, 'userRecordId onlyShareholders'],
  ['POST', [agreedEndpoints.officers.create, office.clients.officers], officer],
  ['PATCH', agreedEndpoints.officers.update, officer],
  ['POST', office.clients.verification, 'userRecordId'],
  ['POST', users.verificationLink, user],
  ['POST', [agreedEndpoints.supplementaryUsers.all, agreedEndpoints.supplementaryUsers.ofToken], 'dummy'],
  ['PATCH', agreedEndpoints.supplementaryUsers.one, ANY],
  ['PATCH', [office.policies.risk, office.policies.bankRisk], 'riskScores'],
  ['POST', office.policies.finalRisk, 'beneficialOwners entityAddress moneyLaundering amlChecks recalculate'],

  // Plans, rates, reports and other settings
  ['POST', agreedEndpoints.plans.all, plan],
  ['PUT', agreedEndpoints.plans.one, plan],
  ['POST', agreedEndpoints.currencies.trends, 'currencyFromId currencyToId'],
  ['POST', agreedEndpoints.currencies.alerts, of<NewCurrencyAlert>()('currencyFromId currencyToId low high frequency')],
  ['PATCH', agreedEndpoints.currencies.alert, of<CurrencyAlert>()('id currencyFrom currencyTo low high frequency')],
  ['PUT', currencies.favourites, 'favCurrencies'],
  ['POST', currencies.favouriteCounts, 'favCurrencies'],
  ['POST', agreedEndpoints.payments.bankDetails, 'countryCode nationalId accountNumber'],
  ['PATCH', bankAccounts.one, 'name'],
  ['POST', payerCode, of<PayerContact & { reference: string }>()('reference countryCode telephone')],
  ['PUT', payerCode, of<PayerContact & { reference: string; otp: string }>()('reference countryCode telephone otp')],
  ['POST', openedLinks.fingerprint, 'session'],
  ['POST', openedLinks.fraud, 'transactionAmount deviceId'],
  ['POST', session.sendOtp, 'reason'],
  [
    'POST',
    agreedEndpoints.webhooks.log,
    of<WebhookLogSearch>()('limit pageNo searchField searchValue startDate endDate'),
  ],
  ['PUT', office.settings, ANY],
  ['POST', office.liquidity.newProvider, 'providerName'],
  ['POST', office.liquidity.newChannel, channel],
  ['PATCH', office.liquidity.changedChannel, channel],
  [
    'POST',
    [agreedEndpoints.reports.own, agreedOperatorEndpoints.reports.ofClient],
    of<ReportPayload>()(
      'email format type dateFilters pageFilters whereQueryFilters ordering ip onBehalfOfUserRecordId otp',
    ),
  ],
  ['POST', agreedOperatorEndpoints.reports.referrals, 'lastThursdayDate'],

  // Requests without fields
  [
    'POST',
    [
      ...Object.values(withdrawals),
      ...[orders.cancel, orders.purposeDocument, agreedEndpoints.offers.clearActivity, recipients.verify],
      ...[bankAccounts.close, bankAccounts.reopen, paymentLinks.remind, cards.details, cards.renew, cards.termsAudit],
      ...[agreedEndpoints.deals.archive, agreedEndpoints.deals.duplicate, agreedEndpoints.invoices.refund],
      ...[
        agreedEndpoints.plans.makeDefault,
        agreedEndpoints.subscriptions.search,
        agreedEndpoints.onboarding.search,
        onboarding.risk,
      ],
      ...[onboarding.fraudCheck, onboarding.amlCheck],
      ...[onboarding.shareholderFraudCheck, onboarding.shareholderAmlCheck],
      ...[
        session.verifyEmail,
        session.logout,
        companies.multiUser,
        companies.passwordMail,
        authenticator.secret,
        authenticator.verify,
      ],
      ...[office.companies.paymentSetting, office.policies.bankRiskScore, office.documents.approval],
      ...[office.recipients.approve, office.recipients.reject, office.accounts.crimeReport],
      ...[
        agreedOperatorEndpoints.questions.toggle,
        agreedOperatorEndpoints.clients.documentCheck,
        agreedOperatorEndpoints.reconciliation.run,
      ],
    ],
    '',
  ],
  // Overrides its entry above, as this decision sends the state that it is based on.
  ['POST', withdrawals.acknowledge, 'state'],
  ['PATCH', [paymentLinks.cancel, openedLinks.receipt], ''],
  // The body is a list of ids.
  ['PATCH', office.payments.approvals, ''],
];

/** Allowed query parameters. Requests that aren't listed may have any. */
const queries: [method: string, paths: string | readonly string[], names: string][] = [
  ['PATCH', office.payments.approvals, 'status paymentStatus reference amount'],
  ['POST', agreedEndpoints.deals.inward, 'forceDebit'],
  ['POST', agreedEndpoints.subscriptions.search, 'limit skip companyId includeInactive orderBy'],
];

/**
 * Turns a table into a map from `METHOD path` to a list of names. An entry with several paths
 * gives one key for each: the passwords' entry becomes one key for `setPassword` and one for
 * `resetPassword`, both with `password` and `confirmPassword`. If a key occurs twice, a `Map`
 * keeps the later value, so the order of the table matters: `withdrawals.acknowledge` is first
 * covered by the group of requests without fields and then gets `state`. Moving it above the group
 * would undo that.
 */
const byRoute = (list: typeof bodies) =>
  new Map(
    list.flatMap(([method, paths, names]) => [paths].flat().map((path) => [`${method} ${path}`, names.split(' ')])),
  );
/**
 * Built once when the module loads, so the tables can't be extended later. The second map comes
 * from `queries` and is much smaller, as most routes have no list of parameters.
 */
const [fields, parameters] = [byRoute(bodies), byRoute(queries)];

/** The fields of a route, by its method and path. `undefined` if it has no list. */
export const fieldsOf = (route: string): readonly string[] | undefined => fields.get(route);

/** Refuses unknown fields and parameters: a misnamed one would otherwise be lost silently. */
export const demandKnownFields = createMiddleware(async (c, next) => {
  // Has to have the same form as the keys of the maps, with the method, a space and the path as
  // it's written in the endpoints. With a real id in place of the path's parameter, no lookup
  // would succeed.
  const route = routeOf(c);
  // Shared by parameters and fields; `kind` only goes into the message. Without a list it demands
  // nothing, which is how routes that aren't in `queries` accept any parameter.
  const demand = (allowedNames: string[] | undefined, names: string[], kind: string) => {
    // Finds the first name that isn't on the list, so a request with several wrong names hears
    // about them one at a time. Allowed names that are absent don't matter.
    const unknown = allowedNames && names.find((name) => !allowedNames.includes(name));
    // For example, a new API key requested with `userRecordId` and `label` gets a 400 that names
    // the route and the field `label`.
    if (unknown) refuse(400, `${route} takes no ${kind} "${unknown}".`);
  };
  // Comes before the checks for reads and lists, so it applies to every method and needs no body.
  // A search of subscriptions with `limit` and `skip` passes, one with `page` is refused.
  demand(parameters.get(route), Object.keys(c.req.query()), 'parameter');
  // A request without a route counts as a read, so it goes on to whatever answers it instead of
  // being reported as an unlisted change.
  const isRead = !route || c.req.method === 'GET';
  // A deletion without an entry gets an empty list, which is still a list: the request is allowed,
  // but any field in its body is refused. For other methods a missing entry stays undefined, which
  // the next line reports. Use `??` here, so that only a missing entry leads to the default.
  const allowedFields = fields.get(route) ?? (c.req.method === 'DELETE' ? [] : undefined);
  // This is what a developer sees after adding a route that changes something without listing it
  // in `bodies`. It answers directly and never calls `next`, so the handler doesn't run and
  // nothing changes.
  if (!isRead && !allowedFields) return c.json({ message: `Nobody may send ${route}: it names no field.` }, 501);
  // Both cases go on without reading the body. This must come after the line above, which has
  // already dealt with changes that have no list, and before the comparison, as `*` would
  // otherwise be taken for the name of a field.
  if (isRead || allowedFields?.includes(ANY)) return next();
  // A missing body or one that isn't JSON counts as an object without fields, so requests that
  // send nothing pass. Hono keeps the body that it has read, which is why the handler can call
  // `c.req.json()` again afterwards.
  const body = await c.req.json().catch(() => ({}));
  // Treats a single object as a list of one, so each object in a list is checked too: `[{ id: 1 },
  // { name: 'A' }]` gives `id` and `name`. Numbers have no keys, so a list of ids such as `[1201,
  // 1202]` gives no names and passes. An entry that is `null` is read as an empty object, because
  // `Object.keys` would throw. Only the outermost names are collected: a misspelt name inside a
  // nested object isn't noticed here.
  demand(
    allowedFields,
    [body].flat().flatMap((entry) => Object.keys(entry ?? {})),
    'field',
  );
  // Reached only when every name is allowed, so handlers may copy a whole body into a record, as
  // the one for favourite documents does.
  return next();
});
