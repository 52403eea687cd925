/*
 * Checks which label `outcomeOf` gives to each sort of record, and whether the amount is struck
 * through. The builders below create a valid order, trade or settling order, and a row overrides
 * only the fields that matter to it. The rows are grouped by the branch that `outcomeOf` takes,
 * which depends on the fields a record has: `sellAmount`, then `mode`, then `state`, and otherwise
 * an order or a trade. Many rows differ from a neighbour in a single field, which pins the order
 * of the checks inside a branch.
 */
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import { outcomeOf } from './outcome';

/**
 * Shared by the orders, payments and movements and by their refunds, so that paid and refunded
 * amounts are in the same currency.
 */
const gbp = { id: 3, currencyName: 'GBP' };
/**
 * An order of GBP 100 whose recipient and deposit are recorded. `fields` is spread last and
 * therefore wins. The cast allows for partial records and for states outside the types.
 */
const order = (fields: object) =>
  ({
    status: 'deposit_recorded',
    isLiveRate: true,
    amountFrom: 100,
    amountTo: 120,
    currencyFrom: gbp,
    currencyTo: { id: 2, currencyName: 'EUR' },
    ...fields,
  }) as any;
/**
 * A fully sold trade that isn't internal, so `outcomeOf` treats it as a trade. The far expiry
 * keeps it open unless a row sets a past date. The bid needs its `internalOrderForOwnerId`,
 * because `outcomeOfTrade` ignores destined bids without one; null means that there are no bids at
 * all.
 */
const trade = (bid: Partial<MarketplaceOffer> | null, fields: object = {}) =>
  order({
    isLiveRate: false,
    exchangeLaterStatus: 'complete',
    status: 'order_placed',
    expiry: '2999-01-01',
    offersDestined: bid ? [{ state: 'accepted', internalOrderForOwnerId: 9, ...bid }] : [],
    ...fields,
  });
/** The order through which a trade's owner pays for a bid. */
const settlingOrder = (bid: Partial<MarketplaceOffer>, transactionState: string) =>
  order({
    id: 9,
    isInternal: true,
    transactionState,
    offersDestined: [{ state: 'accepted', internalOrderForOwnerId: 9, ...bid }],
  });
/**
 * With both flags set, a bid waits for nobody. What remains is the payout, which is pending only
 * if `deliverToWallet` is false and the bid's state doesn't already mark it as paid out.
 */
const paidByBoth = { fundsTransferredByBidder: true, fundsTransferredByOwner: true };
/**
 * 40 of the 100 paid, so a remainder is left and the label is "Partly refunded" rather than
 * "Refunded".
 */
const partRefund = { refunds: [{ amount: 40, currency: gbp }] };

