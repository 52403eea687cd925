import {
  createAction,
  createFeature,
  createFeatureSelector,
  createReducer,
  createSelector,
  on,
  props,
} from '@ngrx/store';

import { type PagedResponse, type PagedList, emptyList, listChanges as list } from '@app/core/lists/paged.list';
import type { Invoice } from './invoices.service';

export const LUMRA_PREVIOUS_BILLINGS_FEATURE = 'lumra-previous-billings';

export interface BillingsQuery {
  companyId: string;
  customPageSize: number;
  page: number;
  /** The start and end of the period, as ISO timestamps. */
  startDate?: string;
  endDate?: string;
}

type BillingsState = PagedList<Invoice, BillingsQuery>;
export const initialLumraPreviousBillingsState: BillingsState = emptyList();

export const loadLumraPreviousBillings = createAction(
  '[Platform Lumra Previous Billings] Load Lumra Previous Billings',
  props<BillingsQuery>(),
);
export const refreshLumraPreviousBillings = createAction(
  '[Platform Lumra Previous Billings] Refresh Lumra Previous Billings',
  props<BillingsQuery>(),
);
export const setLumraPreviousBillings = createAction(
  '[Platform Lumra Previous Billings] Set Lumra Previous Billings',
  props<{ payload: PagedResponse<Invoice>; query: BillingsQuery }>(),
);
export const lumraInvoiceLoadFailure = createAction(
  '[Platform Lumra Previous Billings] Load Lumra Previous Billings Failure',
  props<{ message: string }>(),
);
export const setPageSize = createAction('[Platform Lumra Previous Billings] Set Page Size', props<{ size: number }>());
export const setPageNumber = createAction(
  '[Platform Lumra Previous Billings] Set Page Number',
  props<{ pageNumber: number }>(),
);
export const loadLumraPreviousBillingsFromStore = createAction(
  '[Platform Lumra Previous Billings] Load Lumra Previous Billings from Store',
);

export const lumraPreviousBillingsReducer = createReducer(
  initialLumraPreviousBillingsState,
  on(loadLumraPreviousBillings, (state, { type: _, ...query }) => list.startLoading(state, query)),
  on(refreshLumraPreviousBillings, (state, { type: _, ...query }) => list.startLoading(state, query, true)),
  on(setLumraPreviousBillings, (state, { payload, query }) => list.set(state, payload, query)),
  on(lumraInvoiceLoadFailure, (state, { message }) => list.fail(state, message)),
  on(setPageSize, (state, { size }) => list.setPageSize(state, size)),
  on(setPageNumber, (state, { pageNumber }) => list.setPage(state, pageNumber)),
);

/** One page of the invoices for the plan of the client's company. */
export const previousBillingsFeature = createFeature({
  name: LUMRA_PREVIOUS_BILLINGS_FEATURE,
  reducer: lumraPreviousBillingsReducer,
});

export const getLumraPreviousBillings = createFeatureSelector<BillingsState>(LUMRA_PREVIOUS_BILLINGS_FEATURE);
// No page uses these yet.
export const getLumraPreviousBillingsItems = createSelector(getLumraPreviousBillings, ({ items }) => items);
export const getTotalLumraPreviousBillings = createSelector(getLumraPreviousBillings, ({ total }) => total);
export const getLumraPreviousBillingsPageNumber = createSelector(
  getLumraPreviousBillings,
  ({ pageNumber }) => pageNumber,
);
export const getLumraPreviousBillingsPageSize = createSelector(getLumraPreviousBillings, ({ pageSize }) => pageSize);
