/*
 * Builds the NgRx reducer for two paged lists of accounts and the tab that is open. The caller
 * supplies a set of actions for each list, and listReducers turns each set into handlers that pass
 * the change to the shared list helpers. Action types must differ between the two sets, or one
 * action would change both lists.
 */
import { Action, ActionCreator, createReducer, on } from '@ngrx/store';

import type { Recipient } from '@app/domain/wallets/recipient';
import { PagedResponse, PagedList, emptyList, listChanges as list } from '@app/core/lists/paged.list';
import type { BeneficiaryQuery } from './beneficiaries.action';

type AccountList = PagedList<Recipient, BeneficiaryQuery>;
/**
 * These names are keys of both the state and the action sets, so the compiler asks for both when
 * one is added. Its handlers still have to be spread into createReducer by hand.
 */
type ListName = 'myAccounts' | 'myRecipients';

/** Both interface generations have these two lists, each with its own state. */
export interface AccountListsState extends Record<ListName, AccountList> {
  /** 1 for the client's own accounts, 2 for recipients. */
  activeTab: number;
}

/**
 * The fields lie beside the action's type and not under a common key, which lets the handlers
 * destructure them directly.
 */
type Creator<Fields extends object> = ActionCreator<string, (fields: Fields) => Fields & Action>;

export interface AccountListActions {
  load: Creator<BeneficiaryQuery>;
  refresh: Creator<BeneficiaryQuery>;
  failure: Creator<{ message: string }>;
  set: Creator<{ payload: PagedResponse<Recipient>; query?: BeneficiaryQuery }>;
  /**
   * Has no handler in listReducers, so dispatching it leaves both lists as they are.
   */
  fromStore: ActionCreator<string, () => Action>;
  pageNumber: Creator<{ payload: number }>;
  pageSize: Creator<{ payload: number }>;
  add: Creator<{ payload: Recipient }>;
  update: Creator<{ payload: Recipient }>;
  remove: Creator<{ id: Recipient['id'] }>;
}

/**
 * Both lists start from this same object, so an update must return a new list and not change the
 * one it receives.
 */
export const initialBankAccountState: AccountList = emptyList();

export function accountListsReducer(
  activeTab: number,
  setActiveTab: Creator<{ tab: number }>,
  actions: Record<ListName, AccountListActions>,
) {
  const initial: AccountListsState = {
    activeTab,
    myAccounts: initialBankAccountState,
    myRecipients: initialBankAccountState,
  };
  return createReducer(
    initial,
    on(setActiveTab, (state, { tab }): AccountListsState => ({ ...state, activeTab: tab })),
    ...listReducers('myAccounts', actions.myAccounts),
    ...listReducers('myRecipients', actions.myRecipients),
  );
}

/** Both lists change in the same way, each through its own actions. */
function listReducers(name: ListName, actions: AccountListActions) {
  const { load, refresh, failure, set, pageNumber, pageSize, add, update, remove } = actions;
  // Replaces one list and copies the rest of the state by reference. A change to myAccounts
  // therefore leaves myRecipients the same object, and memoised selectors on it don't run again.
  const updateList = (
    state: AccountListsState,
    updater: (accounts: AccountList) => AccountList,
  ): AccountListsState => ({
    ...state,
    [name]: updater(state[name]),
  });
  // Load and refresh take the type off the action, so that only the query's own fields reach the
  // list. They differ in the last argument, which is true for a refresh. The state is annotated
  // because these handlers are created outside createReducer, where its type can't be inferred.
  return [
    on(load, (state: AccountListsState, { type: _, ...query }) =>
      updateList(state, (accounts) => list.startLoading(accounts, query)),
    ),
    on(refresh, (state: AccountListsState, { type: _, ...query }) =>
      updateList(state, (accounts) => list.startLoading(accounts, query, true)),
    ),
    on(failure, (state: AccountListsState, { message }) =>
      updateList(state, (accounts) => list.fail(accounts, message)),
    ),
    on(set, (state: AccountListsState, { payload, query }) =>
      updateList(state, (accounts) => list.set(accounts, payload, query)),
    ),
    on(pageNumber, (state: AccountListsState, { payload }) =>
      updateList(state, (accounts) => list.setPage(accounts, payload)),
    ),
    on(pageSize, (state: AccountListsState, { payload }) =>
      updateList(state, (accounts) => list.setPageSize(accounts, payload)),
    ),
    on(add, (state: AccountListsState, { payload }) => updateList(state, (accounts) => list.add(accounts, payload))),
    on(update, (state: AccountListsState, { payload }) =>
      updateList(state, (accounts) => list.update(accounts, payload)),
    ),
    on(remove, (state: AccountListsState, { id }) => updateList(state, (accounts) => list.remove(accounts, id))),
  ];
}
