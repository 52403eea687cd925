/*
 * Draws each favourite pair as a card with its name, rate, small chart and change, and marks the
 * active one. Apart from the busy flag, the inputs, handlers and figures used by the template come
 * from PairsList. The active card is found by id rather than by object, so the mark survives a
 * reload that brings new objects. The remove button sits beside the card's button, not inside it,
 * so removing a pair doesn't also select it. The heading adds a figure such as "3 of 7" only when
 * there are more favourites than cards.
 */
import { Component, booleanAttribute, input } from '@angular/core';

import { PairsList } from '@app/domain/currencies/pairs.list';
import { RateChangeComponent } from '@app/domain/currencies/rate-change.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { MiniChartsComponent } from './mini-charts.component';

/** The newest favourite pairs as cards. Clicking one shows it in the chart. */
@Component({
  selector: 'app-favourite-currency-pairs',
  imports: [BrioIconButtonComponent, MiniChartsComponent, RateChangeComponent],
  host: { class: 'block' },
  template: `
    <div class="mb-2 flex items-baseline gap-2">
      <h3 class="font-bold">Favourite pairs</h3>
      @if (count() > currencyPairs().length) {
        <span class="text-sm text-ink-soft">{{ currencyPairs().length }} of {{ count() }}</span>
      }
    </div>
    <ul class="grid gap-2 sm:grid-cols-3">
      @for (pair of currencyPairs(); track pair.id) {
        <li
          class="relative rounded-lg border transition-colors duration-quick"
          [class]="activeTrend()?.id === pair.id ? 'border-brand bg-brand-soft/50' : 'border-line hover:bg-sunken/50'"
        >
          <button
            type="button"
            class="flex w-full items-center gap-x-3 gap-y-1 rounded-lg p-3 pr-11 text-left sm:flex-col sm:items-start sm:pr-9"
            [attr.aria-pressed]="activeTrend()?.id === pair.id"
            (click)="selected(pair)"
          >
            <span class="flex-1">
              <b class="block">{{ nameOfPair(pair) }}</b>
              <span class="block text-sm text-ink-soft">{{ rateFigure(pair.rate) }}</span>
            </span>
            <app-mini-charts [data]="pair.data" />
            <app-rate-change class="max-sm:w-18" [change]="rateDifference(pair)" />
          </button>
          <br-icon-button
            class="absolute top-1 right-1"
            size="sm"
            icon="close"
            [disabled]="busy()"
            [label]="'Remove ' + nameOfPair(pair) + ' from favourites'"
            (onClick)="remove(pair)"
          />
        </li>
      }
    </ul>
  `,
})
export class FavouriteCurrencyPairsComponent extends PairsList {
  /**
   * Disables the remove button on every card, while cards can still be selected. The transform
   * lets a bare attribute count as true.
   */
  readonly busy = input(false, { transform: booleanAttribute });
}
