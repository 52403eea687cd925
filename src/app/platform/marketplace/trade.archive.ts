import { inject } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Look } from '@app/core/requests/seen';
import { bidActions } from '@app/domain/marketplace/bid.actions';
import { isOpenTrade } from '@app/domain/marketplace/turn.rules';
import type { Order } from '@app/domain/orders/order';
import { orderObstacle } from '@app/domain/orders/order.rules';
import { MarketplaceConfirmation } from './v4/confirm-modal.component';

/** Takes an own trade off the marketplace. Who may post one may do that, also without the right to answer bids. */
export function tradeArchive() {
  const confirmation = inject(MarketplaceConfirmation);
  const { writeExchangeLaterMenu, writeMarketPlaceMenu } = CorePermission;
  const isAllowed = inject(AppDataService).checkIfPermissionExist([...writeExchangeLaterMenu, ...writeMarketPlaceMenu]);
  const actions = bidActions();
  return {
    busy: actions.busy,
    /** Not once some of it is sold. */
    may: (order: Order): boolean => isAllowed && isOpenTrade(order) && !orderObstacle(order, 'give up'),
    /** `show` gets the trade where some of it was sold meanwhile. */
    ask(order: Order, show: Look<Order>['show'], done: () => void): void {
      const open = amountText(order.pendingExchangeLaterAmountFrom, order.currencyFrom.currencyName);
      confirmation.ask({
        fromComponent: 'my-order-details-archive',
        content: `Do you want to Archive this order? Nobody can bid on your ${open} any more.`,
        action: async () => (await actions.archive(order, show)) && done(),
      });
    },
  };
}
