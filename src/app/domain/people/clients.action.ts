import { createAction, props } from '@ngrx/store';

import type { UserRecord } from '@app/core/session/user.record';

type SelectedUser = UserRecord | null | undefined;

export const setUsers = createAction('[Admin Users] Set users', props<{ users: UserRecord[] }>());
export const updateUser = createAction('[Admin Users] Update user', props<{ user: UserRecord }>());
/** Selects a client in the list by ID, which may be a string. Without an ID, no client is selected. */
export const setActiveUser = createAction('[Admin Users] Set active user', props<{ id?: number | string | null }>());
export const setActiveUserObject = createAction(
  '[Admin Users] Set active user object',
  props<{ user: SelectedUser }>(),
);
export const updateActiveUserObject = createAction(
  '[Admin Users] Update active user object',
  props<{ user: UserRecord }>(),
);
