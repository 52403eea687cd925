import { Service } from '@angular/core';
import { Observable, firstValueFrom, map } from 'rxjs';

import type { Notification } from '@app/domain/messages/notification';
import { type MoneyRequest, asMoneyRequest } from '@app/core/requests/money.request';
import type { NotificationTemplate } from '@app/domain/messages/notification.template';
import type { Page, PageRows } from '@app/core/requests/responses';
import type { BankAccount, LockedAmount, Wallet } from '@app/domain/wallets/wallet';
import type { RolePermission, TeamPermission } from '@app/core/permissions/client.team.permissions';
import { endpoint, endpoints } from '@app/core/requests/endpoints';
import { agreedOperatorEndpoints, operatorEndpoints } from '@app/core/requests/operator.endpoints';
import type { Company } from '@app/core/session/company';
import type { AuditLog } from '@app/domain/audit/audit';
import type { Currency } from '@app/domain/currencies/currency';
import type { EDocumentStatus, KycDocument } from '@app/domain/documents/document';
import type { ChangeDecision, FieldDecision, ProfileChangeRequest } from '@app/domain/onboarding/profile.action';
import type { Question } from '@app/domain/onboarding/questionnaire.state';
import type { Order, OrderPayout } from '@app/domain/orders/order';
import { withoutFinishedPayout } from '@app/domain/orders/queued.payout';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { AdminActionRequest, EUserAction } from './admin.action.request';
import type { Operator } from './admin.state';
import type { PlatformStatistics } from './platform.statistics';
import type {
  Acknowledgement,
  AdminAction,
  FreezableAccount,
  FreezeRequest,
  FxLimit,
  LockInRule,
  NewClient,
  MonitoredPage,
  PaymentApproval,
  PaymentNotice,
  PayoutRequest,
  BankingCircleAccount,
  BankingCircleTransaction,
  PlatformAccount,
  PlatformTransfer,
  ScheduleRecord,
  TransactionStatistics,
  UnfreezeRequest,
} from './operator.records';
import type { ApiAccess, SignInResult } from '@app/core/session/session';
import {
  type CompanySettings,
  EPlatformAccessType,
  type IdentityChecks,
  UserRecord,
} from '@app/core/session/user.record';
import { withCode } from '@app/core/requests/back.end.client';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import type { Seen } from '@app/core/requests/seen';
import type { EUserStatus } from '@app/core/session/user.profile';

import { type AvailableRole, CompanyTeamService } from './company.team.service';

export type { AvailableRole };

/** A role as operators manage it, with its permissions as a flat list. */
export interface RoleRecord {
  id: number;
  name: string;
  parentRoleId?: number | null;
  /** In seconds; replaces the platform's timeout. */
  overrideTimeout?: number | null;
  overrideMFATimeout?: number | null;
  isClient?: boolean;
  permissions?: TeamPermission[];
}

/** A role's permissions as sent to the back end: the whole selection, or everything. */
export type RoleGrants =
  | { roleId: Seen<number>; allowAllPermission: true }
  | ({ roleId: number } & Record<'menus' | 'submenus' | 'tabs' | 'miscs', RoleGrant[]>);

export type RoleGrant = Pick<TeamPermission, 'id' | 'name' | 'accessLevel'>;

/** A client's change request, with those parts of the client's record that lists show. */
export type ClientChange = Omit<ProfileChangeRequest, 'action'> &
  Partial<Pick<ProfileChangeRequest, 'action'>> & { id: number; createdAt?: string } & Partial<
    Pick<UserRecord, 'profile' | 'company' | 'onboardingData'>
  >;

interface UserResponse {
  user: UserRecord;
}

/** What can be requested in addition to a client's record. */
type UserParts = Partial<Record<'documents' | 'accounts' | 'wallets' | 'virtualAccounts', boolean>>;

interface UserDetails {
  documents?: KycDocument[];
  accounts?: Recipient[];
  wallets?: Wallet[];
  virtualAccounts?: BankAccount[];
}

interface DocumentResponse {
  document: KycDocument;
}

interface Policy {
  companySettings?: CompanySettings;
  blockB2BTransfer?: boolean;
}

export interface PaymentSetting {
  id: number;
  /** Whether exchanges are booked with a vendor before the client's money has arrived. */
  isPreBookFxEnabled?: boolean;
  autoFxDisabledVendors: number[] | null;
}

/** An email that has been sent and recorded. */
interface MessageResponse {
  message: Notification;
}

/** The session to use once a company has a team. */
export type MultiUserResponse = Pick<SignInResult, 'token' | 'permissions'>;

interface NewPassword {
  id: number;
  email: string;
  password: string;
  confirmPassword: string;
}

type Id = number | string;

