/*
 * Shows one alert on two lines, with the pair above and the range and frequency below, all worded
 * by shared helpers, so a frequency stored as "3 month" reads "Every 3 months".
 */
import { Component, input } from '@angular/core';

import type { CurrencyAlert } from '@app/domain/currencies/currency.alert.service';
import { nameOfPair, rateFigure } from '@app/domain/currencies/rate.text';
import { nameOfFrequency } from './alert.draft';

/** A rate alert in a list: its pair, the range it watches, and its frequency. */
@Component({
  selector: 'app-alert-line',
  host: { class: 'block' },
  template: `
    <span class="block font-bold">{{ nameOfPair(alert()) }}</span>
    <span class="block text-sm text-ink-soft">
      Low {{ rateFigure(alert().low) }}, high {{ rateFigure(alert().high) }} · {{ nameOfFrequency(alert().frequency) }}
    </span>
  `,
})
export class AlertLineComponent {
  readonly alert = input.required<CurrencyAlert>();

  /**
   * Templates can't reach imported functions, so these fields expose them.
   */
  protected readonly nameOfPair = nameOfPair;
  protected readonly rateFigure = rateFigure;
  protected readonly nameOfFrequency = nameOfFrequency;
}
