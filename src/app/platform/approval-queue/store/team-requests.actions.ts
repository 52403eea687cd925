/*
 * Defines the messages that move the client team request list between its effect, its reducer and
 * the panels. Load and refresh carry a query, and the effect answers with either the set or the
 * failure action. The remaining actions change single rows or paging, or ask for the list from the
 * store.
 */
import { createAction, props } from '@ngrx/store';

import type { PagedResponse } from '@app/core/lists/paged.list';
import type { ClientRequest } from '@app/domain/approvals/client.request';
import type { ClientRequestQuery } from '@app/domain/approvals/team.requests.service';

/**
 * Shared by load and refresh, so the query's fields sit directly on the action beside `type`; the
 * reducer has to strip `type` to get the query back.
 */
const query = props<ClientRequestQuery>();

/** For opening the list: rows already loaded for the same query stay visible while it reloads. */
export const loadClientTeamRequests = createAction('[Client Team Requests] Load Client Team Requests', query);
export const refreshClientTeamRequests = createAction('[Client Team Requests] Refresh Client Team Requests', query);
export const clientTeamRequestsFailure = createAction(
  '[Client Team Requests] Load Client Team Requests Failure',
  props<{ message: string }>(),
);
/**
 * `query` tells the reducer which search the payload answers; it may be left out.
 */
export const setClientTeamRequests = createAction(
  '[Client Team Requests] Set Client Team Requests',
  props<{ payload: PagedResponse<ClientRequest>; query?: ClientRequestQuery }>(),
);
export const addClientTeamRequests = createAction(
  '[Client Team Requests] Add Client Team Requests',
  props<{ request: ClientRequest }>(),
);
export const removeClientTeamRequests = createAction(
  '[Client Team Requests] Remove Client Team Requests',
  props<{ id: ClientRequest['id'] }>(),
);
/**
 * Swaps in the row with the same id and leaves the list's other fields alone.
 */
export const updateClientTeamRequests = createAction(
  '[Client Team Requests] Update Client Team Requests ',
  props<{ request: ClientRequest }>(),
);
export const setPageSize = createAction('[Client Team Requests] Set Page Size', props<{ size: number }>());
export const setPageNumber = createAction('[Client Team Requests] Set Page Number', props<{ pageNumber: number }>());
export const loadClientTeamsRequestsFromStore = createAction(
  '[Client Team Requests] Load Client Teams Requests from Store',
);
