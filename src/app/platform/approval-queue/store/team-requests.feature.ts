/*
 * Keeps the request list under one feature key and exposes selectors for it. Most changes are
 * handed to the shared list helpers, which get the current state and return the next one. The
 * effect reads the same state through the feature selector, so the reducer and the selectors must
 * agree on the key.
 */
import { createFeature, createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import { replaceById } from '@app/core/lists/by.id';
import { type PagedList, emptyList, listChanges as list } from '@app/core/lists/paged.list';
import type { ClientRequest } from '@app/domain/approvals/client.request';
import type { ClientRequestQuery } from '@app/domain/approvals/team.requests.service';
import * as actions from './team-requests.actions';

/**
 * Used both to register the reducer and to look the state up; two different values would leave the
 * selectors without state.
 */
export const CLIENT_TEAM_REQUESTS_FEATURE = 'client-team-requests';

type TeamRequestState = PagedList<ClientRequest, ClientRequestQuery>;
export const initialTeamRequestState: TeamRequestState = emptyList();

/**
 * Load and refresh drop `type` so that just the query's fields reach the list state; refresh
 * differs by the extra `true`. An update replaces a row inside `items` and copies the rest, so the
 * total, page and loaded query stay as they were.
 */
export const clientTeamRequestReducer = createReducer(
  initialTeamRequestState,
  on(actions.loadClientTeamRequests, (state, { type: _, ...query }) => list.startLoading(state, query)),
  on(actions.refreshClientTeamRequests, (state, { type: _, ...query }) => list.startLoading(state, query, true)),
  on(actions.clientTeamRequestsFailure, (state, { message }) => list.fail(state, message)),
  on(actions.setClientTeamRequests, (state, { payload, query }) => list.set(state, payload, query)),
  on(actions.addClientTeamRequests, (state, { request }) => list.add(state, request)),
  on(actions.removeClientTeamRequests, (state, { id }) => list.remove(state, id)),
  on(actions.updateClientTeamRequests, (state, { request }) => ({
    ...state,
    items: replaceById(state.items, request),
  })),
  on(actions.setPageSize, (state, { size }) => list.setPageSize(state, size)),
  on(actions.setPageNumber, (state, { pageNumber }) => list.setPage(state, pageNumber)),
);

/** One page of the approval queue. */
export const teamRequestsFeature = createFeature({
  name: CLIENT_TEAM_REQUESTS_FEATURE,
  reducer: clientTeamRequestReducer,
});

export const getClientTeamRequests = createFeatureSelector<TeamRequestState>(CLIENT_TEAM_REQUESTS_FEATURE);
// Not used by any page yet.
export const getClientTeamRequestsItems = createSelector(getClientTeamRequests, ({ items }) => items);
/**
 * Reads the stored `total` rather than counting `items`, which hold the loaded rows.
 */
export const getTotalClientTeamRequestsMembers = createSelector(getClientTeamRequests, ({ total }) => total);
export const getClientTeamRequestsPageNumber = createSelector(getClientTeamRequests, ({ pageNumber }) => pageNumber);
export const getClientTeamRequestsPageSize = createSelector(getClientTeamRequests, ({ pageSize }) => pageSize);
