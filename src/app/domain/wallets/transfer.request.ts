import type { Currency } from '@app/domain/currencies/currency';
import type { UserRecord } from '@app/core/session/user.record';
import type { Recipient } from './recipient';
import type { CurrencyAmount } from './refunds';
import type { Wallet } from './wallet';

/** The ways in which money moves into, out of and between wallets. */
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

/** For another company's wallet, little more than the owner is known. */
export interface TransferWallet extends Partial<Wallet> {
  userRecord?: Partial<UserRecord>;
}

/** A request to move money into a wallet, out of it or between two. */
export interface TransferRequest {
  id: number;
  /** Sent with the payment. */
  reference: string;
  type: TransferType;
  state: TransferState;
  /** An operator has deleted the request. */
  archive?: boolean;
  amount: number | string;
  overageFee?: number | string;
  currency: Currency;
  currencyId: number;
  /** The amount that arrives, if it's converted on the way. */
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
  /** What has been refunded, in full or in parts. */
  refunds?: readonly CurrencyAmount[];
  /** The recipient of a payout. */
  account?: Recipient;
  /** The client's reference for the recipient of this payment. */
  customPaymentReference?: string | null;
  purposeId?: number;
  /** How the client has paid for the request, once recorded. */
  transaction?: object;
  accountFrom?: Partial<Recipient>;
  /** The first digits of the card, the masked number, and the results of its checks. */
  cardTopUpRequest?: Partial<
    Record<'bin' | 'hashedCardNumber' | 'cardHolder' | 'cvvResult' | 'postcodeResult' | 'addressResult', string>
  >;
  transactionSettlementResponse?: { ultimateDebitorName?: string };
  /** What operators have done with the request. */
  audits?: { subType?: string; createdAt?: string; userRecord?: Partial<UserRecord> }[];
  createdAt: string;
}
