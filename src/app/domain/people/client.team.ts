import { createAction, props } from '@ngrx/store';

import type { UserRecord } from '@app/core/session/user.record';

const memberProps = props<{ user: UserRecord }>();

/** Update the list of a company's team, both for its own members and for operators. */
export const addClientTeam = createAction('[Platform Client Team] Add Client Team', memberProps);
export const updateClientTeam = createAction('[Platform Client Team] Update Client Team Member', memberProps);
