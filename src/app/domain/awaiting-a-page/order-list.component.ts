/*
 * Renders the given orders as a table and tells the host which one the user opens. Nothing is
 * stored here: amounts and status are worked out from each order while the template renders. The
 * status passes through two steps, first to a label with a tone and then from the tone to the
 * class of a badge.
 */
import { Component, input, output } from '@angular/core';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { MomentComponent } from '@app/core/format/moment.component';
import { moneyText } from '@app/core/format/amount';
import type { Order } from '@app/domain/orders/order';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { type Tone, exchangeLaterStatus, orderStatusMessage } from './order.labels';

/**
 * Translates tones into the endings of the badge classes, which differ in places: a cancelled
 * order has the tone "danger" and gets "br-badge-error". The Record type makes the compiler ask
 * for an entry whenever a tone is added.
 */
const badges: Record<Tone, string> = {
  warning: 'warning',
  danger: 'error',
  success: 'success',
  info: 'info',
  gray: 'light',
  secondary: 'secondary',
  muted: 'dark',
};

/** A table of orders that the host has loaded. */
@Component({
  selector: 'app-order-list',
  imports: [BrioAmountComponent, BrioColumnDirective, BrioStateComponent, BrioTableComponent, MomentComponent],
  host: { class: 'block' },
  template: `
    <br-table label="Orders" [rows]="orders()" [filtered]="false" (opened)="selectActiveOrder($event)">
      <ng-template brColumn="Date" [of]="orders()" let-order><app-moment [at]="order.createdAt" /></ng-template>
      <ng-template brColumn="Order" [of]="orders()" let-order>{{ order.reference }}</ng-template>
      <ng-template brColumn="Sold" align="right" [of]="orders()" let-order>
        <br-amount
          [text]="moneyText('', fxAmount(order))"
          [code]="order.currencyFrom.currencyName"
          [struckThrough]="!!order.isCancelled"
        />
      </ng-template>
      <ng-template brColumn="Bought" align="right" [of]="orders()" let-order>
        <br-amount
          [text]="moneyText('', order.amountTo)"
          [code]="order.currencyTo.currencyName"
          [struckThrough]="!!order.isCancelled"
        />
      </ng-template>
      <ng-template brColumn="Status" [of]="orders()" let-order>
        @let status = statusOf(order);
        @if (status.message) {
          <span class="br-badge" [class]="'br-badge-' + badges[status.bgColor]">{{ status.message }}</span>
        }
      </ng-template>
      <br-state whenEmpty heading="No orders yet" text="Your conversions will appear here." />
    </br-table>
  `,
})
export class OrderListComponent {
  readonly orders = input<Order[]>([]);
  readonly emitActiveOrderEvent = output<Order>();

  /**
   * Templates can reach only members of their class, so the imported functions and the map are
   * repeated as fields.
   */
  protected readonly badges = badges;
  protected readonly fxAmount = fxAmount;
  protected readonly moneyText = moneyText;
  /**
   * An order with an exchangeLaterStatus is described by how far the trade is filled, any other by
   * where its money is. For example, "partial" gives "Partial Complete" on a warning badge. Either
   * function may return an empty message, for which the template leaves the badge out.
   */
  protected readonly statusOf = (order: Order) =>
    order.exchangeLaterStatus ? exchangeLaterStatus(order) : orderStatusMessage(order);

  /**
   * A cancelled order stays in the table with its amounts struck through, but opening it emits
   * nothing.
   */
  protected selectActiveOrder(order: Order): void {
    if (!order.isCancelled) this.emitActiveOrderEvent.emit(order);
  }
}
