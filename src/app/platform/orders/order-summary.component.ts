/*
 * Turns an order into the labelled rows of a summary card. The labels depend on whether the order
 * is a trade, whether that trade has ended and whether something is left to sell. All rows come
 * from one computed value, so a new order input refreshes labels and amounts together.
 */
import { Component, computed, input } from '@angular/core';

import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { rateText } from '@app/domain/currencies/rate.text';
import { amountText } from '@app/core/format/amount';
import { tradeEnd } from '@app/domain/marketplace/turn.rules';
import type { Order } from '@app/domain/orders/order';
import { isTrade } from '@app/domain/orders/order.rules';
import { fxAmount, listedTerms, totalDue } from '@app/domain/orders/order.amounts';
import { PLAN_FEE } from '@app/domain/subscriptions/pricing.utils';
import { BrioCardComponent } from '@brio/card.component';

/** What an order is about, shown next to its steps. The tracking step shows this itself. */
@Component({
  selector: 'app-order-summary',
  imports: [BrioCardComponent, DetailRowsComponent],
  host: { class: 'block' },
  template: '<br-card flush heading="Your order"><app-detail-rows class="px-4" [rows]="rows()" /></br-card>',
})
export class OrderSummaryComponent {
  readonly order = input.required<Order>();

  protected readonly rows = computed(() => {
    const order = this.order();
    const { reference, overageFee, currencyFrom, currencyTo, isLiveRate, expiry } = order;
    const [from, to] = [currencyFrom.currencyName, currencyTo.currencyName];
    // These are the terms to list, which for a trade can differ from the posted amounts, so the
    // rows below use them instead of the order's own fields.
    const { from: sold, to: bought, rate } = listedTerms(order);
    // Undefined covers two cases: the order is no trade, or it is a trade that hasn't ended.
    const end = isTrade(order) ? tradeEnd(order) : undefined;
    const isUnsold = !!end && end !== 'sold';
    // Compares with false, so an order that lacks the field isn't treated as one at the client's
    // own rate.
    const isOpen = isLiveRate === false && !!expiry && !tradeEnd(order);
    // For a running trade that posted 30,000 and has 10,000 left, the amount row reads "Left to
    // sell". The fee rows need a fee that is a number other than zero: '0' and undefined both
    // leave them out, as does a trade that ended unsold.
    return [
      { key: 'Reference', value: reference, isCopyable: true },
      {
        // If a bid fell through, a completed trade has sold less than was posted, yet nothing is left to sell.
        key: isUnsold ? 'Not sold' : !end && sold < fxAmount(order) ? 'Left to sell' : 'You sell',
        value: amountText(sold, from),
      },
      { key: isUnsold ? 'Asked for' : 'You get', value: amountText(bought, to) },
      { key: isOpen ? 'Your rate' : 'Rate', value: rateText(rate, order) },
      ...(Number(overageFee) && !isUnsold
        ? [
            { key: PLAN_FEE, value: amountText(overageFee, from) },
            { key: 'You pay', value: amountText(totalDue(sold, overageFee), from) },
          ]
        : []),
      ...(isOpen ? [{ key: 'Valid until', value: new FormatDatePipe().transform(expiry) }] : []),
    ];
  });
}
