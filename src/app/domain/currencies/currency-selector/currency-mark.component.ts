/*
 * Derives a short text from the currency and sets its size from its length.
 */
import { Component, computed, input } from '@angular/core';

import type { Currency } from '@app/domain/currencies/currency';

/** The round symbol of a currency, shown next to its code or name. */
@Component({
  selector: 'app-currency-mark',
  host: {
    'aria-hidden': 'true',
    class: 'inline-flex size-8 shrink-0 items-center justify-center rounded-full bg-sunken font-black text-ink-soft',
    '[class]': "symbol().length > 2 ? 'text-xs' : 'text-sm'",
  },
  template: '{{ symbol() }}',
})
export class CurrencyMarkComponent {
  readonly currency = input.required<Currency>();

  /**
   * A missing or empty symbol falls back to two letters, "PL" for PLN; more than two characters
   * get the smaller type.
   */
  protected readonly symbol = computed(() => {
    const { currencySymbol, currencyName } = this.currency();
    return currencySymbol || currencyName.slice(0, 2);
  });
}
