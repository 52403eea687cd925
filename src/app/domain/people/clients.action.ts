import { createAction, props } from '@ngrx/store';

import type { UserRecord } from '@app/core/session/user.record';

export const updateUser = createAction('[Admin Users] Update user', props<{ user: UserRecord }>());
