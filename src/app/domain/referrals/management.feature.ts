/*
 * Keeps the selected tab and one paged list of referrals in the store. The reducer leaves list
 * changes to the shared listChanges helpers and puts their result back into the state, while the
 * selectors narrow that state step by step. ReferralFilters reads the page and page size from here
 * to build its next query, so those actions have to be reduced before a refresh is dispatched.
 */
import { createFeature, createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import { type PagedList, emptyList, listChanges } from '@app/core/lists/paged.list';
import * as actions from './management.action';
import type { ReferralQuery } from './management.action';
import type { Referral } from './referral.service';

/**
 * The feature and its selector both use this key. If they differed, the selector would look up a
 * slice that doesn't exist.
 */
export const MANAGEMENT_FEATURE_NAME = 'management';

type ReferralList = PagedList<Referral, ReferralQuery>;

interface ManagementState {
  /** The selected tab of the referrals page. */
  activeTab: number;
  referrals: ReferralList;
}

export const initialReferralState: ReferralList = emptyList();
export const initialManagementState: ManagementState = { activeTab: 1, referrals: initialReferralState };

/**
 * Returns a new state object that keeps the tab, so memoized selectors notice the new list.
 */
const withReferrals = (state: ManagementState, referrals: ReferralList): ManagementState => ({ ...state, referrals });

/**
 * Load and refresh strip the action's type, so only the page size, page and listAll flag are
 * stored as the query. The two differ only in the extra true that refresh passes. The from-store
 * action has no case here and leaves the state as it is.
 */
export const managementReducer = createReducer(
  initialManagementState,
  on(actions.setActiveTab, (state, { tab }) => ({ ...state, activeTab: tab })),
  on(actions.loadReferrals, (state, { type: _, ...query }) =>
    withReferrals(state, listChanges.startLoading(state.referrals, query)),
  ),
  on(actions.refreshReferrals, (state, { type: _, ...query }) =>
    withReferrals(state, listChanges.startLoading(state.referrals, query, true)),
  ),
  on(actions.loadReferralsFailure, (state, { message }) =>
    withReferrals(state, listChanges.fail(state.referrals, message)),
  ),
  on(actions.setReferrals, (state, { payload, query }) =>
    withReferrals(state, listChanges.set(state.referrals, payload, query)),
  ),
  on(actions.addReferrals, (state, { referral }) => withReferrals(state, listChanges.add(state.referrals, referral))),
  on(actions.setPageNumber, (state, { page }) => withReferrals(state, listChanges.setPage(state.referrals, page))),
  on(actions.setPageSize, (state, { size }) => withReferrals(state, listChanges.setPageSize(state.referrals, size))),
);

/** The businesses that the client has referred, for the referrals page and the profile's list. */
export const managementFeature = createFeature({ name: MANAGEMENT_FEATURE_NAME, reducer: managementReducer });

/**
 * Yields undefined until the feature is registered, and the selectors below would then throw when
 * they destructure it.
 */
export const getManagement = createFeatureSelector<ManagementState>(MANAGEMENT_FEATURE_NAME);
export const getActiveTab = createSelector(getManagement, ({ activeTab }) => activeTab);
export const getReferrals = createSelector(getManagement, ({ referrals }) => referrals);
// No page uses the next two yet.
export const getReferralItems = createSelector(getReferrals, ({ items }) => items);
export const getTotalReferrals = createSelector(getReferrals, ({ total }) => total);
export const getCurrentPageNumber = createSelector(getReferrals, ({ pageNumber }) => pageNumber);
export const getCurrentPageSize = createSelector(getReferrals, ({ pageSize }) => pageSize);
