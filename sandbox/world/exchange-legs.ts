/*
 * Creates sample conversions between one client's wallets and carries out the two steps that
 * finish such orders. A conversion is an order plus two transfer requests, a deduction and a
 * top-up, which share its reference. The later steps find their request by that reference and
 * type, so these must stay in step. Settling the pay-in debits the wallet sold from, and paying
 * out credits the wallet bought into.
 */
import type { OrderTransaction, TransactionState } from '../../src/app/domain/orders/order';
import type { TransferRequest, TransferType } from '../../src/app/domain/wallets/transfer.request';

import { byId } from '../routes/paged';
import { refuse } from '../refuse';
import { moveMoney } from './ledger';
import type { Money } from './money';
import { walletInCurrency } from './locks';
import { completeOrderPayout, setLegState } from './payment-approvals';
import type { Person } from './people';
import type { StoredOrder } from './transfers';
import type { World } from '.';

const BRIGHTWATER_ID = 611;
const HOUR = 60 * 60 * 1000;

/** Sold, bought, amount, rate, hours ago, and whether the client's money is confirmed. */
const sampleExchanges: [string, string, number, number, number, boolean][] = [
  ['EUR', 'GBP', 3_200, 0.8571, 0.7, false],
  ['GBP', 'USD', 1_500, 1.3355, 2.2, true],
];

/** Conversions between a client's wallets. Operators confirm that the money has left one wallet, and pay the other. */
export function createExchangeLegs(people: Person[], { currencies, wallets }: Money) {
  // The client has to be among `people`, with a wallet in each currency of the samples. Otherwise
  // building the world throws.
  const { record } = people.find((person) => person.record.companyId === BRIGHTWATER_ID)!;
  const orders: StoredOrder[] = [];
  const requests: TransferRequest[] = [];
  for (const [index, [from, to, amountFrom, rate, hours, isConfirmed]] of sampleExchanges.entries()) {
    const createdAt = new Date(Date.now() - hours * HOUR).toISOString();
    const reference = `EN-${73_401 + index * 3}`;
    // Rounds to two decimals: 3,200 EUR at 0.8571 gives 2,742.72 GBP.
    const amountTo = Math.round(amountFrom * rate * 100) / 100;
    const [currencyFrom, currencyTo] = [from, to].map((code) =>
      currencies.find((currency) => currency.currencyName === code)!,
    );
    const client = { companyId: BRIGHTWATER_ID, userRecordId: record.id, userRecord: record };
    // The id comes from the number of requests pushed so far, so a leg has to be pushed before the
    // next one is created. The currency defaults to the one sold, which suits the deduction.
    const createLeg = (type: TransferType, amount: number, currency = currencyFrom): TransferRequest => {
      const wallet = wallets.find(
        (wallet) => wallet.companyId === BRIGHTWATER_ID && wallet.currencyId === currency.id,
      )!;
      // Only the deduction can start out completed. The top-up stays requested even when the
      // client's money is confirmed, because paying it out is a separate step.
      return {
        id: 42_001 + requests.length,
        reference,
        type,
        amount,
        ...client,
        state: type === 'wallet_deduction' && isConfirmed ? 'completed' : 'requested',
        currency,
        currencyId: currency.id,
        wallet,
        walletId: wallet.id,
        createdAt,
      };
    };
    orders.push({
      id: 3301 + index,
      reference,
      ...client,
      status: 'deposit_recorded',
      transactionState: isConfirmed ? 'inward_remittance_confirmed' : 'inward_remittance_pending',
      currencyFrom,
      currencyFromId: currencyFrom.id,
      currencyTo,
      currencyToId: currencyTo.id,
      amountFrom,
      amountTo,
      rate,
      isLiveRate: true,
      deliverToWallet: true,
      isInitiatedFromWallet: true,
      inwardTransactionConfirmedAt: isConfirmed ? createdAt : null,
      transactions: [{ mode: 'user_to_escrow', amount: amountFrom, isInitiatedFromWallet: true, createdAt }],
      createdAt,
      updatedAt: createdAt,
    });
    // Two separate pushes give the legs ids 42001 and 42002. Creating both within one push would
    // give them the same id.
    requests.push(createLeg('wallet_deduction', amountFrom));
    requests.push(createLeg('wallet_topup', amountTo, currencyTo));
  }
  return { orders, requests };
}

/** Applies a decision about a client's payment for an order. Once confirmed, money from a wallet is taken. */
export function settlePayIn(world: World, order: StoredOrder, transactionState: TransactionState): void {
  const { money } = world;
  const { reference } = order;
  const now = new Date().toISOString();
  // Any state other than confirmed is treated as a dispute of the deduction.
  const isConfirmed = transactionState === 'inward_remittance_confirmed';
  const leg = money.requests.find((request) => request.reference === reference && request.type === 'wallet_deduction');
  // This is `false` unless the payment is confirmed, so a disputed one moves no money.
  const wallet = isConfirmed && byId(money.wallets, leg?.walletId);
  const entry = { reference, type: 'conversion' } as const;
  // The amount is negative because money leaves the wallet. If this throws, the leg and the order
  // keep their states, as both are updated afterwards.
  if (wallet) moveMoney(world, wallet, -Number(leg!.amount), entry, { paymentKind: 'byOperator' });
  setLegState(world, order, 'wallet_deduction', isConfirmed ? 'completed' : 'disputed');
  // The confirmation time is written only on confirmation, so a later dispute doesn't erase an
  // earlier one.
  Object.assign(order, { transactionState, updatedAt: now, ...(isConfirmed && { inwardTransactionConfirmedAt: now }) });
}

/** Pays an order out into the client's wallet. */
export function payIntoWallet(world: World, order: StoredOrder, transaction?: OrderTransaction): StoredOrder {
  const { reference, companyId, currencyTo, amountTo } = order;
  const leg = world.money.requests.find(
    (request) => request.reference === reference && request.type === 'wallet_topup',
  );
  // The wallet named by the top-up leg comes first. The client's wallet in the bought currency is
  // the fallback, for instance when the order has no such leg.
  const wallet = byId(world.money.wallets, leg?.walletId) ?? walletInCurrency(world, companyId, currencyTo.id);
  // Refuses before anything changes, so the order can still be paid out once a wallet exists.
  if (!wallet) return refuse(409, `This client has no ${currencyTo.currencyName} wallet.`);
  // Fields of `transaction` are spread last and override the default. The payout is completed
  // before the credit, so if it throws, the wallet gets nothing.
  completeOrderPayout(world, order, { isInitiatedFromWallet: true, ...transaction }, null);
  // Credits the order's own `amountTo`, not the amount on the leg.
  moveMoney(world, wallet, Number(amountTo), { reference, type: 'conversion' });
  return Object.assign(order, { deliverToWallet: true });
}
