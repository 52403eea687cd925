/*
 * Shows the stored favourite pairs above a chart and keeps, in one signal, the pair that was
 * clicked. The list is read from the store, while loading, adding and removing go through a
 * FavouriteFilters object that is given this feature's action creators. Clicking a card sets the
 * signal, and the chart clears it when another pair is chosen there. With no items, a state
 * component takes the place of the cards, and its retry runs the same refresh as the constructor.
 */
import { Component, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import type { CurrencyTrend } from '@app/domain/currencies/currency.trends.service';
import { FavouriteFilters, type FavouritePair } from '@app/domain/currencies/favourite.filters';
import { PairsStateComponent } from '@app/domain/currencies/pairs-state.component';
import { CurrencyTrendsChartComponent } from './currency-trends-chart.component';
import { FavouriteCurrencyPairsComponent } from './favourite-currency-pairs.component';
import { addFavourites, deleteFavourites, loadFavourites } from './favourite.currencies.action';
import { SHOWN_FAVOURITES, getFavouriteCurrencies } from './favourite.currencies.feature';

/** The client's favourite pairs, and one pair's rates over time. */
@Component({
  selector: 'app-currency-trends',
  imports: [CurrencyTrendsChartComponent, FavouriteCurrencyPairsComponent, PairsStateComponent],
  host: { class: 'flex flex-col gap-6' },
  template: `
    @let list = favourites();
    @if (list.items.length) {
      <app-favourite-currency-pairs
        [currencyPairs]="list.items"
        [count]="list.total"
        [shownPair]="currencyTrend()"
        [busy]="favouriteActions.busy()"
        (emitSelectedPair)="selectedCurrencyPair($event)"
        (emitRemoveEvent)="removeFavouritePair($event)"
      />
    } @else {
      <app-pairs-state
        name="Your favourites"
        emptyText="No favourites yet. Choose a pair below and add it, to find it here next time."
        [list]="list"
        (retry)="refreshFavouriteCurrencies()"
      />
    }
    <app-currency-trends-chart
      [currencyTrend]="currencyTrend()"
      [favourites]="favouriteActions.favourites()"
      [busy]="favouriteActions.busy()"
      (otherPairSelected)="currencyTrend.set(undefined)"
      (emitNewCurrencyPair)="newCurrencyPairAdded($event)"
    />
  `,
})
export class CurrencyTrendsComponent {
  protected readonly favourites = inject(Store).selectSignal(getFavouriteCurrencies);
  /**
   * Field initialisers run before the constructor body, so the refresh there already finds this
   * object.
   */
  protected readonly favouriteActions = new FavouriteFilters(
    { load: loadFavourites, add: addFavourites, remove: deleteFavourites },
    SHOWN_FAVOURITES,
  );
  /**
   * Keeps the pair object itself, not its id, so a reload of the list doesn't change what the
   * chart is given. Undefined means that no favourite is selected.
   */
  protected readonly currencyTrend = signal<CurrencyTrend | undefined>(undefined);

  constructor() {
    this.refreshFavouriteCurrencies();
  }

  protected refreshFavouriteCurrencies(): void {
    this.favouriteActions.refresh();
  }

  protected selectedCurrencyPair(pair: CurrencyTrend): void {
    this.currencyTrend.set(pair);
  }

  /**
   * Nothing waits for the outcome here: the template follows the request through busy().
   */
  protected newCurrencyPairAdded(pair: FavouritePair): void {
    void this.favouriteActions.add(pair);
  }

  protected removeFavouritePair({ id }: CurrencyTrend): void {
    void this.favouriteActions.remove(id);
  }
}
