/*
 * Builds a list whose loader fetches one page of marketplace orders and converts each for the
 * current viewer.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { RowsPage } from '@app/core/lists/rows.page';
import { getUserProfileData } from '@app/core/session/session.selector';
import { type MarketplaceOrder, toMarketplaceOrder } from '@app/domain/marketplace/marketplace.order';
import type { Order } from '@app/domain/orders/order';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { WalletService } from '@app/domain/wallets/wallet.service';

/** A page of trades, reloaded whenever money moves or is locked. Must be created in an injection context. */
export function tradeList(filters: () => object): RowsPage<MarketplaceOrder> {
  const wallets = inject(WalletService);
  const viewer = inject(Store).selectSignal(getUserProfileData);
  const list = new RowsPage<MarketplaceOrder>(async (query) => {
    // Later spreads win: a filter may override `listAll`, and the paging values override a filter
    // of the same name. `filters()` is called per request, so changed filters apply from the next
    // load.
    const response = await wallets.getMarketplaceDataV2<Order>({ listAll: false, ...filters(), ...query });
    return { ...response, items: response.items.map((order) => toMarketplaceOrder(order, viewer())) };
  });
  onMoneyMoved(() => void list.load());
  return list;
}
