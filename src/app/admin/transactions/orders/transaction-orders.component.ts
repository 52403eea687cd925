import { Component, computed, effect, inject, input, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';

import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { setOrders, updateOrder } from '@app/domain/orders/admin.orders.action';
import { getItems } from '@app/domain/orders/admin.orders.state';
import { OrderService } from '@app/domain/orders/order.service';
import { OrderFiltersComponent } from './order-filters.component';
import { OrderFilters, type OrderListMode, type OrderListType, initialParamsOf } from './order.filters';
import { TransactionsListComponent } from './transactions-list.component';

/** A list of clients' orders, with filters and pages. */
@Component({
  selector: 'app-transaction-orders',
  imports: [ListPagesComponent, OrderFiltersComponent, TransactionsListComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let list = orderFilter();
    <app-order-filters class="shrink-0" [orderFilters]="list" />
    <app-transactions-list class="flex-1" [orders]="orders()" [page]="list" />
    <app-list-pages class="border-t border-line px-gutter py-3" label="orders" [list]="list" />
  `,
})
export class TransactionOrdersComponent {
  readonly type = input.required<OrderListType>();
  readonly mode = input<OrderListMode>('normal');
  /** The status and period that the list starts with. */
  readonly filter = input<string>();
  readonly duration = input<string>();
  /** Text for the search box, which the operator has to submit. */
  readonly searchQuery = input<string>();

  private readonly service = inject(OrderService);
  private readonly store = inject(Store);
  private readonly listedOrders = this.store.selectSignal(getItems);
  /** Another list starts afresh, and late responses for the previous one are dropped with it. */
  readonly orderFilter = computed(() => {
    const [type, mode, text] = [this.type(), this.mode(), this.searchQuery()];
    const start = initialParamsOf(type, this.filter(), this.duration());
    return untracked(() => new OrderFilters(this.service, type, mode, start, text));
  });
  /** Read from the store, which is updated when an order is changed elsewhere. */
  protected readonly orders = computed(() => (this.orderFilter().rows() && this.listedOrders()) || null);

  constructor() {
    effect(() => {
      const list = this.orderFilter();
      untracked(() => void list.load());
    });
    effect(() => {
      const orders = [...(this.orderFilter().rows() ?? [])];
      untracked(() => this.store.dispatch(setOrders({ orders })));
    });
    // A response from before the change would undo it on screen.
    inject(Actions)
      .pipe(ofType(updateOrder), takeUntilDestroyed())
      .subscribe(() => {
        if (this.orderFilter().loading()) void this.orderFilter().reload();
      });
  }
}
