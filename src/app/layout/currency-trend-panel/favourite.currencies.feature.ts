/*
 * Keeps the client's favourite pairs in the store as a short list. Every action is passed to the
 * shared list helpers, and the selectors read the whole slice, its items or its total.
 */
import { createFeature, createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import { type PagedList, emptyList, listChanges as list } from '@app/core/lists/paged.list';
import type { CurrencyTrend } from '@app/domain/currencies/currency.trends.service';
import type { TrendQuery } from '@app/domain/currencies/favourite.filters';
import * as actions from './favourite.currencies.action';

export const FAVOURITE_CURRENCY_FEATURE = 'favourite-currencies';

/** How many favourites the panel shows. */
export const SHOWN_FAVOURITES = 3;

type FavouriteState = PagedList<CurrencyTrend, TrendQuery>;
/**
 * Uses the same constant that the panel gives to its FavouriteFilters, so the store and the
 * requests stay in step when the number changes.
 */
export const initialFavouriteState: FavouriteState = emptyList(SHOWN_FAVOURITES);

/**
 * Loading always passes true as the last argument, as a refresh of the alerts does. The action's
 * type is stripped first, so it doesn't end up in the query.
 */
export const favouriteCurrencyReducer = createReducer(
  initialFavouriteState,
  on(actions.loadFavourites, (state, { type: _, ...query }) => list.startLoading(state, query, true)),
  on(actions.loadFavouritesFailure, (state, { message }) => list.fail(state, message)),
  on(actions.setFavourites, (state, { payload, query }) => list.set(state, payload, query)),
  on(actions.addFavourites, (state, { currencyTrend }) => list.add(state, currencyTrend)),
  on(actions.deleteFavourites, (state, { id }) => list.remove(state, id)),
);

/** The client's newest favourite pairs, in the classic interface. */
export const favouriteCurrencyFeature = createFeature({
  name: FAVOURITE_CURRENCY_FEATURE,
  reducer: favouriteCurrencyReducer,
});

export const getFavouriteCurrencies = createFeatureSelector<FavouriteState>(FAVOURITE_CURRENCY_FEATURE);
export const getFavouriteCurrenciesItems = createSelector(getFavouriteCurrencies, ({ items }) => items);
/**
 * Can be greater than the number of items, which is how the cards come to show "3 of 7".
 */
export const getTotalFavouriteCurrencies = createSelector(getFavouriteCurrencies, ({ total }) => total);
