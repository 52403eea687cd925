/*
 * Checks what the reading methods of `backEndClient` make of a response without content: an empty
 * record, an empty list or a failure, depending on the method.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';

import { backEndClient } from './back.end.client';
import { MissingRecordError } from './failure';

describe('an empty response', () => {
  it.each([null, {}])('contains no rows and no record: %j', async (response) => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    // `backEndClient` calls `inject`, which throws outside an injection context.
    const api = TestBed.runInInjectionContext(() => backEndClient('/api'));
    const results = [
      firstValueFrom(api.get('/one')),
      firstValueFrom(api.list('/many')),
      firstValueFrom(api.rows('/many')),
      firstValueFrom(api.one<{ order: object }>('/one', 'order')),
    ];
    // `firstValueFrom` subscribes at once, so all four requests are already waiting here and get
    // the same response.
    for (const request of TestBed.inject(HttpTestingController).match(() => true)) request.flush(response);

    // `allSettled` is needed because `one` rejects while the others succeed. Results keep the
    // order of the calls.
    expect(await Promise.allSettled(results)).toMatchObject([
      { value: {} },
      { value: { items: [] } },
      { value: [] },
      { reason: new MissingRecordError() },
    ]);
  });
});
