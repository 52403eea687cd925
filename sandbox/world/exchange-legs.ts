import type { TransferRequest, TransferType } from '../../src/app/domain/wallets/transfer.request';

import { byId } from '../routes/paged';
import { refuse } from '../refuse';
import { move } from './ledger';
import type { Money } from './money';
import { settle } from './payment-approvals';
import type { Person } from './people';
import type { PaidOrder } from './transfers';
import type { World } from '.';

const BRIGHTWATER = 611;
const hour = 60 * 60 * 1000;

/** Sold, bought, amount, rate, hours ago, and whether the client's money is confirmed. */
const exchanged: [string, string, number, number, number, boolean][] = [
  ['EUR', 'GBP', 3_200, 0.8571, 0.7, false],
  ['GBP', 'USD', 1_500, 1.3355, 2.2, true],
];

/** Conversions between a client's wallets: operators confirm that the money has left one, and pay the other. */
export function createExchangeLegs(people: Person[], { currencies, wallets }: Money) {
  const { record } = people.find((one) => one.record.companyId === BRIGHTWATER)!;
  const orders: PaidOrder[] = [];
  const requests: TransferRequest[] = [];
  for (const [index, [from, to, amountFrom, rate, hours, isConfirmed]] of exchanged.entries()) {
    const at = new Date(Date.now() - hours * hour).toISOString();
    const reference = `EN-${73_401 + index * 3}`;
    const amountTo = Math.round(amountFrom * rate * 100) / 100;
    const [currencyFrom, currencyTo] = [from, to].map((code) => currencies.find((one) => one.currencyName === code)!);
    const client = { companyId: BRIGHTWATER, userRecordId: record.id, userRecord: record };
    const leg = (type: TransferType, amount: number, currency = currencyFrom): TransferRequest => {
      const wallet = wallets.find((one) => one.companyId === BRIGHTWATER && one.currencyId === currency.id)!;
      return {
        ...{ id: 42_001 + requests.length, reference, type, amount, ...client },
        state: type === 'wallet_deduction' && isConfirmed ? 'completed' : 'requested',
        ...{ currency, currencyId: currency.id, wallet, walletId: wallet.id, createdAt: at },
      };
    };
    orders.push({
      ...{ id: 3301 + index, reference, ...client, status: 'deposit_recorded' },
      transactionState: isConfirmed ? 'inward_remittance_confirmed' : 'inward_remittance_pending',
      ...{ currencyFrom, currencyFromId: currencyFrom.id, currencyTo, currencyToId: currencyTo.id },
      ...{ amountFrom, amountTo, rate, isLiveRate: true, deliverToWallet: true, isInitiatedFromWallet: true },
      inwardTransactionConfirmedAt: isConfirmed ? at : null,
      transactions: [{ mode: 'user_to_escrow', amount: amountFrom, isInitiatedFromWallet: true, createdAt: at }],
      ...{ createdAt: at, updatedAt: at },
    });
    requests.push(leg('wallet_deduction', amountFrom));
    requests.push(leg('wallet_topup', amountTo, currencyTo));
  }
  return { orders, requests };
}

const legOf = ({ money }: World, reference: string, type: TransferType) => {
  const leg = money.requests.find((one) => one.reference === reference && one.type === type);
  return leg ?? refuse(404, 'There is no such request.');
};
const orderOf = ({ money }: World, reference: string): PaidOrder =>
  money.orders.find((one) => one.reference === reference) ?? refuse(404, 'There is no such order.');

/** The client's money has left the wallet for an order, or something is wrong with it. */
export function setDeduction(world: World, reference: string, transactionState: string): TransferRequest {
  const [leg, order] = [legOf(world, reference, 'wallet_deduction'), orderOf(world, reference)];
  if (!['requested', 'disputed'].includes(leg.state)) refuse(409, 'This request has been settled already.');
  const now = new Date().toISOString();
  if (transactionState === 'inward_remittance_disputed') {
    Object.assign(order, { transactionState, updatedAt: now });
    return Object.assign(leg, { state: 'disputed' as const });
  }
  const wallet = byId(world.money.wallets, leg.walletId);
  const entry = { reference, type: 'conversion', state: 'completed' } as const;
  if (wallet) move(world, wallet, -Number(leg.amount), entry);
  Object.assign(order, { transactionState, inwardTransactionConfirmedAt: now, updatedAt: now });
  return Object.assign(leg, { state: 'completed' as const });
}

/** What an order gives reaches the client's wallet. */
export function payIntoWallet(world: World, reference: string): TransferRequest {
  const leg = legOf(world, reference, 'wallet_topup');
  if (leg.state !== 'requested') refuse(409, 'This request has been settled already.');
  settle(orderOf(world, reference), { isInitiatedFromWallet: true });
  const wallet = byId(world.money.wallets, leg.walletId);
  const entry = { reference, type: 'conversion', state: 'completed' } as const;
  if (wallet) move(world, wallet, Number(leg.amount), entry);
  return Object.assign(leg, { state: 'completed' as const });
}
