/*
 * Connects the alert and favourite actions to their requests through the shared list effect. Each
 * configuration names the actions that start a request, the selector for the current list, and the
 * actions that carry the page or the error message back to the reducers.
 */
import { inject } from '@angular/core';

import { listEffect } from '@app/core/lists/list.effect';
import type { Page } from '@app/core/requests/responses';
import { alertRequests } from '@app/domain/currencies/alerts/alert.requests';
import type { AlertQuery, CurrencyAlert } from '@app/domain/currencies/currency.alert.service';
import { type CurrencyTrend, UserCurrencyTrendsService } from '@app/domain/currencies/currency.trends.service';
import type { TrendQuery } from '@app/domain/currencies/favourite.filters';
import * as alerts from './currency.alerts.action';
import { getCurrencyAlerts } from './currency.alerts.feature';
import * as favourites from './favourite.currencies.action';
import { getFavouriteCurrencies } from './favourite.currencies.feature';

export const currencyAlerts$ = listEffect<AlertQuery, Page<CurrencyAlert>>({
  load: alerts.loadAlerts,
  refresh: alerts.refreshAlerts,
  list: getCurrencyAlerts,
  request: alertRequests,
  // Passes the query along with the page, as the reducer takes the new page number and size from
  // it.
  set: (payload, query) => alerts.setAlerts({ payload, query }),
  failure: (message) => alerts.alertLoadFailure({ message }),
  fromStore: alerts.returnAletsFromStore,
});

/**
 * Has no load or fromStore action, unlike the alerts: favourites are requested through refresh
 * alone.
 */
export const favouriteCurrencies$ = listEffect<TrendQuery, Page<CurrencyTrend>>({
  refresh: favourites.loadFavourites,
  list: getFavouriteCurrencies,
  // The outer function injects the service, so it must be called in an injection context. The
  // function it returns can then run for any query without one.
  request: () => {
    const service = inject(UserCurrencyTrendsService);
    return (query) => service.list(query);
  },
  set: (payload, query) => favourites.setFavourites({ payload, query }),
  failure: (message) => favourites.loadFavouritesFailure({ message }),
});
