/*
 * Defines the actions that load the list of payment links and keep it up to date. Loading and
 * refreshing carry a query; the effect requests that page and answers with the set or the failure
 * action. Adding, updating, removing, cancelling and commenting change the stored page without a
 * request of their own.
 */
import { createAction, props } from '@ngrx/store';

import type { PagedResponse } from '@app/core/lists/paged.list';
import type { PaymentLinkDetails } from './payment.link';

/** Fields without a value are left out. */
export interface PaylinkQuery {
  customPageSize: number;
  page: number;
  listAll: boolean;
  searchQuery?: string;
  /** One status, or several separated by commas. */
  status?: string;
  invoiceReferenceId?: string;
  maxAmount?: number;
  minAmount?: number;
  walletId?: number;
}

type Id = PaymentLinkDetails['id'];

/** Loads a page. Rows that were already loaded by the same query stay on screen in the meantime. */
export const loadPaylinks = createAction('[Platform PayLink] Load', props<PaylinkQuery>());
/**
 * Takes the same query as a load, but the reducer passes `true` to `startLoading` for it.
 */
export const refreshPaylinks = createAction('[Platform PayLink] Refresh', props<PaylinkQuery>());
export const paylinksLoadFailure = createAction('[Platform PayLink] Load Failure', props<{ message: string }>());
export const loadPaylinksFromStore = createAction('[Platform PayLink] Load from Store');
/**
 * Without a `query`, the page size in the store stays as it is.
 */
export const setPaylinks = createAction(
  '[Platform PayLink] Set',
  props<{ payload: PagedResponse<PaymentLinkDetails>; query?: PaylinkQuery }>(),
);

export const addPaylinks = createAction('[Platform PayLink] Add', props<{ paymentLink: PaymentLinkDetails }>());
export const updatePaylinks = createAction('[Platform PayLink] Update', props<{ paymentLink: PaymentLinkDetails }>());
export const removePaylinks = createAction('[Platform PayLink] Remove', props<{ id: Id }>());
/**
 * Marks the stored row as cancelled; the back end is told through `cancelPaymentLink`.
 */
export const cancelPaylink = createAction('[Platform PayLink] Cancel Payment Link', props<{ id: Id }>());
export const editComments = createAction(
  '[Platform PayLink] Edit Paymen Link Comments',
  props<{ id: Id; comments: string }>(),
);

/**
 * Changes the stored size alone and loads nothing.
 */
export const setPageSize = createAction('[Platform PayLink] Set Page Size', props<{ size: number }>());
export const setPageNumber = createAction('[Platform PayLink] Set Page Number', props<{ pageNumber: number }>());
