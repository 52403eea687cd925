/*
 * Checks the rules for trades and their bids with tables of examples: what a trade locks, how long
 * it stays open, whose turn it is and which badge is shown. Most fixtures are partial records cast
 * to the full type, so a rule that starts to read another field may need it added here. Expiry
 * dates in 2020 and 2999 stand for ended and running trades without faking the clock.
 */
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { LockinInfoState, lockIn } from './lock.in';
import { bidStatus, rowStatus } from './market.row';
import { toMarketplaceOrder, offerStatus, offerStatusInOrder, orderStatus, ownOfferStatus } from './marketplace.order';
import { timeLeft } from './time.left';
import { isBidder, isOpenTrade, turnOf } from './turn.rules';

const { Hidden, Initial, Danger, Success } = LockinInfoState;
const MINUTE = 60_000;

// For example, 5 % of 1,000 is 50: exactly 50 available is enough, 49.99 is not. An empty size
// locks 0 and counts as covered, whereas a missing percentage hides the notice and doesn't. The
// comparison is exact, so 10 % of 0.3 must be 0.03 without a floating-point remainder.
it.each([
  // size, percent, available, locked, notice, covered
  ['1,000', 5, 50, 50, Success, true],
  ['1,000', 5, 49.99, 50, Danger, false],
  ['100', 10, 9.99, 10, Danger, false],
  ['', 10, 0, 0, Initial, true],
  ['100', 0, 10, 0, Hidden, true],
  ['100', undefined, 0, 0, Hidden, false],
  ['0.3', 10, 1, 0.03, Success, true],
])('a trade of %s at %s % with %s available locks %s', (size, percent, available, amount, state, isSufficient) => {
  expect(lockIn(size, percent, available)).toEqual({ amount, state, isSufficient });
});

// The limits are exclusive: exactly 24 hours stay in hours and exactly 60 minutes in minutes.
// Above them, parts round up, so 61 minutes give 2 hrs and 25 hours give 2d. An expiry in the past
// is clamped to 0.
it.each([
  // minutes left, in hours and minutes, with days
  [25 * 60, '25 hrs', '2d'],
  [24 * 60, '24 hrs', '24 hrs'],
  [61, '2 hrs', '2 hrs'],
  [60, '60 mins', '60 mins'],
  [0.5, '1 mins', '1 mins'],
  [-5 * 60, '0 mins', '0 mins'],
])('shows %s minutes before the end as "%s", and with days as "%s"', (minutes, short, long) => {
  // A frozen clock puts the expiry exactly on the limits of 24 hours and 60 minutes.
  vi.useFakeTimers({ now: Date.UTC(2026, 2, 1) });
  const expiry = new Date(Date.now() + minutes * MINUTE).toISOString();
  expect(timeLeft(expiry)).toEqual({ expiredIn: short, expireInMin: short.endsWith('mins') });
  expect(timeLeft(expiry, true).expiredIn).toBe(long);
  vi.useRealTimers();
});

// The state "paused" isn't in the canReceiveBids table, so its lookup gives undefined, which has
// to count as closed.
it.each([
  ['partial_complete', true],
  ['incomplete', false],
  ['paused', false],
])('a trade in the state "%s" accepts bids: %s', (exchangeLaterStatus, isOpen) => {
  expect(isOpenTrade({ exchangeLaterStatus, expiry: '2999-01-01' } as any)).toBe(isOpen);
});

/**
 * An unanswered bid by company 12. The given fields come last, so they can replace the state or
 * the company.
 */
const offer = (fields: object) => ({ state: 'offered', userRecord: { companyId: 12 }, ...fields }) as MarketplaceOffer;

