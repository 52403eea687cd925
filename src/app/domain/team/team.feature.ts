/*
 * Keeps two slices of store state: the current page of a company's members, and the company's
 * roles. The member reducer leaves paging, loading and errors to the shared list helpers, while
 * the role reducer itself tracks the company, the error and whether an answer has come. Pages and
 * effects read both through the selectors at the end.
 */
import { createFeature, createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import { isSameId, replaceById } from '@app/core/lists/by.id';
import { type PagedList, emptyList, listChanges as list } from '@app/core/lists/paged.list';
import { UserRolesUtils } from '@app/core/permissions/user.roles.utils';
import type { UserRecord } from '@app/core/session/user.record';
import type { TeamRole } from '@app/domain/people/roles-permissions/roles-permissions.component';
import * as actions from './team.actions';

export const CLIENT_TEAM = 'client-team';
export const CLIENT_TEAM_ROLES = 'client-team-roles';

type ClientTeamState = PagedList<UserRecord, actions.ClientTeamQuery>;
export const initialClientTeamState: ClientTeamState = emptyList();

/**
 * Load and refresh strip `type` from the action, so that just the query goes to the list helper.
 * An update swaps the member in place and leaves the total as it was.
 */
export const clientTeamReducer = createReducer(
  initialClientTeamState,
  on(actions.loadClientTeam, (state, { type: _, ...query }) => list.startLoading(state, query)),
  on(actions.refreshClientTeam, (state, { type: _, ...query }) => list.startLoading(state, query, true)),
  on(actions.clientTeamFailure, (state, { message }) => list.fail(state, message)),
  on(actions.setClientTeam, (state, { payload, query }) => list.set(state, payload, query)),
  on(actions.addClientTeam, (state, { user }) => list.add(state, user)),
  on(actions.removeClientTeam, (state, { id }) => list.remove(state, id)),
  on(actions.updateClientTeam, (state, { user }) => ({ ...state, items: replaceById(state.items, user) })),
  on(actions.setPageSize, (state, { size }) => list.setPageSize(state, size)),
  on(actions.setPageNumber, (state, { pageNumber }) => list.setPage(state, pageNumber)),
);

interface ClientTeamRolesState {
  roles: TeamRole[];
  /** The company that the roles belong to. */
  companyId: number | null;
  /** Until then, an empty list means nothing. */
  hasLoaded: boolean;
  /** Why the last request failed. */
  error: string;
}

/**
 * The reducer also returns to this state for a new company, with that company's ID filled in.
 */
export const initialClientTeamRoleState: ClientTeamRolesState = {
  roles: [],
  companyId: null,
  hasLoaded: false,
  error: '',
};

/**
 * Starting a request for the same company clears just the error and keeps the roles. Going from
 * 501 to 611 empties them at once and sets `hasLoaded` to false, so the old company's roles can't
 * show during the wait. A failure changes only `error`: roles stay, and a first request that fails
 * leaves `hasLoaded` false.
 */
export const clientTeamRolesReducer = createReducer(
  initialClientTeamRoleState,
  on(actions.loadClientTeamRoles, actions.refreshClientTeamRoles, (state, { companyId }) =>
    state.companyId === companyId ? { ...state, error: '' } : { ...initialClientTeamRoleState, companyId },
  ),
  on(actions.clientTeamRolesFailure, (state, { message }) => ({ ...state, error: message })),
  on(actions.setClientTeamRoles, (state, { roles }) => ({
    ...state,
    roles: roles.map((role) => ({ ...role, permissions: UserRolesUtils.reArrangePermissions(role.permissions) })),
    hasLoaded: true,
  })),
  on(actions.addClientTeamRoles, (state, { role }) => ({ ...state, roles: [role, ...state.roles] })),
  on(actions.removeClientTeamRoles, (state, { id }) => ({
    ...state,
    roles: state.roles.filter((role) => !isSameId(role.id, id)),
  })),
  on(actions.updateClientTeamRoles, (state, { role }) => ({ ...state, roles: replaceById(state.roles, role) })),
);

/** One page of a company's members, and the roles available to them. */
export const clientTeamFeature = createFeature({ name: CLIENT_TEAM, reducer: clientTeamReducer });
export const clientTeamRolesFeature = createFeature({ name: CLIENT_TEAM_ROLES, reducer: clientTeamRolesReducer });

/**
 * Looks the slice up by name, so the feature has to be registered under the same constant.
 */
export const getClientTeam = createFeatureSelector<ClientTeamState>(CLIENT_TEAM);
export const getClientTeamItems = createSelector(getClientTeam, ({ items }) => items);
// The next three aren't used by any page yet.
export const getTotalClientTeamMembers = createSelector(getClientTeam, ({ total }) => total);
export const getClientTeamPageNumber = createSelector(getClientTeam, ({ pageNumber }) => pageNumber);
export const getClientTeamPageSize = createSelector(getClientTeam, ({ pageSize }) => pageSize);
export const getClientTeamRolesFeature = createFeatureSelector<ClientTeamRolesState>(CLIENT_TEAM_ROLES);
/**
 * Returns the same array until a reducer replaces it, so starting a refresh for the same company
 * doesn't notify readers of the roles.
 */
export const getClientTeamRoles = createSelector(getClientTeamRolesFeature, ({ roles }) => roles);
