import type { ApprovalAnswer, Wallet } from '@app/domain/wallets/wallet';

export interface Page<T> {
  items: T[];
  metadata: { total: number; unreadCount?: number };
}

/** A record whose fields belong to its own screens. */
export interface AnyRecord {
  id?: number | string;
  [field: string]: any;
}

/** Money that leaves a wallet. */
export interface PaymentAnswer extends ApprovalAnswer {
  reference?: string;
  wallet?: Wallet;
  type?: string;
  state?: string;
}

export interface WalletPayout {
  walletID: number;
  amount: number;
  account: AnyRecord;
  customReferenceLabel?: string;
  purposeId: number;
  /** Storage key of the supporting document. */
  key?: string | null;
  otp?: string;
  /** Token of the usage reserved for this payment. */
  lfx_token?: string;
}

export interface BusinessTransfer {
  walletID: number;
  /** Id of the receiving business. */
  toUser: string;
  amount: number;
  purposeId: number;
  key?: string | null;
  otp: string;
}

export interface ClassicRefund extends WalletPayout {
  usageId?: string;
  overageFee?: number;
  expiry?: string;
  subscriptionId?: string;
  deductOverageFee?: boolean;
}

/** A conversion between two of the client's own wallets. */
export interface ConversionPayment {
  sourceWalletId: number;
  sourceAmount: number;
  targetWalletId?: number;
  targetAmount: number;
  purposeId: number;
  /** Token of the booked order, where it has one. */
  lfxToken?: string;
  customPaymentReference?: string | null;
}

/** A conversion whose proceeds go to a bank account. */
export interface ConversionPayout extends Omit<ConversionPayment, 'targetWalletId'> {
  targetAccountId: number;
  /** Token of the usage reserved for this payment. */
  usageToken?: string;
  supportingDocS3Key?: string | null;
}

export interface Order {
  id: number;
  reference?: string;
  paymentPurposeId?: number;
  transactionState?: string;
  updatedAt?: string;
  [field: string]: any;
}

export interface OrderAnswer {
  order: Order;
  lfx_token?: string;
}