// The lists hold canAccept, canNegotiate and showWaitingMessage, first for the bidder, then for
// the owner. In the last row the bid's state outweighs ownerCanAccept.
it.each([
  ['the bidder to accept', { bidderCanAccept: true }, [true, false, false], [false, false, true]],
  ['the owner to counter', { ownerCanNegotiate: true }, [false, false, true], [false, true, false]],
  [
    'nobody once the bid is rejected',
    { state: 'rejected', ownerCanAccept: true },
    [false, false, false],
    [false, false, false],
  ],
])('it is the turn of %s', (_, fields, bidder, owner) => {
  // Object.values relies on the order in which turnOf builds its result, and on end being left out
  // while the trade is open.
  const turn = (asBidder: boolean) => Object.values(turnOf(offer(fields), asBidder, { expiry: '2999-01-01' }));
  expect([turn(true), turn(false)]).toEqual([bidder, owner]);
});

// The last trade is both cancelled and past its expiry: tradeEnd checks the cancellation first, so
// that is the reason shown.
it.each([
  [{ expiry: '2020-01-01' }, 'Expired', 'This trade has expired.'],
  [{ expiry: '2999-01-01', archive: true }, 'Trade archived', 'This trade was taken off the marketplace.'],
  [{ expiry: '2999-01-01', exchangeLaterStatus: 'complete' as const }, 'Trade sold', 'All of this trade is sold.'],
  [{ expiry: '2020-01-01', isCancelled: true }, 'Trade cancelled', 'This trade is cancelled.'],
])('ends an unanswered bid with its trade: %j', (trade, badge, text) => {
  const bid = offer({ bidderCanAccept: true });
  const noActions = { canAccept: false, canNegotiate: false, showWaitingMessage: false };
  for (const asBidder of [true, false])
    expect(turnOf(bid, asBidder, trade)).toEqual({ ...noActions, end: `${text} Nobody can accept this bid any more.` });
  expect(ownOfferStatus(bid, 12, trade as Order).message).toBe(badge);
  expect(bidStatus({ ...bid, destinationOrder: trade as Order })[0]).toBe(badge);
  // A rejected bid keeps its own badge, since the end of a trade matters only to bids that are
  // still open.
  expect(offerStatus(offer({ state: 'rejected' }), trade as Order).message).toBe('Rejected');
});

it('recognises whose a record is, whether its ID is a number or text', () => {
  const viewer = { company: { id: '12' } } as any;
  expect(isBidder(offer({}), '12')).toBe(true);
  expect(toMarketplaceOrder({ userRecord: { companyId: 12 } } as any, viewer).isOwn).toBe(true);
  // Two missing IDs must not count as the same company.
  expect(toMarketplaceOrder({ userRecord: {} } as any, undefined).isOwn).toBe(false);
});

it('shows the state of an order and its bids', () => {
  const bids = (count: number) => orderStatus({ offersDestined: Array(count).fill(offer({})) }).message;
  expect([orderStatus({}).message, bids(1), bids(2)]).toEqual(['0 Offers', '1 Offer', '2 Offers']);
  expect(offerStatus(offer({ state: 'pending' }), undefined)).toEqual({ class: 'warning', message: 'Bid Pending' });
  expect(offerStatus(offer({ state: 'completed' }), undefined).message).toBe('Completed');
  expect(offerStatus(offer({ state: 'accepted' }), undefined).class).toBe('primary');
  // The same accepted bid has another colour when it's listed within its order.
  expect(offerStatusInOrder(offer({ state: 'accepted' }), undefined).class).toBe('success');
});

// The owner's transfer alone still reads as pending; the bidder's has to be there too. A rejected
// bid falls through, rather than being merely rejected, because it already has an internal order
// for the owner.
it.each([
  ['To be paid', {}],
  ['Pending', { fundsSentByOwner: true }],
  ['Pending', { fundsTransferredByOwner: true }],
  ['Transferred to wallet', { fundsTransferredByOwner: true, fundsTransferredByBidder: true }],
  ['Fell through', { state: 'rejected' }],
])('shows a sold trade as “%s” to its owner if its bid is %j', (badge, fields) => {
  const bid = offer({ state: 'accepted', internalOrderForOwnerId: 7, ...fields });
  const soldTrade = {
    exchangeLaterStatus: 'complete',
    userRecord: { companyId: 5 },
    offersSourced: null as never,
  } as const;
  expect(rowStatus({ ...soldTrade, offersDestined: [bid] })[0]).toBe(badge);
});
