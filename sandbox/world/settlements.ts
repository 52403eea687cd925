/*
 * Brings orders and wallet requests to their final state, changing the given objects in place so
 * that whoever holds them sees the result. An order gets an outgoing transaction added. A request
 * either completes the ledger entry it already has or, if it is a funding, causes a new one
 * through `move`.
 */
import type { OrderTransaction } from '../../src/app/domain/orders/order';
import type { TransferRequest } from '../../src/app/domain/wallets/transfer.request';

import { refuse } from '../routes/caller';
import { byId } from '../routes/paged';
import { move } from './ledger';
import type { PaidOrder } from './transfers';
import type { World } from '.';

/** What brings money into a client's wallet. */
export const fundings: string[] = [
  'account_to_wallet',
  'iban_to_wallet',
  'card_to_wallet',
  'bank_account_to_wallet',
  'pay_by_link_to_wallet',
  'wallet_topup',
];

/** Pays an order out: only once, and only what has come in. */
export function payOrder(paid: PaidOrder, transaction: OrderTransaction): PaidOrder {
  // Paying out sets 'outward_remittance_complete', which is not in this list, so a second call is
  // refused.
  if (!['inward_remittance_confirmed', 'outward_remittance_disputed'].includes(`${paid.transactionState}`))
    refuse(409, 'This order cannot be paid out now.');
  const createdAt = new Date().toISOString();
  // The spread comes last, so the caller's transaction can replace the default mode, amount and
  // time.
  const out = { mode: 'escrow_to_user' as const, amount: paid.amountTo, createdAt, ...transaction };
  return Object.assign(paid, {
    transactions: [...(paid.transactions ?? []), out],
    transactionState: 'outward_remittance_complete' as const,
    updatedAt: createdAt,
  });
}

/** A deposit reaches its wallet, a payout its recipient. */
export function completeRequest(world: World, request: TransferRequest): TransferRequest {
  const { money } = world;
  const { reference, type, walletId, amount } = request;
  const wallet = byId(money.wallets, walletId);
  const entry = money.ledger.find((one) => one.reference === reference && one.walletId === walletId);
  // Money that is already in the ledger is just marked, not moved again.
  if (entry) entry.state = 'completed';
  else if (wallet && fundings.includes(type))
    move(world, wallet, Number(amount), { reference, type, state: 'completed' });
  return Object.assign(request, { state: 'completed' as const });
}
