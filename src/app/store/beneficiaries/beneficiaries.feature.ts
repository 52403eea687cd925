/*
 * Holds two paged lists of bank accounts and the number of the tab in use. Both lists have the
 * same set of actions, so `changesOf` builds the reducer cases once per list from the table in
 * `names`. Each case passes the held list to a helper from `paged.list` and puts the result back
 * under the list's own key. The selectors at the end read the slice by the feature's name.
 */
import { createFeature, createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import type { Recipient } from '../config/config.state';
import { PagedList, emptyList, listChanges as list } from '../paged.list';
import * as actions from './beneficiaries.action';
import type { BeneficiaryQuery } from './beneficiaries.action';

export const BENEFICIARY_FEATURE_NAME = 'beneficiaries';

type AccountList = PagedList<Recipient, BeneficiaryQuery>;

export interface BeneficiaryState {
  /** 1 for the client's own accounts, 2 for recipients. */
  activeTab: number;
  myAccounts: AccountList;
  myRecipients: AccountList;
}

/**
 * Both lists start from this same object, so a change has to return a new list and never write
 * into the held one.
 */
export const initialBankAccountState: AccountList = emptyList();
export const initialBeneficiaryState: BeneficiaryState = {
  activeTab: 1,
  myAccounts: initialBankAccountState,
  myRecipients: initialBankAccountState,
};

type ListName = 'myAccounts' | 'myRecipients';
/**
 * Gives the actions of both lists common role names. `changesOf` takes every role from here, so a
 * new role needs an action in both entries.
 */
const names = {
  myAccounts: {
    load: actions.loadMyAccounts,
    refresh: actions.refreshMyAccounts,
    failure: actions.loadMyAccountsFailure,
    set: actions.setMyAccounts,
    pageNumber: actions.setMyAccountsPageNumber,
    pageSize: actions.setMyAccountsPageSize,
    add: actions.addMyAccount,
    update: actions.updateMyAccount,
    remove: actions.deleteMyAccount,
  },
  myRecipients: {
    load: actions.loadMyRecipients,
    refresh: actions.refreshMyRecipients,
    failure: actions.loadMyRecipientsFailure,
    set: actions.setMyRecipients,
    pageNumber: actions.setMyRecipientsPageNumber,
    pageSize: actions.setMyRecipientsPageSize,
    add: actions.addMyRecipient,
    update: actions.updateMyRecipient,
    remove: actions.deleteMyRecipient,
  },
};

/** Both lists change alike, each under its own names. */
function changesOf(name: ListName) {
  const { load, refresh, failure, set, pageNumber, pageSize, add, update, remove } = names[name];
  // Replaces one list and keeps the other by reference, so selectors of the untouched list don't
  // recompute. Deleting recipient 4, for example, gives a new `myRecipients` and the same
  // `myAccounts`.
  const change = (state: BeneficiaryState, changed: (held: AccountList) => AccountList): BeneficiaryState => ({
    ...state,
    [name]: changed(state[name]),
  });
  // Load and refresh both pass on the action without its `type`, which leaves just the query. They
  // differ only in the last argument of `list.ask`.
  return [
    on(load, (state: BeneficiaryState, { type: _, ...query }) => change(state, (held) => list.ask(held, query))),
    on(refresh, (state: BeneficiaryState, { type: _, ...query }) =>
      change(state, (held) => list.ask(held, query, true)),
    ),
    on(failure, (state: BeneficiaryState, { message }) => change(state, (held) => list.fail(held, message))),
    on(set, (state: BeneficiaryState, { payload, query }) => change(state, (held) => list.set(held, payload, query))),
    on(pageNumber, (state: BeneficiaryState, { payload }) => change(state, (held) => list.setPage(held, payload))),
    on(pageSize, (state: BeneficiaryState, { payload }) => change(state, (held) => list.setPageSize(held, payload))),
    on(add, (state: BeneficiaryState, { payload }) => change(state, (held) => list.add(held, payload))),
    on(update, (state: BeneficiaryState, { payload }) => change(state, (held) => list.update(held, payload))),
    on(remove, (state: BeneficiaryState, { id }) => change(state, (held) => list.remove(held, id))),
  ];
}

export const beneficiaryReducer = createReducer(
  initialBeneficiaryState,
  on(actions.setActiveTab, (state, { tab }): BeneficiaryState => ({ ...state, activeTab: tab })),
  ...changesOf('myAccounts'),
  ...changesOf('myRecipients'),
);

export const beneficiaryFeature = createFeature({ name: BENEFICIARY_FEATURE_NAME, reducer: beneficiaryReducer });

/**
 * Gives undefined until the feature is provided. The selectors below destructure the slice, so
 * they must not be used before that.
 */
export const getBeneficiaries = createFeatureSelector<BeneficiaryState>(BENEFICIARY_FEATURE_NAME);
export const getActiveBeneficiaryTab = createSelector(getBeneficiaries, ({ activeTab }) => activeTab);
export const getMyAccounts = createSelector(getBeneficiaries, ({ myAccounts }) => myAccounts);
export const getMyRecipients = createSelector(getBeneficiaries, ({ myRecipients }) => myRecipients);
