import { createSelector } from '@ngrx/store';

import { isSameId } from '@app/core/lists/by.id';
import { openedFeature } from '@app/core/state/feature';
import type { Order } from './order';

/** The orders that an operator has listed, and the one open in the side panel. */
export interface AdminOrdersState {
  items: Order[];
  activeOrderId: number | string | null;
}

export const ADMIN_ORDERS_FEATURE = 'Admin Orders';

export const getFeature = openedFeature<AdminOrdersState>(ADMIN_ORDERS_FEATURE);
export const getItems = createSelector(getFeature, (orders) => orders?.items);
export const getActiveItem = createSelector(getFeature, (orders) =>
  orders?.items.find(({ id }) => isSameId(id, orders.activeOrderId)),
);
