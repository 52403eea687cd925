import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import type { AnyRecord } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';

export interface CurrencyTrend extends AnyRecord {
  data?: unknown[];
  updatedAt?: string;
}

/** The client's favourite pairs, and how their rates have moved. */
@Service()
export class UserCurrencyTrendsService {
  private readonly api = backEndClient(environment.apiUrl);

  list(query: object): Observable<any> {
    return this.api.get('/profile/currency-trends', query);
  }

  detail(currencyFromId: number, currencyToId: number): Observable<{ trend: CurrencyTrend }> {
    return this.api.get(`/profile/currency-trends/${currencyFromId}/${currencyToId}`);
  }

  add(currencyFromId: number, currencyToId: number): Observable<{ trend: CurrencyTrend }> {
    return this.api.post('/profile/currency-trends', { currencyFromId, currencyToId });
  }

  remove(id: number | string): Observable<unknown> {
    return this.api.delete(`/profile/currency-trends/${id}`);
  }

  listRatesForAdmin(id: number | string): Observable<any> {
    return this.api.get(`/admin/currency-trends/${id}`);
  }
}
