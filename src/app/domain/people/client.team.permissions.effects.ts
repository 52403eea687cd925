import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { catchError, exhaustMap, finalize, map, of, takeUntil } from 'rxjs';

import { Logout } from '@app/core/session/auth.action';
import {
  getAvailableTeamPermissions,
  loadAvailableTeamPermissions,
  loadAvailableTeamPermissionsFailure,
  loadAvailableTeamPermissionsFromStore,
  refreshAvailableTeamPermissions,
  setAvailableTeamPermissions,
} from '@app/core/permissions/client.team.permissions';
import { AdminService } from './admin.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { messageOf } from '@app/core/requests/failure';

export const loadAvailableTeamPermissions$ = createEffect(
  (
    actions$ = inject(Actions),
    held = inject(Store).selectSignal(getAvailableTeamPermissions),
    admin = inject(AdminService),
    loader = inject(LoaderService),
  ) =>
    actions$.pipe(
      ofType(loadAvailableTeamPermissions, refreshAvailableTeamPermissions),
      exhaustMap(({ type, companyId }) => {
        if (type === loadAvailableTeamPermissions.type && held().length)
          return of(loadAvailableTeamPermissionsFromStore());
        loader.setBusy();
        return admin.getCompanyPermissions(companyId).pipe(
          map(({ rolePermissions }) =>
            setAvailableTeamPermissions({ permissions: rolePermissions, reArrangePermissions: true }),
          ),
          catchError((failure) => of(loadAvailableTeamPermissionsFailure({ message: messageOf(failure) }))),
          takeUntil(actions$.pipe(ofType(Logout))),
          finalize(() => loader.unsetBusy()),
        );
      }),
    ),
  { functional: true },
);
