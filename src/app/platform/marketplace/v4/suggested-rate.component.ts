/*
 * Shows the rate after spread, taken from the conversion utilities the parent passes in and
 * formatted as text, and renders nothing while that rate is null, 0 or otherwise falsy.
 */
import { Component, input } from '@angular/core';

import { rateFigure } from '@app/domain/currencies/rate.text';
import type { MarketplaceOrdersUtils } from './marketplace-orders.utils';

/** The platform's own rate for the pair, for comparison. */
@Component({
  selector: 'v-suggested-rate',
  template: `
    @if (marketplaceOrdersUtils().conversionUtils.rateAfterSpread(); as rate) {
      <span class="text-sm text-ink-soft">Lumra rate {{ rateFigure(rate) }}</span>
    }
  `,
})
export class SuggestedRateComponent {
  readonly marketplaceOrdersUtils = input.required<MarketplaceOrdersUtils>();

  protected readonly rateFigure = rateFigure;
}
