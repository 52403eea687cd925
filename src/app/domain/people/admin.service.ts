import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import type { Notification } from '@app/domain/messages/notification';
import type { NotificationTemplate } from '@app/domain/messages/template';
import type { Page } from '@app/core/requests/answers';
import type { BankAccount, LockedAmount, Wallet } from '@app/domain/wallets/wallet';
import type { RolePermission } from '@app/core/permissions/client.team.permissions';
import { environment } from '@env';
import { endpoint, endpoints } from '@app/core/requests/endpoints';
import type { SignInResult } from '@app/core/session/session';
import { EPlatformAccessType, UserRecord } from '@app/core/session/user.record';
import { backEndClient, withCode } from '@app/core/requests/back.end.client';

/** A role as the back end sends it. */
export interface AvailableRole {
  id: number;
  name: string;
  permissions: RolePermission[];
  parentRole?: { name: string };
}

interface UserAnswer {
  user: UserRecord;
}

/** An e-mail that has been sent and recorded. */
interface MessageAnswer {
  message: Notification;
}

/** A session that holds once a company has a team. */
export type MultiUserAnswer = Pick<SignInResult, 'token' | 'permissions'>;

interface NewPassword {
  id: number;
  email: string;
  password: string;
  confirmPassword: string;
}

type Id = number | string;

/** An operator's credit to a client's wallet, or a debit. */
export interface WalletCorrection {
  actionType: string;
  actionableAmount: number;
  comment: string;
}

/** A bank payment that has not found its way into the wallet by itself. */
export interface InboundPayment {
  amount: number;
  comment: string;
  vendorTransactionId: string;
  /** The bank of the platform's account that received it. */
  collectionAccountBank: string;
  senderAccount: string;
  senderName: string;
  bankCode: string;
}

const { clientWallets, companies, messages, users } = endpoints;

/** The back-office operations that the client area shares. */
@Service()
export class AdminService {
  private readonly api = backEndClient(environment.apiUrl);

  getCompanyPermissions(companyId: number): Observable<{ rolePermissions: RolePermission[] }> {
    return this.api.get(endpoint(companies.permissions, { companyId }));
  }

  getCompanyRoles(companyId: number): Observable<{ roles: AvailableRole[] }> {
    return this.api.get(endpoint(companies.roles, { companyId }));
  }

  /** Turns the company of the signed-in client into one with a team, and gives the session that knows of it. */
  enableMultiUser(): Promise<MultiUserAnswer> {
    return firstValueFrom(this.api.post<MultiUserAnswer>(companies.multiUser));
  }

  /** The roles of operators, or else those of clients, whose names hold the text. */
  getAvailableAdminRoles(search: string, isAdmin = true): Observable<{ items: AvailableRole[] }> {
    const role = isAdmin ? EPlatformAccessType.LUMRA_ADMIN : EPlatformAccessType.NORMAL_CLIENT;
    return this.api.get('/admin/roles/available-roles', { search, role });
  }

  /** Creates an operator's account. */
  saveUser(user: Partial<UserRecord>): Observable<UserAnswer> {
    return this.api.post(users.operators, user);
  }

  getAdminUsers(query: object): Observable<Page<UserRecord>> {
    return this.api.get(users.operators, query);
  }

  getClientUsers(query: object, companyId: number): Observable<Page<UserRecord>> {
    return this.api.get(endpoint(companies.users, { companyId }), query);
  }

  /** Creates a member of a company's team, who gets an e-mail to set a password. */
  saveUserProfile(user: Partial<UserRecord>, companyId: number): Observable<UserAnswer> {
    return this.api.post(endpoint(companies.users, { companyId }), user);
  }

  updateUserProfile(
    id: number,
    companyId: number,
    changes: Partial<UserRecord>,
    code?: string,
  ): Observable<UserAnswer> {
    return this.api.patch(endpoint(companies.user, { companyId, id }), changes, withCode(code));
  }

  sendEmailVerificationLink(user: UserRecord): Observable<unknown> {
    return this.api.post(endpoint(users.verificationLink, { id: user.id }), user);
  }

  /** Mails a link to set a password. */
  sendPasswordMail(companyId: number, id: number): Observable<{ message?: string }> {
    return this.api.post(endpoint(companies.passwordMail, { companyId, id }));
  }

  /** Sets the password of someone else. */
  changeUserPassword({ profile }: { profile: NewPassword }): Observable<unknown> {
    return this.api.post(endpoint(users.newPassword, { profileId: profile.id }), { profile });
  }

  /** The report is mailed later. */
  getReport({ format, ...report }: { format: { value: string }; otp?: string }): Promise<unknown> {
    return firstValueFrom(this.api.post('/admin/getReport', { ...report, format: format.value }, withCode(report.otp)));
  }

  getEmailTemplates(): Observable<{ templates: NotificationTemplate[] }> {
    return this.api.get(messages.templates);
  }

  /** `attachments` are the storage keys of uploaded files; `from` names a sender of `senders`. */
  sendUserMessage(
    id: Id,
    subject: string,
    message: string,
    attachments: readonly string[],
    from: string,
  ): Observable<MessageAnswer> {
    return this.api.post(endpoint(messages.toUser, { id }), { subject, message, attachments, from });
  }

  sendOrderMessage(
    id: Id,
    subject: string,
    message: string,
    attachments: readonly string[],
  ): Observable<MessageAnswer> {
    return this.api.post(endpoint(messages.aboutOrder, { id }), { subject, message, attachments });
  }

  /** About a transfer request. */
  sendRequestMessage(
    id: Id,
    subject: string,
    message: string,
    attachments: readonly string[],
  ): Observable<MessageAnswer> {
    return this.api.post(endpoint(messages.aboutRequest, { id }), { subject, message, attachments });
  }

  // A client's money

  updateWallet(walletId: number, mode: string, correction: WalletCorrection): Observable<{ wallet: Wallet }> {
    return this.api.post(endpoint(clientWallets.transactions, { walletId, mode }), correction);
  }

  manualInboundPayment(walletId: number, mode: string, payment: InboundPayment): Observable<{ message: string }> {
    return this.api.post(endpoint(clientWallets.inboundPayments, { walletId, mode }), payment);
  }

  generateLockedBalanceLogs(walletId: number, query: object): Observable<{ lockedAmountLogs: Page<LockedAmount> }> {
    return this.api.get(endpoint(clientWallets.lockedLogs, { walletId }), query);
  }

  createVirtualAccount(
    userId: string,
    isAdminAccount: boolean | null,
    newAccountName: string,
    virtualAccountProvider: string,
    virtualAccountCurrency: string,
  ): Observable<{ account: BankAccount }> {
    const account = { newAccountName, isAdminAccount, virtualAccountProvider, virtualAccountCurrency };
    return this.api.post(`/admin/users/${encodeURIComponent(userId)}/virtual-accounts`, account);
  }
}
