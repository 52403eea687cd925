/*
 * Runs the real effects and reducers against a stubbed card service and checks what ends up in the
 * two lists. Before each test the company list is refreshed with five cards out of a total of
 * seven, and the tests start from that state. They then change cards through `cardLists` or
 * dispatch further actions, and read the result through the selectors.
 */
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { Observable, of, throwError } from 'rxjs';

import { cardLists } from './card.lists';
import { LumraCardsService } from './cards.service';
import {
  type CardPage,
  type CardQuery,
  loadUserCards,
  refreshCompanyCards,
  removeCompanyCard,
} from './company.cards.action';
import * as effects from './company.cards.effects';
import { getCompanyCards, getUserCards } from './company.cards.feature';
import type { CorporateCard } from './corporate.card';

const card = (id: number | string, fields: object = {}) => ({ id, reference: `C-${id}`, ...fields }) as CorporateCard;
const query = { companyId: '501', page: 1, customPageSize: 5, listAll: false };

describe('the lists of cards', () => {
  const getAllCards = vi.fn<(query: CardQuery) => Observable<CardPage>>();
  let store: Store;
  let lists: ReturnType<typeof cardLists>;
  const companyCards = () => store.selectSignal(getCompanyCards)();
  // `of` emits synchronously, so a test can read the store right after dispatching. The total is 7
  // however many cards are passed, even for an empty page.
  const responseWith = (...cards: CorporateCard[]) => of({ items: cards, metadata: { total: 7 } });

  beforeEach(() => {
    getAllCards.mockReset();
    TestBed.configureTestingModule({
      providers: [provideEffects(effects), { provide: LumraCardsService, useValue: { getAllCards } }],
    });
    store = TestBed.inject(Store);
    lists = TestBed.runInInjectionContext(cardLists);
    // The reset stub returns nothing, so it needs its response before the refresh below makes the
    // effect call it.
    getAllCards.mockReturnValue(responseWith(...[1, 2, 3, 4, 5].map((id) => card(id))));
    store.dispatch(refreshCompanyCards(query));
  });

  it('show changes without reloading, and never keep card numbers or codes', () => {
    lists.update(card('2', { status: 'S', cvc: '417', pin: '2580', cardNumber: '5412', expiryDate: '2909' }));
    lists.add(card(6));
    // The new card goes first and pushes card 5 off the page of five, while the total rises from 7
    // to 8. The string id '2' has replaced the numeric 2, so ids must match across both types.
    expect(companyCards()).toMatchObject({
      total: 8,
      items: [{ id: 6 }, { id: 1 }, { id: '2' }, { id: 3 }, { id: 4 }],
    });
    // `toEqual` fails on extra fields, which `toMatchObject` would let through, so a code left on
    // the card would show here.
    expect(companyCards().items.at(2)).toEqual({ id: '2', reference: 'C-2', status: 'S' });
    // Card 99 isn't on this page: the total drops from 8 to 7 and the five items stay.
    store.dispatch(removeCompanyCard({ id: 99 }));
    expect(companyCards()).toMatchObject({ total: 7, items: { length: 5 } });
    // The one call is the refresh made before the test.
    expect(getAllCards).toHaveBeenCalledOnce();
  });

  it('add a new card to the cards of one user only if it is for that user', () => {
    // The list now belongs to user P-1, so card 7 for P-2 is left out, and card 8 goes first and
    // pushes out card 5.
    store.dispatch(loadUserCards({ ...query, userReference: 'P-1' }));
    lists.add(card(7, { associatedUserReference: 'P-2' }));
    lists.add(card(8, { associatedUserReference: 'P-1' }));
    expect(
      store
        .selectSignal(getUserCards)()
        .items.map(({ id }) => id),
    ).toEqual([8, 1, 2, 3, 4]);
  });

  it('show no cards of the previous company, even if those of the next one fail to load', () => {
    getAllCards.mockReturnValue(throwError(() => ({ error: { message: 'Closed' } })));
    store.dispatch(refreshCompanyCards({ ...query, companyId: '611' }));
    expect(companyCards()).toMatchObject({ items: [], error: 'Closed' });
  });

  it('return to the first page when the last one is empty', () => {
    // Page 2 is empty but reports a total of 7, which triggers the second request. The stub sends
    // no `currentPage`, so page number 1 comes from the effect.
    getAllCards.mockImplementation(({ page }) => (page === 1 ? responseWith(card(1)) : responseWith()));
    store.dispatch(refreshCompanyCards({ ...query, page: 2 }));
    expect(companyCards()).toMatchObject({ items: [{ id: 1 }], pageNumber: 1 });
  });
});
