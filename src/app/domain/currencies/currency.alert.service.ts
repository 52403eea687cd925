/*
 * Creates, changes, lists and deletes rate alerts through the back-end client, whose observables
 * it returns unchanged. It keeps no list of alerts, so callers must update what they show from the
 * responses.
 */
import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import type { Page } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';
import { environment } from '@env';
import type { Currency } from './currency';

/** An email alert for when the rate of a pair leaves the range between two rates. */
export interface CurrencyAlert {
  id: number;
  currencyFrom: Currency;
  currencyTo: Currency;
  low: number | string;
  high: number | string;
  /** How often it's sent at most: one of `alertFrequencies`. */
  frequency: string;
}

/**
 * Refers to its currencies by ID, whereas a stored alert carries both in full.
 */
export interface NewCurrencyAlert extends Pick<CurrencyAlert, 'low' | 'high' | 'frequency'> {
  currencyFromId: number;
  currencyToId: number;
}

export interface AlertQuery {
  customPageSize: number;
  page: number;
  listAll: boolean;
}

@Service()
export class CurrencyAlertService {
  private readonly api = backEndClient(environment.apiUrl);

  /**
   * The new alert comes wrapped in an object, unlike the result of `update`.
   */
  add(alert: NewCurrencyAlert): Observable<{ alert: CurrencyAlert }> {
    return this.api.post(agreedEndpoints.currencies.alerts, alert);
  }

  update(alert: CurrencyAlert): Observable<CurrencyAlert> {
    // The ID goes into the address and the whole alert into the body, not just the changed fields.
    return this.api.patch(endpoint(agreedEndpoints.currencies.alert, { id: alert.id }), alert);
  }

  list(query: AlertQuery): Observable<Page<CurrencyAlert>> {
    return this.api.list(agreedEndpoints.currencies.alerts, query);
  }

  remove(id: CurrencyAlert['id']): Observable<unknown> {
    return this.api.delete(endpoint(agreedEndpoints.currencies.alert, { id }));
  }
}
