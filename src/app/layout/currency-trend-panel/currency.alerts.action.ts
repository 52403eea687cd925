/*
 * Defines the actions through which the alert list is loaded, filled, edited and paged. A load or
 * refresh carries a query, and its answer comes back as either a set or a failure action for the
 * reducer.
 */
import { createAction, props } from '@ngrx/store';

import type { PagedResponse } from '@app/core/lists/paged.list';
import type { AlertQuery, CurrencyAlert } from '@app/domain/currencies/currency.alert.service';

export enum ECurrenyAlerts {
  /**
   * NgRx matches reducers and effects by these strings, so each must stay unique, or one action
   * would also trigger the handlers of another.
   */
  LOAD_ALERTS = '[Currency Alerts] Load Currency alerts',
  REFRESH_ALERTS = '[Currency Alerts] Refresh Currency alerts',
  SET_ALERTS = '[Currency Alerts] Set Currency alerts',
  LOAD_ALERTS_FAILURE = '[Currency Alerts] Load Currency alerts error',
  LOAD_ALERTS_FROM_STORE = '[Currency Alerts] Load Currency alerts from store',
  ADD_ALERT = '[Currency Alerts] Add Currency alerts',
  UPDATE_ALERT = '[Currency Alerts] Update Currency alerts',
  REMOVE_ALERTS = '[Currency Alerts] Remove Currency alerts',
  SET_ALERTS_PAGE_SIZE = '[Currency Alerts] Set page size',
  SET_ALERTS_PAGE_NUMBER = '[Currency Alerts] Set page number',
}

/** Rows from the same query stay on screen until the new ones arrive. */
export const loadAlerts = createAction(ECurrenyAlerts.LOAD_ALERTS, props<AlertQuery>());
/**
 * Takes the same query as a load, but the reducer starts it with an extra true flag.
 */
export const refreshAlerts = createAction(ECurrenyAlerts.REFRESH_ALERTS, props<AlertQuery>());
/**
 * The query is optional: without it, the reducer keeps the page number and page size it already
 * has.
 */
export const setAlerts = createAction(
  ECurrenyAlerts.SET_ALERTS,
  props<{ payload: PagedResponse<CurrencyAlert>; query?: AlertQuery }>(),
);
export const alertLoadFailure = createAction(ECurrenyAlerts.LOAD_ALERTS_FAILURE, props<{ message: string }>());
export const returnAletsFromStore = createAction(ECurrenyAlerts.LOAD_ALERTS_FROM_STORE);
export const addAlerts = createAction(ECurrenyAlerts.ADD_ALERT, props<{ alert: CurrencyAlert }>());
export const updateAlerts = createAction(ECurrenyAlerts.UPDATE_ALERT, props<{ alert: CurrencyAlert }>());
export const removeAlerts = createAction(ECurrenyAlerts.REMOVE_ALERTS, props<{ id: CurrencyAlert['id'] }>());
/**
 * Only stores the size. No request follows from the reducer itself.
 */
export const setPageSize = createAction(ECurrenyAlerts.SET_ALERTS_PAGE_SIZE, props<{ size: number }>());
export const setPageNumber = createAction(ECurrenyAlerts.SET_ALERTS_PAGE_NUMBER, props<{ pageNumber: number }>());
