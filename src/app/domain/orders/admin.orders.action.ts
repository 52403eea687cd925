import { createActionGroup, props } from '@ngrx/store';

import type { Order } from './order';

export const AdminOrderActions = createActionGroup({
  source: 'Admin Orders',
  events: {
    'Set orders': props<{ orders: Order[] }>(),
    'Update order': props<{ order: Order }>(),
    /** Selects the order that the side panel shows; `null` selects none. */
    'Set active order': props<{ id: number | string | null }>(),
  },
});

export const { setOrders, updateOrder, setActiveOrder } = AdminOrderActions;
