/*
 * Keeps two paged lists of cards and the active tab in one slice of the store, and offers
 * selectors for reading them. Both lists run through the same reducer builder, each bound to its
 * own set of actions, so an action for one never changes the other. Starting a request records the
 * requested page at once, and the response may then correct it. Cards that arrive by a response,
 * an addition or an update are stripped of their number and codes before they are stored.
 */
import { combineReducers, createFeature, createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import { removeById, replaceById } from '@app/core/lists/by.id';
import { type PagedList, emptyList, listChanges as list } from '@app/core/lists/paged.list';
import {
  type CardListActions,
  type CardQuery,
  companyCardActions,
  setActiveTab,
  userCardActions,
} from './company.cards.action';
import type { CorporateCard } from './corporate.card';

/**
 * The reducer is registered and the slice is selected under this one key, so both must keep using
 * the constant.
 */
export const LUMRA_CARDS_FEATURE = 'lumra-cards';

export type CardList = PagedList<CorporateCard, CardQuery>;
export interface CorporateCardState {
  /** Tab of the classic page; 1 is the user's own cards. */
  activeTab: number;
  userCards: CardList;
  companyCards: CardList;
}

/**
 * Both lists start from this same object, so a reducer has to return a new state and never change
 * the one it gets.
 */
export const initialLumraCardState: CardList = emptyList(5);
export const initialCorporateCardState: CorporateCardState = {
  activeTab: 1,
  userCards: initialLumraCardState,
  companyCards: initialLumraCardState,
};

/** Removes numbers and codes, which must never be kept in the store. */
function withoutSecrets(card: CorporateCard): CorporateCard {
  // `CorporateCard` doesn't declare these four fields, yet an object from a response or a form may
  // still carry them, hence the cast. The rest pattern builds a copy, so the card passed in keeps
  // its fields.
  const { cardNumber, expiryDate, cvc, pin, ...publicDetails } = card as CorporateCard & Record<string, unknown>;
  return publicDetails;
}

/** The pager shows the page that was requested last. */
function startLoading(state: CardList, query: CardQuery, refresh = false): CardList {
  // The page fields come after the spread so that they win over whatever `list.startLoading`
  // returns.
  return { ...list.startLoading(state, query, refresh), pageNumber: query.page, pageSize: query.customPageSize };
}

/**
 * Taking `type` out of the load and refresh actions leaves just the query. On `set`, the page
 * number and size stay as requested unless the response names its own. On `remove`, the items come
 * from `removeById` and the rest from `list.remove`, so removing a card that is on another page
 * still lowers the total.
 */
const cardListReducer = (actions: CardListActions) =>
  createReducer(
    initialLumraCardState,
    on(actions.load, (state, { type: _, ...query }) => startLoading(state, query)),
    on(actions.refresh, (state, { type: _, ...query }) => startLoading(state, query, true)),
    on(actions.failure, (state, { message }) => list.fail(state, message)),
    on(actions.set, (state, { payload, query }) => ({
      ...list.set(state, { ...payload, items: payload.items.map(withoutSecrets) }, query),
      pageNumber: payload.metadata?.currentPage ?? state.pageNumber,
      pageSize: payload.metadata?.pageSize ?? state.pageSize,
    })),
    on(actions.add, (state, { card }) => list.add(state, withoutSecrets(card))),
    on(actions.update, (state, { card }) => ({ ...state, items: replaceById(state.items, withoutSecrets(card)) })),
    on(actions.remove, (state, { id }) => ({ ...list.remove(state, id), items: removeById(state.items, id) })),
    on(actions.setPageSize, (state, { size }) => list.setPageSize(state, size)),
    on(actions.setPageNumber, (state, { pageNumber }) => list.setPage(state, pageNumber)),
  );

/**
 * `combineReducers` keeps the reference of a part that didn't change, so selectors of one list
 * don't recompute when the other list changes.
 */
export const lumraCardReducer = combineReducers<CorporateCardState>(
  {
    activeTab: createReducer(
      initialCorporateCardState.activeTab,
      on(setActiveTab, (_, { tab }) => tab),
    ),
    userCards: cardListReducer(userCardActions),
    companyCards: cardListReducer(companyCardActions),
  },
  initialCorporateCardState,
);

/** One page of the user's own cards, and one of the company's. */
export const companyCardsFeature = createFeature({ name: LUMRA_CARDS_FEATURE, reducer: lumraCardReducer });

export const getCorporateCards = createFeatureSelector<CorporateCardState>(LUMRA_CARDS_FEATURE);
export const getActiveTab = createSelector(getCorporateCards, ({ activeTab }) => activeTab);

export const getUserCards = createSelector(getCorporateCards, ({ userCards }) => userCards);
// Not used by any page yet.
export const getUserCardItems = createSelector(getUserCards, ({ items }) => items);
export const getTotalUserCard = createSelector(getUserCards, ({ total }) => total);
export const getUserCardPageNumber = createSelector(getUserCards, ({ pageNumber }) => pageNumber);
export const getUserCardPageSize = createSelector(getUserCards, ({ pageSize }) => pageSize);

export const getCompanyCards = createSelector(getCorporateCards, ({ companyCards }) => companyCards);
// Not used by any page yet.
export const getCompanyCardItems = createSelector(getCompanyCards, ({ items }) => items);
export const getTotalCompanyCards = createSelector(getCompanyCards, ({ total }) => total);
export const getCompanyCardPageNumber = createSelector(getCompanyCards, ({ pageNumber }) => pageNumber);
export const getCompanyCardPageSize = createSelector(getCompanyCards, ({ pageSize }) => pageSize);
