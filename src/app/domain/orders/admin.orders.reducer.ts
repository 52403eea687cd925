/*
 * Keeps an operator's listed orders and the id of the selected one. The two change independently:
 * a new list leaves the id as it is, so it can refer to an order that is no longer listed.
 */
import { createReducer, on } from '@ngrx/store';

import { replaceById } from '@app/core/lists/by.id';
import { setActiveOrder, setOrders, updateOrder } from './admin.orders.action';
import type { AdminOrdersState } from './admin.orders.state';

export const initialAdminOrdersState: AdminOrdersState = { items: [], activeOrderId: null };

export const adminOrdersReducer = createReducer(
  initialAdminOrdersState,
  on(setOrders, (state, { orders }): AdminOrdersState => ({ ...state, items: orders })),
  on(updateOrder, (state, { order }): AdminOrdersState => ({ ...state, items: replaceById(state.items, order) })),
  on(setActiveOrder, (state, { id }): AdminOrdersState => ({ ...state, activeOrderId: id })),
);
