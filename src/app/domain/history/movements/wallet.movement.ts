import type { Order } from '@app/domain/orders/order';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { RefundPair } from '@app/domain/wallets/refunds';
import type { TransferState, TransferType } from '@app/domain/wallets/transfer.request';
import type { Wallet } from '@app/domain/wallets/wallet';

/** Who is on the other side of a movement, and by what means the money has come or gone. */
export interface CounterParty {
  /** "NA" where nobody is named. */
  name?: string;
  /** What was written to them with this payment. */
  customPaymentReference?: string | null;
  settlementDetail?: {
    ultimateDebitorName?: string;
    ultimateDebitorIban?: string;
    reference?: string;
  } | null;
  cardDetail?: {
    /** The card's first digits. */
    bin?: string;
    hashedCardNumber?: string;
    /** Of the request that the card has paid. */
    requestId: number | string;
  } | null;
  accountDetail?: Partial<Recipient> | null;
  orderDetail?: Partial<Order> | null;
  paymentLinkDetail?: { reference?: string; customerName?: string; customerEmail?: string } | null;
}

/** How money moves in a wallet: by a request, or for an order. */
export type MovementMode = TransferType | 'user_to_escrow' | 'escrow_to_user' | 'referral_order_bonus' | 'refund';

/** What has moved in a wallet, as the classic history has it. */
export interface WalletMovement {
  id?: number;
  mode?: MovementMode;
  status?: TransferState;
  isCredited?: boolean | null;
  isArchived?: boolean;
  amount?: number | string;
  /** Of a payment, what has gone back of it. That of an order, the order tells. */
  refunds?: readonly RefundPair[];
  transactionID?: string | null;
  /** The conversion that it has paid for. */
  orderId?: number | null;
  order?: Pick<Order, 'reference' | 'currencyFrom'> | null;
  wallet?: Partial<Wallet>;
  walletId?: number | null;
  /** An operator's. */
  comment?: string | null;
  counterParty?: CounterParty | null;
  createdAt?: string;
}
