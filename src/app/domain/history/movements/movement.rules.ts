import { refundOf } from '@app/domain/orders/refund';
import { refundOfRequest } from '@app/domain/wallets/refunds';
import { movementName, pairOf, payeeOf } from '../movement.name';
import type { MovementMode, WalletMovement } from './wallet.movement';

type Direction = 'in' | 'out' | null;

interface Kind {
  /** Absent where the record says it. */
  direction?: Direction;
  name?: 'Deposit' | 'Withdrawal' | 'Manual';
  hasNoReference?: boolean;
  /** Names who is on the other side. */
  isNamed?: boolean;
  /** What the money has moved for, where the mode alone tells it. */
  purpose?: string;
}

const deposit: Kind = { direction: 'in', name: 'Deposit', isNamed: true };
const withdrawal: Kind = { direction: 'out', name: 'Withdrawal', isNamed: true };
const ofCard: Kind = { name: 'Withdrawal', isNamed: true };

/** By the way in which the money has moved. */
const kinds = {
  wallet_topup: deposit,
  account_to_wallet: deposit,
  bank_account_to_wallet: { ...deposit, purpose: 'Wallet Topup' },
  iban_to_wallet: { ...deposit, purpose: 'Topup Via IBAN' },
  card_to_wallet: { ...deposit, purpose: 'Topup Via Card' },
  pay_by_link_to_wallet: { ...deposit, purpose: 'Pay By Link' },
  referral_order_bonus: { ...deposit, isNamed: false },
  escrow_to_user: { ...deposit, hasNoReference: true },
  wallet_deduction: { ...withdrawal, isNamed: false },
  wallet_to_account: withdrawal,
  user_to_escrow: withdrawal,
  wallet_to_wallet: {},
  refund: {},
  freeze: { purpose: 'Your account is being reviewed' },
  card_issuing: { ...ofCard, purpose: 'Card Issuing' },
  card_withdrawal: { ...ofCard, purpose: 'Card Withdrawal' },
  'admin-initiated': { name: 'Manual' },
} satisfies Record<MovementMode, Kind>;

const unknown: Kind = { direction: null, hasNoReference: true };
const kindOf = ({ mode }: WalletMovement): Kind => (mode && kinds[mode]) ?? unknown;

export function directionOf(movement: WalletMovement): Direction {
  const { direction } = kindOf(movement);
  return direction === undefined ? (movement.isCredited ? 'in' : 'out') : direction;
}

export function nameOfKind(movement: WalletMovement): string {
  const { direction, name } = kindOf(movement);
  if (name || direction !== undefined) return name ?? '';
  if (!movement.isCredited) return 'Withdrawal';
  return movement.mode === 'freeze' ? '' : 'Deposit';
}

export function referenceOf(movement: WalletMovement): string {
  if (movement.mode === 'user_to_escrow') return movement.order?.reference ?? '';
  return kindOf(movement).hasNoReference ? '' : (movement.transactionID ?? '');
}

export function currencyOf({ mode, order, wallet }: WalletMovement): string {
  return ((mode === 'user_to_escrow' && order?.currencyFrom) || wallet?.currency)?.currencyName ?? '';
}

/** Whom the money has come from or gone to; nobody where the record names none. */
export function otherSideOf(movement: WalletMovement): string {
  const name = movement.counterParty?.name;
  return kindOf(movement).isNamed && name && name !== 'NA' ? name : '';
}

/**
 * The same, and another business that has paid or was paid from wallet to wallet: lists and statements leave it out.
 * Between own wallets, the record names the own company.
 */
export function partyOf(movement: WalletMovement, ownCompany?: string): string {
  const name = movement.counterParty?.name;
  const isBusiness = movement.mode === 'wallet_to_wallet' && name !== 'NA' && name !== ownCompany;
  return otherSideOf(movement) || (isBusiness && name) || '';
}

/** The conversion that a movement belongs to. Money that comes back from one has a name of its own. */
export function conversionOf({ mode, counterParty }: WalletMovement) {
  const order = mode === 'refund' ? undefined : counterParty?.orderDetail;
  return order?.currencyFrom && order.currencyTo ? order : undefined;
}

/** The reference of a deal that the movement settles: only a deal converts without an order. */
export function dealOf({ mode, orderId, counterParty, transactionID }: WalletMovement): string {
  const isOfDeal = (mode === 'user_to_escrow' || mode === 'escrow_to_user') && !orderId && !counterParty?.orderDetail;
  return (isOfDeal && transactionID) || '';
}

export function nameOf(movement: WalletMovement): { title: string; note: string } {
  const order = conversionOf(movement);
  return movementName({
    party: otherSideOf(movement) || (order && payeeOf(order)) || '',
    pair: order && pairOf(order),
    kind: reasonOf(movement) || nameOfKind(movement),
    reference: order ? order.reference : dealOf(movement) || referenceOf(movement),
  });
}

/** Whether only a part of a payment has gone back: the rest may well have reached its recipient. */
export function isPartlyBack({ status, isCredited, mode, ...movement }: WalletMovement): boolean {
  if (status !== 'refunded' || isCredited || mode === 'refund') return false;
  const { amount, wallet, refunds, counterParty } = movement;
  const refund =
    refundOf(counterParty?.orderDetail ?? {}) ?? refundOfRequest({ amount, currency: wallet?.currency, refunds });
  return !!refund?.left;
}

/** What the money has moved for. */
export function purposeOf(movement: WalletMovement): string {
  const { mode, status, orderId, transactionID, isCredited, comment, walletId } = movement;
  if (orderId && mode === 'user_to_escrow') return 'Paid for Order';
  if (mode === 'referral_order_bonus') return 'Referral Bonus for User';
  if (mode === 'wallet_to_wallet') return 'Wallet To Wallet';
  if (status === 'refunded' && !isPartlyBack(movement)) {
    if (transactionID?.includes('FR-')) return 'Transaction Reviewed';
    return isCredited ? 'Refund' : 'Reverted';
  }
  if (mode === 'admin-initiated') return comment ?? '';
  const { purpose } = kindOf(movement);
  if (purpose || !walletId) return purpose ?? '';
  return mode === 'wallet_topup' || mode === 'account_to_wallet' ? 'Wallet Topup' : 'Wallet Withdrawal';
}

/** The same as people read it: what a conversion has brought is no withdrawal. */
export const reasonOf = (movement: WalletMovement): string =>
  movement.status !== 'refunded' && (movement.mode === 'escrow_to_user' || dealOf(movement))
    ? 'Conversion'
    : purposeOf(movement);
