/*
 * Defines the store slice for the plans that operators manage: its query, actions, reducer and
 * selectors. Loading and refreshing store the query and mark the list as loading, and the effect
 * later answers with setLumraPricing or lumraPricingLoadFailure. Other actions change the stored
 * page directly, so a saved plan can appear without another request. Most list changes are
 * delegated to the shared helpers for paged lists.
 */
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
import type { PricingPlan } from '@app/domain/subscriptions/pricing.service';

/**
 * The feature and the selector below both use this key. If they differed, the selector would find
 * no state.
 */
export const LUMRA_PRICING_FEATURE = 'lumra-pricing';

export interface PricingQuery {
  /** Requests the plans made for this company. */
  companyId?: string;
  includeInactive?: boolean;
  customPageSize: number;
  /**
   * Starts at 1, since the effect slices from (page - 1) * customPageSize.
   */
  page: number;
}

type PricingState = PagedList<PricingPlan, PricingQuery>;
export const initialLumraPricingsState: PricingState = emptyList();

const planProps = props<{ pricing: PricingPlan }>();

export const loadLumraPricingPlans = createAction(
  '[Platform Lumra Pricing] Load All Lumra Pricing',
  props<PricingQuery>(),
);
/**
 * Carries the same query as a load, but the reducer passes an extra true to startLoading().
 */
export const refreshLumraPricings = createAction(
  '[Platform Lumra Pricing] Refresh Lumra Pricing',
  props<PricingQuery>(),
);
export const lumraPricingLoadFailure = createAction(
  '[Platform Lumra Pricing] Load Lumra Pricing Failure',
  props<{ message: string }>(),
);
/**
 * Brings the query along with the result, so the list can record which request its items belong
 * to.
 */
export const setLumraPricing = createAction(
  '[Platform Lumra Pricing] Set Lumra Pricings',
  props<{ payload: PagedResponse<PricingPlan>; query: PricingQuery }>(),
);
export const loadActiveLumraPricingPlansFromStore = createAction(
  '[Platform Lumra Pricing] Load Lumra Pricings from Store',
);
export const addLumraPricing = createAction('[Platform Lumra Pricing] Add Lumra Pricing', planProps);
export const updateLumraPricing = createAction('[Platform Lumra Pricing] Update Lumra Pricing', planProps);
export const makeDefaultLumraPricing = createAction('[Platform Lumra Pricing] Make Default Lumra Pricing', planProps);
export const setPageSize = createAction('[Platform Lumra Pricing] Set Page Size', props<{ size: number }>());
export const setPageNumber = createAction('[Platform Lumra Pricing] Set Page Number', props<{ pageNumber: number }>());
/** Clears the list and returns to page 1. */
export const emptyLumraPricings = createAction('[Platform Lumra Pricing] Empty Lumra Pricings');

/**
 * Load and refresh remove the action's type, so only query fields are stored. Making a plan the
 * default replaces the plan with that id and clears the flag on the others: if A was the default
 * and B is passed in, B is stored as given and A gets isDefault: false. Emptying the list keeps
 * nothing but the page size.
 */
export const lumraPricingReducer = createReducer(
  initialLumraPricingsState,
  on(loadLumraPricingPlans, (state, { type: _, ...query }) => list.startLoading(state, query)),
  on(refreshLumraPricings, (state, { type: _, ...query }) => list.startLoading(state, query, true)),
  on(setLumraPricing, (state, { payload, query }) => list.set(state, payload, query)),
  on(lumraPricingLoadFailure, (state, { message }) => list.fail(state, message)),
  on(addLumraPricing, (state, { pricing }) => list.add(state, pricing)),
  on(updateLumraPricing, (state, { pricing }) => list.update(state, pricing)),
  // Only one plan is the default.
  on(makeDefaultLumraPricing, (state, { pricing }) => ({
    ...state,
    items: state.items.map((plan) => (plan.id === pricing.id ? pricing : { ...plan, isDefault: false })),
  })),
  on(setPageSize, (state, { size }) => list.setPageSize(state, size)),
  on(setPageNumber, (state, { pageNumber }) => list.setPage(state, pageNumber)),
  on(emptyLumraPricings, ({ pageSize }): PricingState => emptyList(pageSize)),
);

/** One page of the plans that operators manage. */
export const pricingFeature = createFeature({ name: LUMRA_PRICING_FEATURE, reducer: lumraPricingReducer });

export const getLumraPricing = createFeatureSelector<PricingState>(LUMRA_PRICING_FEATURE);
/** Not used by any page yet. */
export const getLumraPricingItems = createSelector(getLumraPricing, ({ items }) => items);