/** An operator's credit to a client's wallet, or a debit from it. */
export interface WalletCorrection {
  actionType: string;
  actionableAmount: number;
  comment: string;
}

/** A bank payment that wasn't credited to the wallet automatically. */
export interface InboundPayment {
  amount: number;
  comment: string;
  vendorTransactionId: string;
  /** The bank of the platform's account that received the payment. */
  collectionAccountBank: string;
  senderAccount: string;
  senderName: string;
  bankCode: string;
}

const { clientWallets, companies, messages, users } = endpoints;
const backOffice = operatorEndpoints;

/** Values of the `customerType` filter for the platform's accounts. */
export const CustomerType = { lumraCust: 'lumraCust', nonLumraCust: 'nonLumraCust' } as const;

/** Turns the lists in these fields into comma-separated values. */
const withJoinedLists = (query: object, ...fields: string[]) =>
  Object.fromEntries(
    Object.entries(query).map(([name, value]) => [
      name,
      fields.includes(name) && Array.isArray(value) ? value.join(',') : value,
    ]),
  );

/** Requests of the back office, and some of the client area. */
@Service()
export class AdminService extends CompanyTeamService {
  /** Gives the signed-in client's company a team, and returns a session that includes it. */
  enableMultiUser(): Promise<MultiUserResponse> {
    return firstValueFrom(this.api.post<MultiUserResponse>(companies.multiUser));
  }

  /** Roles whose names contain the text: those of operators, or those of clients if `isAdmin` is `false`. */
  getAvailableAdminRoles(search: string, isAdmin = true): Observable<{ items: AvailableRole[] }> {
    const role = isAdmin ? EPlatformAccessType.LUMRA_ADMIN : EPlatformAccessType.NORMAL_CLIENT;
    return this.api.list(backOffice.roles.available, { search, role });
  }

  /** Creates an operator's account. */
  saveUser(user: Partial<UserRecord>, code: ConfirmationCode): Observable<UserResponse> {
    return this.api.requestWithCode(code, 'POST', users.operators, {}, user);
  }

  getAdminUsers(query: object): Observable<Page<UserRecord>> {
    return this.api.list(users.operators, query);
  }

  /** Creates a member of a company's team, who gets an email to set a password. Operators need a code if a role is included. */
  saveUserProfile(user: Partial<UserRecord>, companyId: number, code?: ConfirmationCode): Observable<UserResponse> {
    return this.api.post(endpoint(companies.users, { companyId }), user, withCode(code));
  }

  updateUserProfile(
    id: number,
    companyId: number,
    changes: Partial<UserRecord>,
    code?: string,
  ): Observable<Partial<UserResponse>> {
    return this.api.patch(endpoint(companies.user, { companyId, id }), changes, withCode(code));
  }

  /** Blocks, archives or reactivates a member. */
  updateMemberStatus(id: Seen<number>, companyId: number, status: EUserStatus): Observable<Partial<UserResponse>> {
    return this.updateUserProfile(id, companyId, { id, profile: { status } });
  }

  sendEmailVerificationLink(user: UserRecord, code: ConfirmationCode): Observable<unknown> {
    return this.api.requestWithCode(code, 'POST', users.verificationLink, { id: user.id }, user);
  }

  /** Emails a link to set a password. */
  sendPasswordMail(companyId: number, id: number, code: ConfirmationCode): Observable<{ message?: string }> {
    return this.api.requestWithCode(code, 'POST', companies.passwordMail, { companyId, id }, {});
  }

  /** Sets another person's password. */
  changeUserPassword({ profile }: { profile: NewPassword }, code: ConfirmationCode): Observable<unknown> {
    return this.api.requestWithCode(code, 'POST', users.newPassword, { profileId: profile.id }, { profile });
  }

  /** The report arrives by email later. */
  getReport({ format, ...report }: { format: { value: string }; otp?: string }): Promise<unknown> {
    return firstValueFrom(
      this.api.post(
        agreedOperatorEndpoints.reports.ofClient,
        { ...report, format: format.value },
        withCode(report.otp),
      ),
    );
  }

  getEmailTemplates(): Observable<{ templates: NotificationTemplate[] }> {
    return this.api.list(messages.templates, {}, 'templates');
  }

  /** `attachments` are the storage keys of uploaded files, and `from` is one of `senders`. */
  sendUserMessage(
    id: Id,
    subject: string,
    message: string,
    attachments: readonly string[],
    from: string,
  ): Observable<MessageResponse> {
    return this.api.post(endpoint(messages.toUser, { id }), { subject, message, attachments, from });
  }

  sendOrderMessage(
    id: Id,
    subject: string,
    message: string,
    attachments: readonly string[],
  ): Observable<MessageResponse> {
    return this.api.post(endpoint(messages.aboutOrder, { id }), { subject, message, attachments });
  }

