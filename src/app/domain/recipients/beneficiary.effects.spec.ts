/*
 * Runs the reducers and effects of both interfaces in one store against a fake back end. It loads
 * the second page of recipients in each, deletes a shared row once, and follows the two lists as
 * they refill differently.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store, provideState } from '@ngrx/store';

import * as v4 from './beneficiaries.v4.feature';
import { deleteMyRecipient } from './beneficiaries.action';
import * as classic from './beneficiaries.feature';
import { beneficiaryEffects, beneficiaryV4Effects } from './beneficiary.effects';

/**
 * Two rows per page, starting on page 2, so that rows exist before the page and a step back is
 * possible.
 */
const query = { customPageSize: 2, page: 2, listAll: false, searchQuery: '', isSelfAccount: false, userId: null };

describe('the lists of recipients', () => {
  it('lose a deleted row immediately in both interfaces, then refill the page or go back one', () => {
    TestBed.configureTestingModule({
      providers: [
        provideState(classic.beneficiaryFeature),
        provideState(v4.beneficiaryV4Feature),
        provideEffects(beneficiaryEffects),
        provideEffects(beneficiaryV4Effects),
        provideHttpClient(),
        provideHttpClientTesting(),
      ],
    });
    const store = TestBed.inject(Store);
    const backEnd = TestBed.inject(HttpTestingController);
    // Throws unless exactly one open request matches, so the page number tells the requests of the
    // two interfaces apart.
    const expectRequest = (page: string) =>
      backEnd.expectOne(({ url, params }) => url.endsWith('/profile/wallet/accounts') && params.get('page') === page);
    const ids = (list: { items: Iterable<{ id: unknown }> }) => [...list.items].map(({ id }) => id);

    store.dispatch(v4.beneficiaryActions.myRecipients.load(query));
    expectRequest('2').flush({ items: [{ id: 3 }, { id: 4 }], metadata: { total: 5 } });
    // Comes after the first request was answered, as two open requests for page 2 would make the
    // check throw.
    store.dispatch(classic.beneficiaryActions.myRecipients.load(query));
    expectRequest('2').flush({ items: [{ id: 3 }], metadata: { total: 3 } });

    store.dispatch(deleteMyRecipient({ id: 3 }));
    const lists = [store.selectSignal(v4.getMyRecipients), store.selectSignal(classic.getMyRecipients)];
    // The row is gone before any refill is answered.
    expect(lists.map((list) => ids(list()))).toEqual([[4], []]);
    // Four rows remain in the new interface, so page 2 still exists and gets row 5 from the next
    // page.
    expectRequest('2').flush({ items: [{ id: 4 }, { id: 5 }], metadata: { total: 4 } });
    // Two rows remain in the classic one, which fill a single page, so it goes back to page 1.
    expectRequest('1').flush({ items: [{ id: 1 }, { id: 2 }], metadata: { total: 2 } });
    expect(lists.map((list) => ids(list()))).toEqual([
      [4, 5],
      [1, 2],
    ]);
    expect(lists.map((list) => list().pageNumber)).toEqual([2, 1]);
    // Fails if a request is left open, which rules out extra refreshes.
    backEnd.verify();
  });
});
