/*
 * Defines the store actions for the favourite pairs, the popular pairs and the rate alerts of this
 * feature. Each of the three lists has an action that asks for rows with a query, one that carries
 * a page of rows and one that carries a failure message. Favourites and alerts have further
 * actions for changing single entries, so a change needn't replace the whole list.
 */
import { createAction, props } from '@ngrx/store';

import type { PagedResponse } from '@app/core/lists/paged.list';
import type { AlertQuery, CurrencyAlert } from '@app/domain/currencies/currency.alert.service';
import type { CurrencyTrend } from '@app/domain/currencies/currency.trends.service';
import type { TrendQuery } from '@app/domain/currencies/favourite.filters';

/**
 * These strings are the action types by which NgRx reducers and effects recognise an action, so
 * each must be unique across the whole store. The common prefix keeps them apart from similarly
 * named actions of other features.
 */
export enum ECurrencyTrend {
  LOAD_FAVOURITES = '[Platform Currency Trends] Load Favourites',
  SET_FAVOURITES = '[Platform Currency Trends] Set Favourites',
  LOAD_FAVOURITES_FAILURE = '[Platform Currency Trends] Load Favourites Failure',
  ADD_FAVOURITE = '[Platform Currency Trends] Add Favourite',
  DELETE_FAVOURITE = '[Platform Currency Trends] Delete Favourite',
  LOAD_POPULAR = '[Platform Currency Trends] Load Popular',
  SET_POPULAR = '[Platform Currency Trends] Set Popular',
  LOAD_POPULAR_FAILURE = '[Platform Currency Trends] Load Popular Failure',
  LOAD_ALERTS = '[Platform Currency Trends] Load Alerts',
  REFRESH_ALERTS = '[Platform Currency Trends] Refresh Alerts',
  LOAD_ALERTS_FAILURE = '[Platform Currency Trends] Load Alerts Failure',
  SET_ALERTS = '[Platform Currency Trends] Set Alerts',
  ADD_ALERT = '[Platform Currency Trends] Add Alert',
  UPDATE_ALERT = '[Platform Currency Trends] Update Alert',
  REMOVE_ALERTS = '[Platform Currency Trends] Remove Alert',
  SET_ALERTS_PAGE_SIZE = '[Platform Currency Trends] Set Alerts Page Size',
  SET_ALERTS_PAGE_NUMBER = '[Platform Currency Trends] Set Alerts Page Number',
  LOAD_ALERTS_FROM_STORE = '[Platform Currency Trends] Load Alerts From Store',
}

/**
 * Describes a payload's type and holds no data, so the three failure actions can share it.
 */
const failed = props<{ message: string }>();
/**
 * The query is optional, so whatever handles these actions must cope with rows that don't say
 * which query they answer.
 */
const pairs = props<{ payload: PagedResponse<CurrencyTrend>; query?: TrendQuery }>();

/** Pairs have no separate refresh action: every load fetches them again, as their rates change. */
export const loadFavourites = createAction(ECurrencyTrend.LOAD_FAVOURITES, props<TrendQuery>());
export const setFavourites = createAction(ECurrencyTrend.SET_FAVOURITES, pairs);
export const loadFavouritesFailure = createAction(ECurrencyTrend.LOAD_FAVOURITES_FAILURE, failed);
/**
 * Takes a complete pair with its id, whereas the page asks for a favourite with just two currency
 * ids.
 */
export const addFavourites = createAction(ECurrencyTrend.ADD_FAVOURITE, props<{ currencyTrend: CurrencyTrend }>());
/**
 * The id is that of the pair, not of one of its currencies.
 */
export const deleteFavourites = createAction(ECurrencyTrend.DELETE_FAVOURITE, props<{ id: CurrencyTrend['id'] }>());

export const loadPopular = createAction(ECurrencyTrend.LOAD_POPULAR, props<TrendQuery>());
export const setPopular = createAction(ECurrencyTrend.SET_POPULAR, pairs);
export const loadPopularFailure = createAction(ECurrencyTrend.LOAD_POPULAR_FAILURE, failed);

/** For opening the list: rows already loaded for the same query stay visible while it reloads. */
export const loadAlerts = createAction(ECurrencyTrend.LOAD_ALERTS, props<AlertQuery>());
/**
 * Takes the same query as `loadAlerts`; the alerts panel hands both to its filter, which needs the
 * two to be interchangeable in shape.
 */
export const refreshAlerts = createAction(ECurrencyTrend.REFRESH_ALERTS, props<AlertQuery>());
export const alertLoadFailure = createAction(ECurrencyTrend.LOAD_ALERTS_FAILURE, failed);
export const setAlerts = createAction(
  ECurrencyTrend.SET_ALERTS,
  props<{ payload: PagedResponse<CurrencyAlert>; query?: AlertQuery }>(),
);
export const returnAletsFromStore = createAction(ECurrencyTrend.LOAD_ALERTS_FROM_STORE);
/**
 * Dispatched after the request succeeds, with the alert it returned and not the user's draft, so
 * the store receives the id as well.
 */
export const addAlerts = createAction(ECurrencyTrend.ADD_ALERT, props<{ alert: CurrencyAlert }>());
export const updateAlerts = createAction(ECurrencyTrend.UPDATE_ALERT, props<{ alert: CurrencyAlert }>());
/**
 * Needs just the id, while an update carries the whole alert. The alerts panel dispatches it once
 * the deletion has succeeded, so a failed one leaves the row in place.
 */
export const removeAlerts = createAction(ECurrencyTrend.REMOVE_ALERTS, props<{ id: CurrencyAlert['id'] }>());
export const setPageSize = createAction(ECurrencyTrend.SET_ALERTS_PAGE_SIZE, props<{ size: number }>());
export const setPageNumber = createAction(ECurrencyTrend.SET_ALERTS_PAGE_NUMBER, props<{ pageNumber: number }>());
