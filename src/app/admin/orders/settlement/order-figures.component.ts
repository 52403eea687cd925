/*
 * Lists what an order sells and buys, its rate and any refund, and adds the executed rate, the
 * profit and the live rate in the desk view. The texts derive from the order input through
 * computed signals, and the template leaves out an optional block when its text or object is
 * empty. The live rate is mounted only at the desk and only while the status is "order_placed", so
 * in other cases this component causes no request for it.
 */
import { Component, booleanAttribute, computed, input } from '@angular/core';

import { amountText, readAmount } from '@app/core/format/amount';
import { rateFigure, rateText } from '@app/domain/currencies/rate.text';
import type { MoneyLocation } from '@app/domain/orders/money.location';
import type { Order } from '@app/domain/orders/order';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { refundOf } from '@app/domain/orders/refund';
import { OrderUtils, quotedPair } from '@app/domain/orders/order.utils';
import { BrioAmountComponent } from '@brio/amount.component';
import { LiveRateComponent } from './live-rate.component';

/** An order's amounts and rate; at the desk, also the executed rate and Lumra's profit. */
@Component({
  selector: 'app-order-figures',
  imports: [BrioAmountComponent, LiveRateComponent],
  host: { class: 'block' },
  template: `
    <dl class="flex flex-wrap gap-x-8 gap-y-3">
      <div>
        <dt class="text-ink-soft">Sells</dt>
        <dd class="text-lg">
          <br-amount
            [size]="atDesk() ? 'lg' : 'md'"
            [text]="figures().sold"
            [code]="order().currencyFrom.currencyName"
          />
        </dd>
      </div>
      <div>
        <dt class="text-ink-soft">Buys</dt>
        <dd class="text-lg">
          <br-amount
            [size]="atDesk() ? 'lg' : 'md'"
            [text]="figures().bought"
            [code]="order().currencyTo.currencyName"
          />
        </dd>
      </div>
      <div>
        <dt class="text-ink-soft">{{ atDesk() ? "Client's rate" : 'Rate' }}</dt>
        <dd class="font-bold" [class]="valueClass()">{{ figures().rate }}</dd>
      </div>
      @if (refund(); as refund) {
        <div>
          <dt class="text-ink-soft">Refunded so far</dt>
          <dd class="font-bold" [class]="valueClass()">{{ refund.refunded }}</dd>
        </div>
        @if (refund.remaining && money()?.onPlatform) {
          <div>
            <dt class="text-ink-soft">Left to refund</dt>
            <dd class="font-bold" [class]="valueClass()">{{ refund.remaining }}</dd>
          </div>
        }
      }
      @if (atDesk()) {
        @if (figures().executed; as executed) {
          <div>
            <dt class="text-ink-soft">Executed rate</dt>
            <dd class="font-bold" [class]="valueClass()">{{ executed }}</dd>
          </div>
          <div>
            <dt class="text-ink-soft">Profit</dt>
            <dd [class]="valueClass()" [class.text-error]="figures().isLoss">
              <br-amount [text]="figures().profit" [code]="order().currencyTo.currencyName" />
            </dd>
          </div>
        }
        @if (order().status === 'order_placed') {
          <div>
            <dt class="text-ink-soft">Live rate</dt>
            <dd class="font-bold" [class]="valueClass()"><app-live-rate [order]="order()" /></dd>
          </div>
        }
      }
    </dl>
  `,
})
export class OrderFiguresComponent {
  readonly order = input.required<Order>();
  /**
   * Besides adding entries, the desk view enlarges the amounts and labels the rate as the
   * client's.
   */
  readonly atDesk = input(false, { transform: booleanAttribute });
  /** Where the money is: "Left to refund" is shown only for money that is known to be here. */
  readonly money = input<MoneyLocation>();

  /** Aligns a value with the amounts, whose text is larger. */
  protected readonly valueClass = computed(() =>
    this.atDesk() ? 'text-lg before:text-2xl before:content-["\\200b"]' : '',
  );
  /**
   * A falsy result hides both refund entries. The second one also needs a remaining amount, so it
   * disappears once nothing is left, and it stays hidden while the money input is unset.
   */
  protected readonly refund = computed(() => refundOf(this.order()));
  /**
   * Worked out in both views, although the template shows the executed rate and the profit only at
   * the desk.
   */
  protected readonly figures = computed(() => {
    const order = this.order();
    // Null stands for a profit that is not known, which is kept apart from a profit of 0. An
    // executed rate that reads as 0 counts as missing, just like an absent one.
    const profit = readAmount(order.executedRate) ? OrderUtils.getProfit(order) : null;
    // With a null profit, executed is empty, and that hides the executed rate and the profit
    // together; isLoss is then false because null counts as 0. A profit of 0 is no loss either,
    // while one of -5 gets the error colour.
    return {
      sold: amountText(fxAmount(order)),
      bought: amountText(order.amountTo),
      rate: rateText(OrderUtils.getRate(order), quotedPair(order)),
      executed: profit === null ? '' : rateFigure(order.executedRate),
      profit: amountText(profit),
      isLoss: (profit ?? 0) < 0,
    };
  });
}
