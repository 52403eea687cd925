/*
 * Defines a second set of list actions for the new interface, with the same payloads as the
 * classic ones but types of their own. Loading, paging and tab changes therefore affect only the
 * interface that dispatched them. Adding, updating and deleting reuse the classic actions, so both
 * interfaces respond to a single dispatch.
 */
import { createAction, props } from '@ngrx/store';

import type { BeneficiaryQuery } from './beneficiaries.action';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { PagedResponse } from '@app/core/lists/paged.list';

/** Changes to an account update the lists of both interface generations, so these actions are shared. */
export {
  addMyAccount,
  addMyRecipient,
  deleteMyAccount,
  deleteMyRecipient,
  updateMyAccount,
  updateMyRecipient,
} from './beneficiaries.action';

/**
 * Reuses the classic query type, so the same effects can serve both interfaces.
 */
const query = props<BeneficiaryQuery>();
const response = props<{ payload: PagedResponse<Recipient>; query?: BeneficiaryQuery }>();
const failure = props<{ message: string }>();
const number = props<{ payload: number }>();

/**
 * The prefix in the type keeps this apart from the classic action of the same name. With equal
 * types, a tab change in one interface would also switch the other.
 */
export const setActiveTab = createAction('[Beneficiaries V4] Set Active Tab', props<{ tab: number }>());

export const loadMyAccounts = createAction('[Beneficiaries V4] Load My Accounts', query);
export const refreshMyAccounts = createAction('[Beneficiaries V4] Refresh My Accounts', query);
export const loadMyAccountsFailure = createAction('[Beneficiaries V4] Load My Accounts Failure', failure);
export const loadMyAccountsFromStore = createAction('[Beneficiaries V4] Load My Accounts From Store');
/**
 * Carries the query next to the response, as the refill after a deletion needs to know which page
 * was loaded.
 */
export const setMyAccounts = createAction('[Beneficiaries V4] Set My Accounts', response);
export const setMyAccountsPageNumber = createAction('[Beneficiaries V4] Set My Accounts Page Number', number);
export const setMyAccountsPageSize = createAction('[Beneficiaries V4] Set My Accounts Page Size', number);

export const loadMyRecipients = createAction('[Beneficiaries V4] Load My Recipients', query);
export const refreshMyRecipients = createAction('[Beneficiaries V4] Refresh My Recipients', query);
export const loadMyRecipientsFailure = createAction('[Beneficiaries V4] Load My Recipients Failure', failure);
export const loadMyRecipientsFromStore = createAction('[Beneficiaries V4] Load My Recipients From Store');
export const setMyRecipients = createAction('[Beneficiaries V4] Set My Recipients', response);
export const setMyRecipientsPageNumber = createAction('[Beneficiaries V4] Set My Recipients Page Number', number);
export const setMyRecipientsPageSize = createAction('[Beneficiaries V4] Set My Recipients Page Size', number);