  /** Sends a message about a transfer request. */
  sendRequestMessage(
    id: Id,
    subject: string,
    message: string,
    attachments: readonly string[],
  ): Observable<MessageResponse> {
    return this.api.post(endpoint(messages.aboutRequest, { id }), { subject, message, attachments });
  }

  // A client's money

  updateWallet(
    walletId: Seen<number>,
    mode: string,
    correction: WalletCorrection,
    code: ConfirmationCode,
  ): MoneyRequest<{ wallet: Wallet }> {
    return asMoneyRequest(
      this.api.requestWithCode(code, 'POST', clientWallets.transactions, { walletId, mode }, correction),
    );
  }

  manualInboundPayment(
    walletId: Seen<number>,
    mode: string,
    payment: InboundPayment,
    code: ConfirmationCode,
  ): MoneyRequest<{ message: string }> {
    return asMoneyRequest(
      this.api.requestWithCode(code, 'POST', clientWallets.inboundPayments, { walletId, mode }, payment),
    );
  }

  generateLockedBalanceLogs(walletId: number, query: object): Observable<{ lockedAmountLogs: Page<LockedAmount> }> {
    return this.api.list(endpoint(clientWallets.lockedLogs, { walletId }), query, 'lockedAmountLogs', 'items');
  }

  createVirtualAccount(
    userId: string,
    isAdminAccount: boolean | null,
    newAccountName: string,
    virtualAccountProvider?: string,
    virtualAccountCurrency?: string,
  ): Observable<{ account: BankAccount }> {
    const account = { newAccountName, isAdminAccount, virtualAccountProvider, virtualAccountCurrency };
    return this.api.post(endpoint(agreedOperatorEndpoints.clients.bankAccounts, { userId }), account);
  }

  // Clients

  getUsers(query: object): Observable<Page<UserRecord>> {
    return this.api.list(backOffice.clients.all, query);
  }

  getClientByReference(reference: string): Observable<{ result: UserRecord }> {
    return this.api.one(endpoint(backOffice.clients.byReference, { reference }), 'result');
  }

  /** Returns a client's record and the requested parts, each under its own name. */
  getUserDetails(id: Id, parts: UserParts = {}): Observable<UserResponse & UserDetails> {
    return this.api.one(endpoint(users.details, { id }), 'user', parts);
  }

  /** Creates a company with its first user. */
  saveClientUser(client: NewClient): Observable<unknown> {
    return this.api.post(backOffice.clients.all, client);
  }

  addOfficer(officer: { userRecordId: number } & object): Observable<{ success: boolean }> {
    return this.api.post(endpoint(backOffice.clients.officers, { userId: officer.userRecordId }), officer);
  }

  getAnswers(userId: Id, query: object): Observable<Page<Question>> {
    return this.api.list(endpoint(backOffice.clients.answers, { userId }), query);
  }

  /** The identity vendor's data about a client. */
  getUserAMLDetails(userId: Id): Observable<{ kycVendorData?: IdentityChecks }> {
    return this.api.get(endpoint(backOffice.clients.identityData, { userId }));
  }

  getContegoReport(userId: Id): Observable<{ reportLink: string }> {
    return this.api.get(endpoint(backOffice.clients.report, { userId }));
  }

  triggerAutoVerification(client: { userRecordId: Id }): Observable<UserResponse> {
    return this.api.post(endpoint(backOffice.clients.verification, { userId: client.userRecordId }), client);
  }

  /** Emails a link to set a new password. */
  forgotPassword(email: string, code: ConfirmationCode): Observable<unknown> {
    return this.api.requestWithCode(code, 'POST', endpoints.session.forgotPassword, {}, { email });
  }

  transactionStatsRequest(userId: Id): Observable<{ result?: TransactionStatistics }> {
    return this.api.get(endpoint(backOffice.clients.statistics, { userId }));
  }

  getUserOrderAnalytics(userId: Id): Observable<{ userRecord?: Record<string, unknown> }> {
    return this.api.get(endpoint(backOffice.clients.analytics, { userId }));
  }

  /** Bank accounts of the client's recipients. */
  getUserAccountDetails(userId: Id, query: object): Observable<{ accounts: PageRows<Recipient> }> {
    return this.api.list(endpoint(backOffice.clients.recipients, { userId }), query, 'accounts');
  }

  getUserWallets(userId: Id, query: object): Observable<{ wallets: PageRows<Wallet> }> {
    return this.api.list(endpoint(backOffice.clients.wallets, { userId }), query, 'wallets');
  }

  getUserWalletDetails(userId: Id, currencyId: Id): Observable<{ wallet: Wallet }> {
    return this.api.one(endpoint(backOffice.clients.wallet, { userId, currencyId }), 'wallet');
  }

