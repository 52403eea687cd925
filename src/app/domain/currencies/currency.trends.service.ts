import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import type { Currency } from './currency';
import type { Page } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedOperatorEndpoints } from '@app/core/requests/operator.endpoints';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';

/** How the rate of a pair has moved. */
export interface CurrencyTrend {
  /** ID of the favourite pair, if it is one. */
  id?: number;
  currencyFrom: Currency;
  currencyTo: Currency;
  /** The latest rate. */
  rate: number;
  /** One rate per day, oldest first. */
  data: number[];
  updatedAt: string;
}

/** The client's favourite pairs and the trends of their rates. */
@Service()
export class UserCurrencyTrendsService {
  private readonly api = backEndClient(environment.apiUrl);

  list(query: object): Observable<Page<CurrencyTrend>> {
    return this.api.list(agreedEndpoints.currencies.trends, query);
  }

  detail(currencyFromId: number, currencyToId: number): Observable<{ trend?: CurrencyTrend }> {
    return this.api.get(endpoint(agreedEndpoints.currencies.trendOfPair, { from: currencyFromId, to: currencyToId }));
  }

  add(currencyFromId: number, currencyToId: number): Observable<{ trend: CurrencyTrend }> {
    return this.api.post(agreedEndpoints.currencies.trends, { currencyFromId, currencyToId });
  }

  remove(id: number | string): Observable<unknown> {
    return this.api.delete(endpoint(agreedEndpoints.currencies.trend, { id }));
  }

  /** Not used by any page yet. */
  listRatesForAdmin(id: number | string): Observable<unknown> {
    return this.api.get(endpoint(agreedOperatorEndpoints.clients.currencyTrends, { id }));
  }
}
