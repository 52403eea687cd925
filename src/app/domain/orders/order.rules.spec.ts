/*
 * Checks which actions an order allows, and what archiving does to it. Small builders make orders
 * in a given phase, which follows from the transaction state or, where that doesn't decide, from
 * the status. The first table compares the obstacle to an action with a fragment of its message;
 * the second tells orders on hold from those given up.
 */
import type { MarketplaceOffer } from './offer';
import type { Order } from './order';
import { type OrderAction, isAbandoned, isOnHold, orderObstacle } from './order.rules';

/**
 * Without a transaction state, the default status puts the order in the phase 'paymentReported'.
 * `fields` comes last, so a case can replace the status too.
 */
const order = (transactionState?: Order['transactionState'], fields: Partial<Order> = {}) =>
  ({ status: 'deposit_recorded', transactionState, ...fields }) as Order;
const confirmed = order('inward_remittance_confirmed');
/**
 * The same state as `credited` below: `deliverToWallet` alone decides whether the phase is 'sent'
 * or 'credited', and so whether a refund is still possible.
 */
const sent = order('outward_remittance_complete', { deliverToWallet: false });
const GBP = { id: 3, currencyName: 'GBP' };
const amounts = { amountFrom: 5200, amountTo: 5900, currencyFrom: GBP, currencyTo: { id: 1, currencyName: 'CHF' } };
/**
 * Measured against the 5200 paid in: refunding 200 leaves a remainder that can still be refunded,
 * while 5200 leaves none. Both have the phase 'refunded'.
 */
const refunded = (amount: number) =>
  order('refunded', { ...amounts, refunds: [{ amount, currency: GBP }] } as Partial<Order>);
/**
 * The state 'pending' leaves the phase to the status, here 'recipientAdded'. The fixed rate makes
 * it a trade, unless a case sets `isInternal`.
 */
const postedTrade = order('pending', { status: 'recipient_added', isLiveRate: false });
/** The order with which a trade's owner pays for one accepted bid. */
const settlingOrder = (bid: Partial<MarketplaceOffer>) =>
  order('inward_remittance_confirmed', {
    id: 9,
    isInternal: true,
    offersDestined: [{ state: 'accepted', internalOrderForOwnerId: 9, ...bid } as MarketplaceOffer],
  });
const credited = order('outward_remittance_complete', { deliverToWallet: true });

