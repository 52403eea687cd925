import type { MovementMode, WalletMovement } from '../../src/app/domain/history/movements/wallet.movement';
import type { Order } from '../../src/app/domain/orders/order';
import { refundOf } from '../../src/app/domain/orders/refund';
import { refundOfRequest } from '../../src/app/domain/wallets/refunds';
import type { TransferRequest } from '../../src/app/domain/wallets/transfer.request';
import type { BankTransaction, Wallet } from '../../src/app/domain/wallets/wallet';

import type { LedgerEntry } from './money';
import type { World } from '.';

/** What the ledger holds, in the words of the classic history. */
export function movementsOf({ money }: World, entries: LedgerEntry[]): WalletMovement[] {
  // There may be very many of each.
  const sought = new Set(entries.map(({ reference }) => reference));
  const found = <T extends { reference: string }>(all: T[]) =>
    new Map(all.filter(({ reference }) => sought.has(reference)).map((one) => [one.reference, one]));
  const [orders, requests] = [found(money.orders), found(money.requests)];
  return entries.map((entry) => {
    const wallet = money.wallets.find(({ id }) => id === entry.walletId);
    return movementOf(entry, wallet, orders.get(entry.reference), requests.get(entry.reference));
  });
}

function movementOf(entry: LedgerEntry, wallet?: Wallet, order?: Order, request?: TransferRequest): WalletMovement {
  const { id, reference, type, counterparty, label, amount, walletId, createdAt, state } = entry;
  const isIn = Number(amount) > 0;
  const isByCard = type === 'card_to_wallet';
  const isRefund = label === 'Refund';
  const refund = order ? refundOf(order) : request && refundOfRequest(request);
  const isBack = isRefund || (!isIn && !!refund && !refund.left);
  return {
    id,
    mode: isRefund ? 'refund' : modeOf(entry),
    status: isBack ? 'refunded' : state === 'completed' ? 'completed' : 'requested',
    isCredited: isIn,
    amount: Math.abs(Number(amount)),
    transactionID: reference,
    walletId,
    wallet,
    createdAt,
    comment: type === 'admin-initiated' ? label : undefined,
    ...(order && { orderId: order.id, order }),
    counterParty: {
      name: counterparty ?? 'NA',
      ...(type === 'iban_to_wallet' && { settlementDetail: { ultimateDebitorName: counterparty ?? '', reference } }),
      ...(isByCard && {
        cardDetail: { bin: '411111', hashedCardNumber: '411111******1111', requestId: request?.id ?? '' },
      }),
      accountDetail: request?.account,
      orderDetail: order,
    },
  };
}

function modeOf({ type, amount }: LedgerEntry): MovementMode {
  if (type === 'between_wallets') return 'wallet_to_wallet';
  return type === 'conversion' ? (Number(amount) > 0 ? 'escrow_to_user' : 'user_to_escrow') : type;
}

/** The same as the bank reports it that holds the account. */
export function bankTransactionOf({
  reference,
  type,
  createdAt,
  ...entry
}: Omit<LedgerEntry, 'id' | 'walletId' | 'balance'>): BankTransaction {
  // Banks begin their references with the kind of payment.
  const kind = type === 'wallet_to_account' ? 'WR' : 'MT';
  return {
    transactionReference: /^E[NL]/.test(reference) ? reference : reference.replace(/^\D+/, `${kind}-`),
    transactionTime: createdAt,
    debitCreditCode: Number(entry.amount) < 0 ? 'DBIT' : 'CRDT',
    counterpartAccount: { identification: { accountName: entry.counterparty ?? undefined } },
    amount: { currency: entry.currencyName, instructedAmount: Math.abs(Number(entry.amount)) },
    status: entry.state,
  };
}
