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

/** A client's request for money, which the payer settles by card on a public page. */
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
  /** Days before the due date on which the payer is reminded, separated by commas. */
  paymentReminder?: string;
  notifyViaEmailUponGeneration: boolean;
  notifyViaSmsUponGeneration: boolean;
  /** The URL that the payer opens. */
  shortenedURL: string;
  isRecurring: boolean;
  paymentFrequency?: PaymentFrequencies;
  occurrence?: number;
  /** How many periods a recurring link runs for. */
  duration?: number;
  /** The request through which the money reached the wallet. */
  transferRequestId?: number;
  transferRequest?: TransferRequest;
  /** The card payment. A paid link without one was marked as paid by hand. */
  transactionId?: number;
  transaction?: { updatedAt?: string };
  operationalDate?: string;
  createdAt: string;
  updatedAt: string;
}

/** The data of a link to create or update. Fields without a value aren't sent. */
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
  /** As yyyy-MM-dd. */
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

/** Whether links with this frequency repeat. */
export function isRecurringFrequency(frequency?: string | null): boolean {
  return !!frequency && frequency !== PaymentFrequencies.ONE_TIME && isFrequency(frequency);
}

function isFrequency(text: string): boolean {
  return Object.values<string>(PaymentFrequencies).includes(text);
}

/** The phone number that's used to verify the payer. */
export interface PayerContact {
  /** Dial code with its plus sign. */
  countryCode: string;
  /** Without the dial code. */
  telephone: string;
}

/** The billing details that the payer enters for the card. */
export interface PayerBillingDetails {
  billingStreet: string;
  billingCity: string;
  billingZipCode: string;
  /** Two-letter country code. */
  billingCountry: string;
  /** Without the dial code. */
  billingPhone: string;
  billingEmail: string;
}