  /** The addresses from which a client's own systems may call the API, and how many keys the client has. */
  getApiAccess(userId: Id): Observable<{ apiKeyData?: ApiAccess; keys: number }> {
    return this.api.get(endpoint(backOffice.clients.apiAccess, { userId }));
  }

  saveApiAddresses(userId: Id, ips: string[]): Observable<unknown> {
    return this.api.patch(endpoint(backOffice.clients.apiAccess, { userId }), { ips });
  }

  revokeApiAccess(userId: Id): Observable<unknown> {
    return this.api.delete(endpoint(backOffice.clients.apiAccess, { userId }));
  }

  // Operators' actions on a client

  /** Revokes or restores access, archives, unarchives or deletes. Actions on another operator need a code. */
  archiveAdminProfile(
    userId: Seen<Id>,
    action: AdminActionRequest,
    code: ConfirmationCode | null,
  ): Observable<UserResponse> {
    return this.api.post(endpoint(backOffice.actions.all, { userId }), action, withCode(code));
  }

  /** Returns the latest action of this kind. */
  fetchAdminActions(userId: Id, entity: string, action: EUserAction): Observable<{ item?: AdminAction }> {
    return this.api.get(endpoint(backOffice.actions.latest, { userId, action }), { entity });
  }

  listAdminActions(userId: Id, action: EUserAction, query: object): Observable<Page<AdminAction>> {
    return this.api.list(endpoint(backOffice.actions.ofKind, { userId, action }), query);
  }

  /** The client's accounts of one type that can be frozen. */
  getAccounts(entityType: string, userId: Id): Observable<{ result: FreezableAccount[] }> {
    return this.api.list(endpoint(backOffice.clients.accounts, { userId, entityType }), {}, 'result');
  }

