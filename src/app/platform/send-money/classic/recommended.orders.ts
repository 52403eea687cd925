import { isSameId } from '@app/core/lists/by.id';
import type { UserRecord } from '@app/core/session/user.record';
import type { MarketRow } from '@app/domain/marketplace/market.row';

/** What a press on it opens: nothing for the company's own orders, and of its bids only those on the user's own. */
export function openingOf(item: Partial<MarketRow>, user: UserRecord | null): 'viewBids' | 'placebid' | undefined {
  if (!isSameId(item.userRecord?.company?.id, user?.company?.id)) return 'placebid';
  const isOwn = !!item.destinationOrderId && isSameId(item.destinationOrder?.userRecordId, user?.id);
  return isOwn && !['accepted', 'complete'].includes(item.state ?? '') ? 'viewBids' : undefined;
}
