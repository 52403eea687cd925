/*
 * Picks one of four permissions by role and rate, and turns a missing one into a sentence for the
 * user. Call `orderRights` where injection is possible, then use its result for each order.
 */
import { inject } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Order } from '@app/domain/orders/order';

/** Whether the user may go on with an order; nothing, or the reason why not. */
export function orderRights() {
  const permissions = inject(AppDataService);
  return ({ isLiveRate }: Pick<Order, 'isLiveRate'>, isAdmin = false): string => {
    const { writeExchangeNow, writeExchangeNowMenu, writeExchangeLater, writeExchangeLaterMenu } = CorePermission;
    const [now, later] = isAdmin
      ? [writeExchangeNow, writeExchangeLater]
      : [writeExchangeNowMenu, writeExchangeLaterMenu];
    // The empty string means yes, so a caller has to treat a truthy result as a refusal.
    if (permissions.checkIfPermissionExist(isLiveRate ? now : later)) return '';
    return `You don't have the permission to Send Money at ${isLiveRate ? 'Lumra' : 'Desired'} Rate.`;
  };
}
