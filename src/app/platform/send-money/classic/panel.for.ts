import { isSameId } from '@app/core/lists/by.id';
import type { UserRecord } from '@app/core/session/user.record';
import type { MarketRow } from '@app/domain/marketplace/market.row';

/** What clicking an item opens. Of the company's own items, only unaccepted bids on the user's order can be opened. */
export function panelFor(item: Partial<MarketRow>, user: UserRecord | null): 'viewBids' | 'placebid' | undefined {
  if (!isSameId(item.userRecord?.company?.id, user?.company?.id)) return 'placebid';
  const isOwn = !!item.destinationOrderId && isSameId(item.destinationOrder?.userRecordId, user?.id);
  return isOwn && !['accepted', 'complete'].includes(item.state ?? '') ? 'viewBids' : undefined;
}
