import type { MovementMode, WalletMovement } from '../../src/app/domain/history/movements/wallet.movement';
import { outcomeOf } from '../../src/app/domain/history/outcome';
import type { TransferState } from '../../src/app/domain/wallets/transfer.request';
import type { BankTransaction } from '../../src/app/domain/wallets/wallet';

import { market } from './marketplace';
import type { LedgerEntry } from './money';
import type { World } from '.';

type Moved = Pick<LedgerEntry, 'reference' | 'amount' | 'label'>;

/** Finds the orders and requests behind ledger entries. There may be very many of each. */
function paidBy(world: World, entries: readonly Moved[]) {
  const { money, deals } = world;
  const { showOrder } = market(world);
  const sought = new Set(entries.map(({ reference }) => reference));
  const found = <T>(all: T[], referenceOf: (one: T) => string) =>
    new Map(all.filter((one) => sought.has(referenceOf(one))).map((one) => [referenceOf(one), one]));
  const [orders, requests] = [
    found(money.orders, (one) => one.reference),
    found(money.requests, (one) => one.reference),
  ];
  for (const [reference, order] of orders) if (order.isInternal) orders.set(reference, showOrder(order));
  const agreed = found(deals, (one) => one.referenceId);
  /** Incoming money has arrived. The state of an outgoing payment is that of what it paid for. */
  const stateOf = ({ reference, amount, label }: Moved): TransferState => {
    if (label === 'Refund') return 'refunded';
    const paid = orders.get(reference) ?? requests.get(reference) ?? agreed.get(reference);
    if (Number(amount) > 0 || !paid) return 'completed';
    const { kind, isBack } = outcomeOf(paid);
    if (isBack || ('refunds' in paid && paid.refunds?.length)) return 'refunded';
    return kind === 'success' ? 'completed' : kind === 'error' ? 'disputed' : 'requested';
  };
  return { orders, requests, stateOf };
}

export const statesOf = (world: World, entries: readonly Moved[]): TransferState[] =>
  entries.map(paidBy(world, entries).stateOf);

/** Ledger entries in the form of the classic history. */
export function movementsOf(world: World, entries: LedgerEntry[]): WalletMovement[] {
  const { orders, requests, stateOf } = paidBy(world, entries);
  return entries.map((entry) => {
    const { id, reference, type, counterparty, label, amount, walletId, createdAt } = entry;
    const [order, request] = [orders.get(reference), requests.get(reference)] as const;
    return {
      id,
      mode: label === 'Refund' ? 'refund' : modeOf(entry),
      status: stateOf(entry),
      isCredited: Number(amount) > 0,
      amount: Math.abs(Number(amount)),
      ...(label !== 'Refund' && { refunds: request?.refunds }),
      transactionID: reference,
      walletId,
      wallet: world.money.wallets.find((one) => one.id === walletId),
      createdAt,
      comment: type === 'admin-initiated' ? label : undefined,
      ...(order && { orderId: order.id, order }),
      counterParty: {
        name: counterparty ?? 'NA',
        customPaymentReference: type === 'wallet_to_account' && label !== 'Refund' ? label : undefined,
        ...(type === 'iban_to_wallet' && { settlementDetail: { ultimateDebitorName: counterparty ?? '', reference } }),
        ...(type === 'card_to_wallet' && {
          cardDetail: { bin: '411111', hashedCardNumber: '411111******1111', requestId: request?.id ?? '' },
        }),
        accountDetail: request?.account,
        orderDetail: order,
      },
    };
  });
}

function modeOf({ type, amount }: LedgerEntry): MovementMode {
  if (type === 'between_wallets') return 'wallet_to_wallet';
  return type === 'conversion' ? (Number(amount) > 0 ? 'escrow_to_user' : 'user_to_escrow') : type;
}

/** Ledger entries as the bank that holds the account reports them. */
export function bankTransactionsOf(
  world: World,
  entries: Omit<LedgerEntry, 'id' | 'walletId' | 'balance'>[],
): BankTransaction[] {
  const states = statesOf(world, entries);
  return entries.map(({ reference, type, createdAt, ...entry }, index) => {
    // Banks start their references with the kind of payment.
    const kind = type === 'wallet_to_account' ? 'WR' : 'MT';
    return {
      transactionReference: /^E[NL]/.test(reference) ? reference : reference.replace(/^\D+/, `${kind}-`),
      transactionTime: createdAt,
      debitCreditCode: Number(entry.amount) < 0 ? 'DBIT' : 'CRDT',
      counterpartAccount: { identification: { accountName: entry.counterparty ?? undefined } },
      amount: { currency: entry.currencyName, instructedAmount: Math.abs(Number(entry.amount)) },
      status: states[index],
    };
  });
}
