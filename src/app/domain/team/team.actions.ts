/*
 * Defines the messages that pages, effects and reducers exchange about a company's team and its
 * roles. For both lists, a load or refresh asks for data, and the outcome comes back as a set or a
 * failure action. Add, remove and update actions let the reducers change stored entries one by
 * one, without replacing the list.
 */
import { createAction, props } from '@ngrx/store';

import type { PagedResponse } from '@app/core/lists/paged.list';
import type { UserRecord } from '@app/core/session/user.record';
import type { AvailableRole } from '@app/domain/people/admin.service';
import type { TeamRole } from '@app/domain/people/roles-permissions/roles-permissions.component';

export { addClientTeam, updateClientTeam } from '@app/domain/people/client.team';

/**
 * Identifies one page of members. The request uses the first four fields, and `searchQuery` only
 * if it isn't empty.
 */
export interface ClientTeamQuery {
  customPageSize: number;
  page: number;
  companyId: number;
  searchQuery: string;
  /** The client whose team an operator is viewing. */
  userId?: number;
}

const queryProps = props<ClientTeamQuery>();
const companyProps = props<{ companyId: number }>();
const failureProps = props<{ message: string }>();

/** Loads the page again, but keeps showing stored rows of the same query until the response arrives. */
export const loadClientTeam = createAction('[Platform Client Team] Load Client Team', queryProps);
export const refreshClientTeam = createAction('[Platform Client Team] Refresh Client Team', queryProps);
export const clientTeamFailure = createAction('[Platform Client Team] Load Client Team Failure', failureProps);
/**
 * `query` is left out when the items answer no request, as when search results are cleared.
 */
export const setClientTeam = createAction(
  '[Platform Client Team] Set Client Team',
  props<{ payload: PagedResponse<UserRecord>; query?: ClientTeamQuery }>(),
);
export const removeClientTeam = createAction(
  '[Platform Client Team] Remove Client Team Member',
  props<{ id: UserRecord['id'] }>(),
);
export const setPageSize = createAction('[Platform Client Team] Set Page Size', props<{ size: number }>());
export const setPageNumber = createAction('[Platform Client Team] Set Page Number', props<{ pageNumber: number }>());
/**
 * Carries no data, and the team reducer has no case for it, so the stored page stays as it is.
 */
export const loadClientTeamsFromStore = createAction('[Platform Client Team] Load Client Teams from Store');

export const loadClientTeamRoles = createAction('[Platform Client Team] Load Team Roles and Permissions', companyProps);
/**
 * Requests the roles even if some are stored, and unlike a load doesn't announce the stored ones
 * first.
 */
export const refreshClientTeamRoles = createAction(
  '[Platform Client Team] Refresh Team Roles and Permissions',
  companyProps,
);
export const clientTeamRolesFailure = createAction(
  '[Platform Client Team] Load Team Roles and Permissions Failure',
  failureProps,
);
/**
 * Replaces the whole list. The reducer rearranges each role's permissions before it stores them.
 */
export const setClientTeamRoles = createAction(
  '[Platform Client Team] Set Team Roles and Permissions',
  props<{ roles: AvailableRole[] }>(),
);
/**
 * The reducer puts the role first in the list and stores it unchanged.
 */
export const addClientTeamRoles = createAction(
  '[Platform Client Team] Add Team Roles and Permissions',
  props<{ role: TeamRole }>(),
);
export const removeClientTeamRoles = createAction(
  '[Platform Client Team] Remove Team Roles and Permissions',
  props<{ id: TeamRole['id'] }>(),
);
export const updateClientTeamRoles = createAction(
  '[Platform Client Team] Update Team Roles and Permissions',
  props<{ role: TeamRole }>(),
);
export const loadClientTeamRolesFromStore = createAction('[Platform Client Team] Load Client Team Roles from Store');
