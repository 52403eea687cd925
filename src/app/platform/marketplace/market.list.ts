import { DestroyRef, inject } from '@angular/core';

import { LoaderService } from '@app/core/notices/loader.service';
import type { MarketRow } from '@app/domain/marketplace/market.row';
import { MarketPlaceFilters } from '@app/domain/marketplace/marketplace.filters';
import { OfferService } from '@app/domain/marketplace/offer.service';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { WalletService } from '@app/domain/wallets/wallet.service';

/** The list of one tab, reloaded whenever money moves or is locked. Must be created in an injection context. */
export function marketList(): MarketPlaceFilters {
  const [wallets, offers] = [inject(WalletService), inject(OfferService)];
  const filters = new MarketPlaceFilters<MarketRow>(
    {
      getAllMarketplaceData: (query) => wallets.getAllMarketplaceData<MarketRow>(query),
      getActiveBiddings: (query) => wallets.getActiveBiddings<MarketRow>(query),
    },
    inject(LoaderService),
    // A row is either a bid, with its order in a field, or an order itself.
    { getBids: (query) => offers.getBids(query) as unknown as ReturnType<typeof wallets.getActiveBiddings<MarketRow>> },
  );
  inject(DestroyRef).onDestroy(() => filters.destroy());
  onMoneyMoved(() => filters.process());
  return filters;
}
