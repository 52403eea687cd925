import type { ApprovalAnswer, Wallet } from './wallet';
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
  account: Recipient;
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

/** Money to move out of a bank account of the client. The back end does it later. */
export interface BankAccountRequest {
  amount: number;
  accountId: number | string;
  /** Id of the account that receives it. */
  recipient: number | string;
  customReferenceLabel?: string;
}
