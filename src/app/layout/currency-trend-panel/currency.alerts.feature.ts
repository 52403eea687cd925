/*
 * Keeps one page of rate alerts in the store, along with its query, total and paging. Most changes
 * are handed to the shared list helpers, which take the old state and return the new one, and the
 * selectors then read single fields from the result. Switching the interface resets everything to
 * the empty list.
 */
import { createFeature, createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import { type PagedList, emptyList, listChanges as list } from '@app/core/lists/paged.list';
import { TogglePlatformUI } from '@app/core/state/config.action';
import type { AlertQuery, CurrencyAlert } from '@app/domain/currencies/currency.alert.service';
import * as actions from './currency.alerts.action';

export const CURRENCY_ALERT_FEATURE = 'currency-alerts';

type AlertsState = PagedList<CurrencyAlert, AlertQuery>;
export const initialCurrencyAlerts: AlertsState = emptyList();

/**
 * Destructuring drops the action's type, so that only query fields reach the helpers. When alerts
 * are set, the paging fields come after the spread and so win over those from list.set. At page 2,
 * a query for page 3 stores 3, while a missing query or page keeps 2.
 */
export const currencyAlertReducer = createReducer(
  initialCurrencyAlerts,
  on(actions.loadAlerts, (state, { type: _, ...query }) => list.startLoading(state, query)),
  on(actions.refreshAlerts, (state, { type: _, ...query }) => list.startLoading(state, query, true)),
  on(actions.alertLoadFailure, (state, { message }) => list.fail(state, message)),
  on(actions.setAlerts, (state, { payload, query }) => ({
    ...list.set(state, payload, query),
    pageNumber: query?.page ?? state.pageNumber,
    pageSize: query?.customPageSize ?? state.pageSize,
  })),
  on(actions.addAlerts, (state, { alert }) => list.add(state, alert)),
  on(actions.updateAlerts, (state, { alert }) => list.update(state, alert)),
  on(actions.removeAlerts, (state, { id }) => list.remove(state, id)),
  on(actions.setPageSize, (state, { size }) => ({ ...state, pageSize: size })),
  on(actions.setPageNumber, (state, { pageNumber }) => list.setPage(state, pageNumber)),
  // The alerts may have changed in the new interface since.
  on(TogglePlatformUI, () => initialCurrencyAlerts),
);

/** One page of the client's rate alerts, in the classic interface. */
export const currencyAlertFeature = createFeature({ name: CURRENCY_ALERT_FEATURE, reducer: currencyAlertReducer });

/**
 * Finds the slice by its feature name. The selectors below destructure it, so the feature must be
 * registered before they are read.
 */
export const getCurrencyAlerts = createFeatureSelector<AlertsState>(CURRENCY_ALERT_FEATURE);
export const getCurrencyAlertItems = createSelector(getCurrencyAlerts, ({ items }) => items);
export const getTotalAlerts = createSelector(getCurrencyAlerts, ({ total }) => total);
export const getCurrencyAlertPageNumber = createSelector(getCurrencyAlerts, ({ pageNumber }) => pageNumber);
export const getCurrencyAlertPageSize = createSelector(getCurrencyAlerts, ({ pageSize }) => pageSize);
