import { Component, booleanAttribute, computed, input } from '@angular/core';

import { amountText, readAmount } from '@app/core/format/amount';
import { rateText } from '@app/domain/currencies/rate.text';
import type { Order } from '@app/domain/orders/order';
import { OrderUtils, quotedPair } from '@app/domain/orders/order.utils';
import { BrioAmountComponent } from '@brio/amount.component';
import { LiveRateComponent } from './live-rate.component';

/** What an order is about: both amounts and the rate. At the desk, also what Lumra makes of it. */
@Component({
  selector: 'app-order-figures',
  imports: [BrioAmountComponent, LiveRateComponent],
  host: { class: 'block' },
  template: `
    <dl class="flex flex-wrap gap-x-10 gap-y-3">
      <div>
        <dt class="text-ink-soft">Sells</dt>
        <dd class="text-lg">
          <br-amount
            [size]="atDesk() ? 'headline' : 'md'"
            [text]="figures().sold"
            [code]="order().currencyFrom.currencyName"
          />
        </dd>
      </div>
      <div>
        <dt class="text-ink-soft">Buys</dt>
        <dd class="text-lg">
          <br-amount
            [size]="atDesk() ? 'headline' : 'md'"
            [text]="figures().bought"
            [code]="order().currencyTo.currencyName"
          />
        </dd>
      </div>
      <div>
        <dt class="text-ink-soft">Rate</dt>
        <dd class="font-bold" [class.mt-2]="atDesk()">{{ figures().rate }}</dd>
      </div>
      @if (atDesk()) {
        @if (figures().profit; as profit) {
          <div>
            <dt class="text-ink-soft">Profit</dt>
            <dd class="mt-2"><br-amount [text]="profit" [code]="order().currencyTo.currencyName" /></dd>
          </div>
        }
        @if (order().status === 'order_placed') {
          <div>
            <dt class="text-ink-soft">Live rate</dt>
            <dd class="mt-1 font-bold"><app-live-rate [order]="order()" /></dd>
          </div>
        }
      }
    </dl>
  `,
})
export class OrderFiguresComponent {
  readonly order = input.required<Order>();
  readonly atDesk = input(false, { transform: booleanAttribute });

  protected readonly figures = computed(() => {
    const order = this.order();
    return {
      sold: amountText(order.amountFrom),
      bought: amountText(order.amountTo),
      rate: rateText(OrderUtils.getRate(order), quotedPair(order)),
      profit: readAmount(order.executedRate) ? amountText(OrderUtils.getProfit(order)) : '',
    };
  });
}
