import type { UserRecord } from '@app/core/session/user.record';
import type { Wallet } from '@app/domain/wallets/wallet';

export enum EPaymentLinkStatus {
  ACTIVE = 'active',
  CANCELLED = 'cancelled',
  PAID = 'paid',
  EXPIRED = 'expired',
}

export enum PaymentFrequencies {
  ONE_TIME = 'one time',
  WEEKLY = 'weekly',
  MONTHLY = 'monthly',
  QUARTERLY = 'quarterly',
}

/** A request for money, which its payer opens by a link and pays by card. */
export interface PaymentLinkDetails {
  id: number | string;
  reference?: string;
  status: EPaymentLinkStatus;
  customerName?: string;
  customerEmail?: string;
  customerPhone?: string;
  userId?: number;
  userRecordId?: number;
  userRecord?: Partial<UserRecord>;
  /** Gets the money. */
  walletId?: number;
  wallet?: Wallet;
  /** In the wallet's currency. */
  amount: number | string;
  paymentPurposeId?: number;
  paymentPurpose?: { documentType?: { id: number } };
  /** The client's own number for its invoice. */
  invoiceReferenceId?: string;
  /** Names the invoice's file in the store. */
  invoiceDocumentLink?: string;
  dueDate?: string;
  expiryDate?: string;
  /** Days before `dueDate` on which the payer is reminded, joined by commas. */
  paymentReminder?: string;
  comments?: string;
  notifyViaEmailUponGeneration?: boolean;
  notifyViaSmsUponGeneration?: boolean;
  /** What the payer opens. */
  shortenedURL?: string;
  /** Brought the money into the wallet; the receipt is fetched by it. */
  transferRequestId?: number;
  /** None for a link that was marked as paid by hand. */
  transactionId?: number;
  transaction?: { updatedAt?: string };
  operationalDate?: string;
  isRecurring?: boolean;
  paymentFrequency?: PaymentFrequencies;
  occurrence?: number;
  /** Periods of `paymentFrequency`. */
  duration?: number;
  createdAt?: string;
  updatedAt?: string;
}
