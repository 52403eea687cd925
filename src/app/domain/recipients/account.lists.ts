import { Action, ActionCreator, createReducer, on } from '@ngrx/store';

import type { Recipient } from '@app/domain/wallets/recipient';
import { PagedResponse, PagedList, emptyList, listChanges as list } from '@app/core/lists/paged.list';
import type { BeneficiaryQuery } from './beneficiaries.action';

type AccountList = PagedList<Recipient, BeneficiaryQuery>;
type ListName = 'myAccounts' | 'myRecipients';

/** Both interface generations have these two lists, each with its own state. */
export interface AccountListsState extends Record<ListName, AccountList> {
  /** 1 for the client's own accounts, 2 for recipients. */
  activeTab: number;
}

type Creator<Fields extends object> = ActionCreator<string, (fields: Fields) => Fields & Action>;

export interface AccountListActions {
  load: Creator<BeneficiaryQuery>;
  refresh: Creator<BeneficiaryQuery>;
  failure: Creator<{ message: string }>;
  set: Creator<{ payload: PagedResponse<Recipient>; query?: BeneficiaryQuery }>;
  fromStore: ActionCreator<string, () => Action>;
  pageNumber: Creator<{ payload: number }>;
  pageSize: Creator<{ payload: number }>;
  add: Creator<{ payload: Recipient }>;
  update: Creator<{ payload: Recipient }>;
  remove: Creator<{ id: Recipient['id'] }>;
}

export const initialBankAccountState: AccountList = emptyList();

export function accountListsReducer(
  activeTab: number,
  setActiveTab: Creator<{ tab: number }>,
  names: Record<ListName, AccountListActions>,
) {
  const initial: AccountListsState = {
    activeTab,
    myAccounts: initialBankAccountState,
    myRecipients: initialBankAccountState,
  };
  return createReducer(
    initial,
    on(setActiveTab, (state, { tab }): AccountListsState => ({ ...state, activeTab: tab })),
    ...changesOf('myAccounts', names.myAccounts),
    ...changesOf('myRecipients', names.myRecipients),
  );
}

/** Both lists change in the same way, each through its own actions. */
function changesOf(name: ListName, actions: AccountListActions) {
  const { load, refresh, failure, set, pageNumber, pageSize, add, update, remove } = actions;
  const change = (state: AccountListsState, changed: (held: AccountList) => AccountList): AccountListsState => ({
    ...state,
    [name]: changed(state[name]),
  });
  return [
    on(load, (state: AccountListsState, { type: _, ...query }) =>
      change(state, (held) => list.startLoading(held, query)),
    ),
    on(refresh, (state: AccountListsState, { type: _, ...query }) =>
      change(state, (held) => list.startLoading(held, query, true)),
    ),
    on(failure, (state: AccountListsState, { message }) => change(state, (held) => list.fail(held, message))),
    on(set, (state: AccountListsState, { payload, query }) => change(state, (held) => list.set(held, payload, query))),
    on(pageNumber, (state: AccountListsState, { payload }) => change(state, (held) => list.setPage(held, payload))),
    on(pageSize, (state: AccountListsState, { payload }) => change(state, (held) => list.setPageSize(held, payload))),
    on(add, (state: AccountListsState, { payload }) => change(state, (held) => list.add(held, payload))),
    on(update, (state: AccountListsState, { payload }) => change(state, (held) => list.update(held, payload))),
    on(remove, (state: AccountListsState, { id }) => change(state, (held) => list.remove(held, id))),
  ];
}
