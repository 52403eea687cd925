import { readAmount } from '@app/core/format/amount';
import type { Order, TransactionState } from '@app/domain/orders/order';
import { refundOf } from '@app/domain/orders/refund';

type Strip = 'strip-gray' | 'strip-danger' | 'strip-warning' | 'strip-success' | 'strip-black';

interface RowStatus {
  strip: Strip;
  text: string;
}

const partial: RowStatus = { strip: 'strip-warning', text: 'Partial complete' };
/** Live orders by where their money is, the others by how far they are filled. */
const standing = {
  inward_remittance_pending: { strip: 'strip-gray', text: 'Inward Pending' },
  inward_remittance_disputed: { strip: 'strip-danger', text: 'Inward Disputed' },
  inward_remittance_confirmed: { strip: 'strip-warning', text: 'Outward Pending' },
  outward_remittance_disputed: { strip: 'strip-danger', text: 'Outward Disputed' },
  outward_remittance_complete: { strip: 'strip-success', text: 'Complete' },
  pending: { strip: 'strip-gray', text: 'Pending' },
  partial,
  partial_complete: partial,
  complete: { strip: 'strip-success', text: 'Complete' },
  incomplete: { strip: 'strip-danger', text: 'Incomplete' },
  // These have no mark.
  ...{ order_placed: undefined, wallet_transfer_completed: undefined, completed: undefined },
  ...{ refunded: undefined, cancelled: undefined, expired: undefined },
} satisfies Record<TransactionState, RowStatus | undefined>;

/** Where an order stands, for the edge of its row and in words. */
export function getStatus(order: Order): RowStatus | undefined {
  if (refundOf(order)?.left) return { strip: 'strip-warning', text: 'Partly refunded' };
  if (order.isLiveRate) return standing[order.transactionState!];
  if (order.archive) return { strip: 'strip-black', text: 'Archived' };
  return standing[order.exchangeLaterStatus!];
}

/** Whether an order at the client's own rate still waits for money. */
export const isAwaited = ({ isLiveRate, pendingExchangeLaterAmountFrom }: Order): boolean =>
  !isLiveRate && !!readAmount(pendingExchangeLaterAmountFrom);

/** From where the money comes and where it goes, once it is known. */
export function transferMode(order: Order): string {
  const { isLiveRate, status, isInitiatedFromWallet, deliverToWallet } = order;
  const isKnown = [isInitiatedFromWallet, deliverToWallet].every((flag) => flag !== undefined && flag !== null);
  if (!isLiveRate || status !== 'deposit_recorded' || !isKnown) return '-';
  return `${isInitiatedFromWallet ? 'Wallet' : 'Bank'} in, ${deliverToWallet ? 'wallet' : 'bank'} out`;
}

export const getExecutedDate = ({ audits }: Order): string | undefined =>
  audits?.find(({ subType }) => subType === 'Acknowledge Outward Transfer')?.createdAt;