  freezeAccount(userId: Seen<Id>, freeze: FreezeRequest): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.post(endpoint(backOffice.actions.freezes, { userId }), freeze));
  }

  unfreeze(release: Seen<UnfreezeRequest>): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.post(backOffice.actions.unfreeze, release));
  }

  // Changes requested by clients

  getProfileChanges(query: object): Observable<Page<ClientChange>> {
    return this.api.list(backOffice.changes.all, query);
  }

  /** Decides on a single field. */
  updateSingleProfileRecord(id: Seen<Id>, decision: FieldDecision): Observable<{ success: boolean }> {
    return this.api.patch(endpoint(backOffice.changes.field, { id }), decision);
  }

  /** Decides on the whole request. */
  updateProfileRecord(id: Seen<Id>, decision: ChangeDecision): Observable<unknown> {
    return this.api.patch(endpoint(backOffice.changes.one, { id }), decision);
  }

  // A client's documents

  setDocumentStatus(
    userId: Id,
    documentId: Seen<Id>,
    status: EDocumentStatus,
    code: ConfirmationCode,
  ): Observable<DocumentResponse & { canStateCanBeApproved: boolean; isKYBDone: boolean }> {
    return this.api.requestWithCode(code, 'PATCH', backOffice.documents.status, { userId, documentId }, { status });
  }

  updateUserDocumentType(userId: Id, documentId: Seen<Id>, typeId: string): Observable<Partial<DocumentResponse>> {
    return this.api.patch(endpoint(backOffice.documents.type, { userId, documentId }), { typeId });
  }

  /** Toggles the pre-approval. */
  markDocumentAsPreApproved(userId: Id, documentId: Seen<Id>, code: ConfirmationCode): Observable<DocumentResponse> {
    return this.api.requestWithCode(code, 'POST', backOffice.documents.approval, { userId, documentId }, {});
  }

  /** `userId` is the operator who deletes the document. */
  deleteDocument(
    documentId: Seen<Id>,
    userId: Id,
    body: { reason: string },
  ): Observable<{ success: boolean; message: string }> {
    return this.api.delete(endpoint(backOffice.documents.one, { userId, documentId }), {}, body);
  }

  // Policies, limits and risk

  getPolicies(userId: Id): Observable<{ policy?: Policy }> {
    return this.api.get(endpoint(backOffice.policies.ofUser, { userId }));
  }

  getPoliciesByCompanyId(companyId: Id): Observable<{ policy?: Policy }> {
    return this.api.get(endpoint(backOffice.policies.ofCompany, { companyId }));
  }

  /** Saves the given policies and leaves the others unchanged. */
  createPolicies({ id, ...policies }: { id: Id } & Partial<CompanySettings>): Observable<unknown> {
    return this.api.patch(endpoint(backOffice.policies.ofUser, { userId: id }), policies);
  }

  /** Risk scores are JSON, here and in the methods below. */
  getUserRiskDetails(userId: Id): Observable<{ riskScores: string | null }> {
    return this.api.get(endpoint(backOffice.policies.risk, { userId }));
  }

  updateRiskDetails(userId: Id, riskScores: string): Observable<Partial<UserResponse>> {
    return this.api.patch(endpoint(backOffice.policies.risk, { userId }), { riskScores });
  }

  calculateFinalRiskScore(userId: Id, answers: Record<string, boolean>): Observable<UserResponse> {
    return this.api.post(endpoint(backOffice.policies.finalRisk, { userId }), answers);
  }

  getBankRiskDetails(userId: Id): Observable<{ riskScores: string; bankRisk: string; lastUpdatedOn: string }> {
    return this.api.get(endpoint(backOffice.policies.bankRisk, { userId }));
  }

  updateBankRiskDetails(userId: Id, riskScores: string): Observable<Partial<UserResponse & { lastUpdatedOn: string }>> {
    return this.api.patch(endpoint(backOffice.policies.bankRisk, { userId }), { riskScores });
  }

  calculateBankAccountRiskScore(userId: Id): Observable<UserResponse & { lastUpdatedOn: string }> {
    return this.api.post(endpoint(backOffice.policies.bankRiskScore, { userId }));
  }

  getCompanySettingsById(companyId: Id, query: object): Observable<Page<LockInRule>> {
    return this.api.list(endpoint(backOffice.companies.rules, { companyId }), query);
  }

  addCompanySettings(rule: LockInRule): Observable<{ success: boolean }> {
    return this.api.post(backOffice.companies.newRule, rule);
  }

  updateCompanySettings(rule: Partial<LockInRule> & { id: Seen<number> }): Observable<{ success: boolean }> {
    return this.api.patch(endpoint(backOffice.companies.rule, { id: rule.id }), rule);
  }

  deleteCompanySettings(id: Seen<Id>): Observable<{ success: boolean }> {
    return this.api.delete(endpoint(backOffice.companies.rule, { id }));
  }

  getCurrenciesLimits(companyId: Id, query: object): Observable<{ data: Page<FxLimit> }> {
    return this.api.list(endpoint(backOffice.companies.limits, { companyId }), query, 'data', 'items');
  }

  setClientFxLimit(limit: Omit<FxLimit, 'id'>): Observable<{ status: string }> {
    return this.api.post(backOffice.companies.newLimit, limit);
  }

  updateClientFxLimit(limit: Partial<FxLimit> & { id: Seen<FxLimit['id']> }): Observable<{ status: string }> {
    return this.api.patch(endpoint(backOffice.companies.limit, { id: limit.id }), limit);
  }

  deleteClientFxLimit(id: Seen<Id>): Observable<{ status: string }> {
    return this.api.delete(endpoint(backOffice.companies.limit, { id }));
  }

  getUserPaymentSetting(userId: Id): Observable<{ settings?: PaymentSetting }> {
    return this.api.get(endpoint(backOffice.companies.paymentSetting, { userId }));
  }

  /** Toggles `isPreBookFxEnabled`. */
  updateUserPaymentSetting(userId: Id): Observable<{ setting: PaymentSetting }> {
    return this.api.post(endpoint(backOffice.companies.paymentSetting, { userId }));
  }

  /** Vendors that can run exchanges automatically. */
  getVendorsList(): Observable<{ vendorsList: { id: number; name?: string }[] }> {
    return this.api.list(backOffice.companies.vendors, {}, 'vendorsList');
  }

  /** `companyId` is the id of the payment setting. */
  updateDisabledVendors(setting: { companyId: Id; disabledVendors: number[] }): Observable<unknown> {
    return this.api.patch(endpoint(backOffice.companies.disabledVendors, { id: setting.companyId }), setting);
  }

  // Companies

  /** Sends the request at once, without waiting for a subscriber. */
  getCompanyById(companyId: Id): Promise<{ result: Company }> {
    return firstValueFrom(
      this.api.one<{ result: Company }>(endpoint(backOffice.companies.one, { companyId }), 'result'),
    );
  }

  getRegisteredCompanies(query: object): Observable<Page<Company>> {
    return this.api.list(backOffice.companies.all, query);
  }

  /** `companyIds` are separated by commas. */
  getCompanyNameArray(query: { companyIds: string }): Observable<{ companies: Company[] }> {
    return this.api.list(backOffice.companies.names, query, 'companies');
  }

  // Operators and their roles

  /** The operators who can be mentioned in notes. */
  getAllAdminRoles(query: { search: string }): Observable<{ items: Operator[] }> {
    return this.api.list(backOffice.roles.mentions, query);
  }

  getAvailableAdminUsers(search: string, roleId: Id): Observable<{ items: Operator[] }> {
    return this.api.list(endpoint(backOffice.roles.people, { roleId }), { search });
  }

  notifyMentionedUser(mention: { userIds: number[]; noteId: number }): Observable<unknown> {
    return this.api.post(backOffice.mentions, mention);
  }

  getRoleById(id: Id): Observable<{ userRole: AvailableRole }> {
    return this.api.one(endpoint(backOffice.roles.one, { id }), 'userRole');
  }

  /** Not used by any page yet. */
  getRoleByUserId(userId: Id): Observable<{ role: AvailableRole & { overrideMFATimeout?: number } }> {
    return this.api.one(endpoint(backOffice.roles.ofUser, { userId }), 'role');
  }

  /** Returns the parent of a role. The name of the parent's own parent is the department. */
  getParentRole(name: string): Observable<{ parentRole?: AvailableRole }> {
    return this.api.get(endpoint(backOffice.roles.parent, { name }));
  }

  getAdminParentRole(search: string): Observable<{ items: AvailableRole[] }> {
    return this.api.list(backOffice.roles.parents, { search });
  }

  getRoles(
    query: object,
  ): Observable<
    Page<Omit<RoleRecord, 'permissions'>> & { permissions?: PageRows<RolePermission & { roleId: number }> }
  > {
    return this.api.list(backOffice.roles.all, query);
  }

  getPermissions(query: { screen: string; entityType?: string }): Observable<{ permissions: TeamPermission[] }> {
    return this.api.list(backOffice.roles.permissions, query, 'permissions');
  }

  saveRolePermission(grants: RoleGrants): Observable<unknown> {
    return this.api.post(endpoint(backOffice.roles.grants, { roleId: grants.roleId }), grants);
  }

  saveAdminRole(role: Omit<RoleRecord, 'id'>): Observable<{ role: RoleRecord }> {
    return this.api.post(backOffice.roles.all, role);
  }

  updateUserRole(role: Partial<RoleRecord> & { id: number }): Observable<{ userRole: RoleRecord }> {
    return this.api.patch(endpoint(backOffice.roles.one, { id: role.id }), role);
  }

  deleteAdminRole({ id }: { id: Seen<number> }, profile: UserRecord, code: ConfirmationCode): Observable<unknown> {
    return this.api.requestWithCode(code, 'DELETE', backOffice.roles.one, { id }, { profile });
  }

  // Orders

  getOrderByReference(reference: string): Observable<{ order?: Order; message?: string }> {
    return this.api.get(endpoint(backOffice.orders.byReference, { reference }));
  }

  /** A liquidity vendor's rate for an amount, valid until the quote expires. */
  getAllEscrowRates(query: {
    conversionType: string;
    currencyFrom: string;
    currencyTo: string;
    amount: number;
  }): Observable<{ rate: number; quoteId: string; expiry: number | string }> {
    return this.api.get(backOffice.orders.escrowRates, query);
  }

  convertFromEscrow(
    id: Seen<Id>,
    quote: { exchangeMethod: string; quoteId?: string },
    code: ConfirmationCode,
  ): Observable<{ order: Order; rate: number }> {
    return this.api.requestWithCode(code, 'POST', backOffice.orders.fromEscrow, { id }, quote);
  }

  /** Sets the rate from a vendor's record as the rate at which the order was executed. */
  saveConversionRate(id: Seen<Id>, rateId: Id): Observable<{ order: Order }> {
    return this.api.patch(endpoint(backOffice.orders.executedRate, { id }), { rateId });
  }

  getEscrowBalance(currencyId: Id, accountType: string | null): Observable<{ balance: number }> {
    return this.api.get(endpoint(backOffice.orders.escrowBalance, { currencyId }), { accountType });
  }

  // Transfer requests and payouts

  getTransferRequests(query: object): Observable<Page<TransferRequest>> {
    return this.api.list(backOffice.requests.all, withJoinedLists(query, 'currencyId'));
  }

  /** Without `proceed` the request is disputed, which needs no code. */
  acknowledgeTransferRequest(
    requestId: Seen<Id>,
    proceed: boolean,
    code: ConfirmationCode | null,
    paymentMode: Acknowledgement['paymentMode'] = null,
    currencyCloudWTR: Acknowledgement['currencyCloudWTR'] = null,
    error: Acknowledgement['error'] = null,
    flutterwaveBankCode: Acknowledgement['flutterwaveBankCode'] = null,
    fcmbBankCode: Acknowledgement['fcmbBankCode'] = null,
    gatewayTransactionID: Acknowledgement['gatewayTransactionID'] = null,
    sendPurpose: Acknowledgement['sendPurpose'] = null,
    accountFrom: string | null = null,
    /** The state that the operator saw, so that a request that arrives late can't override a newer decision. */
    state?: TransferRequest['state'],
  ): MoneyRequest<{ request: TransferRequest }> {
    const payout = { flutterwaveBankCode, fcmbBankCode, gatewayTransactionID, sendPurpose };
    const acknowledgement: Acknowledgement = { proceed, paymentMode, currencyCloudWTR, error, ...payout };
    const body = { ...acknowledgement, sourceBankName: accountFrom, ...(state && { state }) };
    return asMoneyRequest(
      this.api.post(endpoint(backOffice.requests.acknowledge, { requestId }), body, withCode(code)),
    );
  }

  archiveTransferRequest(id: Seen<Id>): Observable<unknown> {
    return this.api.delete(endpoint(backOffice.requests.one, { id }));
  }

  /** `id` is the wallet's. The operation "ack" keeps the frozen amount, any other returns it. */
  acknowledgeWalletFreezeRequest(
    freeze: {
      id: Id;
      amount: number;
      reference: Seen<string>;
      operation: string;
    },
    code: ConfirmationCode,
  ): MoneyRequest<{ request: TransferRequest }> {
    return asMoneyRequest(
      this.api.requestWithCode(code, 'POST', backOffice.requests.walletFreeze, { id: freeze.id }, freeze),
    );
  }

  getPaymentApproval(query: object): Observable<{ approvals: PageRows<PaymentApproval>; metadata: { total: number } }> {
    return this.api.list(backOffice.payments.approvals, query, 'approvals');
  }

  addToPaymentQueue(
    reference: Seen<string>,
    amount: number,
    { id: recipientId }: Seen<Recipient>,
    outwardPaymentType: string,
    code: ConfirmationCode,
  ): MoneyRequest<{ record: PaymentApproval }> {
    const payout: PayoutRequest = { reference, amount, recipientId, outwardPaymentType };
    return asMoneyRequest(this.api.requestWithCode(code, 'POST', backOffice.payments.queue, {}, payout));
  }

  addToPaymentQueueManual(
    reference: string,
    amount: number,
    recipientId: Id,
    outwardPaymentType: string,
    payload: OrderPayout,
    code: ConfirmationCode,
  ): MoneyRequest<{ record: PaymentApproval }> {
    const payout: PayoutRequest = { reference, amount, recipientId, outwardPaymentType, payload };
    return asMoneyRequest(this.api.requestWithCode(code, 'POST', backOffice.payments.approvals, {}, payout));
  }

  paymentApprovalStatus(reference: string): Observable<{ paymentApproval?: PaymentApproval }> {
    return this.api
      .maybe<{ paymentApproval?: PaymentApproval }>(endpoint(backOffice.payments.status, { reference }))
      .pipe(map(withoutFinishedPayout));
  }

  updateApprovalStatus(query: object, ids: Seen<number>[]): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.patch(backOffice.payments.approvals, ids, {}, query));
  }

  /** `kind` limits the list to orders or requests. */
  getMonitoredTransactions(query: {
    page: number;
    customPageSize: number;
    kind?: string;
    searchQuery?: string;
  }): Observable<MonitoredPage> {
    return this.api.list(backOffice.monitored, query);
  }

  /** Payouts in the manual queue can be deleted without a code. */
  deletePaymentApproval({ id }: { id: Seen<Id> }, code: ConfirmationCode | null): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.delete(endpoint(backOffice.payments.one, { id }), withCode(code)));
  }

  // Recipients of all clients

  listBeneficiary(query: object): Observable<Page<Recipient>> {
    return this.api.list(backOffice.recipients.all, query);
  }

  getBeneficiaryById(id: Id): Observable<{ account: Recipient }> {
    return this.api.one(endpoint(backOffice.recipients.one, { id }), 'account');
  }

  /** Recipients of other clients with the same reference. */
  getSameBeneficiary(reference: string): Observable<{ accounts: Recipient[] }> {
    return this.api.list(endpoint(backOffice.recipients.same, { reference }), {}, 'accounts');
  }

  approveBeneficiary(id: Seen<Id>): Observable<unknown> {
    return this.api.post(endpoint(backOffice.recipients.approve, { id }));
  }

  rejectBeneficiary(id: Seen<Id>): Observable<unknown> {
    return this.api.post(endpoint(backOffice.recipients.reject, { id }));
  }

  // Accounts of the platform and its partners

  getAdminAccounts(query: object = {}): Observable<Page<Recipient>> {
    return this.api.list(backOffice.accounts.all, withJoinedLists(query, 'currencyId', 'fundType'));
  }

  getAccountDetails(id: Id): Observable<{ account: Recipient }> {
    return this.api.one(endpoint(backOffice.accounts.one, { id }), 'account');
  }

  listAdminVirtualAccounts(currency: string): Observable<{ accounts: BankAccount[] }> {
    return this.api.list(backOffice.accounts.virtual, { currency }, 'accounts');
  }

  virtualAccountDetails(id: Id): Observable<{ account: BankAccount }> {
    return this.api.one(endpoint(backOffice.accounts.virtualOne, { id }), 'account');
  }

  createAdminVirtualAccount(account: PlatformAccount): Observable<unknown> {
    return this.api.post(backOffice.accounts.virtual, account);
  }

  updateAdminVirtualAccount(id: Id, account: Partial<PlatformAccount>): Observable<unknown> {
    return this.api.patch(endpoint(backOffice.accounts.virtualOne, { id }), account);
  }

  deleteAdminVirtualAccount(id: Seen<Id>, code: ConfirmationCode): Observable<unknown> {
    return this.api.requestWithCode(code, 'DELETE', backOffice.accounts.virtualOne, { id });
  }

  transferFromAdminVirtualAccount(transfer: PlatformTransfer, code: ConfirmationCode): MoneyRequest<object> {
    return asMoneyRequest(this.api.requestWithCode(code, 'POST', backOffice.accounts.transfers, {}, transfer));
  }

  /** The report is emailed to the operator. */
  downloadFincrimeReports(userId: Id): Observable<unknown> {
    return this.api.post(endpoint(backOffice.accounts.crimeReport, { userId }));
  }

  getBankingCircleAccounts(): Observable<{ accounts: { result: BankingCircleAccount[] } }> {
    return this.api.list(backOffice.accounts.bankingCircle, {}, 'accounts', 'result');
  }

  getBankingCircleTransactions(query: {
    PageNumber: number;
    PageSize: number;
  }): Observable<{ transactions: { result: BankingCircleTransaction[] } }> {
    return this.api.list(backOffice.accounts.bankingCircleTransactions, query, 'transactions', 'result');
  }

  getFlutterwaveBalances(): Observable<{ balances: { currency: string; balance: number }[] }> {
    return this.api.list(backOffice.accounts.flutterwave, {}, 'balances');
  }

  getFlutterwaveNGNBalance(): Observable<{ balance: number }> {
    return this.api.get(backOffice.accounts.flutterwaveNaira);
  }

  /** Reports a payment on behalf of a bank that didn't. */
  fireManualPaymentWebhook(notice: PaymentNotice, code: ConfirmationCode): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.requestWithCode(code, 'POST', backOffice.accounts.webhook, {}, notice));
  }

  // Follow-ups

  getScheduledOrder(reference: string): Observable<{ scheduleOrder?: ScheduleRecord }> {
    return this.api.maybe(endpoint(backOffice.schedules.ofReference, { reference }));
  }

  /** Schedules or assigns a record for the first time. */
  manageOrder(schedule: Partial<ScheduleRecord> & { reference: Seen<string> }): Observable<{ data: ScheduleRecord }> {
    return this.api.post(backOffice.schedules.all, schedule);
  }

  updateScheduledOrder(schedule: Partial<ScheduleRecord> & { caseManagementId: Seen<number> }): Observable<unknown> {
    return this.api.patch(endpoint(backOffice.schedules.one, { id: schedule.caseManagementId }), schedule);
  }

  /** Deletes a schedule or a snooze. The assignee stays. */
  deleteScheduledOrder(id: Seen<Id>): Observable<unknown> {
    return this.api.delete(endpoint(backOffice.schedules.date, { id }));
  }

  /** Support cases about the recipient of a payment, or about recipients with a similar name. */
  getSimilarTickets<T extends object>(query: object): Observable<Page<T>> {
    return this.api.list(backOffice.schedules.similar, query);
  }

  // The platform

  editCurrency(currency: Partial<Currency> & { id: Seen<Currency['id']> }): Observable<{ currency: Currency }> {
    return this.api.patch(endpoint(backOffice.currency, { id: currency.id }), currency);
  }

  getAuditLogs(query: object): Observable<Page<AuditLog>> {
    return this.api.list(backOffice.auditLogs, query);
  }

  getStatistics(): Observable<PlatformStatistics> {
    return this.api.get(backOffice.statistics);
  }

  /** Failed sign-ins. */
  getIncorrectLogins<T extends object>(query: object): Observable<Page<T>> {
    return this.api.list(backOffice.incorrectLogins, query);
  }

  getTemplates(query: object): Observable<Page<NotificationTemplate & { id: number }>> {
    return this.api.list(messages.templates, query);
  }

  getTemplateDetails(id: Id): Observable<{ template?: NotificationTemplate }> {
    return this.api.get(endpoint(backOffice.template, { id }));
  }

  createTemplate(template: Partial<NotificationTemplate>): Observable<unknown> {
    return this.api.post(messages.templates, template);
  }

  updateTemplate(template: NotificationTemplate & { id: Id }): Observable<unknown> {
    return this.api.put(endpoint(backOffice.template, { id: template.id }), template);
  }

  deleteTemplate(id: Seen<Id>): Observable<unknown> {
    return this.api.delete(endpoint(backOffice.template, { id }));
  }
}
