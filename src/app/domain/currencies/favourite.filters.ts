import { computed, inject, resource } from '@angular/core';
import { type Action, Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/answers';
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
export const isAmong = (favourites: readonly CurrencyTrend[], from?: Currency, to?: Currency): boolean =>
  favourites.some(
    ({ currencyFrom, currencyTo }) => isSameId(currencyFrom.id, from?.id) && isSameId(currencyTo.id, to?.id),
  );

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
  private readonly once = onceOnly();
  readonly busy = this.once.busy;
  /** All favourites, including those that aren't shown. */
  private readonly held = resource({ loader: () => this.all() });
  readonly favourites = computed(() => (this.held.hasValue() ? this.held.value() : []));
  private readonly params: TrendQuery;

  constructor(
    private readonly actions: FavouriteStore,
    customPageSize: number,
  ) {
    this.params = { listAll: false, page: 1, customPageSize };
  }

  refresh(): void {
    this.store.dispatch(this.actions.load(this.params));
  }

  async add({ currencyFromId, currencyToId }: FavouritePair): Promise<void> {
    try {
      const currencyTrend = await this.once.run({
        what: ['add a favourite pair', currencyFromId, currencyToId],
        send: async () => (await firstValueFrom(this.trends.add(currencyFromId, currencyToId)))?.trend,
        existing: () => this.all(),
        sent: { currencyFrom: currencyFromId, currencyTo: currencyToId },
      });
      if (currencyTrend) this.store.dispatch(this.actions.add({ currencyTrend }));
      this.held.reload();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  async remove(id: CurrencyTrend['id']): Promise<void> {
    try {
      const isDone = await this.once.run<unknown>({
        record: ['favourite pair', id],
        send: () => firstValueFrom(this.trends.remove(id!)),
        doneByAnyone: async () => ((await this.all()).some((one) => isSameId(one.id, id)) ? undefined : true),
      });
      if (isDone) this.store.dispatch(this.actions.remove({ id }));
      this.held.reload();
    } catch (failure) {
      this.toaster.error(connectionErrorOr(failure, 'Some error occurred while removing currency pair'));
    }
  }

  private all(): Promise<CurrencyTrend[]> {
    return fetchAllRows((page) => this.trends.list({ ...this.params, ...page }));
  }
}
