import type { MayNeedApproval, Wallet } from './wallet';
import type { Seen } from '@app/core/requests/seen';
import type { Recipient } from './recipient';
import type { TransferState, TransferType } from './transfer.request';

/** The response to a payment from a wallet. */
export interface PaymentResponse extends MayNeedApproval {
  reference?: string;
  /** The wallet that paid. */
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
  /** Reference of the business. */
  reference?: string;
  firstName?: string;
  lastName?: string;
}

export interface BusinessTransfer {
  walletID: number;
  /** ID of the receiving business. */
  toUser: string;
  amount: number;
  purposeId: number;
  key?: string | null;
  otp: string;
}

export interface ClassicPayout extends WalletPayout {
  usageId?: string;
  overageFee?: number;
  expiry?: string;
  subscriptionId?: string;
  deductOverageFee?: boolean;
}

/** A request to pay from a wallet, to a bank account or to another business. */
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
  /** Token of the usage reserved for a payout. */
  usageToken?: string;
}

/** A transfer between two of the client's wallets. */
export interface WalletTransfer {
  paymentType: 'transferWithinWallets';
  sourceWalletId: number;
  sourceAmount: number;
  targetWalletId: number;
  otp?: string;
}

/** A request to add money to a wallet. */
export interface FundRequest {
  currencyId: number;
  amount: number;
  modeOfPayment: string;
  purposeId: number | null;
  key: string | null;
  walletId?: number;
  /** The bank account that the money comes from. */
  accountId?: number | string;
  otp?: null;
}

/** The bank transfer with which a client pays for a `FundRequest`. */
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
  /** The type of the request. */
  mode: TransferType;
}

/** The account that money comes from, as typed by the user. */
export interface PayerAccount {
  representativeName: string;
  accountNumber: string;
  bankName: string;
  isSelfAccount: boolean;
}

/** A transfer out of one of the client's bank accounts. The back end carries it out later. */
export interface BankAccountTransfer {
  amount: number;
  accountId: number | string;
  /** ID of the account that receives the money. */
  recipient: number | string;
  customReferenceLabel?: string;
}

export interface BankAccountWithdrawal extends Omit<BankAccountTransfer, 'recipient'> {
  recipient: Seen<Pick<Recipient, 'id'>>;
}
