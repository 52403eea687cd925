/*
 * Shows orders in a table and passes on what the user does there. It loads nothing itself: rows,
 * loading state and failure text come in as inputs, and a retry, cleared filters or an opened row
 * go out as events for the parent to act on. Amounts and rate come from listedTerms, so the cells
 * of a row agree with each other. In a narrow window the rate column goes and the note below the
 * order's name carries the rate instead.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';

import { moneyText } from '@app/core/format/amount';
import { MomentComponent } from '@app/core/format/moment.component';
import { orderName } from '@app/domain/history/movement.name';
import { outcomeOf } from '@app/domain/history/outcome';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { MarketplaceStatusDirective } from '@app/domain/history/marketplace.status.directive';
import type { Order } from '@app/domain/orders/order';
import { OrderStatusDirective } from '@app/domain/history/order.status.directive';
import { listedTerms } from '@app/domain/orders/order.amounts';
import { OrderUtils } from '@app/domain/orders/order.utils';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioStateComponent } from '@brio/state.component';
import { hasOneColumn } from '@brio/phone';
import { BrioTableComponent } from '@brio/table.component';

/** The client's conversions, as a table. */
@Component({
  selector: 'app-order-rows',
  imports: [
    BrioAmountComponent,
    BrioColumnDirective,
    BrioStateComponent,
    BrioTableComponent,
    MarketplaceStatusDirective,
    MomentComponent,
    OrderStatusDirective,
  ],
  host: { class: 'flex min-h-0 flex-col' },
  template: `
    <br-table
      class="min-h-0 flex-1"
      label="Orders"
      [flush]="flush()"
      [rows]="orders()"
      [loading]="loading()"
      [placeholderRows]="placeholderRows()"
      [failed]="failed()"
      [filtered]="filtered()"
      [canOpen]="canOpen()"
      (retry)="retry.emit()"
      (clearFilters)="clearFilters.emit()"
      (opened)="opened.emit($event)"
    >
      <ng-template brColumn="Date" phone="note" [of]="orders()" let-row
        ><app-moment [at]="row.createdAt"
      /></ng-template>
      <ng-template brColumn="Order" phone="title" [of]="orders()" let-row>
        @let name = orderName(row);
        <span class="block truncate font-bold">{{ name.title }}</span>
        <span class="block truncate text-sm text-ink-soft max-md:hidden"
          >{{ name.note }}{{ isSmall() ? ', at ' + rateOf(row) : '' }}</span
        >
      </ng-template>
      <ng-template brColumn="Status" phone="unusual" [of]="orders()" let-row>
        @if (marketplace()) {
          <span marketplaceStatus [order]="row"></span>
        } @else {
          <span orderStatus [order]="row"></span>
        }
      </ng-template>
      @if (!isSmall()) {
        <ng-template brColumn="Rate" phone="hidden" align="right" [of]="orders()" let-row>{{
          rateOf(row)
        }}</ng-template>
      }
      <ng-template brColumn="From" align="amount" [of]="orders()" let-row>
        <br-amount
          [text]="moneyText('', listedTerms(row).from)"
          [code]="row.currencyFrom.currencyName"
          [struckThrough]="outcomeOf(row).isStruckThrough"
        />
      </ng-template>
      <ng-template brColumn="To" phone="hidden" align="amount" [of]="orders()" let-row>
        <br-amount
          [text]="moneyText('', listedTerms(row).to)"
          [code]="row.currencyTo.currencyName"
          [struckThrough]="outcomeOf(row).isStruckThrough"
        />
      </ng-template>
      <br-state
        whenEmpty
        icon="currency_exchange"
        heading="No orders yet"
        text="Each conversion appears here, from its booking until the money has arrived."
      />
    </br-table>
  `,
})
export class OrderRowsComponent {
  /** `undefined` until the first response arrives. */
  readonly orders = input.required<readonly Order[] | undefined>();
  /** Whether these are orders at the client's own rate, not at a live quote. */
  readonly marketplace = input.required<boolean>();
  readonly loading = input(false);
  /**
   * How many rows the table is told to use as placeholders. A parent with shorter pages can lower
   * it.
   */
  readonly placeholderRows = input(10);
  /**
   * The text of the failure, not a flag. It is empty by default.
   */
  readonly failed = input('');
  readonly filtered = input(false);
  /**
   * With booleanAttribute, a bare `flush` attribute in a template counts as true, and
   * `flush="false"` as false.
   */
  readonly flush = input(false, { transform: booleanAttribute });
  /**
   * The input holds a function. `canOpen()` in the template therefore reads the input and hands
   * the table the function itself, not its answer for one row. By default each order can be
   * opened.
   */
  readonly canOpen = input<(order: Order) => boolean>(() => true);
  /**
   * Nothing is reloaded here. The parent has to repeat its request and update `orders`, `loading`
   * and `failed`.
   */
  readonly retry = output();
  readonly clearFilters = output();
  /**
   * Carries the order of the opened row. What opens is up to the parent.
   */
  readonly opened = output<Order>();

  /** Whether the window is too narrow for a rate column. The rate is then shown below the order's name. */
  protected readonly isSmall = hasOneColumn();
  /**
   * A template sees the members of its class but not the imports of the module, so the helper
   * functions are kept as fields.
   */
  protected readonly outcomeOf = outcomeOf;
  /**
   * Gives the `from`, `to` and `rate` that a row shows. Take all three from here, or a row could
   * show amounts that do not match its rate.
   */
  protected readonly listedTerms = listedTerms;
  protected readonly moneyText = moneyText;
  protected readonly orderName = orderName;
  /**
   * Used by both the rate column and the note in a narrow window, so that they show the same
   * figure. The copy leaves the order itself unchanged. `rate` has to come after the spread: with
   * 1.1 in the order and 1.2 from listedTerms, getRate receives 1.2, but in the reverse order it
   * would receive 1.1.
   */
  protected readonly rateOf = (order: Partial<Order>) =>
    rateFigure(OrderUtils.getRate({ ...order, rate: listedTerms(order).rate }));
}
