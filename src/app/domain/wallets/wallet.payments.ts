import type { ApprovalAnswer, Wallet } from './wallet';
import type { Seen } from '@app/core/requests/seen';
import type { Recipient } from './recipient';
import type { TransferState, TransferType } from './transfer.request';

/** Money that leaves a wallet. */
export interface PaymentAnswer extends ApprovalAnswer {
  reference?: string;
  /** The one that has paid. */
  wallet?: Partial<Wallet>;
  type?: TransferType;
  state?: TransferState;
}

export interface WalletPayout {
  walletID: number;
  amount: number;
  account: Seen<Recipient>;
  customReferenceLabel?: string;
  purposeId: number;
  /** Storage key of the supporting document. */
  key?: string | null;
  otp?: string;
  /** Token of the usage reserved for this payment. */
  lfx_token?: string;
}

/** Someone at another business who can receive money. */
export interface BusinessUser {
  id: number;
  companyId?: number;
  companyName: string;
  /** Of the business. */
  reference?: string;
  firstName?: string;
  lastName?: string;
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

/** A payment out of a wallet, as it is sent: to a bank account, or to another business. */
export interface WalletPaymentRequest {
  paymentType: 'walletPayout' | 'walletToBusiness';
  sourceWalletId: number;
  sourceAmount: number;
  targetAccountId?: Recipient['id'];
  targetCompanyId?: string;
  purposeId: number;
  customPaymentReference?: string;
  supportingDocS3Key?: string | null;
  verificationOTP?: string;
  /** Of the usage reserved for a payout. */
  usageToken?: string;
}

/** Money to move between two wallets of the client. */
export interface WalletTransfer {
  paymentType: 'transferWithinWallets';
  sourceWalletId: number;
  sourceAmount: number;
  targetWalletId: number;
  otp?: string;
}

/** Money to bring into a wallet. */
export interface FundRequest {
  currencyId: number;
  amount: number;
  modeOfPayment: string;
  purposeId: number | null;
  key: string | null;
  walletId?: number;
  /** The bank account that it comes from. */
  accountId?: number | string;
  otp?: null;
}

/** The bank transfer with which a client brings it. */
export interface FundTransfer {
  accountToID: Recipient['id'];
  accountFrom: PayerAccount & { sourceCountry: string; currencyId?: number; currencyName: string };
  transaction: {
    transactionID: string;
    amount: number | string;
    paymentGateway: string | null;
    gatewayTransactionID: string | null;
  };
  useGateway: boolean;
  /** Of the request. */
  mode: TransferType;
}

/** The account that money comes from, as it was typed. */
export interface PayerAccount {
  representativeName: string;
  accountNumber: string;
  bankName: string;
  isSelfAccount: boolean;
}

/** Money to move out of a bank account of the client. The back end does it later. */
export interface BankAccountRequest {
  amount: number;
  accountId: number | string;
  /** Id of the account that receives it. */
  recipient: number | string;
  customReferenceLabel?: string;
}

export interface BankAccountWithdrawal extends Omit<BankAccountRequest, 'recipient'> {
  recipient: Seen<Pick<Recipient, 'id'>>;
}
