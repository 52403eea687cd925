/*
 * Drives a wallet list through fake HTTP responses, to check when its rows are kept, replaced or
 * cleared.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { TransactionsFilters } from './transactions.filters';

it('shows no rows of another filter, and the last page with rows if the current one has lost its own', () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const list = TestBed.runInInjectionContext(() => new TransactionsFilters());
  list.setAction('e-wallet');
  const respond = (total: number, ...items: object[]) =>
    TestBed.inject(HttpTestingController)
      .expectOne(({ url }) => url.endsWith('/e-wallet'))
      .flush({ items, metadata: { total } });
  list.setPage(2);
  list.process();
  respond(11, { id: 11 });
  // Repeating the same selection keeps the row on screen while the request is still open.
  list.process();
  expect(list.transactions()).toEqual([{ id: 11 }]);
  // Page 2 is now empty, as 10 rows fit on one page of 10. The list goes back to page 1 and
  // requests it by itself, so it is still loading.
  respond(10);
  expect([list.page(), list.loading()]).toEqual([1, true]);
  respond(10, { id: 1 });
  expect(list.transactions()).toEqual([{ id: 1 }]);
  // A changed filter clears the rows at once, before any response.
  list.setStripFilter('currencyId', 7);
  list.process();
  expect(list.transactions()).toBeUndefined();
});
