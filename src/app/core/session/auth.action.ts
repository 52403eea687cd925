/*
 * Defines the actions that change the signed-in user's state in the store. Each creator turns its
 * arguments into the properties that the reducer destructures, so a renamed property has to change
 * in both places.
 */
import { createAction } from '@ngrx/store';

import type { EPlatformAccessType, UserRecord } from './user.record';
import type { FormattedPermission } from './session';

/**
 * NgRx matches actions to reducer cases by these strings, so each must stay unique.
 */
export enum EUserActions {
  SetProfile = '[User] Set user',
  SetToken = '[User] Set token',
  SetRole = '[User] Set role',
  SetPermission = '[User] Set Permission',
  SetAlarm = '[User] Set alarm',
  Logout = '[User] Logout',
  BlockCardTopUp = '[User] Block Card Top Up',
}

export const SetProfile = createAction(EUserActions.SetProfile, (payload: UserRecord | null) => ({ payload }));
export const SetToken = createAction(EUserActions.SetToken, (payload: string | null) => ({ payload }));
/**
 * Carries `role` directly rather than in a `payload`, as `SetPermission` does with its two values.
 */
export const SetRole = createAction(EUserActions.SetRole, (role: EPlatformAccessType) => ({ role }));
export const SetPermission = createAction(
  EUserActions.SetPermission,
  (permissions: FormattedPermission[], roleName: string) => ({ permissions, roleName }),
);
export const SetAlarm = createAction(EUserActions.SetAlarm, (payload: unknown) => ({ payload }));
export const Logout = createAction(EUserActions.Logout);
export const BlockCardTopUp = createAction(EUserActions.BlockCardTopUp);
