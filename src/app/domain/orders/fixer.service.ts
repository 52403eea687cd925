/*
 * Posts a currency pair to the back end and hands its answer back as a promise of one quote.
 */
import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '@env';
import type { Currency } from '@app/domain/currencies/currency';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints } from '@app/core/requests/endpoints';
import type { LiveQuote } from './conversion.utils';

/** Requests live quotes, each valid for 30 seconds. */
@Service()
export class FixerService {
  private readonly api = backEndClient(environment.apiUrl);

  getLiveRate(
    currencyFrom: Pick<Currency, 'id'>,
    currencyTo: Pick<Currency, 'id'>,
    bypassSubscriptionProcessing = false,
  ): Promise<LiveQuote> {
    // Subscribing sends the request, so each call asks anew; an error, or an end without a value,
    // rejects the promise.
    return firstValueFrom(
      this.api.post<LiveQuote>(agreedEndpoints.orders.rate, { bypassSubscriptionProcessing, currencyFrom, currencyTo }),
    );
  }
}
