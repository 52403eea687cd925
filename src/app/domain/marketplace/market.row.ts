import type { Badge, Badges } from '@app/core/helpers/status.badge';
import { type MarketplaceOffer, type OfferState, isPaidByBoth } from '@app/domain/orders/offer';
import type { ExchangeLaterStatus, Order } from '@app/domain/orders/order';
import { bidEnd, endLabel, hasFallenThrough, isTradePaymentDue, isAgreed, settlingBids } from './turn.rules';

/** A row of the classic lists: a marketplace order, or a bid on one. */
export type MarketRow = Order & Partial<Omit<MarketplaceOffer, keyof Order>>;

const pendingBadge: Badge = ['Pending', 'warning'];
const fellThrough: Badge = ['Fell through', 'error'];
const bidBadges = {
  pending: pendingBadge,
  accepted: ['Accepted', 'info'],
  partially_accepted: pendingBadge,
  partially_accepted_to_creator: pendingBadge,
  partially_accepted_to_bidder: pendingBadge,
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
  const specialBadge =
    exchangeLaterStatus === 'complete' ? specialTradeBadge(row) : !exchangeLaterStatus && specialBidBadge(row);
  return specialBadge || ((key && rowBadges[key]) ?? pendingBadge);
}

/** The money of a sold trade isn't in a wallet until both sides have paid. A side that has paid isn't asked again. */
function specialTradeBadge(row: Partial<MarketRow>): Badge | undefined {
  const parts = settlingBids(row as Order);
  if (parts.length && parts.every(hasFallenThrough)) return fellThrough;
  if (parts.every((bid) => !isAgreed(bid) || isPaidByBoth(bid))) return undefined;
  return isTradePaymentDue(row as Order, row.userRecord?.companyId) ? ['To be paid', 'warning'] : pendingBadge;
}

/** The badge of a bid in lists that contain only bids. */
export function bidStatus(bid: Pick<MarketplaceOffer, 'state'> & Partial<MarketplaceOffer>): Badge {
  return specialBidBadge(bid) ?? bidBadges[bid.state] ?? pendingBadge;
}

/** What a bid's state doesn't show: the trade fell through, both sides have paid, or the trade ended before an answer. */
function specialBidBadge(bid: Partial<Omit<MarketplaceOffer, 'amountTo'>>): Badge | undefined {
  if (hasFallenThrough(bid)) return fellThrough;
  if (bid.state?.startsWith('partially') && isPaidByBoth(bid)) return ['Partially Accepted', 'success'];
  const end = bidEnd(bid, bid.destinationOrder);
  return end && [endLabel(end), 'light'];
}
