import { readAmount, round } from '@app/core/format/amount';
import type { TransferRequest, TransferType } from '@app/domain/wallets/transfer.request';

type Settled = Pick<TransferRequest, 'type' | 'state' | 'archive' | 'transaction'>;

const credited: TransferType[] = ['account_to_wallet', 'bank_account_to_wallet'];
/** The two halves of a conversion between wallets, which settle with their order. */
const legs: TransferType[] = ['wallet_topup', 'wallet_deduction'];
const isOpen = ({ state, archive }: Settled) => !archive && ['requested', 'disputed'].includes(state);

/** What completes the request; nothing where there is no such step. */
export function acknowledgeActionLabel(request: Settled): 'ACKNOWLEDGE' | 'TRANSFER' | null {
  if (!isOpen(request)) return null;
  if (['wallet_to_account', 'card_withdrawal', 'iban_to_wallet'].includes(request.type)) return 'ACKNOWLEDGE';
  return credited.includes(request.type) && request.transaction ? 'TRANSFER' : null;
}

/** Money that leaves the platform. */
export const isPayout = ({ type }: Settled) => ['wallet_to_account', 'card_withdrawal'].includes(type);

/** What an operator can do about one half of a conversion. A disputed deduction can still be confirmed. */
export function legActionOf({ type, state, archive }: Settled): 'confirm' | 'transfer' | null {
  if (archive) return null;
  if (type === 'wallet_deduction') return ['requested', 'disputed'].includes(state) ? 'confirm' : null;
  return type === 'wallet_topup' && state === 'requested' ? 'transfer' : null;
}

export const canDispute = (request: Settled) =>
  !legs.includes(request.type) && !request.archive && request.state === 'requested';

export const canDelete = (request: Settled) => !legs.includes(request.type) && isOpen(request);

/** A payout can come back, whether or not it has gone out. */
export const canRefund = (request: Settled) =>
  isPayout(request) && !request.archive && ['requested', 'disputed', 'completed'].includes(request.state);

export function totalAmount({ amount, overageFee }: Pick<TransferRequest, 'amount' | 'overageFee'>): number {
  return round(readAmount(amount) + (readAmount(overageFee) || 0));
}
