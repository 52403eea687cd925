import type { PageRows } from '@app/core/requests/responses';
import type { Seen } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import type { Currency } from '@app/domain/currencies/currency';
import type { EscrowPayer, Order, OrderPayout } from '@app/domain/orders/order';
import type { PaymentApprovalStatus } from '@app/domain/orders/queued.payout';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { AdminActionRequest, EUserAction } from './admin.action.request';

/** An operator's action on a client, an account or a wallet. */
export interface AdminAction extends AdminActionRequest {
  id: number;
  createdAt: string;
  /** The threshold of a freeze. */
  amount?: number;
  /** Who performed the action. */
  operator?: string;
}

/** Freezes a client's money: up to a threshold, or a whole wallet. */
export type FreezeRequest = Omit<AdminActionRequest, 'isCompany'> & { action: EUserAction.FREEZE; amount?: number };

/** Lifts the freeze of a wallet or its funds, or of a virtual account. */
export type UnfreezeRequest =
  | { entity: string; reference: number | string; walletId?: number; type: 'wallet' | 'funds' }
  | { entity: string; reference?: string; amount: number | null; comment: string; id: string };

/** Figures about a client's money movements. */
export interface TransactionStatistics {
  activeVirtualBankAccounts?: number;
  totalTransactions?: number;
  /** In USD. */
  totalVolume?: number;
  lastTransactionAt?: string | null;
}

export interface FreezableAccount {
  id: number | string;
  name: string;
  /** Currency code. */
  currency?: string;
}

/** When an operator should look at a record again, and who is assigned to it. */
export interface ScheduleRecord {
  id: number;
  entityType: string;
  reference: string;
  scheduleType?: 'scheduled' | 'snooze';
  scheduledOn?: string;
  updatedAt?: string;
  note?: string;
  assignedToUserId?: number | null;
  assignedToTeamRoleId?: number | null;
}

/** A payout that is or was waiting for approval. */
export interface PaymentApproval {
  id: number;
  /** Reference of the order or request that is paid out. */
  reference: string;
  amount: number;
  currency?: Currency;
  status: PaymentApprovalStatus;
  /** Who makes the payout, such as "Manual" or "Banking Circle". */
  vendor?: string;
  /** The recipient of the payout. */
  account?: Recipient | null;
  /** The client. */
  userRecord?: Partial<UserRecord>;
  createdAt?: string;
  updatedAt?: string;
}

/** An order or wallet request that transaction monitoring hasn't accepted. */
export interface MonitoredTransaction {
  reference: string;
  order?: Order;
  request?: TransferRequest;
  /** The monitoring result. Its `state` is never "accepted". */
  report: { state?: string; reason?: string } & Record<string, unknown>;
  checkedAt: string;
}

export interface MonitoredPage {
  items: PageRows<MonitoredTransaction>;
  /** `orders` and `requests` are the totals of both kinds, whichever was requested. */
  metadata: { total: number; orders: number; requests: number };
}

/** A payout to be queued. Those of an order contain all details, so that they can be made later. */
export interface PayoutRequest {
  reference: string;
  amount: number;
  recipientId: number | string;
  /** A payment mode, such as "bankingCircle". */
  outwardPaymentType: string;
  payload?: OrderPayout;
}

/** A transfer from one of the platform's accounts. */
export interface PlatformTransfer {
  /** Whether the money goes to another account of the platform. */
  withinLumra: boolean;
  currency: string;
  amount: number;
  senderVirtualAccountId: Seen<number>;
  receiver: { name: string; accountNumber: string; sortCode: string | null };
}

/** The sender or receiver of a payment. For the receiver of a payout, only the details on record. */
interface PaymentParty {
  name?: string | null;
  accountNumber?: string | null;
  bankCode?: string | null;
  isOperatingAc: boolean;
}

/** What a bank would have reported about a payment, received or paid out. */
export interface PaymentNotice {
  mode: 'in' | 'out';
  transaction: { amount?: number | string; currency?: string };
  metadata: { lumraReference: string | null; transactionId: string; secondaryTransactionId: string };
  receiver: PaymentParty;
  sender: PaymentParty;
  handlingBank: string | null;
}

/** How a transfer request is completed or disputed. */
export interface Acknowledgement {
  proceed: boolean;
  paymentMode: string | null;
  currencyCloudWTR: EscrowPayer | null;
  error: string | null;
  flutterwaveBankCode: number | string | null;
  fcmbBankCode: number | string | null;
  gatewayTransactionID: string | null;
  sendPurpose: boolean | null;
  /** The state that the operator saw. */
  state?: TransferRequest['state'];
}

/** The share of a client's trades and offers that is locked in one currency. */
export interface LockInRule {
  id: number | null;
  companyId: number;
  currencyId: number;
  tradeLockedPercent?: number | null;
  offerLockedPercent?: number | null;
  status: 'active' | 'inactive';
  /** The user for whom the rule was added. */
  userRecordId?: number;
  currency?: { currencyName?: string; countryFlag?: string | null };
}

/** A client's exchange limits in one currency. */
export interface FxLimit {
  id: number;
  companyId: number;
  currencyId: number;
  currencyName?: string;
  minimumTransactionAmount?: number | string | null;
  maximumTransactionAmount?: number | string | null;
  dailyLimit?: number | string | null;
}

/** A virtual account of the platform itself. */
export interface PlatformAccount {
  accountReference: string;
  iban: string;
  accountNumber: string;
  sortCode: string;
  name: string;
  currencyName: string;
  /** The partner's account that this one belongs to. */
  realAccountId?: number;
}

/** A new company with its first user. */
export interface NewClient {
  country: string;
  companyName: string;
  companyNumber: string;
  firstName: string;
  lastName: string;
  email: string;
  password: string;
  countryCode: string;
  telephone: string;
}

/** One of the platform's accounts at Banking Circle. */
export interface BankingCircleAccount {
  currency: string;
  accountId?: string;
  accountDescription?: string;
  iban?: string;
  status?: string;
  balance?: number;
}

interface MovedAmount {
  amount: number;
  currency: string;
}

export interface BankingCircleTransaction {
  classification: 'Incoming' | 'Outgoing';
  transactionReference?: string;
  processedTimestamp?: string;
  status?: string;
  transfer?: { amount: MovedAmount } | null;
  debtorInformation?: { debtorName?: string; debitAmount?: MovedAmount };
  creditorInformation?: { creditorName?: string; creditAmount?: MovedAmount };
}
