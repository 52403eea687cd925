/*
 * Turns load and refresh actions into back-end requests for a company's members, roles and
 * available permissions, and answers with actions that carry the result. Members go through the
 * shared `listEffect`. Roles and permissions share `companyEffect`, which runs one request at a
 * time for its kind of entry and drops it when another company is asked for or the user logs out.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Action, ActionCreator, Store } from '@ngrx/store';
import { Observable, catchError, filter, finalize, identity, map, of, startWith, switchMap, takeUntil } from 'rxjs';

import { Logout } from '@app/core/session/auth.action';
import { listEffect } from '@app/core/lists/list.effect';
import { LoaderService } from '@app/core/notices/loader.service';
import {
  getAvailableTeamPermissions,
  loadAvailableTeamPermissions,
  loadAvailableTeamPermissionsFailure,
  loadAvailableTeamPermissionsFromStore,
  refreshAvailableTeamPermissions,
  setAvailableTeamPermissions,
} from '@app/core/permissions/client.team.permissions';
import type { Page } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import type { UserRecord } from '@app/core/session/user.record';
import { CompanyTeamService } from '@app/domain/people/company.team.service';
import * as actions from './team.actions';
import { getClientTeam, getClientTeamRoles } from './team.feature';

export const clientTeam$ = listEffect<actions.ClientTeamQuery, Page<UserRecord>>({
  load: actions.loadClientTeam,
  refresh: actions.refreshClientTeam,
  list: getClientTeam,
  request: () => {
    const team = inject(CompanyTeamService);
    // An empty search is left out of the request, since spreading an empty string adds no keys.
    return ({ customPageSize, page, searchQuery, companyId }) =>
      team.getClientUsers({ customPageSize, page, ...(searchQuery && { searchQuery }) }, companyId);
  },
  set: (payload, query) => actions.setClientTeam({ payload, query }),
  failure: (message) => actions.clientTeamFailure({ message }),
  fromStore: actions.loadClientTeamsFromStore,
});

/**
 * Function declarations are hoisted, so `companyEffect` can be called here, above its definition.
 */
export const clientTeamRoles$ = companyEffect({
  load: actions.loadClientTeamRoles,
  refresh: actions.refreshClientTeamRoles,
  selectStored: getClientTeamRoles,
  // The response itself serves as the action's props, so it has to be an object with `roles`.
  request: (team, companyId) => team.getCompanyRoles(companyId).pipe(map(actions.setClientTeamRoles)),
  failure: actions.clientTeamRolesFailure,
  fromStore: actions.loadClientTeamRolesFromStore,
});

export const availableTeamPermissions$ = companyEffect({
  load: loadAvailableTeamPermissions,
  refresh: refreshAvailableTeamPermissions,
  selectStored: getAvailableTeamPermissions,
  request: (team, companyId) =>
    team
      .getCompanyPermissions(companyId)
      .pipe(
        map(({ rolePermissions }) =>
          setAvailableTeamPermissions({ permissions: rolePermissions, reArrangePermissions: true }),
        ),
      ),
  failure: loadAvailableTeamPermissionsFailure,
  fromStore: loadAvailableTeamPermissionsFromStore,
  quiet: true,
});

type CompanyAction = ActionCreator<string, (company: { companyId: number }) => { companyId: number } & Action>;

interface CompanyList {
  /** Stored entries stay visible until the response arrives. For another company, there are none. */
  load: CompanyAction;
  /**
   * Sends a request even if entries are stored, unless one for the same company is still running.
   */
  refresh: CompanyAction;
  selectStored: (state: object) => readonly unknown[];
  request: (team: CompanyTeamService, companyId: number) => Observable<Action>;
  failure: (reason: { message: string }) => Action;
  fromStore: () => Action;
  /** `load` sends no request if entries are stored, and the page doesn't wait for responses. */
  quiet?: boolean;
}

/** Loads all entries of one kind for a company. They replace those of the previous company. */
function companyEffect({ load, refresh, selectStored, request, failure, fromStore, quiet }: CompanyList) {
  // The default parameters call `inject`, which works because NgRx runs functional effects in an
  // injection context.
  return createEffect(
    (
      actions$ = inject(Actions),
      stored = inject(Store).selectSignal(selectStored),
      team = inject(CompanyTeamService),
      loader = inject(LoaderService),
    ) => {
      // The company whose request is running. A second load or refresh for it is ignored, so two
      // quick refreshes for 501 send one request. If 611 follows, `switchMap` cancels the request
      // for 501.
      let loadingCompanyId: number | undefined;
      return actions$.pipe(
        ofType(load, refresh),
        filter(({ companyId }) => companyId !== loadingCompanyId),
        switchMap(({ type, companyId }) => {
          // Reducers run before effects, so on a change of company the stored roles are already
          // empty here and those of the old company don't count.
          const isStored = type === load.type && !!stored().length;
          if (isStored && quiet) return of(fromStore());
          loadingCompanyId = companyId;
          if (!quiet) loader.setBusy();
          // The error is caught inside the inner stream, so a failure ends only this request and
          // later actions still get through. After a logout, a late response no longer reaches the
          // store.
          return request(team, companyId).pipe(
            catchError((reason) => of(failure({ message: messageOf(reason) }))),
            takeUntil(actions$.pipe(ofType(Logout))),
            finalize(() => {
              // Clears only its own mark, so that the end of one request can't unmark another
              // company's. `finalize` also runs on cancellation, which keeps the busy calls
              // paired.
              if (loadingCompanyId === companyId) loadingCompanyId = undefined;
              if (!quiet) loader.unsetBusy();
            }),
            isStored ? startWith(fromStore()) : identity,
          );
        }),
      );
    },
    { functional: true },
  );
}
