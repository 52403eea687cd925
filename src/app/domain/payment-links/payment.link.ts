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
  paymentPurpose?: { documentType?: { id: number; title?: string } };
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

/** What a link is made of. Fields without a value are not sent. */
export interface CreatePaymentLinkRq extends Partial<
  Pick<
    PaymentLinkDetails,
    | 'comments'
    | 'customerPhone'
    | 'duration'
    | 'invoiceDocumentLink'
    | 'invoiceReferenceId'
    | 'occurrence'
    | 'paymentFrequency'
    | 'paymentReminder'
  >
> {
  customerName: string;
  customerEmail: string;
  walletId: number;
  /** In the currency of the wallet. */
  amount: number;
  paymentPurposeId: number | string;
  /** Year, month and day. */
  dueDate: string;
  expiryDate: string;
  notifyViaEmailUponGeneration: boolean;
  notifyViaSmsUponGeneration: boolean;
  isRecurring: boolean;
  companyName?: string;
}

export interface CreatePaymentLinkRs {
  success: boolean;
  result: PaymentLinkDetails;
}

export interface CreateRecurringPaymentLinkRs {
  success: boolean;
  /** One link for each period. */
  result: PaymentLinkDetails[];
}

/** One that is paid again and again. */
export function isRecurringFrequency(frequency?: string | null): boolean {
  return !!frequency && frequency !== PaymentFrequencies.ONE_TIME && isFrequency(frequency);
}

function isFrequency(text: string): boolean {
  return Object.values<string>(PaymentFrequencies).includes(text);
}

/** Whom the payer reaches to verify that it is them who pay. */
export interface PayerContact {
  /** Dial code with its plus sign. */
  countryCode: string;
  /** Without the dial code. */
  telephone: string;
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
