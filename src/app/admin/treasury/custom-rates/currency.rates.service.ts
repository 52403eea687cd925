/*
 * Wraps the back end's calls for custom rates. `list` starts its request at once and returns a
 * promise, while the other three return observables for the caller to subscribe to. Changing and
 * deleting take a `Seen` id, which the table gets from its check before sending.
 */
import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import type { Page } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { endpoint } from '@app/core/requests/endpoints';
import { operatorEndpoints } from '@app/core/requests/operator.endpoints';
import type { Seen } from '@app/core/requests/seen';

/** A custom rate set by operators for a currency pair. */
export interface CurrencyRate {
  id: number;
  currencyFromId: number;
  currencyToId: number;
  /**
   * Text or a number, so callers convert it before comparing or calculating.
   */
  overriddenRate: number | string;
  updatedAt?: string;
}

const { rates } = operatorEndpoints;

@Service()
export class CurrencyRatesService {
  private readonly api = backEndClient(environment.apiUrl);

  list(query: { page: number; listAll: boolean; customPageSize: number }): Promise<Page<CurrencyRate>> {
    return firstValueFrom(this.api.list<Page<CurrencyRate>>(rates.all, query));
  }

  create(rate: Omit<CurrencyRate, 'id'>): Observable<{ currencyRate: CurrencyRate }> {
    return this.api.post(rates.all, rate);
  }

  update(rate: CurrencyRate & { id: Seen<CurrencyRate['id']> }): Observable<unknown> {
    // The id goes into the path and also stays in the body.
    return this.api.put(endpoint(rates.one, { id: rate.id }), rate);
  }

  destroy(id: Seen<CurrencyRate['id']>): Observable<unknown> {
    return this.api.delete(endpoint(rates.one, { id }));
  }
}
