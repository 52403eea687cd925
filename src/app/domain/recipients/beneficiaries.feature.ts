/*
 * Registers the state of both account lists under one feature name and gives access to it. The
 * actions are grouped by list under common keys, the reducer is built from these groups, and
 * selectors pick a list or the active tab from the state. The effects take a group together with
 * the selector of the same list, so the two must stay paired.
 */
import { createFeature, createFeatureSelector, createSelector } from '@ngrx/store';

import { AccountListsState, accountListsReducer } from './account.lists';
import * as actions from './beneficiaries.action';

export const BENEFICIARY_FEATURE_NAME = 'beneficiaries';

/**
 * Both groups need the same keys, because the effects take either one as AccountListActions.
 */
export const beneficiaryActions = {
  myAccounts: {
    load: actions.loadMyAccounts,
    refresh: actions.refreshMyAccounts,
    failure: actions.loadMyAccountsFailure,
    set: actions.setMyAccounts,
    fromStore: actions.loadMyAccountsFromStore,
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
    fromStore: actions.loadMyRecipientsFromStore,
    pageNumber: actions.setMyRecipientsPageNumber,
    pageSize: actions.setMyRecipientsPageSize,
    add: actions.addMyRecipient,
    update: actions.updateMyRecipient,
    remove: actions.deleteMyRecipient,
  },
};

export const beneficiaryReducer = accountListsReducer(1, actions.setActiveTab, beneficiaryActions);
export const beneficiaryFeature = createFeature({ name: BENEFICIARY_FEATURE_NAME, reducer: beneficiaryReducer });

/**
 * Looks the state up by its registered name, so the selectors below fail if the feature isn't
 * provided.
 */
export const getBeneficiaries = createFeatureSelector<AccountListsState>(BENEFICIARY_FEATURE_NAME);
export const getActiveBeneficiaryTab = createSelector(getBeneficiaries, ({ activeTab }) => activeTab);
export const getMyAccounts = createSelector(getBeneficiaries, ({ myAccounts }) => myAccounts);
export const getMyRecipients = createSelector(getBeneficiaries, ({ myRecipients }) => myRecipients);
