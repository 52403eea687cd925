/*
 * Loads pages of cards for two lists and reports each outcome through that list's own actions. One
 * builder hands the load, refresh, set and failure actions to `listEffect`, so the two effects
 * differ only in their actions and the selector of their list. Every request goes through a
 * fallback that swaps an emptied page for page 1 before the result is dispatched.
 */
import { inject } from '@angular/core';
import { Observable, map, of, switchMap } from 'rxjs';

import { listEffect } from '@app/core/lists/list.effect';
import { LumraCardsService } from './cards.service';
import {
  type CardListActions,
  type CardPage,
  type CardQuery,
  companyCardActions,
  userCardActions,
} from './company.cards.action';
import { type CardList, getCompanyCards, getUserCards } from './company.cards.feature';

const cardsEffect = (actions: CardListActions, list: (state: object) => CardList) =>
  listEffect<CardQuery, CardPage>({
    load: actions.load,
    refresh: actions.refresh,
    list,
    request: () => {
      const cards = inject(LumraCardsService);
      return (query) => fetchPageOrFirst(query, (pageQuery) => cards.getAllCards(pageQuery));
    },
    set: (payload, query) => actions.set({ payload, query }),
    failure: (message) => actions.failure({ message }),
    fromStore: actions.loadFromStore,
  });

/** Returns the first page if the requested one no longer has any cards. */
function fetchPageOrFirst(
  query: CardQuery,
  fetchPage: (query: CardQuery) => Observable<CardPage>,
): Observable<CardPage> {
  return fetchPage(query).pipe(
    switchMap((response) => {
      // Page 1 has nothing to fall back to, and a total of 0 or none means that no page has cards.
      // So page 2 with no items and a total of 5 is requested again as page 1, while a total of 0
      // returns the empty page as it is.
      if (query.page === 1 || response.items.length || !response.metadata?.total) return of(response);
      return fetchPage({ ...query, page: 1 }).pipe(
        map((firstPage) => ({
          ...firstPage,
          metadata: { total: firstPage.items.length, ...firstPage.metadata, currentPage: 1 },
        })),
      );
    }),
  );
}

export const userCards$ = cardsEffect(userCardActions, getUserCards);
export const companyCards$ = cardsEffect(companyCardActions, getCompanyCards);
