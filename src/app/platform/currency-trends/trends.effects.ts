/*
 * Turns the load and refresh actions of the three currency trend lists into requests, and their
 * outcomes into set or failure actions. The reducer in trends.feature stores these, and each
 * effect gets its list back through that file's selector.
 */
import { inject } from '@angular/core';

import { listEffect } from '@app/core/lists/list.effect';
import type { Page } from '@app/core/requests/responses';
import { alertRequests } from '@app/domain/currencies/alerts/alert.requests';
import type { AlertQuery, CurrencyAlert } from '@app/domain/currencies/currency.alert.service';
import { type CurrencyTrend, UserCurrencyTrendsService } from '@app/domain/currencies/currency.trends.service';
import type { TrendQuery } from '@app/domain/currencies/favourite.filters';
import * as actions from './trends.action';
import { getAlerts, getFavourites, getPopular } from './trends.feature';

/**
 * Has to run in an injection context, because it calls `inject`; the effects therefore wrap it in
 * a function instead of calling it while the module loads. `filter` is spread last, so it wins
 * over a query field of the same name.
 */
const pairRequests = (filter = {}) => {
  const trends = inject(UserCurrencyTrendsService);
  return (query: TrendQuery) => trends.list({ ...query, ...filter });
};

export const favourites$ = listEffect<TrendQuery, Page<CurrencyTrend>>({
  refresh: actions.loadFavourites,
  list: getFavourites,
  request: () => pairRequests(),
  set: (payload, query) => actions.setFavourites({ payload, query }),
  failure: (message) => actions.loadFavouritesFailure({ message }),
});

export const popular$ = listEffect<TrendQuery, Page<CurrencyTrend>>({
  refresh: actions.loadPopular,
  list: getPopular,
  request: () => pairRequests({ popularOnly: true }),
  set: (payload, query) => actions.setPopular({ payload, query }),
  failure: (message) => actions.loadPopularFailure({ message }),
});

/**
 * Unlike the pair lists, alerts have separate load and refresh actions.
 */
export const alerts$ = listEffect<AlertQuery, Page<CurrencyAlert>>({
  load: actions.loadAlerts,
  refresh: actions.refreshAlerts,
  list: getAlerts,
  request: alertRequests,
  set: (payload, query) => actions.setAlerts({ payload, query }),
  failure: (message) => actions.alertLoadFailure({ message }),
  fromStore: actions.returnAletsFromStore,
});
