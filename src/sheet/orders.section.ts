import { Component, computed, inject, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

import type { Order } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { BrioSelectComponent } from '@brio/select.component';
import { MarkFraudButtonComponent } from '../app/admin/orders/fraud/mark-fraud-button.component';
import { MarkFraudDetailsBadgeComponent } from '../app/admin/orders/fraud/mark-fraud-details-badge.component';
import { InternalTransferComponent } from '../app/admin/orders/settlement/internal-transfer.component';

/** What operators see and do around one order, as their desk will hold it. */
@Component({
  selector: 'sheet-orders',
  imports: [BrioSelectComponent, InternalTransferComponent, MarkFraudButtonComponent, MarkFraudDetailsBadgeComponent],
  template: `
    <div class="flex min-h-dvh flex-col gap-6 bg-raised px-gutter py-8">
      <h1 class="text-xl font-black">Orders of operators</h1>
      <br-select
        class="max-w-100"
        label="Order"
        [options]="options()"
        [loading]="orders.isLoading()"
        [value]="id()"
        (valueChange)="id.set($event)"
      />
      @if (order(); as order) {
        <div class="flex flex-wrap items-center gap-3">
          <app-mark-fraud-button
            [reference]="order.reference"
            [fraudOrders]="fraud.value()"
            (onChanged)="fraud.reload()"
          />
          @if (fraud.value(); as mark) {
            <app-mark-fraud-details-badge [fraudOrder]="mark" />
          }
        </div>
        <section>
          <h2 class="mb-3 text-lg font-bold">Conversion</h2>
          <app-internal-transfer [order]="order" (onOrderModifiedCallback)="replace($event.order)" />
        </section>
      }
    </div>
  `,
})
export class OrdersSectionComponent {
  private readonly service = inject(OrderService);
  protected readonly orders = rxResource({
    stream: () => this.service.getOrdersForAdmin({ listAll: true } as object).pipe(map(({ items }) => items)),
  });
  protected readonly options = computed(() =>
    (this.orders.value() ?? []).map(({ id, reference, currencyFrom, currencyTo, transactionState }) => ({
      name: reference,
      detail: `${currencyFrom.currencyName} to ${currencyTo.currencyName}, ${transactionState?.replaceAll('_', ' ')}`,
      value: id,
    })),
  );
  protected readonly id = linkedSignal(() => this.options()[0]?.value);
  protected readonly order = computed(() => this.orders.value()?.find((one) => one.id === this.id()));
  protected readonly fraud = rxResource({
    params: () => this.order()?.reference,
    stream: ({ params }) => this.service.getFraudOrderById(params).pipe(map(({ fraudOrder }) => fraudOrder)),
  });

  protected replace(order: Order): void {
    this.orders.update((all) => all?.map((one) => (one.id === order.id ? { ...one, ...order } : one)));
  }
}
