/*
 * Draws one pair as a button that looks and reads as pressed while the pair is selected. It keeps
 * no selection of its own: a click only emits `selected`, and the row changes when the parent sets
 * `isSelected`.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';

import type { CurrencyTrend } from '@app/domain/currencies/currency.trends.service';
import { RateChangeComponent } from '@app/domain/currencies/rate-change.component';
import { nameOfPair, rateFigure } from '@app/domain/currencies/rate.text';
import { changeSinceYesterday } from '@app/domain/currencies/rates';

/** A currency pair to select from a list, with its rate and the change since yesterday. */
@Component({
  selector: 'app-pair-row',
  imports: [RateChangeComponent],
  host: { class: 'flex min-w-0 flex-1' },
  template: `
    <button
      type="button"
      class="flex min-h-11 flex-1 items-center gap-3 rounded-md px-3 text-left transition-colors duration-quick hover:bg-sunken aria-pressed:bg-brand-soft"
      [attr.aria-pressed]="isSelected()"
      (click)="selected.emit()"
    >
      <b class="mr-auto">{{ nameOfPair(pair()) }}</b>
      <span class="text-ink-soft tabular-nums">{{ rateFigure(pair().rate) }}</span>
      <app-rate-change class="w-20 justify-end" [change]="change(pair())" />
    </button>
  `,
})
export class PairRowComponent {
  readonly pair = input.required<CurrencyTrend>();
  readonly isSelected = input(false, { transform: booleanAttribute });
  /**
   * Carries no value, because the parent already knows which pair it gave to this row.
   */
  readonly selected = output<void>();

  /**
   * Imported functions can't be called from a template directly, so these three are exposed as
   * fields.
   */
  protected readonly nameOfPair = nameOfPair;
  protected readonly rateFigure = rateFigure;
  protected readonly change = changeSinceYesterday;
}
