/*
 * Shows one opposite order as a checkbox with its amounts, its rate and the time it stays open. It
 * keeps no selection of its own: the parent passes in whether the card is active, and a click only
 * emits, so the parent decides what changes. The rate line needs both orders, while the amounts
 * come from the target alone.
 */
import { Component, computed, input, output } from '@angular/core';

import { HumanizeTimePipe } from '@app/core/format/humanize-time.pipe';
import { reverseRate } from '@app/domain/currencies/rate.text';
import { amountText } from '@app/core/format/amount';
import type { Order } from '@app/domain/orders/order';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { BrioCheckboxComponent } from '@brio/checkbox.component';

/** An order that a new one can bid on. */
@Component({
  selector: 'app-order-offer-card',
  imports: [BrioCheckboxComponent, HumanizeTimePipe],
  host: {
    class: 'block rounded-lg border p-4 transition-colors duration-quick',
    '[class]': "isActive() ? 'border-brand bg-brand-soft/30' : 'border-line'",
  },
  template: `
    <br-checkbox [checked]="isActive()" [disabled]="disabled()" (checkedChange)="toggled.emit()">
      <b>Sells {{ sells() }} for {{ wants() }}</b>
    </br-checkbox>
    <p class="mt-1 pl-7 text-ink-soft">{{ rate() }}. Open for {{ targetOrder().expiry | humanTime: '-' }}.</p>
  `,
})
export class OrderOfferCardComponent {
  /** The client's new order. */
  readonly baseOrder = input.required<Order>();
  readonly targetOrder = input.required<Order>();
  readonly isActive = input(false);
  readonly disabled = input(false);
  /**
   * Carries no value, as the parent already knows which order the card belongs to.
   */
  readonly toggled = output<void>();

  /**
   * For a partly sold trade this is what is left, not what was posted. The fallback applies to
   * null and undefined only, so a remaining amount of 0 stays 0.
   */
  protected readonly sells = computed(() => {
    const order = this.targetOrder();
    return amountText(order.pendingExchangeLaterAmountFrom ?? fxAmount(order), order.currencyFrom.currencyName);
  });
  protected readonly wants = computed(() => {
    const { pendingExchangeLaterAmountTo, amountTo, currencyTo } = this.targetOrder();
    return amountText(pendingExchangeLaterAmountTo ?? amountTo, currencyTo.currencyName);
  });
  /** Expressed from the side of the client's order, to compare with its own rate. */
  protected readonly rate = computed(() => {
    // The currency names come from the client's order and the target's rate is reversed, so that
    // both rates in the sentence count units of the same currency.
    const { currencyFrom, currencyTo, rate } = this.baseOrder();
    const theirRate = reverseRate(this.targetOrder().rate);
    return `1 ${currencyFrom.currencyName} = ${theirRate} ${currencyTo.currencyName}, while you’re asking for ${rate}`;
  });
}
