/*
 * Tests that a reload by `MarketPlaceFilters` discards the response to the request before it.
 * Subjects take the place of the requests, so the test decides in which order they answer.
 */
import { Subject } from 'rxjs';

import { MarketPlaceFilters } from './marketplace.filters';

it('publishes the page that was requested last, even if the response for an earlier one arrives later', () => {
  const responses: Subject<{ items: { updatedAt: string }[] }>[] = [];
  const source = () => (responses.push(new Subject()), responses.at(-1)!);
  const loader = { setBusy: vi.fn(), unsetBusy: vi.fn() };
  const listings = { getAllMarketplaceData: source, getActiveBiddings: source };
  const filters = new MarketPlaceFilters(listings, loader as never, { getBids: source });
  filters.process();
  filters.setPage(2);
  filters.process();
  responses[1].next({ items: [{ updatedAt: '2026-02-02' }] });
  responses[1].complete();
  responses[0].next({ items: [{ updatedAt: '2026-01-01' }] });
  expect(filters.ordersOutputStream.value).toEqual([{ updatedAt: '2026-02-02' }]);
  // The first call comes from cancelling the first request, the second from completing the other
  // one, as `finalize` runs in both cases.
  expect(loader.unsetBusy).toHaveBeenCalledTimes(2);
});
