import { isSameId } from '@app/core/lists/by.id';
import type { Currency } from '@app/domain/currencies/currency';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { RefundPair } from '@app/domain/wallets/refunds';
import type { PayerAccount } from '@app/domain/wallets/wallet.payments';
import type { UserRecord } from '@app/core/session/user.record';
import type { Seen } from '@app/core/requests/seen';
import type { MarketplaceOffer } from './offer';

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

/** How a client pays for an order. */
export interface OrderFunding extends OrderTransfer {
  order: Seen<Order['id']>;
  paymentMode: 'bank_transfer' | 'virtual_account' | 'wallet';
  /** From a wallet, it is "wallet". */
  virtualAccountId?: number | string;
  subscriptionId?: string;
  usageId?: string;
  sendEmailToReceipient?: boolean;
}

/** Where the money for an order goes and comes from. Paid from a balance, the sender is left empty. */
export interface OrderTransfer {
  accountToID: Recipient['id'] | '';
  accountFrom: PayerAccount & { currency: number };
  transaction: { transactionID: string; isInitiatedFromWallet: false };
  incoming_capability: string;
}

/** How an operator pays an order out: the desk chooses the partner, the marketplace only whether escrow pays. */
export interface OrderPayout {
  order: Seen<Order['id']>;
  accountTo?: Seen<Recipient> | null;
  accountFrom: PayerAccount & { currency: string };
  transaction: { transactionID: string; amount: number | string; isInitiatedFromWallet: false };
  payFromEscrow?: boolean;
  paymentMode?: string;
  flutterwaveBankCode?: number | string;
  fcmbBankCode?: number | string;
  sendPurpose?: boolean;
  currencyCloudWTR?: EscrowPayer;
}

/** Who pays, for the partner that holds the escrow. */
export interface EscrowPayer {
  enabled: boolean;
  payerCompanyName: string;
  payerAddress: string;
  payerCity: string;
  payerPostcode: string;
  payerCountry: string;
  payerIdentificationType: string;
  payerIdentificationValue: string;
  payerStateOrProvince?: string;
  payer_state_or_province?: string;
}

export type OrderStatus = 'order_placed' | 'recipient_added' | 'deposit_recorded' | 'accepted_offer' | 'cancelled';

/** How far an order at the client's own rate is filled. */
export type ExchangeLaterStatus = 'pending' | 'partial' | 'partial_complete' | 'incomplete' | 'complete';

/** Where the money of an order is. */
export type TransactionState =
  | 'order_placed'
  | 'inward_remittance_pending'
  | 'inward_remittance_confirmed'
  | 'inward_remittance_disputed'
  | 'outward_remittance_disputed'
  | 'outward_remittance_complete'
  | 'wallet_transfer_completed'
  | 'completed'
  | 'refunded'
  | 'cancelled'
  | 'expired'
  | ExchangeLaterStatus;

/** A conversion, at the platform's live rate or at the client's own. */
export interface Order {
  id: number;
  reference: string;
  status: OrderStatus;
  transactionState?: TransactionState;
  currencyFrom: Currency;
  currencyFromId?: number;
  currencyTo: Currency;
  currencyToId?: number;
  /** With the plan's fee, once there is a recipient. */
  amountFrom: number | string;
  amountTo: number | string;
  rate: number;
  /** At which the platform converted it; none while it has not. */
  executedRate?: number | string | null;
  isLiveRate?: boolean;
  /** Of the quote it was booked on. */
  lfx_token?: string;
  overageFee?: number | string;
  paymentPurposeId?: number;
  companyId?: number;
  userRecordId?: number;
  userRecord?: Partial<UserRecord>;
  /** The money goes into a wallet of the client, in place of an account. */
  deliverToWallet?: boolean;
  /** The account that was chosen before it was booked. */
  preselectPayment?: number | string | null;
  accountTo?: Recipient | null;
  depositAccount?: Recipient | null;
  depositAccountId?: number;
  sendEmailToReceipient?: boolean;
  /** What the recipient reads on the statement. */
  customPaymentReference?: string | null;
  /** It settles one side of an accepted bid: that of the business whose order was bid on, or the bidder's. */
  isInternal?: boolean;
  isUserOwnerOfParentOrder?: boolean;
  /** It is paid from a wallet, in place of a bank transfer. */
  isInitiatedFromWallet?: boolean;
  inwardTransactionConfirmedAt?: string | null;
  isCancelled?: boolean;
  /** What has gone back to the client, as a whole or in parts. */
  refunds?: readonly RefundPair[];
  /** The client was told that the payout is on its way. */
  outwardAcknowledge?: boolean;
  archive?: boolean;
  archiveReason?: string;
  exchangeLaterStatus?: ExchangeLaterStatus;
  expiry?: string;
  /** What is not filled yet. */
  pendingExchangeLaterAmountFrom?: number | string;
  pendingExchangeLaterAmountTo?: number | string;
  /** The bids on it, and those that it has made on others. */
  offersDestined?: MarketplaceOffer[];
  offersSourced?: MarketplaceOffer[];
  /** What has been done to it. */
  audits?: { subType?: string; createdAt?: string }[] | null;
  createdAt: string;
  updatedAt: string;
}

/** The account that an order is paid out to: orders that clients have booked name it by the account alone. */
export function recipientIdOf(order?: Pick<Order, 'depositAccountId' | 'depositAccount'> | null) {
  return order?.depositAccountId || order?.depositAccount?.id || undefined;
}

/** Whether an order goes to this account; without one, into a wallet of the client. */
export function goesTo(order: Order, account?: Recipient['id'] | null): boolean {
  return account ? isSameId(recipientIdOf(order), account) : !!order.deliverToWallet;
}

/** Whether an order was paid in this way, as far as it tells. */
export function isPaidBy({ isInitiatedFromWallet }: Order, way: 'balance' | 'transfer'): boolean {
  const isFromBalance = way === 'balance';
  return (isInitiatedFromWallet ?? isFromBalance) === isFromBalance;
}

/** A payment that an order has brought about. */
export interface OrderTransaction {
  /** From the client to the platform, or from there to the recipient. */
  mode?: 'user_to_escrow' | 'escrow_to_user';
  transactionID?: string;
  gatewayTransactionID?: string;
  amount?: number | string;
  isInitiatedFromWallet?: boolean;
  /** The vendor that carried it. */
  paymentGateway?: string;
  accountFrom?: Partial<Recipient>;
  accountTo?: Partial<Recipient>;
  order?: Pick<Order, 'userRecordId'>;
  createdAt?: string;
}

export interface OrderAnswer {
  order: Order;
  lfx_token?: string;
}
