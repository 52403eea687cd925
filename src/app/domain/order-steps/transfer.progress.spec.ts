/*
 * Checks which mark and text a client sees for each leg of a transfer, given the state of the
 * order, its trade bid, its movements or a wallet payout. Nothing is mocked, so the rules for
 * phases, holds and refunds run for real, and a change in them can fail these tests too. Most
 * checks look for a telling part of the text, so that the rest of the wording can change.
 */
import type { Order, OrderTransaction } from '@app/domain/orders/order';
import type { TransferState } from '@app/domain/wallets/transfer.request';
import { inwardProgress, outwardProgress, payoutProgress } from './transfer.progress';

/**
 * `fields` comes last so that a case can replace a default, even with `null`. The cast allows
 * orders that have only what the rules read.
 */
const order = (fields: object) =>
  ({
    id: 1,
    amountFrom: 12500,
    currencyFrom: { currencyName: 'GBP' },
    inwardTransactionConfirmedAt: '2026-03-05T10:00:00',
    ...fields,
  }) as Order;
/**
 * A day later than the confirmation of the pay-in, so a text that used the wrong date would fail.
 */
const closing = { createdAt: '2026-03-06T10:00:00' };

it.each([
  [
    'inward_remittance_pending',
    'progress',
    'when your money has arrived',
    'progress',
    'when the transfer is completed',
  ],
  ['inward_remittance_disputed', 'disputed', 'not able to verify', 'progress', 'when the transfer is completed'],
  ['inward_remittance_confirmed', 'done', '12,500.00 GBP received on 05 Mar 2026', 'progress', "recipient's account."],
  ['outward_remittance_disputed', 'done', 'received on', 'disputed', 'not able to transfer'],
  ['outward_remittance_complete', 'done', 'received on', 'done', 'as requested on 06 Mar 2026. You will be notified'],
  ['refunded', 'done', 'received on', 'progress', 'refunded the payment into your wallet'],
])('shows the progress of an order in "%s"', (transactionState, inMark, inText, outMark, outText) => {
  const testedOrder = order({ transactionState });
  // `toEqual` also proves that the inward leg has no title of its own. The outward check below is
  // looser, because a refund adds one.
  expect(inwardProgress(testedOrder)).toEqual({ mark: inMark, text: expect.stringContaining(inText) });
  expect(outwardProgress(testedOrder, closing)).toMatchObject({
    mark: outMark,
    text: expect.stringContaining(outText),
  });
});

// The first two cases differ in what is left: 200 of 12,500 GBP leaves a remainder, so the contact
// line follows, while a full refund leaves none. The archived cases show that a hold outranks a
// dispute, and that an amount is named only if it's known to be held.
it.each([
  [
    { transactionState: 'refunded', refunds: [{ amount: 200, currency: { id: 3, currencyName: 'GBP' } }] },
    'done',
    ['refunded 200.00 GBP into your wallet', 'Questions?'],
  ],
  [
    { transactionState: 'refunded', refunds: [{ amount: 12_500, currency: { id: 3, currencyName: 'GBP' } }] },
    'done',
    ['refunded 12,500.00 GBP into your wallet'],
  ],
  [
    { transactionState: 'inward_remittance_confirmed', archive: true },
    'onHold',
    ['on hold', 'still holds your 12,500.00 GBP'],
  ],
  [
    { transactionState: 'outward_remittance_disputed', archive: true, transactions: [{ mode: 'escrow_to_user' }] },
    'onHold',
    ['put this order on hold. <br>'],
  ],
  [
    {
      transactionState: 'outward_remittance_disputed',
      transactions: [{ mode: 'escrow_to_user', createdAt: '2026-03-05' }],
    },
    'disputed',
    ['sent on 05 Mar 2026, and this transfer is disputed'],
  ],
  [{ transactionState: 'inward_remittance_pending', archive: true }, 'disputed', ['cancelled']],
  [{ transactionState: 'on_the_moon', archive: true }, 'onHold', ['can’t tell yet where this money is']],
])('for %j, shows what was refunded and what is known to be held', (fields, mark, texts) => {
  const currencies = { currencyFrom: { id: 3, currencyName: 'GBP' }, currencyTo: { id: 2, currencyName: 'EUR' } };
  // Movements are an argument of their own, not a part of the order. The default is an empty list,
  // which stands for loaded movements without entries, unlike `undefined`.
  const { transactions = [], ...orderFields } = fields as { transactions?: OrderTransaction[] };
  const testedOrder = order({ status: 'deposit_recorded', amountTo: 14_000, ...currencies, ...orderFields });
  const progress = outwardProgress(testedOrder, null, transactions);
  expect(progress.mark).toBe(mark);
  for (const text of texts) expect(progress.text).toContain(text);
});

it('shows a refund as "Back to you", not under the name of the recipient', () => {
  // Neither call says how much was refunded, and the title must still be there.
  expect(outwardProgress(order({ transactionState: 'refunded' })).title).toBe('Back to you');
  expect(payoutProgress({ state: 'refunded' })?.title).toBe('Back to you');
});

it('says what happens to a transfer that is on its way when its order is archived', () => {
  // The deposit was reported but hasn't been confirmed, so the money may still come in after the
  // cancellation.
  const archivedOrder = order({
    status: 'deposit_recorded',
    transactionState: 'inward_remittance_pending',
    archive: true,
  });
  expect(inwardProgress(archivedOrder).text).toContain(
    '12,500.00 GBP arrived. If your transfer still comes through, you’ll get it back.',
  );
  // Without a reported payment, the text mustn't suggest that a transfer is under way.
  expect(inwardProgress(order({ status: 'cancelled' })).text).not.toContain('your transfer');
});

// The cases are a trade without a bid, one that only this side has paid, one that both have paid,
// and one whose bid was rejected after this side had paid.
it.each([
  [undefined, 'when the transfer is completed'],
  [{ fundsTransferredByOwner: true }, 'As soon as the other business has paid too'],
  [{ fundsTransferredByOwner: true, fundsTransferredByBidder: true }, 'Lumra is in the process'],
  [{ fundsTransferredByOwner: true, state: 'rejected' }, 'You’ll get back what you have paid'],
])('says what happens next with the payment of one side of a trade, for the bid %j', (bid, text) => {
  const tradeFields = { isInternal: true, deliverToWallet: true, transactionState: 'inward_remittance_confirmed' };
  // `internalOrderForOwnerId` equals the id of the test order, 1. `...bid` comes last, so the
  // "rejected" of the last case replaces "accepted".
  const offersDestined = bid && [{ internalOrderForOwnerId: 1, state: 'accepted', ...bid }];
  expect(outwardProgress(order({ ...tradeFields, offersDestined })).text).toContain(text);
});

it('marks a transfer between own wallets as done, without a date if none is known', () => {
  // The `null` replaces the default date, so the text has to end after "received".
  const transfer = order({ transactionState: 'wallet_transfer_completed', inwardTransactionConfirmedAt: null });
  expect(inwardProgress(transfer).text).toBe('12,500.00 GBP received');
  expect(outwardProgress(transfer)).toEqual({
    mark: 'done',
    text: 'Funds have been transferred to your wallet as requested.',
  });
});

// A missing state counts as requested, whereas one that isn't in the table gives no progress at
// all.
it.each([
  ['requested', 'progress'],
  [undefined, 'progress'],
  ['disputed', 'disputed'],
  ['completed', 'done'],
  ['refunded', 'progress'],
  ['unheard of', undefined],
])('shows a payout in the state "%s" as "%s"', (state, mark) =>
  expect(payoutProgress({ state: state as TransferState })?.mark).toBe(mark),
);
