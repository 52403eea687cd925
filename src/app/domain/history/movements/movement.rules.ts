import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { refundOf } from '@app/domain/orders/refund';
import { refundOfRequest } from '@app/domain/wallets/refunds';
import { movementName, pairOf, payeeOf } from '../movement.name';
import type { MovementMode, WalletMovement } from './wallet.movement';

type Direction = 'in' | 'out' | null;

interface Kind {
  /** `undefined` if the record's `isCredited` decides. */
  direction?: Direction;
  name?: 'Deposit' | 'Withdrawal' | 'Manual';
  hasNoReference?: boolean;
  namesOtherParty?: boolean;
  /** What the money moved for, if `mode` alone determines it. */
  purpose?: string;
}

const deposit: Kind = { direction: 'in', name: 'Deposit', namesOtherParty: true };
const withdrawal: Kind = { direction: 'out', name: 'Withdrawal', namesOtherParty: true };
const cardMovement: Kind = { name: 'Withdrawal', namesOtherParty: true };

const kinds = {
  wallet_topup: deposit,
  account_to_wallet: deposit,
  bank_account_to_wallet: { ...deposit, purpose: 'Wallet Topup' },
  iban_to_wallet: { ...deposit, purpose: 'Topup Via IBAN' },
  card_to_wallet: { ...deposit, purpose: 'Topup Via Card' },
  pay_by_link_to_wallet: { ...deposit, purpose: 'Pay By Link' },
  referral_order_bonus: { ...deposit, namesOtherParty: false },
  escrow_to_user: { ...deposit, hasNoReference: true },
  wallet_deduction: { ...withdrawal, namesOtherParty: false },
  wallet_to_account: withdrawal,
  user_to_escrow: withdrawal,
  wallet_to_wallet: {},
  refund: {},
  freeze: { purpose: 'Your account is being reviewed' },
  card_issuing: { ...cardMovement, purpose: 'Card Issuing' },
  card_withdrawal: { ...cardMovement, purpose: 'Card Withdrawal' },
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

/** The payer or payee; empty if the record has none, or if this kind of movement doesn't name one. */
export function payerOrPayeeOf(movement: WalletMovement): string {
  const name = movement.counterParty?.name;
  return kindOf(movement).namesOtherParty && name && name !== 'NA' ? name : '';
}

/**
 * Like `payerOrPayeeOf`, but also names the other business of a transfer between wallets. For transfers between the client's own
 * wallets, the record names the client's own company, which is left out if it's passed as `ownCompany`.
 */
export function partyOf(movement: WalletMovement, ownCompany?: string): string {
  const name = movement.counterParty?.name;
  const isOtherBusiness = movement.mode === 'wallet_to_wallet' && name !== 'NA' && name !== ownCompany;
  return payerOrPayeeOf(movement) || (isOtherBusiness && name) || '';
}

/** The conversion that a movement belongs to. Refunds are excluded, as they have a name of their own. */
export function conversionOf({ mode, counterParty }: WalletMovement) {
  const order = mode === 'refund' ? undefined : counterParty?.orderDetail;
  return order?.currencyFrom && order.currencyTo ? order : undefined;
}

/** The reference of the deal that a movement settles: only deals convert without an order. */
export function dealOf({ mode, orderId, counterParty, transactionID }: WalletMovement): string {
  const settlesDeal =
    (mode === 'user_to_escrow' || mode === 'escrow_to_user') && !orderId && !counterParty?.orderDetail;
  return (settlesDeal && transactionID) || '';
}

export function nameOf(movement: WalletMovement): { title: string; note: string } {
  const order = conversionOf(movement);
  return movementName({
    party: payerOrPayeeOf(movement) || (order && payeeOf(order)) || '',
    pair: order && pairOf(order),
    kind: shownPurposeOf(movement) || nameOfKind(movement),
    reference: order ? order.reference : dealOf(movement) || referenceOf(movement),
  });
}

/** Whether only part of a payment was refunded. The rest may well have reached the recipient. */
export function isPartlyRefunded({ status, isCredited, mode, ...movement }: WalletMovement): boolean {
  if (status !== 'refunded' || isCredited || mode === 'refund') return false;
  const { amount, wallet, refunds, counterParty } = movement;
  const refund =
    refundOf(counterParty?.orderDetail ?? {}) ?? refundOfRequest({ amount, currency: wallet?.currency, refunds });
  return !!refund?.remaining;
}

export function purposeOf(movement: WalletMovement): string {
  const { mode, status, orderId, transactionID, isCredited, comment, walletId } = movement;
  if (orderId && mode === 'user_to_escrow') return 'Paid for Order';
  if (mode === 'referral_order_bonus') return 'Referral Bonus for User';
  if (mode === 'wallet_to_wallet') return 'Wallet To Wallet';
  if (status === 'refunded' && !isPartlyRefunded(movement)) {
    if (transactionID?.includes('FR-')) return 'Transaction Reviewed';
    return isCredited ? 'Refund' : 'Reverted';
  }
  if (mode === 'admin-initiated') return comment ?? '';
  const { purpose } = kindOf(movement);
  if (purpose || !walletId) return purpose ?? '';
  if (kindOf(movement) === unknown) return new EnumFormatterPipe().transform(mode);
  return mode === 'wallet_topup' || mode === 'account_to_wallet' ? 'Wallet Topup' : 'Wallet Withdrawal';
}

/** The purpose as users see it: the proceeds of a conversion aren't called a withdrawal. */
export const shownPurposeOf = (movement: WalletMovement): string =>
  movement.status !== 'refunded' && (movement.mode === 'escrow_to_user' || dealOf(movement))
    ? 'Conversion'
    : purposeOf(movement);
