/*
 * Checks how an order or a wallet request is turned into two facts: the money still held here and
 * the payouts that have left. Small builders supply records with only the fields these cases need,
 * and the tables pair each state with the expected result, where undefined means that no amount
 * can be stated.
 */
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { moneyOfOrder, moneyOfRequest } from './money.location';
import type { Order, OrderTransaction, TransactionState } from './order';

const [GBP, EUR] = [
  { id: 3, currencyName: 'GBP' },
  { id: 2, currencyName: 'EUR' },
];
/**
 * The amounts agree with the rate: 100 GBP at 1.15 gives 115 EUR. Fields passed in come last, so
 * they override the defaults.
 */
const order = (transactionState: TransactionState, fields: object = {}) =>
  ({
    status: 'deposit_recorded',
    transactionState,
    amountFrom: 100,
    amountTo: 115,
    currencyFrom: GBP,
    currencyTo: EUR,
    executedRate: 1.15,
    ...fields,
  }) as Order;
const payout = (createdAt: string, bankName: string): OrderTransaction => ({
  mode: 'escrow_to_user',
  amount: 115,
  createdAt,
  accountTo: { bankName },
  paymentGateway: 'Escrow',
});
const payIn: OrderTransaction = { mode: 'user_to_escrow', amount: 100 };

// A refund in the buy currency reduces what is held, 115 - 15 = 100, but once a payout is listed
// no amount is expected. Null transactions give none either, even in a confirmed state.
it.each([
  ['inward_remittance_pending', [payIn], {}, undefined],
  ['inward_remittance_confirmed', [payIn], {}, 115],
  ['outward_remittance_disputed', [payIn], {}, 115],
  ['outward_remittance_disputed', [payIn, payout('2026-12-24', 'Alder')], {}, undefined],
  ['refunded', [payIn], { refunds: [{ amount: 15, currency: EUR }] }, 100],
  ['refunded', [payIn, payout('2026-12-24', 'Alder')], { refunds: [{ amount: 15, currency: EUR }] }, undefined],
  ['inward_remittance_confirmed', null, {}, undefined],
] as const)(
  'for an order in "%s" with transactions %j and fields %j, %s is known to be here',
  (state, transactions, fields, onPlatform) =>
    expect(moneyOfOrder(order(state, fields), transactions).onPlatform?.amount).toBe(onPlatform),
);

it('lists every payout, oldest first', () => {
  // The later payout comes first and a pay-in lies between, so the test fails without both sorting
  // and filtering.
  const transactions = [payout('2026-12-24T10:00:00Z', 'Quay'), payIn, payout('2026-12-20T10:00:00Z', 'Alder')];
  const { payouts } = moneyOfOrder(order('outward_remittance_complete'), transactions);
  expect(payouts?.map(({ account, partner }) => [account?.bankName, partner])).toEqual([
    ['Alder', 'Escrow'],
    ['Quay', 'Escrow'],
  ]);
});

const completion = { subType: 'Acknowledge Wallet Request', createdAt: '2026-12-24' };
const partRefund = [{ amount: 20, currency: GBP }];
// For refunded requests the presence of the audits key matters, not just its value: present but
// undefined counts as no payout and leaves 100 - 20 = 80, while without the key both results are
// unknown.
it.each([
  [{ state: 'requested' }, 0, 100],
  [{ state: 'disputed' }, 0, 100],
  [{ state: 'completed' }, 1, undefined],
  [{ state: 'refunded', refunds: partRefund, audits: [] }, 0, 80],
  [{ state: 'refunded', refunds: partRefund, audits: undefined }, 0, 80],
  [{ state: 'refunded', refunds: partRefund, audits: [completion] }, 1, undefined],
  [{ state: 'refunded', refunds: partRefund }, undefined, undefined],
  [{ state: 'completed', type: 'account_to_wallet' }, 0, undefined],
])('for a request with %j, %s payouts have left and %s is known to be here', (fields, payouts, onPlatform) => {
  const request = { type: 'wallet_to_account', amount: 100, currency: GBP, ...fields } as TransferRequest;
  const money = moneyOfRequest(request);
  expect([money.payouts?.length, money.onPlatform?.amount]).toEqual([payouts, onPlatform]);
});
