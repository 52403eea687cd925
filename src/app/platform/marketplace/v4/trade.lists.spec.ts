/*
 * Tests the active trades and the favourite currencies header against a fake HTTP back end.
 * Requests stay pending until a test answers them, so each test decides which succeed, which fail
 * and in what order. The first test records the order queries that its clicks cause, and the
 * second watches whether a panel is opened.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Store } from '@ngrx/store';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import { PanelService } from '@brio/panel.service';
import { ActiveTradeComponent } from './active-trade.component';
import { CurrenciesHeader } from './currencies-header.component';

/**
 * Ids start at 1, so KES has id 2, the value expected in the queries below.
 */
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
  const queries: Record<string, string | null>[] = [];
  // Answers pending requests in several rounds, because one reply can lead to further requests.
  // Order queries are recorded, the counts fail with status 500, and other requests get the
  // favourites.
  const settle = async () => {
    for (let round = 0; round < 6; round++) {
      for (const pending of backEnd.match(() => true)) {
        const { url, params } = pending.request;
        if (url.endsWith('/orders')) {
          const names = ['currencyFromId', 'currencyToId', 'page'];
          // `get` returns null for a parameter that wasn't sent, hence the nulls in the expected
          // queries.
          queries.push(Object.fromEntries(names.map((name) => [name, params.get(name)])));
          pending.flush({ items: [], metadata: { total: 0 } });
        } else if (url.endsWith('/order-counts')) pending.flush({}, { status: 500, statusText: 'Failed' });
        else pending.flush({ favCurrencies: ['GHS', 'KES'] });
      }
      await fixture.whenStable();
    }
  };
  const choose = async (name: string) => {
    const pills = [...fixture.nativeElement.querySelectorAll('br-pills label')] as HTMLElement[];
    // Takes the first pill whose text contains the name, so a name that is part of several pills
    // depends on their order.
    pills.find((pill) => pill.textContent!.includes(name))!.click();
    await settle();
  };
  await settle();
  // GHS is among the favourites in the reply, yet must not get a pill.
  expect(fixture.nativeElement.querySelector('br-pills').textContent).not.toContain('GHS');
  await choose('KES');
  await choose('Selling KES');
  await choose('All');
  const unfiltered = { currencyFromId: null, currencyToId: null, page: '1' };
  // The exact order and number of queries matter, so a superfluous request fails the test too.
  // Choosing KES filters by the currency bought, and 'Selling KES' moves the same id to the
  // currency sold.
  expect(queries).toEqual([
    unfiltered,
    { ...unfiltered, currencyToId: '2' },
    { ...unfiltered, currencyFromId: '2' },
    unfiltered,
  ]);
});

it('lets clients change their favourite currencies only once the stored ones are known', async () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter([])] });
  TestBed.inject(Store).dispatch(SetCurrencies(currencies as never));
  const backEnd = TestBed.inject(HttpTestingController);
  // The stub keeps a real panel from opening and records the arguments.
  const openPanel = vi.spyOn(TestBed.inject(PanelService), 'open').mockReturnValue({} as never);
  const fixture = TestBed.createComponent(CurrenciesHeader);
  const respond = async (body: object, status = 200) => {
    const isFavourites = ({ url }: { url: string }) => url.endsWith('/favourite-currencies');
    // `expectOne` throws until exactly one such request is pending, and `waitFor` retries it until
    // then.
    (await vi.waitFor(() => backEnd.expectOne(isFavourites))).flush(body, { status, statusText: `${status}` });
    await fixture.whenStable();
  };
  const click = () => fixture.nativeElement.querySelector('br-icon-button button').click();
  await fixture.whenStable();
  click();
  await respond({}, 500);
  expect(openPanel).not.toHaveBeenCalled();
  // After the failure a second click must ask again, or `respond` would find no request to answer.
  click();
  await respond({ favCurrencies: ['KES'] });
  await vi.waitFor(() => expect(openPanel).toHaveBeenCalled());
  // The reply holds only the name 'KES', but the panel must be given a currency object.
  expect(openPanel.mock.lastCall![1]).toMatchObject({ inputs: { selectedCurrencies: [{ currencyName: 'KES' }] } });
});
