import { type Badge, type Badges, badgeOf } from '@app/core/helpers/status.badge';
import { isSameId } from '@app/core/lists/by.id';
import type { UserRecord } from '@app/core/session/user.record';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';

/** An order of the marketplace that suits, or a bid on one. */
export type Recommended = Order & Partial<Omit<MarketplaceOffer, keyof Order>>;

const badges: Badges = {
  partial: ['Bidder Payment Pending', 'warning'],
  incomplete: ['Bid Placed', 'warning'],
  complete: ['Transferred to wallet', 'success'],
  pending: ['Bid Pending', 'error'],
  accepted: ['Accepted', 'info'],
  offered: ['Offered', 'warning'],
  rejected: ['Rejected', 'error'],
  completed: ['Completed', 'success'],
};

export function orderStatus({ exchangeLaterStatus, state }: Partial<Recommended>): Badge {
  const key = exchangeLaterStatus || state || '';
  return key in badges ? badgeOf(badges, key) : ['Pending', 'warning'];
}

/** What a press on it opens: nothing for the company's own orders, and of its bids only those on the user's own. */
export function openingOf(item: Partial<Recommended>, user: UserRecord | null): 'viewBids' | 'placebid' | undefined {
  if (!isSameId(item.userRecord?.company?.id, user?.company?.id)) return 'placebid';
  const isOwn = !!item.destinationOrderId && isSameId(item.destinationOrder?.userRecordId, user?.id);
  return isOwn && !['accepted', 'complete'].includes(item.state ?? '') ? 'viewBids' : undefined;
}
