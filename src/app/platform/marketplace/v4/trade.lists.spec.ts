import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Store } from '@ngrx/store';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import { ActiveTradeComponent } from './active-trade.component';

const currencies = ['GHS', 'KES', 'NGN'].map((currencyName, index) => ({ id: index + 1, currencyName }));

it('filters the active trades by a favourite currency and a side, even if the counts do not load', async () => {
  TestBed.configureTestingModule({
    providers: [
      ...[provideHttpClient(), provideHttpClientTesting(), provideRouter([])],
      { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
    ],
  });
  TestBed.inject(Store).dispatch(SetCurrencies(currencies as never));
  const backEnd = TestBed.inject(HttpTestingController);
  const fixture = TestBed.createComponent(ActiveTradeComponent);
  const asked: Record<string, string | null>[] = [];
  const settle = async () => {
    for (let round = 0; round < 6; round++) {
      for (const one of backEnd.match(() => true)) {
        const { url, params } = one.request;
        if (url.endsWith('/orders')) {
          const names = ['currencyFromId', 'currencyToId', 'page'];
          asked.push(Object.fromEntries(names.map((name) => [name, params.get(name)])));
          one.flush({ items: [], metadata: { total: 0 } });
        } else if (url.endsWith('/order-counts')) one.flush({}, { status: 500, statusText: 'Failed' });
        else one.flush({ favCurrencies: ['GHS', 'KES'] });
      }
      await fixture.whenStable();
    }
  };
  const choose = async (name: string) => {
    const pills = [...fixture.nativeElement.querySelectorAll('br-pills label')] as HTMLElement[];
    pills.find((pill) => pill.textContent!.includes(name))!.click();
    await settle();
  };
  await settle();
  expect(fixture.nativeElement.querySelector('br-pills').textContent).not.toContain('GHS');
  await choose('KES');
  await choose('Selling KES');
  await choose('All');
  const all = { currencyFromId: null, currencyToId: null, page: '1' };
  expect(asked).toEqual([all, { ...all, currencyToId: '2' }, { ...all, currencyFromId: '2' }, all]);
});