// The state `on_the_moon` stands for one that the code doesn't list: it's shown under its own name
// and never struck through. A rejected bid on a partly sold trade gives "Pending", since its only
// part fell through and the sale counts as unsold again. On a fully sold trade, the same rejection
// gives "Fell through". The movement with an internal order takes its label from that order,
// because its own status is still `requested`.
it.each([
  // Conversions
  [
    order({ transactionState: 'order_placed', status: 'recipient_added' }),
    'Funds yet to be transferred to Lumra',
    false,
  ],
  [order({ status: 'order_placed', clientRequest: { status: 'REQUESTED' } }), 'Awaiting approval', false],
  [order({ status: 'recipient_added', clientRequest: { status: 'QUEUED' } }), 'Queued', false],
  [order({ transactionState: 'inward_remittance_confirmed' }), 'Transfer to recipient pending', false],
  [order({ transactionState: 'inward_remittance_confirmed', archive: true }), 'On hold', false],
  [order({ transactionState: 'outward_remittance_complete' }), 'Completed', false],
  [order({ transactionState: 'outward_remittance_disputed' }), 'Transfer to recipient disputed', false],
  [order({ transactionState: 'refunded' }), 'Refunded', true],
  [order({ transactionState: 'inward_remittance_pending', archive: true }), 'Cancelled', false],
  [order({ transactionState: 'refunded', ...partRefund }), 'Partly refunded', false],
  [order({ transactionState: 'expired' }), 'Expired', true],
  [order({ transactionState: 'cancelled' }), 'Cancelled', true],
  [order({ transactionState: 'on_the_moon' }), 'On The Moon', false],
  [order({ transactionState: 'on_the_moon', archive: true }), 'On The Moon', false],
  [order({ transactionState: 'on_the_moon', archive: true, status: 'order_placed' }), 'On The Moon', false],
  // Trades
  [trade(null, { exchangeLaterStatus: 'pending' }), 'Pending', false],
  [trade(null, { exchangeLaterStatus: 'pending', expiry: '2020-01-01' }), 'Expired', true],
  [trade(null, { exchangeLaterStatus: 'partial', expiry: '2020-01-01' }), 'Incomplete', false],
  [trade({}), 'To be paid', false],
  [trade({}, { exchangeLaterStatus: 'partial' }), 'Partial Complete', false],
  [trade(paidByBoth, { exchangeLaterStatus: 'partial', deliverToWallet: false }), 'Partial Complete', false],
  [trade({ fundsTransferredByOwner: true }), 'Awaiting the other business', false],
  [trade(paidByBoth), 'Completed', false],
  [trade(paidByBoth, { deliverToWallet: false }), 'Transfer to recipient pending', false],
  [trade({ ...paidByBoth, state: 'partially_accepted_to_creator' }, { deliverToWallet: false }), 'Completed', false],
  [trade({ fundsSentByOwner: true }), 'Awaiting incoming funds', false],
  [trade({ state: 'rejected', fundsTransferredByBidder: true }), 'Fell through', true],
  [trade({ state: 'rejected', fundsSentByOwner: true }), 'Fell through', false],
  [trade({ ...paidByBoth, state: 'rejected' }), 'Fell through', false],
  [trade({ state: 'rejected' }, { exchangeLaterStatus: 'partial' }), 'Pending', false],
  [settlingOrder({}, 'inward_remittance_pending'), 'Awaiting incoming funds', false],
  [settlingOrder({}, 'inward_remittance_confirmed'), 'Awaiting the other business', false],
  [settlingOrder({ state: 'rejected' }, 'inward_remittance_confirmed'), 'Fell through', false],
  [trade(null, { exchangeLaterStatus: 'pending', archive: true }), 'Archived', true],
  [trade(null, { exchangeLaterStatus: 'on_the_moon', archive: true }), 'Archived', false],
  // Payments and top-ups
  [{ state: 'requested' }, 'Requested', false],
  [{ state: 'disputed' }, 'Disputed', false],
  [{ state: 'refunded', archive: true }, 'Refunded', true],
  [{ state: 'requested', archive: true }, 'Archived', true],
  [{ state: 'on_the_moon', archive: true }, 'Archived', false],
  [{ state: 'refunded', amount: 100, currency: gbp, ...partRefund }, 'Partly refunded', false],
  // Wallet movements
  [{ mode: 'wallet_to_account', status: 'disputed' }, 'Disputed', false],
  [{ mode: 'wallet_to_account', status: 'refunded' }, 'Reverted', true],
  [
    { mode: 'wallet_to_account', status: 'refunded', amount: 100, wallet: { currency: gbp }, ...partRefund },
    'Partly refunded',
    false,
  ],
  [{ mode: 'refund', status: 'refunded', isCredited: true }, 'Refunded', false],
  [{ mode: 'refund', status: 'refunded' }, 'Reverted', false],
  [{ mode: 'wallet_to_account', status: 'completed', isArchived: true }, 'Archived', false],
  [{ mode: 'wallet_to_account', status: 'tomorrow' }, '', false],
  [
    {
      mode: 'user_to_escrow',
      status: 'requested',
      counterParty: { orderDetail: settlingOrder({ state: 'rejected' }, 'inward_remittance_confirmed') },
    },
    'Fell through',
    false,
  ],
  // Deals
  [{ sellAmount: {}, status: 'outwardSettlementDone' }, 'To be paid', false],
  [{ sellAmount: {}, status: 'settled' }, 'Completed', false],
  [{ sellAmount: {}, status: 'clientRejected' }, 'Rejected', true],
])('shows %j as "%s", struck through: %s', (record, label, isStruckThrough) => {
  // `toMatchObject` compares only the two given fields, so a changed badge colour or operator
  // label doesn't fail here.
  expect(outcomeOf(record)).toMatchObject({ label, isStruckThrough });
});
