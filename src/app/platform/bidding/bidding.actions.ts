import { firstValueFrom } from 'rxjs';

import { RowsPage } from '@app/core/lists/rows.page';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { WalletService } from '@app/domain/wallets/wallet.service';

/** The bids on one order, page by page. Each order needs a new instance, so that a late response can't reach the wrong order. */
export class BiddingActions extends RowsPage<MarketplaceOffer> {
  constructor(
    wallets: WalletService,
    readonly orderId: string,
  ) {
    super((query) => firstValueFrom(wallets.getBiddings<MarketplaceOffer>({ orderId, listAll: false, ...query })));
  }
}
