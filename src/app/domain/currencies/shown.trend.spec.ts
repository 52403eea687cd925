/*
 * Checks which rates remain visible when requests fail or overlap. `requestRates` starts a load
 * and returns a function that answers it, so a test decides when and in what order responses
 * arrive. Each test begins with GBP to EUR loaded at 1.16.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { ShownTrend } from './shown.trend';

const [gbp, eur, usd] = ['GBP', 'EUR', 'USD'].map((currencyName, index) => ({ id: index + 1, currencyName }));
const euros = { currencyFrom: gbp, currencyTo: eur };
const dollars = { currencyFrom: gbp, currencyTo: usd };
const errorResponse = [{ message: 'No rates today' }, { status: 500, statusText: '-' }] as const;

describe('the displayed rates', () => {
  let shown: ShownTrend;
  let backEnd: HttpTestingController;
  const rate = () => shown.trend()?.rate;
  const requestRates = async (pair: typeof euros) => {
    // Not awaited, because the load can't finish before the test has answered its request.
    void shown.load(pair);
    // `match` also removes the request from the open ones, so the next call finds only its own.
    const [request] = backEnd.match(({ url }) => url.includes('/currency-trends/'));
    return (...response: Parameters<typeof request.flush>) => {
      request.flush(...response);
      // A timeout lets the promise callbacks that follow the response run first.
      return new Promise((resolve) => setTimeout(resolve));
    };
  };

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    backEnd = TestBed.inject(HttpTestingController);
    shown = TestBed.runInInjectionContext(() => new ShownTrend());
    await (
      await requestRates(euros)
    )({ trend: { ...euros, rate: 1.16, data: [1.16] } });
  });

  it('stay if reloading the same pair fails, and are cleared for another pair', async () => {
    await (
      await requestRates(euros)
    )(...errorResponse);
    expect([rate(), shown.failure()]).toEqual([1.16, '']);
    const respond = await requestRates(dollars);
    // The old pair's rate must go as soon as another is requested, before any response.
    expect(rate()).toBeUndefined();
    await respond(...errorResponse);
    expect([rate(), shown.failure()]).toEqual([undefined, 'No rates today']);
  });

  it('belong to the pair requested last', async () => {
    const respondLate = await requestRates(dollars);
    const respondNewest = await requestRates(euros);
    await respondNewest({ trend: { ...euros, rate: 1.17, data: [] } });
    // The older request is answered last, and its 1.33 must not replace 1.17.
    await respondLate({ trend: { ...dollars, rate: 1.33, data: [] } });
    expect(rate()).toBe(1.17);
  });
});
