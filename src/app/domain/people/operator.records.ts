import type { PageRows } from '@app/core/requests/answers';
import type { Seen } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import type { Currency } from '@app/domain/currencies/currency';
import type { EscrowPayer, Order, OrderPayout } from '@app/domain/orders/order';
import type { PaymentApprovalStatus } from '@app/domain/orders/queued.payout';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { AdminActionRequest, EUserAction } from './admin.action.request';

/** What an operator has done to a client, an account or a wallet. */
export interface AdminAction extends AdminActionRequest {
  id: number;
  createdAt: string;
  /** The threshold of a freeze. */
  amount?: number;
  /** Who has done it. */
  operator?: string;
}

/** Freezes a client's money: up to a threshold, or a wallet as a whole. */
export type FreezeRequest = Omit<AdminActionRequest, 'isCompany'> & { action: EUserAction.FREEZE; amount?: number };

/** Lifts a freeze: of a wallet or of its funds, else of a virtual account. */
export type UnfreezeRequest =
  | { entity: string; reference: number | string; walletId?: number; type: 'wallet' | 'funds' }
  | { entity: string; reference?: string; amount: number | null; comment: string; id: string };

/** A client's money movements in figures. */
export interface TransactionStatistics {
  activeVirtualBankAccounts?: number;
  totalTransactions?: number;
  /** In USD. */
  totalVolume?: number;
  lastTransactionAt?: string | null;
}

/** An account that a freeze can concern. */
export interface FreezableAccount {
  id: number | string;
  name: string;
  /** Its code. */
  currency?: string;
}

/** When an operator looks at a record again, and who that is. */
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

/** A payout that waits for its approval, or has waited. */
export interface PaymentApproval {
  id: number;
  /** Of the order or the request that is paid out. */
  reference: string;
  amount: number;
  currency?: Currency;
  status: PaymentApprovalStatus;
  /** Who pays it, as "Manual" or "Banking Circle". */
  vendor?: string;
  /** Who receives it. */
  account?: Recipient | null;
  /** The client's. */
  userRecord?: Partial<UserRecord>;
  createdAt?: string;
  updatedAt?: string;
}

/** An order or a wallet request that the monitoring of transactions has not accepted. */
export interface MonitoredTransaction {
  reference: string;
  order?: Order;
  request?: TransferRequest;
  /** Of the monitoring: its `state` is never "accepted". */
  report: { state?: string; reason?: string } & Record<string, unknown>;
  checkedAt: string;
}

export interface MonitoredPage {
  items: PageRows<MonitoredTransaction>;
  /** `orders` and `requests` are counted whatever kind was asked for. */
  metadata: { total: number; orders: number; requests: number };
}

/** A payout for a queue. One of an order says all of it, so that it can be made later. */
export interface PayoutWish {
  reference: string;
  amount: number;
  recipientId: number | string;
  /** A payment mode, as "bankingCircle". */
  outwardPaymentType: string;
  payload?: OrderPayout;
}

/** Money to move out of an account of the platform. */
export interface PlatformTransfer {
  /** To another account of the platform. */
  withinLumra: boolean;
  currency: string;
  amount: number;
  senderVirtualAccountId: Seen<number>;
  receiver: { name: string; accountNumber: string; sortCode: string | null };
}

/** Of a payout, as far as its recipient has them. */
interface PaymentParty {
  name?: string | null;
  accountNumber?: string | null;
  bankCode?: string | null;
  isOperatingAc: boolean;
}

/** What a bank would have told of a payment, received or paid out. */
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
  /** In which the request was seen. */
  state?: TransferRequest['state'];
}

/** How much of a client's trades and offers is locked in one currency. */
export interface LockInRule {
  id: number | null;
  companyId: number;
  currencyId: number;
  tradeLockedPercent: number | null;
  offerLockedPercent: number | null;
  status: 'active' | 'inactive';
  /** For whom it was added. */
  userRecordId?: number;
  currency?: { currencyName?: string; countryFlag?: string | null };
}

/** What a client may exchange in one currency. */
export interface FxLimit {
  id: number;
  companyId: number;
  currencyId: number;
  currencyName?: string;
  minimumTransactionAmount: number | string | null;
  maximumTransactionAmount: number | string | null;
  dailyLimit: number | string | null;
}

/** A virtual account of the platform itself. */
export interface PlatformAccount {
  accountReference: string;
  iban: string;
  accountNumber: string;
  sortCode: string;
  name: string;
  currencyName: string;
  /** The partner's account that it hangs on. */
  realAccountId?: number;
}

/** A new business with its first user. */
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

/** An account of the platform at Banking Circle. */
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
