/*
 * Checks which failures of a search count as an empty result and which reach the caller. Each case
 * reduces the outcome to a word, so a rejection can be compared like a result.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';

import { TransactionHistoryService } from './transaction-history.service';

it.each([
  [400, 'nothing found'],
  [404, 'nothing found'],
  [429, 'failed'],
  [0, 'failed'],
  [500, 'failed'],
])('treats a search that ends with status %i as "%s"', async (status, expected) => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const outcome = firstValueFrom(TestBed.inject(TransactionHistoryService).search(7, { searchText: 'rent' })).then(
    ({ items }) => (items.length ? 'something' : 'nothing found'),
    () => 'failed',
  );
  const request = TestBed.inject(HttpTestingController).expectOne(() => true);
  // Status 0 means that no response arrived, so it is simulated with a network error instead of a
  // flushed response.
  if (status) request.flush({}, { status, statusText: 'Error' });
  else request.error(new ProgressEvent('error'));
  expect(await outcome).toBe(expected);
});
