import type { Currency } from '@app/domain/currencies/currency';
import type { UserRecord } from '@app/core/session/user.record';
import type { Recipient } from './recipient';
import type { RefundPair } from './refunds';
import type { Wallet } from './wallet';

/** The ways of money into wallets, out of them and between them. */
export enum typesMappingEnums {
  ACCOUNT_TO_WALLET = 'account_to_wallet',
  IBAN_TO_WALLET = 'iban_to_wallet',
  CARD_TO_WALLET = 'card_to_wallet',
  BANK_ACCOUNT_TO_WALLET = 'bank_account_to_wallet',
  WALLET_TOPUP = 'wallet_topup',
  WALLET_TO_WALLET = 'wallet_to_wallet',
  WALLET_TO_ACCOUNT = 'wallet_to_account',
  WALLET_DEDUCTION = 'wallet_deduction',
  ADMIN_INITIATED = 'admin-initiated',
  FREEZE = 'freeze',
  PAY_BY_LINK_TO_WALLET = 'pay_by_link_to_wallet',
  CARD_WITHDRAWAL = 'card_withdrawal',
  CARD_ISSUING = 'card_issuing',
}

export type TransferType = `${typesMappingEnums}`;
export type TransferState = 'requested' | 'completed' | 'disputed' | 'refunded';

/** Of another company's wallet, little more than its owner is known. */
export interface TransferWallet extends Partial<Wallet> {
  userRecord?: Partial<UserRecord>;
}

/** A request to move money into a wallet, out of it or between two. */
export interface TransferRequest {
  id: number;
  /** Goes with the payment. */
  reference: string;
  type: TransferType;
  state: TransferState;
  /** An operator has put it away. */
  archive?: boolean;
  amount: number | string;
  overageFee?: number | string;
  currency: Currency;
  currencyId: number;
  /** What arrives, where it is converted on the way. */
  amountTo?: number | string;
  currencyTo?: Currency;
  rate?: number;
  companyId?: number;
  userRecordId?: number;
  userRecord?: Partial<UserRecord>;
  walletId: number;
  wallet?: TransferWallet;
  toWalletId?: number;
  toWallet?: TransferWallet;
  /** What has gone back of it, as a whole or in parts. */
  refunds?: readonly RefundPair[];
  /** Who receives a payout. */
  account?: Recipient;
  /** What the client has written to them with this payment. */
  customPaymentReference?: string | null;
  purposeId?: number;
  /** How the client has paid it, once recorded. */
  transaction?: object;
  accountFrom?: Partial<Recipient>;
  /** The first digits of the card, the masked number, and what its checks have found. */
  cardTopUpRequest?: Partial<
    Record<'bin' | 'hashedCardNumber' | 'cardHolder' | 'cvvResult' | 'postcodeResult' | 'addressResult', string>
  >;
  transactionSettlementResponse?: { ultimateDebitorName?: string };
  /** What operators have done about it. */
  audits?: { subType?: string; createdAt?: string; userRecord?: Partial<UserRecord> }[];
  createdAt: string;
}
