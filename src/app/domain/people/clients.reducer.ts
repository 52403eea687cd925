import { createReducer, on } from '@ngrx/store';

import { replaceById } from '@app/core/lists/by.id';
import { SetApplicantData } from './admin.action';
import * as actions from './clients.action';
import type { AdminClientsState } from './clients.state';

export const initialAdminClientState: AdminClientsState = { items: [] };

export const adminClientsReducer = createReducer(
  initialAdminClientState,
  on(actions.setUsers, (state, { users }): AdminClientsState => ({ ...state, items: users })),
  on(actions.updateUser, (state, { user }): AdminClientsState => ({ ...state, items: replaceById(state.items, user) })),
  on(actions.setActiveUser, (state, { id }): AdminClientsState => ({ ...state, activeUserId: id })),
  on(actions.setActiveUserObject, actions.updateActiveUserObject, (state, { user }): AdminClientsState => ({
    ...state,
    activeUser: user,
  })),
  // A status that changes in the review of a company also applies to its own record, and vice versa.
  on(SetApplicantData, (state, { applicantV4 }): AdminClientsState => {
    const { activeUser } = state;
    const status = applicantV4?.company?.status;
    if (!status || !activeUser?.company || activeUser.companyId !== applicantV4.companyId) return state;
    return { ...state, activeUser: { ...activeUser, company: { ...activeUser.company, status } } };
  }),
);
