/*
 * Defines the actions that load, fill and edit the list of favourite pairs. A load carries the
 * query, and the effect answers it with a set or a failure action.
 */
import { createAction, props } from '@ngrx/store';

import type { PagedResponse } from '@app/core/lists/paged.list';
import type { CurrencyTrend } from '@app/domain/currencies/currency.trends.service';
import type { TrendQuery } from '@app/domain/currencies/favourite.filters';

export enum EFavouriteCurrencies {
  LOAD_FAVOURITES = '[Currency Trends] Load Favourite Currencies',
  SET_FAVOURITES = '[Currency Trends] Set Favourite Currencies',
  LOAD_FAVOURITES_FAILURE = '[Currency Trends] Load Favourite Currencies Failure',
  ADD_FAVOURITE = '[Currency Trends] Add Favourite Currencies',
  DELETE_FAVOURITE = '[Currency Trends] Delete Favourite Currencies',
}

/** Fetches every time, as rates change. */
export const loadFavourites = createAction(EFavouriteCurrencies.LOAD_FAVOURITES, props<TrendQuery>());
/**
 * Carries the query that was answered, so the reducer can hand both to the list helper.
 */
export const setFavourites = createAction(
  EFavouriteCurrencies.SET_FAVOURITES,
  props<{ payload: PagedResponse<CurrencyTrend>; query?: TrendQuery }>(),
);
export const loadFavouritesFailure = createAction(
  EFavouriteCurrencies.LOAD_FAVOURITES_FAILURE,
  props<{ message: string }>(),
);
/**
 * Takes the whole pair, as the reducer puts it into the list without another request.
 */
export const addFavourites = createAction(
  EFavouriteCurrencies.ADD_FAVOURITE,
  props<{ currencyTrend: CurrencyTrend }>(),
);
/**
 * The id is enough for the reducer to find the entry to drop.
 */
export const deleteFavourites = createAction(
  EFavouriteCurrencies.DELETE_FAVOURITE,
  props<{ id: CurrencyTrend['id'] }>(),
);
