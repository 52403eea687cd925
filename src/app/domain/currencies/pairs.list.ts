import { Directive, input, linkedSignal, output, untracked } from '@angular/core';

import type { CurrencyTrend } from './currency.trends.service';
import { nameOfPair, rateFigure } from './rate.text';
import { changeSinceYesterday } from './rates';
import type { PageRows } from '@app/core/requests/responses';

/** The base of the lists of currency pairs. Clicking the selected pair again deselects it. */
@Directive()
export abstract class PairsList {
  readonly currencyPairs = input<PageRows<CurrencyTrend>>([]);
  /** Total number of pairs, including those the list doesn't show. */
  readonly count = input(0);
  /** The pair that the host shows. If it comes from another list, nothing is selected in this one. */
  readonly shownPair = input<Partial<CurrencyTrend>>();
  readonly emitSelectedPair = output<CurrencyTrend>();
  readonly emitRemoveEvent = output<CurrencyTrend>();

  readonly activeTrend = linkedSignal<CurrencyTrend | undefined>(() => {
    const shownPair = this.shownPair();
    return [...untracked(this.currencyPairs)].find((pair) => pair === shownPair);
  });
  protected readonly nameOfPair = nameOfPair;
  protected readonly rateFigure = rateFigure;
  protected readonly rateDifference = changeSinceYesterday;

  protected selected(pair: CurrencyTrend): void {
    this.activeTrend.update((previous) => (previous?.id === pair.id ? undefined : pair));
    this.emitSelectedPair.emit(pair);
  }

  protected remove(pair: CurrencyTrend): void {
    this.emitRemoveEvent.emit(pair);
  }
}
