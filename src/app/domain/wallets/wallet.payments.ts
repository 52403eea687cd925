import type { ApprovalAnswer, Wallet } from './wallet';
import type { AnyRecord } from '@app/core/requests/answers';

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
