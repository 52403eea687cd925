import { createAction, props } from '@ngrx/store';

import type { PagedResponse } from '@app/core/lists/paged.list';
import type { CorporateCard } from './corporate.card';
import type { ECartaCardStatus, ECorporateCardType } from './lumra.cards';

/** Empty fields are left out. */
export interface CardQuery {
  companyId?: string;
  cardType?: ECorporateCardType;
  cardStatus?: ECartaCardStatus;
  searchQuery?: string;
  /** The user whose cards to list; missing for all cards of the company. */
  userReference?: string;
  cardOwner?: string;
  page: number;
  customPageSize: number;
  listAll: boolean;
}

export interface CardPage extends PagedResponse<CorporateCard> {
  metadata?: { total: number; currentPage?: number; pageSize?: number };
}

type Id = CorporateCard['id'];

/** The user's list and the company's list have the same actions. */
const actionsOf = (owner: 'User' | 'Company') => ({
  /** Loads a page. If the store already holds the response to this query, its rows stay on screen in the meantime. */
  load: createAction(`[Corporate Cards] Load ${owner} Cards`, props<CardQuery>()),
  refresh: createAction(`[Corporate Cards] Refresh ${owner} Cards`, props<CardQuery>()),
  loadFromStore: createAction(`[Corporate Cards] Load ${owner} Cards From Store`),
  failure: createAction(`[Corporate Cards] ${owner} Card Load Failure`, props<{ message: string }>()),
  set: createAction(`[Corporate Cards] Set ${owner} Cards`, props<{ payload: CardPage; query?: CardQuery }>()),
  add: createAction(`[Corporate Cards] Add ${owner} Card`, props<{ card: CorporateCard }>()),
  update: createAction(`[Corporate Cards] Update ${owner} Card`, props<{ card: CorporateCard }>()),
  remove: createAction(`[Corporate Cards] Remove ${owner} Card`, props<{ id: Id }>()),
  setPageSize: createAction(`[Corporate Cards] Set ${owner} Card Page Size`, props<{ size: number }>()),
  setPageNumber: createAction(`[Corporate Cards] Set ${owner} Card Page Number`, props<{ pageNumber: number }>()),
});
export type CardListActions = ReturnType<typeof actionsOf>;

export const userCardActions = actionsOf('User');
export const {
  load: loadUserCards,
  refresh: refreshUserCards,
  loadFromStore: loadUserCardsFromStore,
  failure: userCardLoadFailure,
  set: setUserCard,
  add: addUserCard,
  update: updateUserCard,
  remove: removeUserCard,
  setPageSize: setUserCardPageSize,
  setPageNumber: setUserCardPageNumber,
} = userCardActions;

export const companyCardActions = actionsOf('Company');
export const {
  load: loadCompanyCards,
  refresh: refreshCompanyCards,
  loadFromStore: loadCompanyCardsFromStore,
  failure: companyCardLoadFailure,
  set: setCompanyCard,
  add: addCompanyCard,
  update: updateCompanyCard,
  remove: removeCompanyCard,
  setPageSize: setCompanyCardPageSize,
  setPageNumber: setCompanyCardPageNumber,
} = companyCardActions;

/** The selected tab of the classic page. */
export const setActiveTab = createAction('[Corporate Cards] Set Active Tab', props<{ tab: number }>());
