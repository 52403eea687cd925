import { isSameId } from '@app/core/lists/by.id';
import type { Currency } from '@app/domain/currencies/currency';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { CurrencyAmount } from '@app/domain/wallets/refunds';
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
  /** Token of the booked order, if it has one. */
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
  /** "wallet" if a wallet pays. */
  virtualAccountId?: number | string;
  subscriptionId?: string;
  usageId?: string;
  sendEmailToReceipient?: boolean;
}

/** The accounts that an order's money comes from and goes to. The sender's details are empty if a balance pays. */
export interface OrderTransfer {
  accountToID: Recipient['id'] | '';
  accountFrom: PayerAccount & { currency: number };
  transaction: { transactionID: string; isInitiatedFromWallet: false };
  incoming_capability: string;
}

/** How an operator pays out an order: the desk chooses the partner, the marketplace only whether escrow pays. */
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

/** The payer's details, for the partner that holds the escrow. */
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

/** How much of an order at the client's own rate is filled. */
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
  /** Includes the plan's fee once there is a recipient. */
  amountFrom: number | string;
  amountTo: number | string;
  rate: number;
  /** The rate at which the platform converted the money; empty until then. */
  executedRate?: number | string | null;
  isLiveRate?: boolean;
  /** Token of the quote that the order was booked with. */
  lfx_token?: string;
  overageFee?: number | string;
  paymentPurposeId?: number;
  companyId?: number;
  userRecordId?: number;
  userRecord?: Partial<UserRecord>;
  /** The money goes to one of the client's wallets instead of a bank account. */
  deliverToWallet?: boolean;
  /** The account that was chosen before the order was booked. */
  preselectPayment?: number | string | null;
  accountTo?: Recipient | null;
  depositAccount?: Recipient | null;
  depositAccountId?: number;
  sendEmailToReceipient?: boolean;
  /** What the recipient reads on the statement. */
  customPaymentReference?: string | null;
  /** The order settles one side of an accepted bid. The next field shows whether it's the side of the order that was bid on. */
  isInternal?: boolean;
  isUserOwnerOfParentOrder?: boolean;
  /** The order is paid from a wallet instead of by bank transfer. */
  isInitiatedFromWallet?: boolean;
  inwardTransactionConfirmedAt?: string | null;
  isCancelled?: boolean;
  /** What has been refunded to the client, in full or in parts. */
  refunds?: readonly CurrencyAmount[];
  /** The client has been told that the payout is on its way. */
  outwardAcknowledge?: boolean;
  archive?: boolean;
  archiveReason?: string;
  exchangeLaterStatus?: ExchangeLaterStatus;
  expiry?: string;
  /** The amounts that aren't filled yet. */
  pendingExchangeLaterAmountFrom?: number | string;
  pendingExchangeLaterAmountTo?: number | string;
  /** The bids on this order, and those made from it on other orders. */
  offersDestined?: MarketplaceOffer[];
  offersSourced?: MarketplaceOffer[];
  /** The actions taken on the order. */
  audits?: { subType?: string; createdAt?: string }[] | null;
  createdAt: string;
  updatedAt: string;
}

/** ID of the account that an order is paid out to. Some orders contain the account, but not its separate ID. */
export function recipientIdOf(order?: Pick<Order, 'depositAccountId' | 'depositAccount'> | null) {
  return order?.depositAccountId || order?.depositAccount?.id || undefined;
}

type PayoutAccounts = Pick<Order, 'deliverToWallet' | 'transactionState' | 'accountTo' | 'depositAccount'>;

/**
 * The account that receives an order's money; `undefined` if it's one of the client's wallets. `depositAccount` is the selected
 * account as it's stored now. Once the order is paid out, `accountTo` is the account that was paid, as it was at the time.
 */
export function recipientAccountOf(order: Partial<PayoutAccounts>): Recipient | undefined {
  const { deliverToWallet, transactionState, accountTo, depositAccount } = order;
  if (deliverToWallet) return undefined;
  const paidAccount = transactionState === 'outward_remittance_complete' ? accountTo : undefined;
  return paidAccount ?? depositAccount ?? accountTo ?? undefined;
}

/** Whether an order is paid out to this account or, if none is given, into a wallet of the client. */
export function goesTo(order: Order, accountId?: Recipient['id'] | null): boolean {
  return accountId ? isSameId(recipientIdOf(order), accountId) : !!order.deliverToWallet;
}

/** Whether an order was paid this way. Also true if the order doesn't say how it was paid. */
export function isPaidBy({ isInitiatedFromWallet }: Order, paymentOption: 'balance' | 'transfer'): boolean {
  const isFromBalance = paymentOption === 'balance';
  return (isInitiatedFromWallet ?? isFromBalance) === isFromBalance;
}

/** A payment made for an order. */
export interface OrderTransaction {
  /** From the client to the platform, or from the platform to the recipient. */
  mode?: 'user_to_escrow' | 'escrow_to_user';
  transactionID?: string;
  gatewayTransactionID?: string;
  amount?: number | string;
  isInitiatedFromWallet?: boolean;
  /** The vendor that carried out the payment. */
  paymentGateway?: string;
  accountFrom?: Partial<Recipient>;
  accountTo?: Partial<Recipient>;
  order?: Pick<Order, 'userRecordId'>;
  createdAt?: string;
}

export interface OrderResponse {
  order: Order;
  lfx_token?: string;
}
