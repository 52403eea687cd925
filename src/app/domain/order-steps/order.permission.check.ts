/*
 * Looks up the one permission that fits the kind of rate and the role of the user, and returns a
 * message if it's missing. The outer function has to be called in an injection context; the
 * function it returns doesn't.
 */
import { inject } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Order } from '@app/domain/orders/order';

/** Returns a function that says why the user can't continue with an order; empty if they can. */
export function orderPermissionCheck() {
  const permissions = inject(AppDataService);
  return ({ isLiveRate }: Pick<Order, 'isLiveRate'>, isAdmin = false): string => {
    const { writeExchangeNow, writeExchangeNowMenu, writeExchangeLater, writeExchangeLaterMenu } = CorePermission;
    // For an order at the user's own rate, an admin needs `writeExchangeLater`, others
    // `writeExchangeLaterMenu`.
    const [liveRatePermissions, ownRatePermissions] = isAdmin
      ? [writeExchangeNow, writeExchangeLater]
      : [writeExchangeNowMenu, writeExchangeLaterMenu];
    if (permissions.checkIfPermissionExist(isLiveRate ? liveRatePermissions : ownRatePermissions)) return '';
    return `You don't have the permission to Send Money at ${isLiveRate ? 'Lumra' : 'Desired'} Rate.`;
  };
}
