import { Component, booleanAttribute, input } from '@angular/core';

import { PairsList } from '@app/domain/currencies/pairs.list';
import { RateChangeComponent } from '@app/domain/currencies/rate-change.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { MiniChartsComponent } from './mini-charts.component';

/** The newest favourite pairs as cards. A press shows a pair in the chart. */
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
            class="flex w-full flex-col items-start rounded-lg p-3 pr-9 text-left"
            [attr.aria-pressed]="activeTrend()?.id === pair.id"
            (click)="selected(pair)"
          >
            <b>{{ nameOfPair(pair) }}</b>
            <span class="text-sm text-ink-soft">{{ rateFigure(pair.rate) }}</span>
            <app-mini-charts class="mt-1" [data]="pair.data" />
            <app-rate-change class="mt-1" [change]="rateDifference(pair)" />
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
  readonly busy = input(false, { transform: booleanAttribute });
}
