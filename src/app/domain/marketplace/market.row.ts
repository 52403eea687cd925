import type { Badge, Badges } from '@app/core/helpers/status.badge';
import { type MarketplaceOffer, type OfferState, isPaidByBoth } from '@app/domain/orders/offer';
import type { ExchangeLaterStatus, Order } from '@app/domain/orders/order';
import { bidEnd, endBadge, hasFallenThrough, isTradePaymentDue, isAgreed, settlingBids } from './turn.rules';

/** A row of the classic lists: an order of the marketplace, or a bid on one. */
export type MarketRow = Order & Partial<Omit<MarketplaceOffer, keyof Order>>;

const waits: Badge = ['Pending', 'warning'];
const fellThrough: Badge = ['Fell through', 'error'];
const bidBadges = {
  pending: waits,
  accepted: ['Accepted', 'info'],
  partially_accepted: waits,
  partially_accepted_to_creator: waits,
  partially_accepted_to_bidder: waits,
  offered: ['Offered', 'warning'],
  rejected: ['Rejected', 'error'],
  completed: ['Completed', 'success'],
} satisfies Badges<OfferState>;
const rowBadges = {
  ...bidBadges,
  partial: ['Bidder Payment Pending', 'warning'],
  partial_complete: ['Partial Complete', 'warning'],
  incomplete: ['Bid Placed', 'warning'],
  complete: ['Transferred to wallet', 'success'],
  pending: ['Bid Pending', 'error'],
} satisfies Badges<OfferState | ExchangeLaterStatus>;

export function rowStatus(row: Partial<MarketRow>): Badge {
  const { exchangeLaterStatus, state } = row;
  const key = exchangeLaterStatus || state;
  const more = exchangeLaterStatus === 'complete' ? moreThanSold(row) : !exchangeLaterStatus && moreThanState(row);
  return more || ((key && rowBadges[key]) ?? waits);
}

/** Nothing of a sold trade is in a wallet before both sides have paid. Who has paid already is not asked again. */
function moreThanSold(row: Partial<MarketRow>): Badge | undefined {
  const parts = settlingBids(row as Order);
  if (parts.length && parts.every(hasFallenThrough)) return fellThrough;
  if (parts.every((one) => !isAgreed(one) || isPaidByBoth(one))) return undefined;
  return isTradePaymentDue(row as Order, row.userRecord?.companyId) ? ['To be paid', 'warning'] : waits;
}

/** The same in a list of bids, which have a state alone. */
export function bidStatus(bid: Pick<MarketplaceOffer, 'state'> & Partial<MarketplaceOffer>): Badge {
  return moreThanState(bid) ?? bidBadges[bid.state] ?? waits;
}

/** What a bid has come to that its state does not tell: nothing comes of it any more, or both sides have paid. */
function moreThanState(bid: Partial<Omit<MarketplaceOffer, 'amountTo'>>): Badge | undefined {
  if (hasFallenThrough(bid)) return fellThrough;
  if (bid.state?.startsWith('partially') && isPaidByBoth(bid)) return ['Partially Accepted', 'success'];
  const end = bidEnd(bid, bid.destinationOrder);
  return end && [endBadge(end), 'light'];
}
