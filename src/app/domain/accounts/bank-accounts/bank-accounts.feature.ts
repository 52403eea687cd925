/*
 * Holds the store slice for bank accounts: one page of rows with its query, paging, loading and
 * error state. The reducer leaves nearly all of the work to the shared list helpers and sends no
 * requests itself. Selectors read the slice by its feature name, which is why the effects and the
 * filters can share one list.
 */
import { createFeature, createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import { replaceById } from '@app/core/lists/by.id';
import { type PagedList, emptyList, listChanges as list } from '@app/core/lists/paged.list';
import type { BankAccount } from '@app/domain/wallets/wallet';
import * as actions from './bank-accounts.action';
import type { BankAccountQuery } from './bank-accounts.action';

/**
 * Both `createFeature` and `createFeatureSelector` use this name. If they differed, the selectors
 * would find no state.
 */
export const BANK_ACCOUNT_FEATURE = 'bank-accounts';

type BankAccountState = PagedList<BankAccount, BankAccountQuery>;
export const initialUserBankAccountState: BankAccountState = emptyList();

/**
 * `{ type: _, ...query }` drops the action's type, so that only the query's own fields reach the
 * list state. An update replaces the account in `items` by its ID and leaves total and paging
 * untouched, whereas adding and removing go through the list helpers.
 */
export const accountReducer = createReducer(
  initialUserBankAccountState,
  on(actions.loadBankAccounts, (state, { type: _, ...query }) => list.startLoading(state, query)),
  on(actions.refreshBankAccounts, (state, { type: _, ...query }) => list.startLoading(state, query, true)),
  on(actions.bankAccountLoadFailure, (state, { message }) => list.fail(state, message)),
  on(actions.setBankAccounts, (state, { payload, query }) => list.set(state, payload, query)),
  on(actions.addBankAccount, (state, { account }) => list.add(state, account)),
  on(actions.updateBankAccount, (state, { account }) => ({ ...state, items: replaceById(state.items, account) })),
  on(actions.removeBankAccount, (state, { id }) => list.remove(state, id)),
  on(actions.setPageSize, (state, { size }) => list.setPageSize(state, size)),
  on(actions.setPageNumber, (state, { pageNumber }) => list.setPage(state, pageNumber)),
);

/** One page of a client's accounts at banking partners. */
export const bankAccountsFeature = createFeature({ name: BANK_ACCOUNT_FEATURE, reducer: accountReducer });

/**
 * Returns `undefined` until `provideBankAccounts` has registered the slice, so code that reads it
 * needs those providers.
 */
export const getBankAccounts = createFeatureSelector<BankAccountState>(BANK_ACCOUNT_FEATURE);
// These aren't used by any page yet.
export const getBankAccountItems = createSelector(getBankAccounts, ({ items }) => items);
export const getTotalBankAccounts = createSelector(getBankAccounts, ({ total }) => total);
export const getBankAccountPageNumber = createSelector(getBankAccounts, ({ pageNumber }) => pageNumber);
export const getBankAccountPageSize = createSelector(getBankAccounts, ({ pageSize }) => pageSize);
