import { type Badge, type Badges, badgeOf } from '@app/core/helpers/status.badge';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';

/** A row of the classic lists: an order of the marketplace, or a bid on one. */
export type MarketRow = Order & Partial<Omit<MarketplaceOffer, keyof Order>>;

const bidBadges: Badges = {
  accepted: ['Accepted', 'info'],
  offered: ['Offered', 'warning'],
  rejected: ['Rejected', 'error'],
  completed: ['Completed', 'success'],
};
const rowBadges: Badges = {
  ...bidBadges,
  partial: ['Bidder Payment Pending', 'warning'],
  incomplete: ['Bid Placed', 'warning'],
  complete: ['Transferred to wallet', 'success'],
  pending: ['Bid Pending', 'error'],
};
const among = (badges: Badges, key = ''): Badge => (key in badges ? badgeOf(badges, key) : ['Pending', 'warning']);

export function rowStatus({ exchangeLaterStatus, state }: Partial<MarketRow>): Badge {
  return among(rowBadges, exchangeLaterStatus || state);
}

/** The same in a list of bids, which have a state alone. */
export function bidStatus({ state }: Pick<MarketplaceOffer, 'state'>): Badge {
  return among(bidBadges, state);
}
