import type { Order } from '@app/domain/orders/order';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { CurrencyAmount } from '@app/domain/wallets/refunds';
import type { TransferState, TransferType } from '@app/domain/wallets/transfer.request';
import type { Wallet } from '@app/domain/wallets/wallet';

/** The other party of a movement, and how the money came or went. */
export interface CounterParty {
  /** "NA" if nobody is named. */
  name?: string;
  /** The reference that the recipient of this payment sees. */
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
    /** The request that was paid by card. */
    requestId: number | string;
  } | null;
  accountDetail?: Partial<Recipient> | null;
  orderDetail?: Partial<Order> | null;
  paymentLinkDetail?: { reference?: string; customerName?: string; customerEmail?: string } | null;
}

/** How the money moved: through a wallet request, or for an order. */
export type MovementMode = TransferType | 'user_to_escrow' | 'escrow_to_user' | 'referral_order_bonus' | 'refund';

/** A wallet movement, as the classic history returns it. */
export interface WalletMovement {
  id?: number;
  mode?: MovementMode;
  status?: TransferState;
  isCredited?: boolean | null;
  isArchived?: boolean;
  amount?: number | string;
  /** What was refunded of a payment. For an order, see the order's own `refunds`. */
  refunds?: readonly CurrencyAmount[];
  transactionID?: string | null;
  /** The conversion that this movement belongs to, as its payment or its proceeds. */
  orderId?: number | null;
  order?: Pick<Order, 'reference' | 'currencyFrom'> | null;
  wallet?: Partial<Wallet>;
  walletId?: number | null;
  /** Written by an operator. */
  comment?: string | null;
  counterParty?: CounterParty | null;
  createdAt?: string;
}
