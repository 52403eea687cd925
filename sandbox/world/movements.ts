/*
 * Turns ledger entries into two other forms: movements for the wallet history, and transactions as
 * a bank would list them. Both first gather the orders, requests and deals that share the entries'
 * references, and work out a state for each entry from what they find. The sign of the amount
 * decides the direction throughout, and the results show the amount without it.
 */
import type { MovementMode, WalletMovement } from '../../src/app/domain/history/movements/wallet.movement';
import { outcomeOf } from '../../src/app/domain/history/outcome';
import type { TransferState } from '../../src/app/domain/wallets/transfer.request';
import type { BankTransaction } from '../../src/app/domain/wallets/wallet';

import { market } from './marketplace';
import type { LedgerEntry } from './money';
import type { World } from '.';

/**
 * Just the fields that a state depends on, so that entries without an id, wallet or balance can be
 * looked up too.
 */
type EntrySummary = Pick<LedgerEntry, 'reference' | 'amount' | 'label'>;

/** Finds the orders and requests behind ledger entries. There may be very many of each. */
function recordsBehind(world: World, entries: readonly EntrySummary[]) {
  const { money, deals } = world;
  const { showOrder } = market(world);
  // Records are filtered by this set before they are indexed, so the maps hold no more than the
  // entries refer to, and later lookups don't scan the full lists again.
  const references = new Set(entries.map(({ reference }) => reference));
  // If several records have the same reference, the last one in the list wins.
  const byReference = <T>(records: T[], referenceOf: (record: T) => string) =>
    new Map(
      records.filter((record) => references.has(referenceOf(record))).map((record) => [referenceOf(record), record]),
    );
  const [orders, requests] = [
    byReference(money.orders, (order) => order.reference),
    byReference(money.requests, (request) => request.reference),
  ];
  // Internal orders are replaced by what showOrder makes of them before any state is read. Setting
  // a key that the map already has adds no entry, so the loop still ends.
  for (const [reference, order] of orders) if (order.isInternal) orders.set(reference, showOrder(order));
  const matchingDeals = byReference(deals, (deal) => deal.referenceId);
  /** Incoming money has arrived. The state of an outgoing payment is that of what it paid for. */
  const stateOf = ({ reference, amount, label }: EntrySummary): TransferState => {
    // This has to come first: a refund with a positive amount would otherwise count as completed
    // in the check for incoming money.
    if (label === 'Refund') return 'refunded';
    const record = orders.get(reference) ?? requests.get(reference) ?? matchingDeals.get(reference);
    // An entry that no record explains, such as a fee without an order, counts as completed too.
    if (Number(amount) > 0 || !record) return 'completed';
    const { kind, isStruckThrough } = outcomeOf(record);
    // One refund on the record is enough, whatever its amount. Not all records have a refunds
    // field, hence the check with "in".
    if (isStruckThrough || ('refunds' in record && record.refunds?.length)) return 'refunded';
    return kind === 'success' ? 'completed' : kind === 'error' ? 'disputed' : 'requested';
  };
  return { orders, requests, stateOf };
}

/**
 * The records are gathered once for the whole list, not once per entry. The states come back in
 * the order of the entries.
 */
export const statesOf = (world: World, entries: readonly EntrySummary[]): TransferState[] =>
  entries.map(recordsBehind(world, entries).stateOf);

/** Ledger entries in the form of the classic history. */
export function movementsOf(world: World, entries: LedgerEntry[]): WalletMovement[] {
  const { orders, requests, stateOf } = recordsBehind(world, entries);
  return entries.map((entry) => {
    const { id, reference, type, counterparty, label, amount, walletId, createdAt } = entry;
    const [order, request] = [orders.get(reference), requests.get(reference)] as const;
    // Spreading false or undefined adds nothing, so keys such as orderId, cardDetail and
    // settlementDetail are absent where they don't apply.
    return {
      id,
      mode: label === 'Refund' ? 'refund' : modeOf(entry),
      status: stateOf(entry),
      isCredited: Number(amount) > 0,
      amount: Math.abs(Number(amount)),
      ...(label !== 'Refund' && { refunds: request?.refunds }),
      transactionID: reference,
      walletId,
      wallet: world.money.wallets.find((wallet) => wallet.id === walletId),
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
  // A conversion of +50 is escrow_to_user and one of -50 is user_to_escrow. The remaining types
  // serve as modes unchanged.
  return type === 'conversion' ? (Number(amount) > 0 ? 'escrow_to_user' : 'user_to_escrow') : type;
}

/** Ledger entries as the bank that holds the account reports them. */
export function bankTransactionsOf(
  world: World,
  entries: Omit<LedgerEntry, 'id' | 'walletId' | 'balance'>[],
): BankTransaction[] {
  // States are looked up by the original references, before these are rewritten below. They keep
  // the order of the entries, so the index connects the two.
  const states = statesOf(world, entries);
  return entries.map(({ reference, type, createdAt, ...entry }, index) => {
    // Banks start their references with the kind of payment.
    const prefix = type === 'wallet_to_account' ? 'WR' : 'MT';
    // References that start with EN or EL stay as they are. In others the part before the first
    // digit is replaced: TO-52310 becomes WR-52310 for a payment to an account, and MT-52310 for
    // anything else.
    return {
      transactionReference: /^E[NL]/.test(reference) ? reference : reference.replace(/^\D+/, `${prefix}-`),
      transactionTime: createdAt,
      debitCreditCode: Number(entry.amount) < 0 ? 'DBIT' : 'CRDT',
      counterpartAccount: { identification: { accountName: entry.counterparty ?? undefined } },
      amount: { currency: entry.currencyName, instructedAmount: Math.abs(Number(entry.amount)) },
      status: states[index],
    };
  });
}
