/*
 * Defines the actions that drive two paged lists, the user's own accounts and the recipients they
 * pay, plus the active tab. Both lists have the same ten actions with matching payloads, so shared
 * code can handle either. A load or refresh carries a query; the result comes back in a set action
 * with the response, or in a failure action with a message.
 */
import { createAction, props } from '@ngrx/store';

import type { Recipient } from '@app/domain/wallets/recipient';
import type { PagedResponse } from '@app/core/lists/paged.list';

/**
 * What a list request depends on. A set action can carry the query back with its response, and the
 * refill after a deletion reuses the loaded query with only the page changed.
 */
export interface BeneficiaryQuery {
  /**
   * Divides the total to find the last page, so it must not be zero: 5 rows at 2 per page make 3
   * pages.
   */
  customPageSize: number;
  /**
   * Counts from 1: with 2 rows per page, page 2 begins after (2 - 1) * 2 = 2 rows.
   */
  page: number;
  listAll: boolean;
  searchQuery: string;
  isSelfAccount: boolean;
  /** The client whose accounts an operator views. */
  userId: string | null;
}

/**
 * These strings identify the actions at run time, so each must be unique in the whole store. Two
 * actions with the same type would trigger the same reducers and effects.
 */
export enum EBeneficiary {
  SET_ACTIVE_TAB = '[Platform Beneficiary] Set active tab',
  REFRESH_MY_ACCOUNTS = '[Platform Beneficiary] Refresh My Accounts',
  LOAD_MY_ACCOUNTS = '[Platform Beneficiary] Load My Accounts',
  LOAD_MY_ACCOUNTS_FAILURE = '[Platform Beneficiary] Load My Accounts Failure',
  SET_MY_ACCOUNTS = '[Platform Beneficiary] Set My Accounts',
  LOAD_MY_ACCOUNTS_FROM_STORE = '[Platform Beneficiary] Load My Accounts from Store',
  SET_MY_ACCOUNTS_PAGE_NUMBER = '[Platform Beneficiary] Set My Accounts Page Number',
  SET_MY_ACCOUNTS_PAGE_SIZE = '[Platform Beneficiary] Set My Accounts Page Size',
  ADD_MY_ACCOUNT = '[Platform Beneficiary] Add My Account',
  UPDATE_MY_ACCOUNT = '[Platform Beneficiary] Update My Account',
  DELETE_MY_ACCOUNT = '[Platform Beneficiary] Delete My Account',
  REFRESH_MY_RECIPIENTS = '[Platform Beneficiary] Refresh My Recipients',
  LOAD_MY_RECIPIENTS = '[Platform Beneficiary] Load My Recipients',
  LOAD_MY_RECIPIENTS_FAILURE = '[Platform Beneficiary] Load My Recipients Failure',
  SET_MY_RECIPIENTS = '[Platform Beneficiary] Set My Recipients',
  LOAD_MY_RECIPIENTS_FROM_STORE = '[Platform Beneficiary] Load My Recipients from Store',
  SET_MY_RECIPIENTS_PAGE_NUMBER = '[Platform Beneficiary] Set My Recipients Page Number',
  SET_MY_RECIPIENTS_PAGE_SIZE = '[Platform Beneficiary] Set My Recipients Page Size',
  ADD_MY_RECIPIENT = '[Platform Beneficiary] Add My Recipient',
  UPDATE_MY_RECIPIENT = '[Platform Beneficiary] Update My Recipient',
  DELETE_MY_RECIPIENT = '[Platform Beneficiary] Delete My Recipient',
}

/**
 * The props only describe the type of a payload and hold no data, so one definition can serve
 * several actions.
 */
const query = props<BeneficiaryQuery>();
/**
 * The query is optional, so a handler must cope with a response that doesn't say which request it
 * answers.
 */
const response = props<{ payload: PagedResponse<Recipient>; query?: BeneficiaryQuery }>();
const failure = props<{ message: string }>();
const number = props<{ payload: number }>();
const record = props<{ payload: Recipient }>();
const id = props<{ id: Recipient['id'] }>();

export const setActiveTab = createAction(EBeneficiary.SET_ACTIVE_TAB, props<{ tab: number }>());

// The user's own bank accounts
export const refreshMyAccounts = createAction(EBeneficiary.REFRESH_MY_ACCOUNTS, query);
export const loadMyAccounts = createAction(EBeneficiary.LOAD_MY_ACCOUNTS, query);
export const loadMyAccountsFailure = createAction(EBeneficiary.LOAD_MY_ACCOUNTS_FAILURE, failure);
export const setMyAccounts = createAction(EBeneficiary.SET_MY_ACCOUNTS, response);
/**
 * Carries no payload, unlike load and refresh, so a handler gets no query from it.
 */
export const loadMyAccountsFromStore = createAction(EBeneficiary.LOAD_MY_ACCOUNTS_FROM_STORE);
export const setMyAccountsPageNumber = createAction(EBeneficiary.SET_MY_ACCOUNTS_PAGE_NUMBER, number);
export const setMyAccountsPageSize = createAction(EBeneficiary.SET_MY_ACCOUNTS_PAGE_SIZE, number);
/**
 * The V4 actions re-export the add, update and delete actions, so one dispatch reaches the lists
 * of both interfaces.
 */
export const addMyAccount = createAction(EBeneficiary.ADD_MY_ACCOUNT, record);
export const updateMyAccount = createAction(EBeneficiary.UPDATE_MY_ACCOUNT, record);
export const deleteMyAccount = createAction(EBeneficiary.DELETE_MY_ACCOUNT, id);

// Accounts of recipients, whom the user pays
export const refreshMyRecipients = createAction(EBeneficiary.REFRESH_MY_RECIPIENTS, query);
export const loadMyRecipients = createAction(EBeneficiary.LOAD_MY_RECIPIENTS, query);
export const loadMyRecipientsFailure = createAction(EBeneficiary.LOAD_MY_RECIPIENTS_FAILURE, failure);
export const setMyRecipients = createAction(EBeneficiary.SET_MY_RECIPIENTS, response);
export const loadMyRecipientsFromStore = createAction(EBeneficiary.LOAD_MY_RECIPIENTS_FROM_STORE);
export const setMyRecipientsPageNumber = createAction(EBeneficiary.SET_MY_RECIPIENTS_PAGE_NUMBER, number);
export const setMyRecipientsPageSize = createAction(EBeneficiary.SET_MY_RECIPIENTS_PAGE_SIZE, number);
export const addMyRecipient = createAction(EBeneficiary.ADD_MY_RECIPIENT, record);
export const updateMyRecipient = createAction(EBeneficiary.UPDATE_MY_RECIPIENT, record);
export const deleteMyRecipient = createAction(EBeneficiary.DELETE_MY_RECIPIENT, id);