// An empty text means that the action is allowed. Checks run in a fixed order: archive, phase,
// trade, queue, then the other side's payment, so each case has to pass the earlier ones to reach
// its message. In the cases with `settlingOrder`, the order's ID 9 matches the owner's side of the
// bid, so only `fundsTransferredByBidder` counts as the other business having paid.
it.each<[OrderAction, Order, object, string]>([
  ['set recipient', order('order_placed', { status: 'recipient_added' }), {}, ''],
  ['set recipient', order('inward_remittance_pending'), {}, 'has been paid'],
  ['change', order('partial', { status: 'order_placed' }), {}, 'Bids on this trade'],
  // Each accepted bid on a trade is paid through its own order.
  ['pay', postedTrade, {}, 'until a business has taken it'],
  ['pay', { ...postedTrade, isInternal: true }, {}, ''],
  ['cancel', postedTrade, {}, ''],
  ['cancel', { ...postedTrade, isInternal: true }, {}, 'one side of a trade'],
  ['give up', postedTrade, {}, ''],
  ['give up', confirmed, {}, 'paid already'],
  // The back end may use a state that isn't known here.
  ['pay', order('under_review' as 'expired', { status: 'recipient_added' }), {}, 'can’t tell'],
  ['refund', order('under_review' as 'expired'), {}, 'can’t tell'],
  ['pay at once', order(undefined, { status: 'on_hold' as 'order_placed' }), {}, 'can’t tell'],
  // An order that is waiting for a colleague's approval stays as requested.
  ['change', order('order_placed', { status: 'order_placed' }), { queued: 'approval' }, 'colleague’s approval'],
  ['pay', order('order_placed', { status: 'recipient_added' }), { queued: 'approval' }, 'colleague’s approval'],
  ['archive', order('order_placed', { status: 'recipient_added' }), { queued: 'approval' }, ''],
  ['confirm pay-in', confirmed, {}, 'paid already'],
  ['convert', order('refunded'), {}, 'refunded'],
  ['convert', confirmed, { queued: 'payout' }, ''],
  ['convert', confirmed, { queued: 'conversion' }, 'conversion of this order is waiting'],
  ['convert', sent, {}, 'paid out already'],
  ['convert by hand', sent, {}, ''],
  ['pay out', confirmed, { queued: 'conversion' }, 'conversion of this order is waiting'],
  ['pay out', confirmed, { queued: 'payout' }, 'payout of this order is waiting'],
  ['pay out', { ...confirmed, archive: true }, {}, 'recovered first'],
  // A bank can return a payout; money in the client's wallet stays there.
  ['dispute payout', sent, {}, ''],
  ['dispute payout', credited, {}, 'client’s wallet'],
  ['refund', sent, {}, ''],
  ['refund', credited, {}, 'client’s wallet'],
  ['refund', order('refunded'), {}, ''],
  // The rest still belongs to the client, even while the order is archived.
  ['refund', refunded(200), {}, ''],
  ['refund', { ...refunded(200), archive: true }, {}, ''],
  ['refund', { ...confirmed, archive: true }, {}, ''],
  ['refund', refunded(5200), {}, 'been refunded'],
  ['pay out', refunded(200), {}, 'been refunded'],
  ['archive', credited, {}, ''],
  ['pay out', confirmed, { otherSide: order('inward_remittance_pending') }, 'has not paid yet'],
  ['pay out', confirmed, { otherSide: confirmed }, ''],
  ['pay out', confirmed, { otherSide: order('refunded') }, 'has been refunded'],
  ['pay out', settlingOrder({ fundsTransferredByOwner: true }), {}, 'has not paid yet'],
  ['pay out', settlingOrder({ fundsTransferredByOwner: true, fundsTransferredByBidder: true }), {}, ''],
  ['pay out', settlingOrder({ fundsTransferredByOwner: true, state: 'rejected' }), {}, 'has been refunded'],
])('checks whether "%s" is possible for %o with %o', (action, testedOrder, context, expectedText) => {
  const obstacle = orderObstacle(testedOrder, action, context) ?? '';
  // Every string contains the empty one, so `stringContaining('')` would accept any obstacle.
  // Cases that expect none therefore check that the text is empty.
  expect(expectedText ? obstacle : !obstacle).toEqual(expectedText ? expect.stringContaining(expectedText) : true);
});

// An empty text means neither on hold nor given up, as for settled orders. A refund of 200 out of
// 5200 leaves money open, so that order is on hold.
it.each<[Order, string]>([
  [confirmed, 'on hold'],
  [order('outward_remittance_disputed'), 'on hold'],
  [refunded(200), 'on hold'],
  [refunded(5200), ''],
  [sent, ''],
  [order('inward_remittance_pending'), 'given up'],
  [order(undefined, { status: 'recipient_added' }), 'given up'],
  [order(undefined, { status: 'recipient_added', isInternal: true }), 'on hold'],
  // Its money may be anywhere.
  [order('under_review' as 'expired'), ''],
])('once an operator archives %o, it is "%s"', (testedOrder, expected) => {
  const archived = { ...testedOrder, archive: true };
  // The first value shows that no order is on hold before it is archived. The other two can't both
  // be true, since an order on hold doesn't count as abandoned.
  expect([isOnHold(testedOrder), isOnHold(archived), isAbandoned(archived)]).toEqual([
    false,
    expected === 'on hold',
    expected === 'given up',
  ]);
});
