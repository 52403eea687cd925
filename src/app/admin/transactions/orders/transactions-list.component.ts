/*
 * Lists clients' orders and opens a clicked one in a side panel. Two inputs drive it: the rows,
 * and a filters object that can also load them again. Both click handlers end in one private
 * method, which opens the panel, makes the order the active one in the store and, once the panel
 * closes, decides whether the list is still right. The other fields hand formatting and row
 * helpers to the template.
 */
import { Component, DestroyRef, computed, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { moneyText } from '@app/core/format/amount';
import { isFollowUpFilter, emptyFollowUpsText } from '@app/admin/follow-ups/follow.up';
import { OrderBadgeComponent } from '@app/admin/orders/panel/order-badge.component';
import { MomentComponent } from '@app/core/format/moment.component';
import { Company } from '@app/core/session/company';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { setActiveOrder } from '@app/domain/orders/admin.orders.action';
import { getActiveItem } from '@app/domain/orders/admin.orders.state';
import type { Order } from '@app/domain/orders/order';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { OrderUtils } from '@app/domain/orders/order.utils';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { NoneAmongComponent } from '../none-among.component';
import { type OrderFilters, statuses } from './order.filters';
import { getExecutedDate, awaitsMoney, stripOf, transferMode } from './order.rows';

/** Clients' orders and their states. A click opens the order. */
@Component({
  selector: 'app-transactions-list',
  imports: [
    OrderBadgeComponent,
    BrioAmountComponent,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    MomentComponent,
    NoneAmongComponent,
  ],
  host: { class: 'flex min-h-0 flex-col' },
  templateUrl: './transactions-list.component.html',
})
export class TransactionsListComponent {
  /** `null` until loaded. */
  readonly orders = input.required<readonly Order[] | null>();
  /**
   * Besides the type and filter in use, this object does the loading: `load()` is called on it
   * after a panel closes.
   */
  readonly page = input.required<OrderFilters>();
  protected readonly statuses = statuses;

  private readonly store = inject(Store);
  private readonly operations = inject(OperationsModalService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly active = this.store.selectSignal(getActiveItem);
  protected readonly isExchangeNow = computed(() => this.page().type === 'at-lumra-rate');
  /**
   * False while the orders are still `null`, because the optional chain then gives `undefined`.
   */
  protected readonly hasExecuted = computed(() => !!this.orders()?.some(getExecutedDate));

  protected readonly emptyFollowUpsText = emptyFollowUpsText;
  protected readonly stripOf = stripOf;
  protected readonly awaitsMoney = awaitsMoney;
  protected readonly transferMode = transferMode;
  protected readonly fxAmount = fxAmount;
  protected readonly getExecutedDate = getExecutedDate;
  /**
   * Called from the template, this function has the component as its `this`, not `OrderUtils`, so
   * it must not rely on `this`.
   */
  protected readonly getRate = OrderUtils.getRate;
  protected readonly rateFigure = rateFigure;
  protected readonly moneyText = moneyText;
  protected readonly strips = {
    'strip-gray': 'bg-ink-faint',
    'strip-danger': 'bg-error',
    'strip-warning': 'bg-warning',
    'strip-success': 'bg-success',
    'strip-black': 'bg-ink',
  };
  protected readonly isOpen = ({ userRecord }: Order) => !Company.isDeleted(userRecord?.company?.status);

  selectOrder(order: Order): void {
    this.open(order, false);
  }

  selectOrderNotes(order: Order): void {
    this.open(order, true);
  }

  /**
   * Checks `isOpen` itself, so orders of deleted companies stay shut whichever handler is used. If
   * no panel comes back, the order still becomes active, but no reload follows.
   */
  private open(order: Order, notesView: boolean): void {
    if (!this.isOpen(order)) return;
    const panel = this.operations.showTransactionSidePanel({ notesView });
    this.store.dispatch(setActiveOrder({ id: order.id }));
    // With another status or plan, the order may belong to another list.
    panel?.closed.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => {
      // Looks the order up again at closing time, as the input may have changed meanwhile. `order`
      // is still the row that was clicked and serves as the baseline.
      const current = this.orders()?.find(({ id }) => id === order.id);
      if (isFollowUpFilter(this.page().orderParams().filter) || !current || stateOf(current) !== stateOf(order))
        void this.page().load();
    });
  }
}

/**
 * Joins the fields into a string because two arrays would never be equal. Missing values become
 * empty: an order with only `transactionState` "x" gives "x,,false", whether `archive` is
 * undefined or false.
 */
const stateOf = ({ transactionState, exchangeLaterStatus, archive }: Order) =>
  [transactionState, exchangeLaterStatus, !!archive].join();
