/*
 * Connects the load and refresh actions to the back end and turns each outcome into a set or
 * failure action, using the list state from the feature selector.
 */
import { inject } from '@angular/core';

import { Utils } from '@app/core/helpers/utils';
import { listEffect } from '@app/core/lists/list.effect';
import { type ClientRequestQuery, TeamRequestsService } from '@app/domain/approvals/team.requests.service';
import * as actions from './team-requests.actions';
import { getClientTeamRequests } from './team-requests.feature';

export const teamRequests$ = listEffect({
  load: actions.loadClientTeamRequests,
  refresh: actions.refreshClientTeamRequests,
  list: getClientTeamRequests,
  // The outer function calls `inject`, so it needs an injection context; the function it returns
  // doesn't and can run per query.
  request: () => {
    const requests = inject(TeamRequestsService);
    return (query: ClientRequestQuery) =>
      requests.listClientRequests(Utils.removeEmptyProps(query) as ClientRequestQuery);
  },
  set: ({ clientRequests }, query) => actions.setClientTeamRequests({ payload: clientRequests, query }),
  failure: (message) => actions.clientTeamRequestsFailure({ message }),
  fromStore: actions.loadClientTeamsRequestsFromStore,
});
