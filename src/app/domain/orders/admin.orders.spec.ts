/*
 * Runs the actions, reducer and selectors together in a real store, since the selected order is
 * found by id in the list and isn't stored twice.
 */
import { TestBed } from '@angular/core/testing';
import { Store, provideState, provideStore } from '@ngrx/store';

import { setActiveOrder, setOrders, updateOrder } from './admin.orders.action';
import { adminOrdersReducer } from './admin.orders.reducer';
import { ADMIN_ORDERS_FEATURE, getActiveItem, getItems } from './admin.orders.state';
import type { Order } from './order';

const order = (id: number | string, reference: string) => ({ id, reference }) as unknown as Order;

describe('the orders an operator has listed', () => {
  it("updates a listed order in its place and in the side panel, and ignores an order that isn't listed", () => {
    TestBed.configureTestingModule({
      providers: [provideStore(), provideState(ADMIN_ORDERS_FEATURE, adminOrdersReducer)],
    });
    const store = TestBed.inject(Store);
    const items = store.selectSignal(getItems);
    const active = store.selectSignal(getActiveItem);

    store.dispatch(setOrders({ orders: [order(1, 'A'), order(2, 'B')] }));
    expect(active()).toBeUndefined();

    // The list has the number 2, but the id here is text. Both must count as the same order.
    store.dispatch(setActiveOrder({ id: '2' }));
    store.dispatch(updateOrder({ order: order('2', 'B changed') }));
    // Order 3 isn't listed, so the update must not add it.
    store.dispatch(updateOrder({ order: order(3, 'C') }));
    expect(items()).toEqual([order(1, 'A'), order('2', 'B changed')]);
    expect(active()).toEqual(order('2', 'B changed'));

    // The active id is still "2", but the new list has no such order, so nothing is selected.
    store.dispatch(setOrders({ orders: [order(1, 'A')] }));
    expect(active()).toBeUndefined();
  });
});
