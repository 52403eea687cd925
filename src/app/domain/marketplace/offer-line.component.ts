/*
 * Shows one bid as a line with its rate, its amount and a badge for its status within the given
 * order, all recomputed when either input changes.
 */
import { Component, computed, input } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { offerStatusInOrder } from './marketplace.order';
import { rateFigure } from '@app/domain/currencies/rate.text';

/** One bid in the panel of its order. */
@Component({
  selector: 'app-offer-line',
  host: { class: 'flex min-h-11 flex-wrap items-center gap-x-3 gap-y-1 py-2' },
  template: `
    <span class="font-bold">{{ rate() }}</span>
    <span class="text-ink-soft">{{ amount() }}</span>
    <span [class]="'ml-auto br-badge br-badge-' + badge().class">{{ badge().message }}</span>
  `,
})
export class OfferLineComponent {
  readonly offer = input.required<MarketplaceOffer>();
  readonly order = input.required<Order>();

  protected readonly badge = computed(() => offerStatusInOrder(this.offer(), this.order()));
  protected readonly rate = computed(() => rateFigure(this.offer().rate));
  /**
   * The figures are used as stored, without the inversion of the table row, so `order` has to be
   * the one that the bid was placed on.
   */
  protected readonly amount = computed(() => amountText(this.offer().amount, this.order().currencyTo.currencyName));
}
