import { inject } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ChangeCheck } from '@app/core/requests/seen';
import { bidActions } from '@app/domain/marketplace/bid.actions';
import { isOpenTrade } from '@app/domain/marketplace/turn.rules';
import type { Order } from '@app/domain/orders/order';
import { orderObstacle } from '@app/domain/orders/order.rules';
import { MarketplaceConfirmation } from './v4/confirm-modal.component';

/**
 * Takes one of the company's own trades off the marketplace. Permission to post trades is enough, even without the one to answer
 * bids.
 */
export function tradeArchive() {
  const confirmation = inject(MarketplaceConfirmation);
  const { writeExchangeLaterMenu, writeMarketPlaceMenu } = CorePermission;
  const hasPermission = inject(AppDataService).checkIfPermissionExist([
    ...writeExchangeLaterMenu,
    ...writeMarketPlaceMenu,
  ]);
  const actions = bidActions();
  return {
    busy: actions.busy,
    /** Not possible once part of the trade is sold. */
    canArchive: (order: Order): boolean => hasPermission && isOpenTrade(order) && !orderObstacle(order, 'give up'),
    /** `show` receives the current trade if it has changed in the meantime, for example because part of it was sold. */
    confirm(order: Order, show: ChangeCheck<Order>['show'], onArchived: () => void): void {
      const openAmount = amountText(order.pendingExchangeLaterAmountFrom, order.currencyFrom.currencyName);
      confirmation.confirm({
        fromComponent: 'my-order-details-archive',
        content: `Do you want to Archive this order? Nobody will be able to bid on your ${openAmount} any more.`,
        action: async () => (await actions.archive(order, show)) && onArchived(),
      });
    },
  };
}
