import { computed, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { messageOf } from '@app/core/requests/failure';
import { type CurrencyTrend, UserCurrencyTrendsService } from './currency.trends.service';

type Pair = Pick<CurrencyTrend, 'currencyFrom' | 'currencyTo'>;

const idsOf = ({ currencyFrom, currencyTo }: Pair) => `${currencyFrom.id}/${currencyTo.id}`;

/** The rates of the pair that a chart shows. The newest question wins. Made where services can be injected. */
export class TrendOnShow {
  private readonly trends = inject(UserCurrencyTrendsService);
  private newest = 0;
  private pair = '';

  /** Nothing until the rates of this very pair are known. */
  readonly trend = signal<CurrencyTrend | undefined>(undefined);
  readonly loading = signal(false);
  private readonly error = signal('');
  /** Why there is nothing to show. */
  readonly failure = computed(() => (this.trend() ? '' : this.error()));

  /** Shows rates that are known already. */
  show(trend: CurrencyTrend): void {
    this.begin(trend);
    this.trend.set(trend);
  }

  /** The rates on show for the same pair stay until the answer, and when there is none. */
  async load(pair: Pair): Promise<void> {
    const asked = this.begin(pair);
    this.loading.set(true);
    const { currencyFrom, currencyTo } = pair;
    const change = await firstValueFrom(this.trends.detail(currencyFrom.id, currencyTo.id)).then(
      ({ trend }) =>
        () =>
          trend && this.trend.set(trend),
      (failure) => () => this.error.set(messageOf(failure)),
    );
    if (asked !== this.newest) return;
    this.loading.set(false);
    change();
  }

  private begin(pair: Pair): number {
    if (this.pair !== idsOf(pair)) this.trend.set(undefined);
    this.pair = idsOf(pair);
    this.error.set('');
    this.loading.set(false);
    return ++this.newest;
  }
}
