/*
 * Holds the paged lists of favourites, popular pairs and alerts in one store slice, and offers
 * selectors for them. Load actions mark a list as loading, and the effects answer with a set or
 * failure action for that same list. Each case hands the current list to a shared list function or
 * copies it, then puts the result back with one of the `with…` helpers. The effects read the lists
 * through `getFavourites`, `getPopular` and `getAlerts`.
 */
import { createFeature, createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import { type PagedList, emptyList, listChanges as list } from '@app/core/lists/paged.list';
import { TogglePlatformUI } from '@app/core/state/config.action';
import type { AlertQuery, CurrencyAlert } from '@app/domain/currencies/currency.alert.service';
import type { CurrencyTrend } from '@app/domain/currencies/currency.trends.service';
import type { TrendQuery } from '@app/domain/currencies/favourite.filters';
import * as actions from './trends.action';

/**
 * Both the feature and its selector take the slice's store key from here, so the two can't drift
 * apart.
 */
export const CURRENCY_TRENDS_FEATURE = 'curency-trends';

interface TrendsState {
  favourites: PagedList<CurrencyTrend, TrendQuery>;
  popular: PagedList<CurrencyTrend, TrendQuery>;
  alerts: PagedList<CurrencyAlert, AlertQuery>;
}

/**
 * Also the state that switching the interface returns to, so it has to stay unchanged: the `with…`
 * helpers copy the state they're given.
 */
export const initialTrendsState: TrendsState = { favourites: emptyList(), popular: emptyList(5), alerts: emptyList() };

/**
 * Replaces one list and keeps the references of the other two, so memoized selectors built on
 * those don't recompute.
 */
const withFavourites = (state: TrendsState, favourites: TrendsState['favourites']) => ({ ...state, favourites });
const withPopular = (state: TrendsState, popular: TrendsState['popular']) => ({ ...state, popular });
const withAlerts = (state: TrendsState, alerts: TrendsState['alerts']) => ({ ...state, alerts });

/**
 * In the load cases, `{ type: _, ...query }` strips the action's type, so that only the query's
 * own fields reach the list. `setAlerts` overrides the page size after `list.set`: with a
 * `customPageSize` of 25 it becomes 25, without one the size from before the response stays.
 * `setPageSize` changes nothing but the size; the items and the page number remain until another
 * action replaces them.
 */
export const trendsCurrencyReducer = createReducer(
  initialTrendsState,
  on(actions.loadFavourites, (state, { type: _, ...query }) =>
    withFavourites(state, list.startLoading(state.favourites, query, true)),
  ),
  on(actions.setFavourites, (state, { payload, query }) =>
    withFavourites(state, list.set(state.favourites, payload, query)),
  ),
  on(actions.loadFavouritesFailure, (state, { message }) =>
    withFavourites(state, list.fail(state.favourites, message)),
  ),
  // Added pairs all stay visible, even beyond the ten that were loaded.
  on(actions.addFavourites, (state, { currencyTrend }) => {
    // Puts the new pair first and counts it: 10 items of a total of 12 become 11 of 13. The items
    // aren't searched for the same pair, so dispatch this only for one that isn't listed.
    const { items, total } = state.favourites;
    return withFavourites(state, { ...state.favourites, items: [currencyTrend, ...items], total: total + 1 });
  }),
  on(actions.deleteFavourites, (state, { id }) => withFavourites(state, list.remove(state.favourites, id))),

  on(actions.loadPopular, (state, { type: _, ...query }) =>
    withPopular(state, list.startLoading(state.popular, query, true)),
  ),
  on(actions.setPopular, (state, { payload, query }) => withPopular(state, list.set(state.popular, payload, query))),
  on(actions.loadPopularFailure, (state, { message }) => withPopular(state, list.fail(state.popular, message))),

  on(actions.loadAlerts, (state, { type: _, ...query }) => withAlerts(state, list.startLoading(state.alerts, query))),
  on(actions.refreshAlerts, (state, { type: _, ...query }) =>
    withAlerts(state, list.startLoading(state.alerts, query, true)),
  ),
  on(actions.setAlerts, (state, { payload, query }) =>
    withAlerts(state, {
      ...list.set(state.alerts, payload, query),
      pageSize: query?.customPageSize ?? state.alerts.pageSize,
    }),
  ),
  on(actions.alertLoadFailure, (state, { message }) => withAlerts(state, list.fail(state.alerts, message))),
  on(actions.addAlerts, (state, { alert }) => withAlerts(state, list.add(state.alerts, alert))),
  on(actions.updateAlerts, (state, { alert }) => withAlerts(state, list.update(state.alerts, alert))),
  on(actions.removeAlerts, (state, { id }) => withAlerts(state, list.remove(state.alerts, id))),
  on(actions.setPageSize, (state, { size }) => withAlerts(state, { ...state.alerts, pageSize: size })),
  on(actions.setPageNumber, (state, { pageNumber }) => withAlerts(state, list.setPage(state.alerts, pageNumber))),
  // The classic interface may have changed these lists in the meantime.
  on(TogglePlatformUI, () => initialTrendsState),
);

/** State of the currency trends page: favourite pairs, popular pairs and the client's rate alerts. */
export const trendsFeature = createFeature({ name: CURRENCY_TRENDS_FEATURE, reducer: trendsCurrencyReducer });

/**
 * The selectors below read straight from this slice, so the feature has to be registered before
 * they're used.
 */
export const getCurrencyTrends = createFeatureSelector<TrendsState>(CURRENCY_TRENDS_FEATURE);
export const getFavourites = createSelector(getCurrencyTrends, (state) => state.favourites);
// The selectors of a list's items, total, page number and page size aren't used by any page yet.
export const getFavouriteCurrenciesItems = createSelector(getFavourites, ({ items }) => items);
/**
 * The total is stored apart from the items and can be larger than their number.
 */
export const getTotalFavouriteCurrencies = createSelector(getFavourites, ({ total }) => total);
export const getPopular = createSelector(getCurrencyTrends, (state) => state.popular);
export const getPopularCurrenciesItems = createSelector(getPopular, ({ items }) => items);
export const getTotalPopularCurrencies = createSelector(getPopular, ({ total }) => total);
export const getAlerts = createSelector(getCurrencyTrends, (state) => state.alerts);
export const getCurrencyAlertItems = createSelector(getAlerts, ({ items }) => items);
export const getTotalAlerts = createSelector(getAlerts, ({ total }) => total);
export const getCurrencyAlertPageNumber = createSelector(getAlerts, ({ pageNumber }) => pageNumber);
/**
 * Follows `setPageSize`, and the `customPageSize` of the latest query that had one.
 */
export const getCurrencyAlertPageSize = createSelector(getAlerts, ({ pageSize }) => pageSize);
