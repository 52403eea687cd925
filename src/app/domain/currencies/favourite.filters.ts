/*
 * Keeps favourite pairs in step between the back end, a screen's store and a complete list held
 * here. The screen supplies its own actions and page size, and `refresh` has the store load the
 * first page. `add` and `remove` send a change, dispatch its result to the store, then reload the
 * complete list. Both go through one `onceOnly` object, which also provides `busy`, and show a
 * failure as a toast.
 */
import { computed, inject, resource } from '@angular/core';
import { type Action, Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { connectionErrorOr, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import type { Currency } from './currency';
import { type CurrencyTrend, UserCurrencyTrendsService } from './currency.trends.service';

export interface TrendQuery {
  listAll: boolean;
  page: number;
  customPageSize: number;
}

export interface FavouritePair {
  currencyFromId: number;
  currencyToId: number;
}

/** Whether a pair is among the favourites. */
export const isFavourite = (favourites: readonly CurrencyTrend[], from?: Currency, to?: Currency): boolean =>
  favourites.some(
    ({ currencyFrom, currencyTo }) => isSameId(currencyFrom.id, from?.id) && isSameId(currencyTo.id, to?.id),
  );

/**
 * The screen's own action creators, so that this class needs no knowledge of its reducer.
 */
interface FavouriteStore {
  load: (query: TrendQuery) => Action;
  add: (added: { currencyTrend: CurrencyTrend }) => Action;
  remove: (removed: { id: CurrencyTrend['id'] }) => Action;
}

/** Lists, adds and removes the client's favourite pairs in a screen's store. Needs an injection context. */
export class FavouriteFilters {
  private readonly store = inject(Store);
  private readonly trends = inject(UserCurrencyTrendsService);
  private readonly toaster = inject(ToasterService);
  private readonly favouriteChange = onceOnly();
  readonly busy = this.favouriteChange.busy;
  /** All favourites, including those that aren't shown. */
  private readonly allFavourites = resource({ loader: () => this.fetchFavourites() });
  /**
   * Reading the value of a failed resource throws, so `hasValue` is asked first. Until the first
   * load succeeds, the list is empty.
   */
  readonly favourites = computed(() => (this.allFavourites.hasValue() ? this.allFavourites.value() : []));
  private readonly params: TrendQuery;

  constructor(
    private readonly actions: FavouriteStore,
    customPageSize: number,
  ) {
    // `refresh` sends these as they are; `fetchFavourites` overrides them with the values for each
    // page.
    this.params = { listAll: false, page: 1, customPageSize };
  }

  refresh(): void {
    this.store.dispatch(this.actions.load(this.params));
  }

  async add({ currencyFromId, currencyToId }: FavouritePair): Promise<void> {
    try {
      const currencyTrend = await this.favouriteChange.run({
        actionKey: ['add a favourite pair', currencyFromId, currencyToId],
        // A response without a trend gives undefined, which skips the dispatch below but not the
        // reload.
        send: async () => (await firstValueFrom(this.trends.add(currencyFromId, currencyToId)))?.trend,
        existing: () => this.fetchFavourites(),
        sent: { currencyFrom: currencyFromId, currencyTo: currencyToId },
      });
      if (currencyTrend) this.store.dispatch(this.actions.add({ currencyTrend }));
      this.allFavourites.reload();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  async remove(id: CurrencyTrend['id']): Promise<void> {
    try {
      const isDone = await this.favouriteChange.run<unknown>({
        record: ['favourite pair', id],
        // `id` is optional in `CurrencyTrend`, so callers must pass a pair that has one.
        send: () => firstValueFrom(this.trends.remove(id!)),
        // Looks in a freshly fetched list: a pair that is gone counts as removed and gives true,
        // one still there gives undefined.
        resultIfDoneByAnyone: async () =>
          (await this.fetchFavourites()).some((favourite) => isSameId(favourite.id, id)) ? undefined : true,
      });
      if (isDone) this.store.dispatch(this.actions.remove({ id }));
      this.allFavourites.reload();
    } catch (failure) {
      this.toaster.error(connectionErrorOr(failure, 'Some error occurred while removing currency pair'));
    }
  }

  private fetchFavourites(): Promise<CurrencyTrend[]> {
    return fetchAllRows((page) => this.trends.list({ ...this.params, ...page }));
  }
}
