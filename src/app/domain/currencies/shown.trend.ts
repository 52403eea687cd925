import { computed, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { messageOf } from '@app/core/requests/failure';
import { type CurrencyTrend, UserCurrencyTrendsService } from './currency.trends.service';

type Pair = Pick<CurrencyTrend, 'currencyFrom' | 'currencyTo'>;

const idsOf = ({ currencyFrom, currencyTo }: Pair) => `${currencyFrom.id}/${currencyTo.id}`;

/** The rates of the pair shown in a chart. Stale responses are dropped. Needs an injection context. */
export class ShownTrend {
  private readonly trends = inject(UserCurrencyTrendsService);
  private latestRequest = 0;
  private shownIds = '';

  /** `undefined` until the rates of this pair are known. */
  readonly trend = signal<CurrencyTrend | undefined>(undefined);
  readonly loading = signal(false);
  private readonly error = signal('');
  /** Why there are no rates to show. */
  readonly failure = computed(() => (this.trend() ? '' : this.error()));

  /** Shows rates that are already known. */
  show(trend: CurrencyTrend): void {
    this.switchTo(trend);
    this.trend.set(trend);
  }

  /** If the same pair is already shown, its rates stay until new ones arrive, even if the request fails. */
  async load(pair: Pair): Promise<void> {
    const requestNumber = this.switchTo(pair);
    this.loading.set(true);
    const { currencyFrom, currencyTo } = pair;
    const showResult = await firstValueFrom(this.trends.detail(currencyFrom.id, currencyTo.id)).then(
      ({ trend }) =>
        () =>
          trend && this.trend.set(trend),
      (failure) => () => this.error.set(messageOf(failure)),
    );
    if (requestNumber !== this.latestRequest) return;
    this.loading.set(false);
    showResult();
  }

  private switchTo(pair: Pair): number {
    if (this.shownIds !== idsOf(pair)) this.trend.set(undefined);
    this.shownIds = idsOf(pair);
    this.error.set('');
    this.loading.set(false);
    return ++this.latestRequest;
  }
}
