/*
 * Keeps a page of payment links in the store, together with its total and paging. Loading and
 * refreshing mark the list as busy, the effect's answer then fills it or records an error, and
 * later actions edit the rows that are held. The shared list helpers do the paging work, and the
 * selectors read the result.
 */
import { createFeature, createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import { isSameId } from '@app/core/lists/by.id';
import { type PagedList, emptyList, listChanges as list } from '@app/core/lists/paged.list';
import * as actions from './paylinks.action';
import type { PaylinkQuery } from './paylinks.action';
import { EPaymentLinkStatus, type PaymentLinkDetails } from './payment.link';

export const PAYLINKS_FEATURE = 'paylinks';

type PaylinkState = PagedList<PaymentLinkDetails, PaylinkQuery>;
export const initialPaylinkState: PaylinkState = emptyList();

/**
 * Changes fields of the row with this ID, and leaves the total and the order alone. An ID that
 * isn't on the loaded page changes no row. The state and its rows are copied, so that selectors
 * notice the change.
 */
function changeLink(
  state: PaylinkState,
  id: PaymentLinkDetails['id'],
  fields: Partial<PaymentLinkDetails>,
): PaylinkState {
  return { ...state, items: state.items.map((link) => (isSameId(link.id, id) ? { ...link, ...fields } : link)) };
}

/**
 * The action's `type` is split off before the query is passed on, so that it isn't taken for a
 * filter. In `setPaylinks`, `pageSize` has to come after the spread, or a value from the helper
 * would win.
 */
export const paymentLinkReducer = createReducer(
  initialPaylinkState,
  on(actions.loadPaylinks, (state, { type: _, ...query }) => list.startLoading(state, query)),
  on(actions.refreshPaylinks, (state, { type: _, ...query }) => list.startLoading(state, query, true)),
  on(actions.paylinksLoadFailure, (state, { message }) => list.fail(state, message)),
  on(actions.setPaylinks, (state, { payload, query }) => ({
    ...list.set(state, payload, query),
    // Adding a link to a full page drops the last one, so this must be the size of the loaded page.
    pageSize: query?.customPageSize ?? state.pageSize,
  })),
  on(actions.addPaylinks, (state, { paymentLink }) => list.add(state, paymentLink)),
  on(actions.updatePaylinks, (state, { paymentLink }) => list.update(state, paymentLink)),
  on(actions.removePaylinks, (state, { id }) => list.remove(state, id)),
  on(actions.cancelPaylink, (state, { id }) => changeLink(state, id, { status: EPaymentLinkStatus.CANCELLED })),
  on(actions.editComments, (state, { id, comments }) => changeLink(state, id, { comments })),
  on(actions.setPageSize, (state, { size }) => ({ ...state, pageSize: size })),
  on(actions.setPageNumber, (state, { pageNumber }) => list.setPage(state, pageNumber)),
);

/** One page of the client's payment links. */
export const paylinksFeature = createFeature({ name: PAYLINKS_FEATURE, reducer: paymentLinkReducer });

/**
 * Finds the state by the feature's name, so `paylinksFeature` has to be provided before this is
 * read.
 */
export const getPaylinks = createFeatureSelector<PaylinkState>(PAYLINKS_FEATURE);
// These selectors aren't used by any page yet.
export const getPaylinkItems = createSelector(getPaylinks, ({ items }) => items);
/**
 * Covers the whole result rather than the loaded rows: it can be 40 while 25 are held.
 */
export const getTotalPaylinks = createSelector(getPaylinks, ({ total }) => total);
export const getPaylinksPageNumber = createSelector(getPaylinks, ({ pageNumber }) => pageNumber);
export const getPaylinksPageSize = createSelector(getPaylinks, ({ pageSize }) => pageSize);
