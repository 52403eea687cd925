import { Directive, input, linkedSignal, output, untracked } from '@angular/core';

import type { CurrencyTrend } from './currency.trends.service';
import { nameOfPair, rateFigure } from './rate.text';
import { changeSinceYesterday } from './rates';
import type { PageRows } from '@app/core/requests/answers';

/** What the lists of currency pairs have in common: one pair can be marked, and leaves the mark with a second press. */
@Directive()
export abstract class PairsList {
  readonly currencyPairs = input<PageRows<CurrencyTrend>>([]);
  /** All there are, also those that the list does not show. */
  readonly count = input(0);
  /** What the host shows: it may come from another list, which takes the mark away from this one. */
  readonly chosen = input<Partial<CurrencyTrend>>();
  readonly emitSelectedPair = output<CurrencyTrend>();
  readonly emitRemoveEvent = output<CurrencyTrend>();

  readonly activeTrend = linkedSignal<CurrencyTrend | undefined>(() => {
    const chosen = this.chosen();
    return [...untracked(this.currencyPairs)].find((pair) => pair === chosen);
  });
  protected readonly nameOfPair = nameOfPair;
  protected readonly rateFigure = rateFigure;
  protected readonly rateDifference = changeSinceYesterday;

  protected selected(pair: CurrencyTrend): void {
    this.activeTrend.update((marked) => (marked?.id === pair.id ? undefined : pair));
    this.emitSelectedPair.emit(pair);
  }

  protected remove(pair: CurrencyTrend): void {
    this.emitRemoveEvent.emit(pair);
  }
}
