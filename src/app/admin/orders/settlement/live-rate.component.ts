/*
 * Fetches the current rate for an order's currency pair and shows it as text beside a refresh
 * button. The order input narrows to a pair, the pair drives the request, and the state of the
 * request drives the text.
 */
import { Component, computed, inject, input, resource } from '@angular/core';

import { rateText } from '@app/domain/currencies/rate.text';
import { FixerService } from '@app/domain/orders/fixer.service';
import type { Order } from '@app/domain/orders/order';
import { OrderUtils, quotedPair } from '@app/domain/orders/order.utils';
import { BrioIconButtonComponent } from '@brio/icon-button.component';

/** The rate that a client would get now, for comparison with the one that was promised. */
@Component({
  selector: 'app-live-rate',
  imports: [BrioIconButtonComponent],
  host: { class: 'inline-flex items-center gap-1' },
  template: `
    <span aria-live="polite">{{ text() }}</span>
    <br-icon-button
      size="sm"
      icon="refresh"
      label="Refresh the live rate"
      [busy]="quote.isLoading()"
      (onClick)="quote.reload()"
    />
  `,
})
export class LiveRateComponent {
  readonly order = input.required<Pick<Order, 'currencyFrom' | 'currencyTo'>>();

  private readonly rates = inject(FixerService);
  /**
   * Orders with the same two currency ids count as equal, so a new order object that again goes
   * from currency 3 to 2 keeps the old pair and starts no new request.
   */
  private readonly pair = computed(() => this.order(), {
    equal: (a, b) => a.currencyFrom.id === b.currencyFrom.id && a.currencyTo.id === b.currencyTo.id,
  });
  protected readonly quote = resource({
    params: () => this.pair(),
    loader: ({ params: { currencyFrom, currencyTo } }) => this.rates.getLiveRate(currencyFrom, currencyTo, true),
  });
  protected readonly text = computed(() => {
    // Has to come first: reading the value of a failed resource throws, which is also why hasValue
    // guards the read below.
    if (this.quote.error()) return 'did not load';
    const quote = this.quote.hasValue() ? this.quote.value() : null;
    const order = this.pair();
    return quote ? rateText(OrderUtils.getRate({ ...order, rate: quote.rateAfterSpread }), quotedPair(order)) : '-';
  });
}
