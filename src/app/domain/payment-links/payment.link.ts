import type { TransferRequest } from '@app/domain/wallets/transfer.request';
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

/** A client's request for money, which its payer settles by card at a public address. */
export interface PaymentLinkDetails {
  id: number | string;
  reference: string;
  status: EPaymentLinkStatus;
  customerName: string;
  customerEmail: string;
  customerPhone?: string;
  /** In the currency of the wallet that receives it. */
  amount: number | string;
  walletId: number;
  wallet: Wallet;
  userId?: number;
  userRecordId?: number;
  userRecord?: Partial<UserRecord>;
  paymentPurposeId: number;
  paymentPurpose?: { documentType?: { id: number } };
  invoiceReferenceId?: string;
  /** Storage key of the invoice. */
  invoiceDocumentLink?: string;
  comments?: string;
  dueDate: string;
  expiryDate: string;
  /** Days before the due date on which the payer is reminded, joined by commas. */
  paymentReminder?: string;
  notifyViaEmailUponGeneration: boolean;
  notifyViaSmsUponGeneration: boolean;
  /** The address that the payer opens. */
  shortenedURL: string;
  isRecurring: boolean;
  paymentFrequency?: PaymentFrequencies;
  occurrence?: number;
  /** How many periods a series runs. */
  duration?: number;
  /** How the money has reached the wallet. */
  transferRequestId?: number;
  transferRequest?: TransferRequest;
  /** The card payment. A link without one was marked as paid by hand. */
  transactionId?: number;
  transaction?: { updatedAt?: string };
  operationalDate?: string;
  createdAt: string;
  updatedAt: string;
}

/** What a payer tells of the card. */
export interface PayerBillingDetails {
  billingStreet: string;
  billingCity: string;
  billingZipCode: string;
  /** Its two letters. */
  billingCountry: string;
  /** Without the dial code. */
  billingPhone: string;
  billingEmail: string;
}
