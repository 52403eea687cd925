/*
 * Defines the NgRx actions that request, fill and edit the list of bank accounts. A load or
 * refresh carries the complete query; the effect answers it with `setBankAccounts` or
 * `bankAccountLoadFailure`, and the reducer folds every step into one list state. The add, update
 * and remove actions change that list without a request.
 */
import { createAction, props } from '@ngrx/store';

import type { PagedResponse } from '@app/core/lists/paged.list';
import type { BankAccount } from '@app/domain/wallets/wallet';

export interface BankAccountQuery {
  customPageSize: number;
  page: number;
  listAll: boolean;
  isSelfAccount: boolean;
  searchQuery: string;
  /** ID of the client whose accounts an operator is viewing. */
  userId?: string;
}

/** Loads the list. Rows that already match this query stay on screen, without a loading state. */
export const loadBankAccounts = createAction('[Platform BankAccount] Load Bank Account', props<BankAccountQuery>());
/**
 * Takes the same query as `loadBankAccounts`, but the reducer passes an extra `true` to
 * `startLoading` for it.
 */
export const refreshBankAccounts = createAction(
  '[Platform BankAccount] Refresh Bank Account',
  props<BankAccountQuery>(),
);
export const bankAccountLoadFailure = createAction(
  '[Platform BankAccount] Load Bank Account Failure',
  props<{ message: string }>(),
);
export const loadBankAccountsFromStore = createAction('[Platform BankAccount] Load Bank Account from Store');
/**
 * `query` is the one that the payload answers, passed on by the effect so that the reducer can
 * hand both to the list helper.
 */
export const setBankAccounts = createAction(
  '[Platform BankAccount] Set Bank Accounts',
  props<{ payload: PagedResponse<BankAccount>; query?: BankAccountQuery }>(),
);

export const addBankAccount = createAction(
  '[Platform BankAccount] Add Bank Account',
  props<{ account: BankAccount }>(),
);
export const updateBankAccount = createAction(
  '[Platform BankAccount] Update Bank Account',
  props<{ account: BankAccount }>(),
);
export const removeBankAccount = createAction(
  '[Platform BankAccount] Remove Bank Account',
  props<{ id: BankAccount['id'] }>(),
);

export const setPageSize = createAction('[Platform BankAccount] Set Page Size', props<{ size: number }>());
export const setPageNumber = createAction('[Platform BankAccount] Set Page Number', props<{ pageNumber: number }>());
